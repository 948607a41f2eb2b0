// The shape of somebody who stands behind something. Grass at their feet does not count.
#include "Common.glsl"
VARYING vec3 vColor;

#ifdef VERTEX
#include "Instance.glsl"

void main() {
    vColor = mix(aColor.rgb * aTint.rgb, vec3(1.0, 0.91, 0.74), 0.3);
    vec3 p = Bend(PlaceVertex().position);
    gl_Position = uToClip * vec4(p + 0.5 * normalize(uEye.xyz - p), 1.0);
}
#else
out vec4 oColor;

void main() { oColor = vec4(vColor, 0.6); }
#endif
