// Models and whatever else has a lit surface.
#include "Common.glsl"
VARYING vec3 vPosition;
VARYING vec3 vNormal;
VARYING vec3 vShadow;
VARYING vec4 vColor;
VARYING vec4 vExtra;    // glow, gloss, shade of clouds, opacity
VARYING vec4 vOverlay;

#ifdef VERTEX
#include "Instance.glsl"

void main() {
    Placed placed = PlaceVertex();
    vPosition = placed.position;
    vNormal = placed.normal;
    vColor = vec4(Linear(aColor.rgb * aTint.rgb), aColor.a);
    vExtra = vec4(aExtra.yz, CloudShade(placed.position.xz), aTint.a);
    vOverlay = vec4(Linear(aOverlay.rgb), min(aOverlay.a, 1.0) * 0.85);
    vShadow = ToShadow(placed.position, normalize(placed.normal));
    gl_Position = ToClip(placed.position);
}
#else
#include "Light.glsl"
out vec4 oColor;

#ifdef MASKED
uniform vec4 _MaskX, _MaskY, _MaskZ;    // from the world to a window that reaches from -1 to 1

bool IsSeenThroughWindow(vec3 p) {
    vec3 eye = vec3(dot(_MaskX, vec4(uEye.xyz, 1.0)), dot(_MaskY, vec4(uEye.xyz, 1.0)), dot(_MaskZ, vec4(uEye.xyz, 1.0)));
    vec3 away = vec3(dot(_MaskX, vec4(p, 1.0)), dot(_MaskY, vec4(p, 1.0)), dot(_MaskZ, vec4(p, 1.0))) - eye;
    vec2 crossing = abs(eye.xy - away.xy * eye.z / away.z);
    return max(crossing.x, crossing.y) <= 1.0;
}
#endif

void main() {
#ifdef MASKED
    if (!IsSeenThroughWindow(vPosition)) discard;
#endif
    vec3 n = normalize(vNormal), view = normalize(uEye.xyz - vPosition);
    float sun = SunAt(vShadow) * vExtra.z;
    vec3 c = Shade(vColor.rgb, n, view, vColor.a, sun);

    vec3 halfway = normalize(view + uSun.xyz);
    float away = 1.0 - max(dot(n, view), 0.0);
    c += vExtra.y * (uSunColor.rgb * pow(max(dot(n, halfway), 0.0), 60.0) * 1.2 * sun + uSky.rgb * 0.25 * away * away);
    c = mix(c, vColor.rgb * 1.6, vExtra.x);
#ifdef TRANSPARENT
    c = mix(c, vOverlay.rgb * 2.0, vOverlay.a);
#endif
    oColor = vec4(Finish(c, vPosition), vExtra.w);
}
#endif
