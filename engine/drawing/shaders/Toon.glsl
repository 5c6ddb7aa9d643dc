// Solid shapes as if painted: a light tone, a lit one and a shade, with soft edges between them. Pictures among them keep their own tones.
uniform float _Sway = 0;    // how far the wind moves what stands a unit high
#ifdef Corners
void move() {
    place += swayed(_Sway);
    lampGlow = lampLight(place, normalize(normal));
}
#else
vec4 surface() {
#ifdef Mesh
    vec3 color = painted(tint.rgb, dot(normalize(normal), -sunWay.xyz), shadowed(place));
    return vec4(hazed(color + tint.rgb * lampGlow, 1, place), 1);
#else
    vec4 color = withLooks(picture(uv) * tint);
    return vec4(hazed(color.rgb * (daylight() + lampGlow), color.a, place), color.a);
#endif
}
#endif
