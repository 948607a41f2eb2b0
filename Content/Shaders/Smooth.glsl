// Smooths the edges of a picture that has one sample a pixel: where brightness steps, colours run along the edge.
#include "Common.glsl"
VARYING vec2 vUv;

#ifdef VERTEX
void main() {
    vUv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
#else
uniform sampler2D uTexture;
out vec4 oColor;

ivec2 size;

float Light(ivec2 place) { return dot(texelFetch(uTexture, clamp(place, ivec2(0), size - 1), 0).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
    size = textureSize(uTexture, 0);
    vec2 pixel = 1.0 / vec2(size);
    ivec2 place = ivec2(vUv * vec2(size));
    oColor = texelFetch(uTexture, place, 0);
    float a = Light(place + ivec2(-1, -1)), b = Light(place + ivec2(1, -1)), c = Light(place + ivec2(-1, 1)), d = Light(place + 1);

    // Brightness climbs across an edge; a quarter turn from there leads along it.
    vec2 along = vec2(a + b - c - d, b + d - a - c);
    float climb = length(along);
    if (climb < 0.12) return;
    along *= pixel / max(max(abs(along.x), abs(along.y)), 0.001);
    vec4 beside = texture(uTexture, vUv + along) + texture(uTexture, vUv - along);
    oColor = mix(oColor, (oColor + beside) / 3.0, Ramp(0.12, 0.4, climb));
}
#endif
