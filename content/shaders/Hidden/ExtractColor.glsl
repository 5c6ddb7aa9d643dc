// A glow around a character on an empty picture: first only its shape in the glow's colour, which others make soft, then both together.
uniform sampler2D _SecondTex;
uniform float _Part;

vec4 surface() {
    vec4 own = picture(uv);
    if (_Part < 0.5) return vec4(1.0, 0.93, 0.62, 1) * own.a;
    vec4 glow = texture(_SecondTex, uv);
    return own + glow * (1 - own.a) * 0.9;
}
