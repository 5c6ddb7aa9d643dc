// Pictures on the ground, such as patches of soil and fallen leaves: the light of the ground falls on them.
vec4 surface() {
    vec4 color = picture(uv) * tint;
    return vec4(hazed(painted(color.rgb / max(color.a, 0.01), 0.5, shadowed(place)), 1, place) * color.a, color.a);
}
