// Lays make-up over the picture of a face. An offset is the middle of its layer, on a face of 1024 units; the layer's picture is half as large as the face.
uniform sampler2D _eyeShadow, _blusher, _lipstick;
uniform vec4 _eyeShadowOffset, _blusherOffset, _lipstickOffset;
uniform vec4 _eyeShadowColor, _blusherColor, _lipstickColor;

vec3 over(vec3 face, sampler2D layer, vec2 middle, vec4 color) {
    vec2 at = (uv - middle / 1024) * 2 + 0.5;
    if (color.a == 0 || clamp(at, 0, 1) != at) return face;
    vec4 paint = texture(layer, at) * vec4(color.rgb, 1) * color.a;
    return face * (1 - paint.a) + paint.rgb;
}

vec4 surface() {
    vec4 face = picture(uv);
    face.rgb = over(face.rgb, _eyeShadow, _eyeShadowOffset.xy, _eyeShadowColor);
    face.rgb = over(face.rgb, _blusher, _blusherOffset.xy, _blusherColor);
    face.rgb = over(face.rgb, _lipstick, _lipstickOffset.xy, _lipstickColor);
    return face;
}
