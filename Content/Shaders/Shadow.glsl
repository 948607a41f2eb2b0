// How far the sun sees.
#include "Common.glsl"
#ifdef VERTEX
#include "Instance.glsl"

void main() { gl_Position = vec4((uToShadow * vec4(PlaceVertex().position, 1.0)).xyz * 2.0 - 1.0, 1.0); }
#else
void main() {}
#endif
