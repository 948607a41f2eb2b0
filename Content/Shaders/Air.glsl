// Beams from the sun beyond the upper left corner, haze, darker corners. Smooth enough for a coarse grid of vertices; it
// is laid over the picture as colour + picture * opacity, and never reads it.
#include "Common.glsl"
VARYING vec4 vAir;

#ifdef VERTEX
const int Columns = 16;    // and 24 rows: AirVertices in Engine/Graphics/Draw/Passes.cpp

void main() {
    const int corners[6] = int[6](0, 2, 1, 1, 2, 3);
    int cell = gl_VertexID / 6, corner = corners[gl_VertexID % 6];
    vec2 part = vec2(cell % Columns + (corner & 1), cell / Columns + (corner >> 1)) / vec2(Columns, 24);

    vec2 fromSun = part - 0.5;
    fromSun.x *= uScreen.x * uScreen.w;
    fromSun -= vec2(-0.55, 0.95);
    float angle = atan(fromSun.x, -fromSun.y), reach = length(fromSun);
    float beam = textureLod(uNoise, vec2(angle * 0.16, uEye.w * 0.004), 0.0).b *
                 textureLod(uNoise, vec2(angle * 0.10 + 0.3, uEye.w * -0.003), 0.0).g;
    beam = Ramp(0.22, 0.62, beam) * Ramp(1.55, 0.35, reach);
    vec2 c = part - 0.5;
    float corners01 = 1.0 - 0.22 * Ramp(0.12, 0.62, dot(c, c) * 1.2);
    // What is far is high in the picture, and a little paler.
    float haze = 0.07 * Ramp(0.6, 1.0, part.y);
    vAir = vec4(vec3(1.0, 0.86, 0.58) * (0.13 * beam + 0.07 * Ramp(1.5, 0.2, reach)), corners01 * (1.0 - 0.06 * beam));
    vAir = vec4(vAir.rgb + sqrt(uFogColor.rgb) * haze, vAir.a * (1.0 - haze));
    gl_Position = vec4(part * 2.0 - 1.0, 0.0, 1.0);
}
#else
out vec4 oColor;
void main() { oColor = vAir; }
#endif
