// Soft, warm light on simple shapes: the sun reaches a little around the edge, sky and ground fill the rest.
uniform vec4 _BaseColor = vec4(1);

vec4 surface() {
    vec4 color = picture(uv) * tint * vec4(_BaseColor.rgb * _BaseColor.a, _BaseColor.a);
    vec3 up = normalize(normal);
    float sun = max(dot(up, -sunWay.xyz) * 0.8 + 0.2, 0);
    color.rgb *= skyLight(up.y) + sunLight() * sun + lampLight(place, up);
    return vec4(hazed(color.rgb, color.a, place), color.a);
}
