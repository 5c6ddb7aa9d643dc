// Places the corners of flat geometry, or of meshes where Mesh is defined. A shader's own "void move()" may change all that is set here.
out vec3 place;
out vec3 normal;
out vec2 uv;
out vec4 tint;              // with the alpha multiplied in
out vec3 looks;             // whiten, grey, glow
out vec2 extra;
out vec3 light;             // for shaders that work it out by corners
flat out int slot;          // of the picture; for meshes whether this is the line around them
out float gl_ClipDistance[4];

vec3 origin = vec3(0);      // where a mesh stands, or a picture of which "extra" says how high the corner is

// The way of the wind with what grows at the origin.
vec3 swayed(float strength) {
    float phase = eye.w * 1.3 + origin.x * 0.7 + origin.z * 0.4;
    return vec3(1, 0, 0.4) * strength * max(place.y - origin.y, 0) * (sin(phase) + 0.4 * sin(phase * 2.7 + place.y));
}

#ifdef Moves
void move();
#else
void move() {}
#endif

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
out float haze;
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in vec2 cornerUv;
layout(location = 3) in vec4 cornerColor;
layout(location = 4) in vec4 cornerLine;
layout(location = 5) in vec4 columnX;
layout(location = 6) in vec4 columnY;
layout(location = 7) in vec4 columnZ;
layout(location = 8) in vec4 meshTint;
layout(location = 9) in int meshClip;
layout(location = 11) in uint cornerMark;      // 1 for the hull that is the outline

#ifdef Skinned
layout(location = 10) in uvec4 cornerHold;     // two bones, and how much the second one holds
layout(std140) uniform Pose { vec4 bones[384]; };

vec4 column(int which) {
    return mix(bones[int(cornerHold.x) * 3 + which], bones[int(cornerHold.y) * 3 + which], float(cornerHold.z) / 255);
}
#endif

uniform float _Outline;
uniform vec4 _OutlineColor = vec4(0);   // instead of the shape's own, deeper one; such a line lies behind all others

// A hull around the shape, of which only the far side is seen: what looks out behind the shape is its line.
void drawLine(vec3 away) {
    vec3 toEye = eye.xyz - place;
    float far = length(toEye);
    float width = length(cornerLine.xyz) * 2 * max(_Outline * pow(far, 0.7), lines.x * far);
    if (width > 0) place += normalize(away) * width;
    gl_Position = viewProjection * vec4(place, 1);
    float forward = cornerLine.w / 4 - _OutlineColor.a;
#ifdef Skinned
    if (forward < 0) forward *= lines.x > 0 ? 4 : 1.8;   // else it would look out in specks where clothes lie on each other
#endif
    vec4 nearer = viewProjection * vec4(place + toEye / far * forward, 1);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
    tint.rgb = hazed(mix(inked(tint.rgb / max(tint.a, 0.01)), _OutlineColor.rgb, _OutlineColor.a), 1, place) * tint.a;
}

void main() {
#ifdef Skinned
    vec4 x = column(0), y = column(1), z = column(2);
#else
    vec4 x = columnX, y = columnY, z = columnZ;
#endif
    vec4 corner = vec4(cornerPlace, 1);
    place = vec3(dot(corner, x), dot(corner, y), dot(corner, z));
    origin = vec3(x.w, y.w, z.w);
    mat3 turn = transpose(mat3(x.xyz, y.xyz, z.xyz));
    vec3 stretch = max(vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2])), vec3(1e-12));
    normal = turn * (cornerNormal / stretch);
    uv = cornerUv;
    tint = cornerColor * meshTint;
    tint.rgb *= tint.a;
    looks = vec3(0);
    extra = vec2(0);
    slot = int(cornerMark);
    light = vec3(0);
    move();
    haze = hazeBefore(place);
    finish(meshClip);
    if (slot == 1) drawLine(turn * (cornerLine.xyz / stretch));
#ifndef Skinned
    if (slot == 1 && focus.x > 0) {
        float far = (viewProjection * vec4(origin, 1)).w;
        if (far > focus.x || far < focus.z) gl_Position = vec4(0, 0, 2, 1);   // nobody misses the line around what is soft
    }
#endif
}
#else
layout(location = 0) in vec3 cornerPlace;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in uvec4 cornerLooks;
layout(location = 4) in vec2 cornerExtra;

void main() {
    place = cornerPlace;
    origin = place - vec3(0, cornerExtra.x, 0);
    normal = vec3(0, 0, -1);
    uv = cornerUv;
    tint = vec4(cornerColor.rgb * cornerColor.a, cornerColor.a);
    looks = vec3(cornerLooks.yzw) / 255;
    extra = cornerExtra;
    slot = int(cornerLooks.x & 7u);
    light = vec3(0);
    move();
    finish(int(cornerLooks.x >> 3u));
}
#endif
