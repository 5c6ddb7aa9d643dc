// Lets one background turn into the next. Both must have textures of their own.
uniform sampler2D _BlendTex;
uniform float _Intensity = 1;   // how much of the first one is left

vec4 surface() {
    return withLooks(mix(texture(_BlendTex, uv), picture(uv), _Intensity) * tint);
}
