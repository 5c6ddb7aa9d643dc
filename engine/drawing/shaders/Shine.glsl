// What is bright enough to shine, a quarter as large as the picture.
uniform float _From;

vec3 bright(vec2 at) {
    vec3 color = picture(at).rgb;
    return color * smoothstep(_From, 1, max(color.r, max(color.g, color.b)));
}

vec4 surface() {
    vec2 pixel = 1.0 / vec2(textureSize(pictures[0], 0));
    return vec4((bright(uv + pixel) + bright(uv - pixel) + bright(uv + vec2(pixel.x, -pixel.y)) + bright(uv + vec2(-pixel.x, pixel.y))) / 4, 1);
}
