// Doors and windows of homes: solid shapes as if painted, and what is coral on them has the colour of who lives there.
uniform vec4 _Cloth = vec4(1, 0, 0, 1);
#ifdef Corners
void move() {
    light = lampLight(place, normalize(normal));
}
#else
vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    float coral = step(abs(own.g - own.b), 0.2 * own.r) * step(0.3, own.r - own.g);
    own = mix(own, own.g + (own.r - own.g) * _Cloth.rgb, coral);
    return vec4(hazed(painted(own, dot(normalize(normal), -sunWay.xyz), shadowed(place)) + own * light, 1, place), 1) * tint.a;
}
#endif
