// Painted pieces that fly apart and turn: FragmentEffectTool tells each piece its way, and how far all of them have come.
uniform vec4 indexAndMoveSpeedAndFactor;   // the number of the piece, its own haste, how far it flies, how much of the way is done
uniform vec4 offsetPosAndRotate;           // where it flies to
uniform vec4 rotateAxisAndSpeed;
uniform vec4 mainColor;                    // goes over the piece as its alpha says
#ifdef Corners
void move() {
    float done = indexAndMoveSpeedAndFactor.w;
    float angle = rotateAxisAndSpeed.w * done * 9;
    vec3 axis = rotateAxisAndSpeed.xyz + vec3(0, 0.0001, 0);
    vec3 from = place - origin;
    place = origin + from * cos(angle) + cross(axis, from) * sin(angle) + axis * dot(axis, from) * (1 - cos(angle));
    normal = normal * cos(angle) + cross(axis, normal) * sin(angle) + axis * dot(axis, normal) * (1 - cos(angle));
    place += offsetPosAndRotate.xyz * indexAndMoveSpeedAndFactor.z * done * (0.6 + indexAndMoveSpeedAndFactor.y);
}
#else
vec4 surface() {
    vec3 color = painted(tint.rgb / max(tint.a, 0.01), dot(normalize(normal), -sunWay.xyz), 0);
    return vec4(hazed(mix(color, mainColor.rgb, mainColor.a), 1, place), 1) * tint.a;
}
#endif
