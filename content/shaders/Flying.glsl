// Pictures that fly about among people. They have firm edges and hide what is behind them, so that close views keep them sharp, too.
vec4 surface() {
    vec4 color = withLooks(picture(uv) * tint);
    if (color.a < 0.5) discard;
    return color;
}
