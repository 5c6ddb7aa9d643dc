// Lets the holes in a cover grow.
uniform vec4 _Step;   // from one pixel to the next, across and up

vec4 surface() {
    vec4 most = picture(uv);
    for (int i = 0; i < 8; i++) {
        float angle = 0.785398 * i;
        most = max(most, picture(uv + 3 * vec2(cos(angle), sin(angle)) * _Step.xy) - 0.05);
    }
    return min(most + 0.03 * step(0.1, most.a), 1);
}
