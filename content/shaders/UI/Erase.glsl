// A cover with holes where strokes have wiped it away.
uniform sampler2D _BlitTex;
uniform vec4 _Size = vec4(1);   // of the cover, in interface units

vec4 surface() {
    return withLooks(picture(uv) * tint) * (1 - smoothstep(0.2, 0.8, texture(_BlitTex, extra / _Size.xy).a));
}
