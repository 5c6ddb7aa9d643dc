vec4 surface() {
    return withLooks(picture(uv) * tint);
}
