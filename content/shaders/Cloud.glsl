// A cloud in the sky of a painted place: as light as the hour, with the sky's own colour where it is low.
vec4 surface() {
    vec4 color = picture(uv) * tint;
    return vec4(mix(color.rgb * min(daylight() * 1.05, 1), fog.rgb * color.a, 0.2 + 0.35 * smoothstep(0.1, 0.4, fog.r - fog.b)), color.a);
}
