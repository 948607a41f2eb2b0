// The ground of an island in the colours that LandPaint gave it, and the cliffs below its brims.
#include "Common.glsl"
VARYING vec3 vPosition;
VARYING vec3 vNormal;
VARYING vec3 vShadow;
VARYING vec4 vGround;    // shade, shade of clouds, the way off the path
VARYING vec2 vPicture;
#ifdef CLIFF
VARYING vec4 vCliff;     // steepness, depth below the brim, bare sand, broad noise
#endif

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aLand;     // distance to the shore and to bare ground, beach, shade
layout(location = 3) in vec4 aCliff;    // steepness, depth below the brim, the way off the path
uniform vec4 uPicture;                  // its corner, and how much of it one unit is

void main() {
    vPosition = aPosition;
    vNormal = aNormal;
    vGround = vec4(aLand.w, CloudShade(aPosition.xz), aCliff.zw);
    vPicture = (aPosition.xz - uPicture.xy) * uPicture.zw;
#ifdef CLIFF
    vPicture -= 0.15 * aNormal.xz * uPicture.zw;    // just outside the brim lies other ground
    float broad = textureLod(uNoise, aPosition.xz / 26.0, 0.0).g - 0.5;
    vCliff = vec4(aCliff.xy, Ramp(0.03, -0.03, aLand.y + broad * 0.40) * Ramp(0.25, 0.45, aLand.z), broad);
#endif
    vShadow = ToShadow(aPosition, aNormal);
    gl_Position = ToClip(aPosition);
}
#else
#include "GroundColor.glsl"
#include "Light.glsl"
uniform sampler2D uTexture;
out vec4 oColor;

void main() {
    vec4 paint = texture(uTexture, vPicture);
    vec3 c = paint.rgb * paint.rgb;
    float brim = max(paint.a * 2.0 - 1.0, 0.0), puddle = max(1.0 - paint.a * 2.0, 0.0), shade = vGround.x;
#ifdef CLIFF
    // Layers of rock below a fringe of turf, dark where the sea wets them.
    vec2 p = vPosition.xz;
    float broad = vCliff.w, fringe = 0.46 - 0.10 * broad;
    float rock = Ramp(fringe - 0.03, fringe + 0.03, vCliff.y) * Ramp(0.02, 0.2, vCliff.x) * (1.0 - vCliff.z);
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
    // Light catches the brims, so that one sees where a terrace ends whose cliff is turned away.
    c = mix(c, mix(c * 1.5, uSunColor.rgb, 0.12), 0.8 * Ramp(0.0, 0.25, vCliff.x));
    c = mix(c, stone, rock);
    float fine = texture(uNoise, p / 13.0).b - 0.5;
    c *= mix(vec3(1.0), vec3(0.62, 0.66, 0.72), Ramp(-0.85, -1.10, vPosition.y + fine * 0.12));
    shade *= mix(1.0, mix(0.35, 0.85, Ramp(fringe, fringe + 0.35, vCliff.y)), rock);
    brim *= 1.0 - rock;
#endif
    vec3 n = normalize(vNormal - vec3(vGround.z, 0.0, vGround.w) * brim * 0.85);
    float sun = SunAt(vShadow) * vGround.y;
    vec3 lit = Shade(c, n, normalize(uEye.xyz - vPosition), shade, sun);
    oColor = vec4(Finish(mix(lit, c * mix(0.5, 0.85, sun), puddle * 0.9), vPosition), 1.0);
}
#endif
