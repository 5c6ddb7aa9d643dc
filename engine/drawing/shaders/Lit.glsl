uniform vec4 _BaseColor = vec4(1);

vec4 surface() {
    return picture(uv) * tint * _BaseColor;
}
