// Light on surfaces, for fragments.
uniform sampler2DShadow uShadowMap;

// 1 in the sun, 0 in the shade of something, softly.
float SunAt(vec3 s) {
#ifdef SUNNY
    return 1.0;
#endif
#ifdef SEA
    float light = texture(uShadowMap, s);    // nobody sees how soft an edge is among the waves
#else
    vec2 r = vec2(uSun.w, uFog.w);
    float light = texture(uShadowMap, s + vec3(vec2(-0.33, -1.0) * r, 0.0)) + texture(uShadowMap, s + vec3(vec2(0.33, 1.0) * r, 0.0)) +
                  texture(uShadowMap, s + vec3(vec2(1.0, -0.33) * r, 0.0)) + texture(uShadowMap, s + vec3(vec2(-1.0, 0.33) * r, 0.0));
    light *= 0.25;
#endif
    vec2 edge = abs(s.xy - 0.5);
    return mix(light, 1.0, Ramp(0.47, 0.5, max(edge.x, edge.y)));
}

vec3 Ambient(vec3 n) {
    vec3 light = mix(uHorizon.rgb, uSky.rgb, Ramp(-0.5, 0.6, n.y));
    return mix(light, uGround.rgb, Ramp(0.0, -1.0, n.y));
}

// `open` is the baked shade: 0 in hollows, 1 under open sky.
vec3 Shade(vec3 albedo, vec3 n, vec3 view, float open, float sun) {
    float facing = dot(n, uSun.xyz);
    float lit = Ramp(-0.10, 0.95, facing) * sun;
    vec3 ambient = Ambient(n) * mix(vec3(0.88, 0.90, 1.38), vec3(1.02, 0.96, 0.98), sun) *
                   mix(vec3(0.22, 0.28, 0.44), vec3(1.0), open);
    // Light that bounces twice takes the colour twice.
    vec3 c = albedo * (ambient * 0.47 * (0.72 + 0.62 * albedo) + uSunColor.rgb * lit * 1.42 * mix(0.75, 1.0, open));
    // It bleeds through where the shade begins.
    float terminator = Ramp(0.02, 0.35, lit) * (1.0 - Ramp(0.35, 0.85, lit));
    c += albedo * albedo * uSunColor.rgb * 0.25 * terminator;
    // Rims: of the sky from above, of the sun from its side.
    float rim = 1.0 - max(dot(n, view), 0.0);
    c += (albedo * 0.7 + 0.10) * uSky.rgb * rim * rim * rim * Ramp(-0.3, 0.7, n.y) * 0.7 * open;
    c += (albedo * 0.8 + 0.06) * uSunColor.rgb * rim * rim * Ramp(-0.05, 0.6, facing) * sun * 0.5;
    return c;
}

// Fog, colour and the way to the screen.
vec3 Develop(vec3 c) {
    float gray = dot(c, vec3(0.3, 0.6, 0.1));
    c = max(mix(vec3(gray), c, 1.10), 0.0);
    c = c * (1.0 + c * 0.10) / (1.0 + c * 0.30);
    return sqrt(c) * (1.07 - 0.07 * c);
}
float FogAt(vec3 p) {
    float d = distance(p, uEye.xyz);
    float f = clamp((d - uFog.x) * uFog.y, 0.0, 1.0);
    if (uFogColor.w > 2.5) f = 1.0 - exp(-uFog.z * uFog.z * d * d);
    else if (uFogColor.w > 1.5) f = 1.0 - exp(-uFog.z * d);
    else f = f * f * (3.0 - 2.0 * f);
    return uFogColor.w > 0.5 ? f : 0.0;
}
vec3 Finish(vec3 c, vec3 p) { return Develop(mix(c, uFogColor.rgb * 1.25, FogAt(p))); }
