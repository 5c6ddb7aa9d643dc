// Follows Focus.glsl. The first step to what is out of focus: a smaller picture, with how soft things before the focus are as alpha.
vec4 surface() {
    vec2 pixel = 1.0 / vec2(textureSize(pictures[0], 0));
    vec3 sum = picture(uv + pixel).rgb + picture(uv - pixel).rgb + picture(uv + vec2(pixel.x, -pixel.y)).rgb + picture(uv + vec2(-pixel.x, pixel.y)).rgb;
    return vec4(sum / 4, max(-softness(uv), 0));
}
