// Closes another picture over that of a camera: from the edges to the middle, or everywhere at once.
uniform sampler2D _BaseTex;   // covers the view as a backdrop does; a single pixel stands for none
uniform float _Percent;
uniform float _Simple;

vec4 surface() {
    vec2 size = vec2(textureSize(_BaseTex, 0));
    vec2 round = vec2(dFdy(uv.y) / dFdx(uv.x), 1);   // pixels are square, the picture isn't
    float wider = round.x * size.y / size.x;
    vec4 after = size.x > 1 ? texture(_BaseTex, 0.5 + (uv - 0.5) * vec2(min(wider, 1), min(1 / wider, 1))) : vec4(0, 0, 0, 1);
    float open = (1 - _Percent) * (length(0.5 * round) + 0.05) - length((uv - 0.5) * round);
    return mix(after, picture(uv), _Simple > 0.5 ? 1 - _Percent : smoothstep(0, 0.05, open));
}
