// Shifts hue, saturation and brightness of a picture by its tint: 0.5 leaves each as it is.
vec4 surface() {
    vec4 color = picture(uv);
    vec3 shift = tint.rgb / max(tint.a, 0.001) * 2 - 1;
    float angle = shift.x * 3.14159265;
    vec3 axis = vec3(0.57735);
    color.rgb = color.rgb * cos(angle) + cross(axis, color.rgb) * sin(angle) + axis * dot(axis, color.rgb) * (1 - cos(angle));
    color.rgb = mix(vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), color.rgb, 1 + shift.y);
    color.rgb += shift.z > 0 ? (color.a - color.rgb) * shift.z : color.rgb * shift.z;
    return vec4(clamp(color.rgb, 0, color.a), color.a);
}
