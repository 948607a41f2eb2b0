// The shape of somebody who stands behind something. Only what hides them by more than their own size counts.
#include "Common.glsl"
#ifdef VERTEX
#include "Instance.glsl"

void main() {
    vec3 p = Bend(PlaceVertex().position);
    gl_Position = uToClip * vec4(p + 1.2 * normalize(uEye.xyz - p), 1.0);
}
#else
out vec4 oColor;

void main() { oColor = vec4(1.0, 0.91, 0.74, 0.5); }
#endif
