// Flat things: the interface, sprites, lines, trails, spots. What `uKind` 0 to 2 mean is told in Engine/Graphics/Paint.h.
#include "Common.glsl"
VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec4 vShape;
VARYING vec3 vPlace;    // in the list's own space

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec4 aShape;
uniform mat4 uPlace;
uniform int uSpace;    // 0: the world, 1: the screen, 2: the world, bent already

void main() {
    vUv = aUv;
    vColor = aColor;
    vShape = aShape;
    vPlace = aPosition;
    vec4 place = uPlace * vec4(aPosition, 1.0);
    gl_Position = uSpace == 1 ? place : uSpace == 2 ? uToClip * place : ToClip(place.xyz);
}
#else
uniform sampler2D uTexture;
uniform int uKind;
uniform vec4 uClip;       // left, bottom, right, top
uniform int uIsDrawn;     // the texture was drawn by a camera: its colours are times their opacity already
out vec4 oColor;

float BoxCover(vec2 p, vec2 halfSize, float radius, float softness) {
    vec2 q = abs(p) - halfSize + radius;
    float d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
    float pixel = fwidth(d);
    return clamp(0.5 - d / max(softness, pixel), 0.0, 1.0);
}

void main() {
    vec2 inside = step(uClip.xy, vPlace.xy) * step(vPlace.xy, uClip.zw);
    vec4 c = vColor;
    if (uKind == 0) {
        vec4 t = texture(uTexture, vUv);
        if (uIsDrawn != 0) t.rgb /= max(t.a, 0.001);
        c *= t;
    } else if (uKind == 1) {
        c.a *= BoxCover(vUv, vShape.xy, vShape.z, vShape.w);
    } else {
        float field = texture(uTexture, vUv).r, pixel = fwidth(field) * 0.7;
        float soft = max(vShape.y, pixel), edge = max(0.5 - vShape.x, soft);    // never out where the field has ended
        c.a *= Ramp(edge - soft, edge + soft, field);
    }
    c.a *= inside.x * inside.y;
    oColor = c;
}
#endif
