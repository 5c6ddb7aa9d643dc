// People, in the colours of what they wear.
#ifdef Corners
void move() { light = lampLight(place, normalize(normal)); }
#else
vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    if (uv.x >= 0) own *= picture(uv).rgb;
    return vec4(hazed(paintedPerson(own), 1, place), 1) * tint.a;
}
#endif
