// What every program begins with: the frame it draws, and the place of things in it.
precision highp float;
precision highp int;
precision highp sampler2DShadow;

layout(std140) uniform Frame {
    mat4 uToClip;
    mat4 uToShadow;
    vec4 uEye;             // w: seconds since the start
    vec4 uPivot;           // the world bends away from here; w: how much
    vec4 uSun;             // towards the sun; w: width of a shadow's soft edge, as a part of its map
    vec4 uSunColor;        // colours are linear here
    vec4 uSky;
    vec4 uHorizon;
    vec4 uGround;
    vec4 uFogColor;        // w: kind of fog, 0 is none
    vec4 uFog;             // start, 1 / length, density; w: height of that edge
    vec4 uShallow;
    vec4 uDeep;
    vec4 uScreen;          // width, height, 1 / width, 1 / height
};
uniform sampler2D uNoise;    // three bands of soft waves, from broad to fine, and the distance to the walls of cells

#ifdef VERTEX
#define VARYING out
#else
#define VARYING in
#endif

// From 0 to 1 while x goes from one value to another, up or down.
float Ramp(float from, float to, float x) {
    float t = clamp((x - from) / (to - from), 0.0, 1.0);
    return t * t * (3.0 - 2.0 * t);
}

vec3 Linear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }

vec3 Bend(vec3 p) {
    vec2 away = p.xz - uPivot.xz;
    p.y -= uPivot.w * dot(away, away);
    return p;
}

vec4 ToClip(vec3 p) { return uToClip * vec4(Bend(p), 1.0); }

// Where the sun looks for what keeps its light from a surface.
vec3 ToShadow(vec3 p, vec3 n) { return (uToShadow * vec4(p + n * 0.05 + uSun.xyz * 0.04, 1.0)).xyz; }

// Leaves and cloth in the wind. The shadow pass calls it too, or crowns would shade themselves in blotches.
vec3 Sway(vec3 p, float amount) {
    p.xz += amount * 0.12 * vec2(sin(uEye.w * 1.3 + p.x * 0.5 + p.z * 0.3), cos(uEye.w * 1.1 + p.z * 0.6));
    return p;
}

// Shade of drifting clouds: soft enough to be looked up at vertices.
float CloudShade(vec2 p) {
    float cloud = textureLod(uNoise, p / 120.0 + uEye.w * vec2(0.004, 0.0025), 0.0).r;
    return 0.78 + 0.22 * Ramp(0.30, 0.55, cloud);
}
