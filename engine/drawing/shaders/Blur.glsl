// Mixes each pixel with its neighbours.
uniform vec4 _Step;   // from one pixel to the next, across and up

vec4 surface() {
    vec4 sum = 4 * picture(uv);
    for (int i = -1; i <= 1; i += 2) {
        sum += 2 * (picture(uv + vec2(i, 0) * _Step.xy) + picture(uv + vec2(0, i) * _Step.xy));
        sum += picture(uv + vec2(i, 1) * _Step.xy) + picture(uv + vec2(i, -1) * _Step.xy);
    }
    return sum / 16;
}
