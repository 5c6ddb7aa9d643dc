vec4 surface() {
    return picture(uv);
}
