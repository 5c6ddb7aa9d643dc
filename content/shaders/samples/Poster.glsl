// A picture on the front of a shape, from where it stands upwards.
uniform float _Size = 1;   // how wide and high the picture is
#ifdef Corners
void move() { uv = (place - origin).xy / _Size + vec2(0.5, 0); }
#else
vec4 surface() {
    vec4 color = picture(uv);
    return vec4(hazed(mix(tint.rgb, color.rgb, color.a) * daylight(), 1, place), 1) * tint.a;
}
#endif
