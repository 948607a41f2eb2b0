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
    // Rock below a fringe of turf, dark where the sea wets it.
    vec2 p = vPosition.xz;
    float broad = vCliff.w, fringe = 0.46 - 0.10 * broad;
    float rock = Ramp(fringe - 0.03, fringe + 0.03, vCliff.y) * Ramp(0.02, 0.2, vCliff.x) * (1.0 - vCliff.z);
#ifdef SNOW
    // Mountains are piled up from tall blocks, each of them round, and bent round the corners of a wall.
    float corner = abs(vNormal.x) - abs(vNormal.z);
    vec3 along = corner > 0.0 ? vec3(0.0, 0.0, 1.0) : vec3(1.0, 0.0, 0.0);
    vec2 q = vec2(dot(vPosition, along) + (corner > 0.0 ? 7.0 : 0.0), vPosition.y * 0.62 + 1.5 * broad) / 19.0;
    const vec2 Reach = vec2(0.016, 0.0);
    float block = textureLod(uNoise, q, 0.0).a, joint = min(block, abs(corner));
    vec2 slope = vec2(textureLod(uNoise, q + Reach.xy, 0.0).a, textureLod(uNoise, q + Reach.yx, 0.0).a) - block;
    vec3 stone = mix(Linear(_Rock.rgb), Linear(_RockLight.rgb), Ramp(0.15, 0.85, textureLod(uNoise, q * 0.6 + 0.4, 0.0).r));
    stone *= mix(vec3(0.50, 0.50, 0.66), vec3(1.0), Ramp(0.01, 0.12, joint));
    vec3 bend = (along * slope.x + vec3(0.0, slope.y, 0.0)) * rock * Ramp(0.42, 0.10, block) * Ramp(0.0, 0.12, abs(corner)) * 5.0;
#else
    float layer = fract(vPosition.y * 1.5 + broad * 0.7);
    vec3 stone = mix(Linear(_Rock.rgb), Linear(_RockLight.rgb), Ramp(0.25, 0.30, layer) * Ramp(1.0, 0.9, layer));
    vec3 bend = vec3(0.0);
#endif
    // Light catches the brims, so that one sees where a terrace ends whose cliff is turned away.
    c = mix(c, mix(c * 1.5, uSunColor.rgb, 0.12), 0.8 * Ramp(0.0, 0.25, vCliff.x));
    c = mix(c, stone, rock);
    float fine = texture(uNoise, p / 13.0).b - 0.5;
    c *= mix(vec3(1.0), vec3(0.62, 0.66, 0.72), Ramp(-0.85, -1.10, vPosition.y + fine * 0.12));
    shade *= mix(1.0, mix(0.35, 0.85, Ramp(fringe, fringe + 0.35, vCliff.y)), rock);
    brim *= 1.0 - rock;
#else
    vec3 bend = vec3(0.0);
#endif
    vec3 n = normalize(vNormal - vec3(vGround.z, 0.0, vGround.w) * brim * 0.85 - bend);
    float sun = SunAt(vShadow) * vGround.y;
    vec3 lit = Shade(c, n, normalize(uEye.xyz - vPosition), shade, sun);
    oColor = vec4(Finish(mix(lit, c * mix(0.5, 0.85, sun), puddle * 0.9), vPosition), 1.0);
}
#endif
