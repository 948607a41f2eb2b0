// Repaints a finished picture: tint, hue, contrast, brightness, saturation, and what the keywords switch on.
#include "Common.glsl"
VARYING vec2 vUv;

#ifdef VERTEX
void main() {
    vUv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
#else
uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform vec4 _Color, _HueCos, _HueSin, _HueVector, _Contrast, _Brightness, _Saturation;
uniform vec4 _Blur, _CentralFactor, _SideFactor, _VignetteColor, _VignetteAmount, _VignetteSoftness;
out vec4 oColor;

vec3 Beside(float distance) {
    vec2 d = uScreen.zw * distance;
    return texture(_MainTex, vUv + vec2(d.x, 0.0)).rgb + texture(_MainTex, vUv - vec2(d.x, 0.0)).rgb +
           texture(_MainTex, vUv + vec2(0.0, d.y)).rgb + texture(_MainTex, vUv - vec2(0.0, d.y)).rgb;
}

void main() {
    vec4 picture = texture(_MainTex, vUv);
    vec3 c = picture.rgb;
#ifdef BLUR
    c = mix(c, (c + Beside(_Blur.x) + Beside(_Blur.x * 2.0)) / 9.0, texture(_MaskTex, vUv).r);
#endif
#ifdef SHARPEN
    c = c * _CentralFactor.x - Beside(1.0) * _SideFactor.x;
#endif
    vec3 axis = vec3(0.57735);
    c = c * _HueCos.x + cross(axis, c) * _HueSin.x + _HueVector.xyz * dot(axis, c);
    c = (c - 0.5) * _Contrast.x + _Brightness.x;
    c = mix(vec3(dot(c, vec3(0.3, 0.6, 0.1))), c, _Saturation.x) * _Color.rgb;
#ifdef VIGNETTE
    float inner = Ramp(_VignetteAmount.x, _VignetteSoftness.x, length(vUv - 0.5) * 1.4142);
    c = mix(_VignetteColor.rgb, c, inner);
#endif
    oColor = vec4(c, picture.a);
}
#endif
