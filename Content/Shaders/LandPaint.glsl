// The colours of an island's ground, painted once, seen from above: turf, trodden paths, puddles and sand. Opacity tells
// how much turf bulges here (above one half), or how much of this is a puddle (below).
#include "Common.glsl"
#include "GroundColor.glsl"
VARYING vec3 vPosition;
VARYING vec3 vTurf;
VARYING vec3 vBroad;     // broad noise: wandering edges, sand, puddles
VARYING vec2 vBare;      // distance to bare ground, beach
VARYING vec3 vCliff;     // steepness, the way off the path

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec4 aLand;
layout(location = 3) in vec4 aCliff;
uniform vec4 uPicture;    // its corner, and how much of it one unit is
const float Highest = 64.0;

void main() {
    vPosition = aPosition;
    vec2 p = aPosition.xz;
    vTurf = TurfPatches(aPosition);
    vBroad = vec3(textureLod(uNoise, p / 26.0, 0.0).g - 0.5, textureLod(uNoise, p / 30.0, 0.0).g,
                  textureLod(uNoise, p / 27.0 + 0.13, 0.0).r);
    vBare = aLand.yz;
    vCliff = aCliff.xzw;
    gl_Position = vec4((p - uPicture.xy) * uPicture.zw * 2.0 - 1.0, -aPosition.y / Highest, 1.0);
}
#else
out vec4 oColor;

void main() {
    vec2 p = vPosition.xz;
    // Short strokes, as of a brush.
    float stroke = texture(uNoise, p / vec2(4.2, 7.4)).b;
    vec3 c = vTurf * (1.0 + 0.08 * Ramp(0.80, 0.88, stroke) - 0.05 * Ramp(0.20, 0.12, stroke));

    float broad = vBroad.x, fine = texture(uNoise, p / 13.0).b - 0.5;
    float bare = vBare.x + broad * 0.40 + fine * 0.22;    // below 0: trodden, or beach
    float open = Ramp(0.03, -0.03, bare), sandy = Ramp(0.25, 0.45, vBare.y);
    vec3 path = mix(Linear(_Path.rgb), Linear(_PathLight.rgb), Ramp(0.0, -0.45, bare + fine * 0.25));
#ifdef PAVED
    // Flat stones, bedded in the sand of the path.
    float joint = texture(uNoise, p / 8.5 + 0.01 * vBroad.xy).a, worn = texture(uNoise, p / 23.0).b;
    float paved = Ramp(0.10, 0.17, joint) * Ramp(-0.16, -0.24, bare + 0.25 * (worn - 0.5)) * Ramp(0.3, 0.1, vBare.y);
    vec3 slab = mix(Linear(_Stone.rgb), Linear(_StoneLight.rgb), Ramp(0.25, 0.75, texture(uNoise, p / 5.0 + 0.4).g));
    path = mix(path * (1.0 - 0.16 * Ramp(0.18, 0.08, joint) * Ramp(-0.1, -0.3, bare)), slab, paved);
#endif
    path = mix(path, mix(Linear(_Sand.rgb), Linear(_SandLight.rgb), Ramp(0.2, 0.8, vBroad.y)), sandy);

    // The wind draws ripples on open sand.
    float ripple = texture(uNoise, p.yx / vec2(3.1, 16.0) + broad * 0.25).b;
    path *= 1.0 + 0.07 * Ramp(-0.9, -1.7, bare) * (Ramp(0.62, 0.80, ripple) - Ramp(0.38, 0.20, ripple));
    // Turf is a hand's breadth thick: it leans off the path, and throws a little shade on it.
    float brim = Ramp(0.26, 0.10, bare) * Ramp(-0.06, 0.04, bare);
    path *= 1.0 - 0.40 * Ramp(-0.30, -0.02, bare) * Ramp(-0.3, 0.9, dot(vCliff.yz, uSun.xz) * 1.4);
    c = mix(c, path, open);

    // After the rain, puddles stand where the path is deepest, and mirror the sky.
    float pool = vBroad.z + 0.10 * broad + 0.24 * fine - 0.89 - 0.10 * Ramp(-0.60, -0.20, bare);
    float inland = (1.0 - sandy) * Ramp(0.1, 0.0, vCliff.x);
    c *= 1.0 - 0.30 * Ramp(-0.10, 0.0, pool) * Ramp(-0.08, -0.25, bare) * inland;
    // Round where its shore meets the edge of the path.
    vec2 depth = vec2(pool * 2.5 - 0.14, -0.22 - bare);
    float corner = max(0.9 - abs(depth.x - depth.y), 0.0), water = min(depth.x, depth.y) - corner * corner * 0.28;
    float puddle = Ramp(0.0, 0.02, water) * inland;
    c = mix(c, mix(uShallow.rgb * 1.15, vec3(0.55, 0.90, 0.95), Ramp(0.02, 0.16, water)), puddle);

    oColor = vec4(sqrt(c), 0.5 + 0.5 * (brim - puddle));
}
#endif
