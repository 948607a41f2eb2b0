// Things at sea, upside down on the water before them, torn by small waves.
#include "Common.glsl"
VARYING vec4 vPlace;    // on the water; w: how high above it the thing is that one sees there
VARYING vec3 vColor;

#ifdef VERTEX
#include "Instance.glsl"

void main() {
    const float Water = -1.2;
    vec3 p = PlaceVertex().position;
    vPlace.w = p.y - Water;
    vColor = Linear(aColor.rgb * aTint.rgb) * mix(0.5, 1.0, aColor.a);
    p.y = min(2.0 * Water - p.y, Water);
    vec3 way = p - uEye.xyz;
    vPlace.xyz = uEye.xyz + way * (uEye.y - Water) / (uEye.y - p.y);
    // What is nearer lies above what is farther.
    gl_Position = ToClip(vPlace.xyz - normalize(way) * (0.20 - 0.002 * min(length(way), 80.0)));
}
#else
#include "Light.glsl"
out vec4 oColor;

void main() {
    if (vPlace.w < 0.0) discard;    // under water
    vec2 p = vPlace.xz;
    float wave = texture(uNoise, p / vec2(19.0, 4.2) + uEye.w * vec2(0.007, 0.011)).b;
    float gaps = Ramp(0.0, 0.16, wave - 0.30 - 0.07 * vPlace.w);
    vec3 c = vColor * (uHorizon.rgb * 0.45 + uSunColor.rgb * 0.5);
    oColor = vec4(Finish(c, vPlace.xyz), 0.6 * gaps * Ramp(6.5, 0.5, vPlace.w));
}
#endif
