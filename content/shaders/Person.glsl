// People: painted as things are, but light reaches further round them and shadows of others lie softly on them, so that faces stay bright.
#ifdef Corners
void move() { light = lampLight(place, normalize(normal)); }
#else
vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    if (uv.x >= 0) own *= picture(uv).rgb;
    vec3 color = painted(own, dot(normalize(normal), -sunWay.xyz) + 0.16, shadowed(place) * 0.35);
    return vec4(hazed(color + own * light, 1, place), 1) * tint.a;
}
#endif
