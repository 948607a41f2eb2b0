// Areas marked on the ground: plain, or stronger towards an edge.
#include "Common.glsl"
VARYING vec3 vPosition;
VARYING vec2 vUv;
VARYING vec4 vTint;

#ifdef VERTEX
#include "Instance.glsl"

void main() {
    vPosition = PlaceVertex().position;
    vUv = aExtra.yz;
    vTint = aTint;
    gl_Position = ToClip(vPosition);
}
#else
#include "Light.glsl"
out vec4 oColor;

void main() {
    float edge = 1.0;
#ifdef ROUND
    edge = length(vUv - 0.5) * 2.0;
#endif
#ifdef ACROSS
    edge = vUv.y;
#endif
    oColor = vec4(Finish(Linear(vTint.rgb) * 1.8, vPosition), vTint.a * mix(0.3, 1.0, edge * edge * edge));
}
#endif
