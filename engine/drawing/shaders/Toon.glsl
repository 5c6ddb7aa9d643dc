// Solid shapes as if painted: a light tone, a lit one and a shade, with soft edges between them. Pictures among them keep their own tones.
uniform float _CloseEffectColor = 1;   // at 0 it shines: the player does something with it
uniform float _Daylight = 0;   // how much of its own colours is seen by night, too
uniform float _Sway = 0;    // how far the wind moves what stands a unit high
#ifdef Corners
void move() {
    place += swayed(_Sway);
    light = lampLight(place, normalize(normal));
#ifdef Mesh
    float edge = pow(1 - abs(dot(normalize(normal), normalize(eye.xyz - place))), 4);
    light += (1 - _CloseEffectColor) * (0.8 + 0.4 * sin(eye.w * 5)) * edge;   // its own colours stay as they are
#else
    light += mix(daylight(), min(skyLight(1) * 2, daylight()) * vec3(0.78, 0.77, 0.86), shadowed(origin + vec3(0, 0.4, 0)));
#endif
}
#else
vec4 surface() {
#ifdef Mesh
    vec3 own = tint.rgb / max(tint.a, 0.01);
    vec3 color = painted(own, dot(normalize(normal), -sunWay.xyz), shadowed(place));
    vec3 byDay = own * (0.82 + 0.18 * smoothstep(-0.2, 0.5, dot(normalize(normal), -sunWay.xyz)));
    return vec4(hazed(max(color + own * light, byDay * _Daylight), 1, place), 1) * tint.a;
#else
    vec4 color = withLooks(picture(uv) * tint);
    return vec4(hazed(color.rgb * light, color.a, place), color.a);
#endif
}
#endif
