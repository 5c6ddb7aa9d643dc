// A band of light that runs over a picture from time to time. Lengths are interface units.
const float period = 2.4, speed = 900, width = 46, slant = 0.5;

vec4 surface() {
    vec4 color = withLooks(picture(uv) * tint);
    float band = mod(sunWay.w, period) * speed - extra.x + extra.y * slant - 4 * width;
    float light = 0.75 * smoothstep(width, 0, abs(band)) + 0.5 * smoothstep(9, 5, abs(band - 1.6 * width));
    return vec4(mix(color.rgb, vec3(color.a), min(light, 1)), color.a);
}
