// Thin leaves in the colour of the ground they grow from, darker at the foot.
#include "Common.glsl"
#include "GroundColor.glsl"
VARYING vec3 vPosition;
VARYING vec3 vNormal;
VARYING vec3 vShadow;
VARYING vec4 vColor;    // opacity: 0 at the foot, 1 at the tip
VARYING float vClouds;

#ifdef VERTEX
#include "Instance.glsl"
uniform float uGrassEnd;    // how far from the camera there is any
const float Fading = 7.0;   // it grows smaller on the way there

void main() {
    Placed placed = PlaceVertex();
    vec3 root = vec3(aRow0.w, aRow1.w, aRow2.w);
    placed.position = mix(placed.position, root, Ramp(uGrassEnd - Fading, uGrassEnd, ToClip(root).w));
    vPosition = placed.position;
    vNormal = normalize(placed.normal);
    vec3 c = mix(Linear(aColor.rgb * aTint.rgb), TurfPatches(placed.position), aColor.a);
    vColor = vec4(mix(c * 0.74, c * 1.34 + 0.015, aExtra.y), aExtra.y);
    vClouds = CloudShade(placed.position.xz);
    vShadow = ToShadow(placed.position, vNormal);
    gl_Position = ToClip(placed.position);
}
#else
#include "Light.glsl"
out vec4 oColor;

void main() {
    float sun = SunAt(vShadow) * vClouds;
    vec3 c = Shade(vColor.rgb, vNormal, normalize(uEye.xyz - vPosition), mix(0.75, 1.0, vColor.a), sun);
    oColor = vec4(Finish(c, vPosition), 1.0);
}
#endif
