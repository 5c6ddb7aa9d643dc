// Softens a picture in one direction (a Gaussian blur).
uniform vec4 _Step;         // from one sample to the next

vec4 surface() {
    vec4 sum = picture(uv) * 0.204;
    sum += (picture(uv + _Step.xy) + picture(uv - _Step.xy)) * 0.180;
    sum += (picture(uv + _Step.xy * 2) + picture(uv - _Step.xy * 2)) * 0.124;
    sum += (picture(uv + _Step.xy * 3) + picture(uv - _Step.xy * 3)) * 0.066;
    return sum + (picture(uv + _Step.xy * 4) + picture(uv - _Step.xy * 4)) * 0.028;
}
