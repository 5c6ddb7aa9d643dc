// Brings a camera's picture in: a circle that opens from the middle, or all of it at once.
uniform sampler2D _BaseTex;   // a single pixel stands for none
uniform float _Percent = 1;
uniform float _Simple;

vec4 surface() {
    vec4 before = textureSize(_BaseTex, 0).x > 1 ? texture(_BaseTex, uv) : vec4(0, 0, 0, 1);
    vec2 round = vec2(dFdy(uv.y) / dFdx(uv.x), 1);   // pixels are square, the picture isn't
    float open = _Percent * (length(0.5 * round) + 0.05) - length((uv - 0.5) * round);
    return mix(before, picture(uv), _Simple > 0.5 ? _Percent : smoothstep(0, 0.05, open));
}
