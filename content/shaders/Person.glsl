// People: painted as things are, but light reaches further round them and shadows of others lie softly on them, so that faces stay bright.
uniform vec4 _Skin = vec4(1);
#ifdef Corners
void move() { light = lampLight(place, normalize(normal)); }
#else
vec4 surface() {
    vec4 own = tint;
    if (uv.x >= 0) own.rgb *= picture(uv).rgb;
    vec3 color = painted(own.rgb, dot(normalize(normal), -sunWay.xyz) + 0.16, shadowed(place) * 0.35);
    return vec4(hazed(color + own.rgb * light, 1, place), 1);
}
#endif
