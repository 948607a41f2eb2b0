// What is behind everything: haze at the horizon, blue above, soft clouds.
#include "Common.glsl"
VARYING vec3 vAway;

#ifdef VERTEX
uniform mat4 uFromClip;

void main() {
    vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    vec4 far = uFromClip * vec4(p, 1.0, 1.0);
    vAway = far.xyz / far.w - uEye.xyz;
    gl_Position = vec4(p, 0.9999, 1.0);
}
#else
#include "Light.glsl"
out vec4 oColor;

float Cloud(vec2 p) { return texture(uNoise, p * 1.05).r * 0.8 + texture(uNoise, p * 1.5).g * 0.2; }

void main() {
    vec3 d = normalize(vAway);
    d.y += 1.88 * sqrt(uPivot.w * max(uEye.y + 1.2, 0.0));    // the bent world has a lower horizon
    float height = max(d.y, 0.0);
    vec3 c = mix(mix(uFogColor.rgb, uHorizon.rgb, 0.35), uSky.rgb * vec3(0.50, 0.82, 1.20), Ramp(0.0, 0.35, height));
    c = mix(uFogColor.rgb, c, Ramp(-0.02, 0.06, d.y));

    vec2 p = vec2(atan(d.x, d.z) * 1.5 + uEye.w * 0.002, height * 3.0 + 0.1);
    float here = Cloud(p), above = Cloud(p + vec2(0.012, -0.022));
    float cloud = Ramp(0.52, 0.85, here) * Ramp(0.02, 0.10, height) * Ramp(0.75, 0.35, height);
    c = mix(c, mix(vec3(0.74, 0.84, 0.93), vec3(1.12, 1.06, 0.96), Ramp(-0.06, 0.10, here - above)), cloud * 0.65);
    c += uSunColor.rgb * 0.20 * pow(max(dot(d, uSun.xyz), 0.0), 6.0);
    oColor = vec4(Develop(c), 1.0);
}
#endif
