// Closes another picture over a camera's: a circle that shuts from the edges, or all of it at once.
uniform sampler2D _BaseTex;   // a single pixel stands for none
uniform float _Percent;
uniform float _Simple;

// The other picture covers the view as a backdrop does. So one that is the backdrop seems to be all that is left.
vec4 backdrop(float aspect) {
    vec2 size = textureSize(_BaseTex, 0);
    if (size.x <= 1) return vec4(0, 0, 0, 1);
    float wider = aspect * size.y / size.x;
    return texture(_BaseTex, (uv - 0.5) * min(vec2(1), vec2(wider, 1 / wider)) + 0.5);
}

vec4 surface() {
    float aspect = dFdy(uv.y) / dFdx(uv.x);   // pixels are square, the picture isn't
    vec2 round = vec2(aspect, 1);
    float open = (1 - _Percent) * (length(0.5 * round) + 0.05) - length((uv - 0.5) * round);
    return mix(picture(uv), backdrop(aspect), _Simple > 0.5 ? _Percent : 1 - smoothstep(0, 0.05, open));
}
