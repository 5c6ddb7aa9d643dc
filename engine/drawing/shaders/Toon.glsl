// Solid shapes as if painted: a light tone, a lit one and a shade, with soft edges between them.
uniform float _Sway = 0;    // how far the wind moves what stands a unit high
#ifdef Corners
void move() { place += swayed(_Sway); }
#else
vec4 surface() {
    return vec4(hazed(painted(tint.rgb, dot(normalize(normal), -sunWay.xyz), 0), 1, place), 1);
}
#endif
