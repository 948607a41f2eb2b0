// The sea: clear over sand, then deep; a net of light, foam that comes and goes, short strokes of sky.
#include "Common.glsl"
VARYING vec3 vPosition;
VARYING vec3 vShadow;
VARYING vec2 vShore;    // distance to the land, beach
VARYING float vClouds;

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec2 aShore;

void main() {
    vPosition = aPosition;
    vShore = vec2(-aShore.x, aShore.y);
    vClouds = CloudShade(aPosition.xz);
    vShadow = ToShadow(aPosition, vec3(0.0, 1.0, 0.0));
    gl_Position = ToClip(aPosition);
}
#else
#define SEA
#include "Light.glsl"
out vec4 oColor;

void main() {
    vec2 p = vPosition.xz;
    float time = uEye.w, d = vShore.x;
    vec4 a = textureLod(uNoise, p / 38.0 + time * vec2(0.006, 0.004), 0.0), b = textureLod(uNoise, p / 31.0 - time * vec2(0.005, 0.007), 0.0);
    vec2 wobble = vec2(a.g, b.g) - 0.5;
    float depth = d / mix(6.0, 8.0, vShore.y) + wobble.x * 0.10;

    vec3 c = mix(uShallow.rgb, uDeep.rgb, Ramp(0.25, 1.15, depth) * 0.85);
    c = mix(mix(uShallow.rgb, vec3(0.393, 0.847, 0.638), 0.62), c, Ramp(0.02, 0.45, depth));

    float sun = SunAt(vShadow) * vClouds;
    float net = textureLod(uNoise, p / 21.0 + wobble * 0.085, 0.0).a;
    c += uShallow.rgb * (0.34 * Ramp(0.11, 0.05, net) + 0.10 * Ramp(0.30, 0.08, net)) * Ramp(1.15, 0.2, depth) * sun;
    // Shadows lie on the sand, and deep water hides it.
    c *= mix(vec3(0.50, 0.60, 0.74), vec3(1.0), mix(sun, 1.0, 0.85 * Ramp(0.15, 0.80, depth)));

    // Foam at the land, in round lobes, and one thin line that wanders out.
    float wave = sin(time * 0.9 + wobble.x * 7.0) * 0.5 + 0.5, ruffle = (a.b - 0.5) * 0.55;
    float lobes = abs(textureLod(uNoise, p / 11.0 + wobble * 0.06, 0.0).g - 0.5);
    float reach = 1.0 - d / (mix(0.22, 0.36, vShore.y) + 0.14 * wave + 0.8 * lobes);
    float foam = Ramp(0.0, 0.10, reach) * mix(0.65, 0.95, Ramp(0.0, 0.5, reach));
    float phase = fract(time * 0.08 + wobble.y * 0.5), line = abs(d - 0.75 - phase - ruffle - (lobes - 0.2) * 1.2);
    foam = max(foam, Ramp(0.075, 0.035, line + phase * 0.05) * Ramp(1.0, 0.6, phase) * Ramp(0.0, 0.1, phase) * 0.8);
    c = mix(c, vec3(1.35, 1.45, 1.42) * mix(0.62, 1.0, sun), foam);

    float far = clamp(distance(vPosition, uEye.xyz) / 160.0, 0.0, 1.0);
    float stroke = texture(uNoise, p / vec2(27.0, 6.5) + wobble * 0.06 + time * vec2(0.004, 0.002)).b;
    c += vec3(0.8, 0.95, 1.0) * Ramp(0.89, 0.94, stroke) * 0.30 * sun * Ramp(0.5, 1.1, depth) * (1.0 - far);
    // The sun glitters where two swells meet.
    float glitter = texture(uNoise, p / vec2(3.4, 2.2) + time * vec2(0.023, -0.014)).b * texture(uNoise, p.yx / vec2(2.7, 3.9) - time * vec2(0.019, 0.026)).b;
    c += uSunColor.rgb * 1.6 * Ramp(0.78, 0.86, glitter) * Ramp(0.5, 0.8, a.r) * sun * Ramp(0.1, 0.6, depth);

    oColor = vec4(Finish(c, vPosition), mix(0.78, 1.0, max(Ramp(0.0, 0.30, depth), foam)));
}
#endif
