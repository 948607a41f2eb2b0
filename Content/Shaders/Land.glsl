// The ground of an island: turf, trodden paths, sand, and cliffs below the brim.
#include "Common.glsl"
#include "GroundColor.glsl"
VARYING vec3 vPosition;
VARYING vec3 vNormal;
VARYING vec4 vLand;      // distance to the shore and to bare ground, beach, shade
VARYING vec4 vCliff;     // steepness, depth below the brim, the way off the path
VARYING vec4 vTurf;      // colour, shade of clouds
VARYING vec3 vBroad;     // broad noise: wandering edges, sand, puddles

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aLand;
layout(location = 3) in vec4 aCliff;

void main() {
    vPosition = aPosition;
    vNormal = aNormal;
    vLand = aLand;
    vCliff = aCliff;
    vec2 p = aPosition.xz;
    vTurf = vec4(TurfPatches(aPosition), CloudShade(p));
    vBroad = vec3(textureLod(uNoise, p / 26.0, 0.0).g - 0.5, textureLod(uNoise, p / 30.0, 0.0).g,
                  textureLod(uNoise, p / 27.0 + 0.13, 0.0).r);
    gl_Position = ToClip(aPosition);
}
#else
#include "Light.glsl"
out vec4 oColor;

void main() {
    vec3 n = normalize(vNormal), view = normalize(uEye.xyz - vPosition);
    vec2 p = vPosition.xz;
    // Short strokes, as of a brush.
    float stroke = texture(uNoise, p / vec2(4.2, 7.4)).b;
    vec3 c = vTurf.rgb * (1.0 + 0.08 * Ramp(0.80, 0.88, stroke) - 0.05 * Ramp(0.20, 0.12, stroke));
#ifdef TURF
    vec3 lit = Shade(c, n, view, vLand.w, SunAt(vPosition, n) * vTurf.a);
    oColor = vec4(Finish(lit, vPosition), 1.0);
#else

    float broad = vBroad.x, fine = texture(uNoise, p / 13.0).b - 0.5;
    float bare = vLand.y + broad * 0.40 + fine * 0.22;    // below 0: trodden, or beach
    float open = Ramp(0.03, -0.03, bare), sandy = Ramp(0.25, 0.45, vLand.z);
    vec3 path = mix(Linear(_Path.rgb), Linear(_PathLight.rgb), Ramp(0.0, -0.45, bare + fine * 0.25));
#ifdef PAVED
    // Flat stones, bedded in the sand of the path.
    float joint = texture(uNoise, p / 8.5 + 0.01 * vBroad.xy).a, worn = texture(uNoise, p / 23.0).b;
    float paved = Ramp(0.10, 0.17, joint) * Ramp(-0.16, -0.24, bare + 0.25 * (worn - 0.5)) * Ramp(0.3, 0.1, vLand.z);
    vec3 slab = mix(Linear(_Stone.rgb), Linear(_StoneLight.rgb), Ramp(0.25, 0.75, texture(uNoise, p / 5.0 + 0.4).g));
    path = mix(path * (1.0 - 0.16 * Ramp(0.18, 0.08, joint) * Ramp(-0.1, -0.3, bare)), slab, paved);
#endif
    path = mix(path, mix(Linear(_Sand.rgb), Linear(_SandLight.rgb), Ramp(0.2, 0.8, vBroad.y)), sandy);

    // Turf is a hand's breadth thick: it leans off the path, and throws a little shade on it.
    float brim = Ramp(0.26, 0.10, bare) * Ramp(-0.06, 0.04, bare);
    n = normalize(n - vec3(vCliff.z, 0.0, vCliff.w) * brim * 0.85);
    float foot = Ramp(-0.30, -0.02, bare) * open * Ramp(-0.3, 0.9, dot(vCliff.zw, uSun.xz) * 1.4);
    // The wind draws ripples on open sand.
    float ripple = texture(uNoise, p.yx / vec2(3.1, 16.0) + broad * 0.25).b;
    path *= 1.0 + 0.07 * Ramp(-0.9, -1.7, bare) * (Ramp(0.62, 0.80, ripple) - Ramp(0.38, 0.20, ripple));
    c = mix(c, path, open);

    // After the rain, puddles stand where the path is deepest.
    float pool = vBroad.z + 0.10 * broad + 0.24 * fine - 0.89 - 0.10 * Ramp(-0.60, -0.20, bare);
    float inland = (1.0 - sandy) * Ramp(0.1, 0.0, vCliff.x);
    c *= 1.0 - 0.30 * Ramp(-0.10, 0.0, pool) * Ramp(-0.08, -0.25, bare) * inland;
    float puddle = Ramp(0.0, 0.02, pool) * Ramp(-0.18, -0.24, bare) * inland;

    // Layers of rock below a fringe of turf, dark where the sea wets them.
    float fringe = 0.46 - 0.10 * broad;
    float rock = Ramp(fringe - 0.03, fringe + 0.03, vCliff.y) * Ramp(0.02, 0.2, vCliff.x) * (1.0 - open * sandy);
    float layer = fract(vPosition.y * 1.5 + broad * 0.7);
    vec3 stone = mix(Linear(_Rock.rgb), Linear(_RockLight.rgb), Ramp(0.25, 0.30, layer) * Ramp(1.0, 0.9, layer));
#ifdef SNOW
    // High cliffs are broken into blocks, with snow in their long cracks.
    float block = texture(uNoise, vec2((p.x + p.y) / 30.0, vPosition.y / 34.0)).r;
    float crack = texture(uNoise, vec2(p.x - p.y, vPosition.y * 0.45) / 31.0).a;
    float light = 0.15 + 0.5 * Ramp(0.3, 0.7, block) - 0.28 * Ramp(0.08, 0.03, crack);
    float seam = abs(fract(vPosition.y / 3.2 + 0.3 * broad) - 0.5) + 0.04 * Ramp(0.55, 0.35, block);
    vec3 wall = mix(Linear(_Rock.rgb), Linear(_RockLight.rgb), light);
    wall = mix(wall, Linear(_SnowLight.rgb), Ramp(0.035, 0.010, seam));
    stone = mix(stone, wall, Ramp(1.8, 2.6, vCliff.y));
#endif
    c = mix(c, stone, rock);
    c *= mix(vec3(1.0), vec3(0.62, 0.66, 0.72), Ramp(-0.85, -1.10, vPosition.y + fine * 0.12));

    float shade = vLand.w * mix(1.0, mix(0.35, 0.85, Ramp(fringe, fringe + 0.35, vCliff.y)), rock) * (1.0 - 0.35 * foot);
    float sun = SunAt(vPosition, n) * vTurf.a * (1.0 - 0.45 * foot);
    vec3 lit = Shade(c, n, view, shade, sun);

    vec3 sky = mix(uShallow.rgb * 1.15, vec3(0.55, 0.90, 0.95), Ramp(0.02, 0.10, fine + broad));
    oColor = vec4(Finish(mix(lit, sky * mix(0.5, 0.85, sun), puddle * 0.9), vPosition), 1.0);
#endif
}
#endif
