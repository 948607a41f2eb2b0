// Where the vertex of a mesh that stands in many places belongs.
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec4 aColor;     // opacity: baked shade
layout(location = 3) in vec4 aExtra;     // sway, glow, gloss, joint
layout(location = 4) in vec4 aRow0;
layout(location = 5) in vec4 aRow1;
layout(location = 6) in vec4 aRow2;
layout(location = 7) in vec4 aTint;      // opacity: of the whole thing
layout(location = 8) in vec4 aOverlay;

#ifdef JOINTS
uniform vec4 uJoints[96];    // three rows each
#endif

struct Placed {
    vec3 position, normal;
};

Placed PlaceVertex() {
#ifdef JOINTS
    int joint = int(aExtra.w * 255.0 + 0.5) * 3;
    vec4 row0 = uJoints[joint], row1 = uJoints[joint + 1], row2 = uJoints[joint + 2];
#else
    vec4 row0 = aRow0, row1 = aRow1, row2 = aRow2;
#endif
    vec4 p = vec4(aPosition, 1.0);
    Placed placed;
    placed.position = Sway(vec3(dot(row0, p), dot(row1, p), dot(row2, p)), aExtra.x);
    placed.normal = vec3(dot(row0.xyz, aNormal), dot(row1.xyz, aNormal), dot(row2.xyz, aNormal));
    return placed;
}
