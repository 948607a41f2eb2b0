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

float Light(vec2 uv) { return dot(texture(uTexture, uv).rgb, vec3(0.3, 0.6, 0.1)); }

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(uTexture, 0));
    vec4 here = texture(uTexture, vUv);
    vec2 slant = pixel * vec2(1.0, -1.0);
    float a = Light(vUv - pixel), b = Light(vUv + slant), c = Light(vUv - slant), d = Light(vUv + pixel);

    // Brightness climbs across an edge; a quarter turn from there leads along it.
    vec2 along = vec2(a + b - c - d, b + d - a - c);
    float climb = length(along);
    along *= pixel / max(max(abs(along.x), abs(along.y)), 0.001);
    vec4 beside = texture(uTexture, vUv + along) + texture(uTexture, vUv - along);
    oColor = mix(here, (here + beside) / 3.0, Ramp(0.12, 0.4, climb));
}
#endif
