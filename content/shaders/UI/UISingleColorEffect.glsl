// Only the shape of a picture, in one colour.
uniform vec4 _Color = vec4(1);

vec4 surface() {
    return vec4(_Color.rgb, 1) * picture(uv).a * tint.a * _Color.a;
}
