// Places the corners of flat geometry, or of meshes where Mesh is defined.
out vec3 place;
out vec3 normal;
out vec2 uv;
out vec4 tint;              // with the alpha multiplied in
out vec3 looks;             // whiten, grey, glow
out vec2 extra;
flat out int slot;
out float gl_ClipDistance[4];

void finish(int clip) {
    gl_Position = viewProjection * vec4(place, 1);
    vec2 inside = vec2(0.5);
    if (clip > 0) inside = vec2(dot(clips[clip * 2 - 2], vec4(place, 1)), dot(clips[clip * 2 - 1], vec4(place, 1)));
    gl_ClipDistance[0] = inside.x;
    gl_ClipDistance[1] = 1 - inside.x;
    gl_ClipDistance[2] = inside.y;
    gl_ClipDistance[3] = 1 - inside.y;
}

#ifdef Mesh
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in vec2 cornerUv;
layout(location = 3) in vec4 cornerColor;
layout(location = 4) in vec4 columnX;
layout(location = 5) in vec4 columnY;
layout(location = 6) in vec4 columnZ;
layout(location = 7) in vec4 meshTint;
layout(location = 8) in int meshClip;

void main() {
    vec4 corner = vec4(cornerPlace, 1);
    place = vec3(dot(corner, columnX), dot(corner, columnY), dot(corner, columnZ));
    mat3 turn = transpose(mat3(columnX.xyz, columnY.xyz, columnZ.xyz));
    vec3 stretch = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
    normal = turn * (cornerNormal / max(stretch, vec3(1e-12)));
    uv = cornerUv;
    tint = cornerColor * meshTint;
    tint.rgb *= tint.a;
    looks = vec3(0);
    extra = vec2(0);
    slot = 0;
    finish(meshClip);
}
#else
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in uvec4 cornerLooks;
layout(location = 4) in vec2 cornerExtra;

void main() {
    place = cornerPlace;
    normal = vec3(0, 0, -1);
    uv = cornerUv;
    tint = vec4(cornerColor.rgb * cornerColor.a, cornerColor.a);
    looks = vec3(cornerLooks.yzw) / 255;
    extra = cornerExtra;
    slot = int(cornerLooks.x & 7u);
    finish(int(cornerLooks.x >> 3u));
}
#endif
