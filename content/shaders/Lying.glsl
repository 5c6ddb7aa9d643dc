// Pictures on the ground, such as patches of soil and fallen leaves: the light of the ground falls on them.
vec4 surface() {
    vec4 color = picture(uv) * tint;
    vec3 own = color.rgb / max(color.a, 0.01);
    return vec4(hazed(painted(own, 0.5, shadowed(place)) + own * lampLight(place, vec3(0, 1, 0)), 1, place) * color.a, color.a);
}
