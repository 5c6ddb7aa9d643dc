// Soft, warm light on simple shapes: the sun reaches a little around the edge, sky and ground fill the rest.
uniform vec4 _BaseColor = vec4(1);

vec3 lampLight(vec3 up) {
    vec3 light = vec3(0);
    for (int i = 0; i < 16; i += 2) {
        float range = lamps[i].w;
        if (range <= 0) break;
        vec3 way = lamps[i].xyz - place;
        float reach = clamp(1 - dot(way, way) / (range * range), 0, 1);
        light += lamps[i + 1].rgb * reach * reach * 0.6 * max(dot(up, normalize(way)) * 0.7 + 0.3, 0);
    }
    return light;
}

vec4 surface() {
    vec4 color = picture(uv) * tint * vec4(_BaseColor.rgb * _BaseColor.a, _BaseColor.a);
    vec3 up = normalize(normal);
    float sun = max(dot(up, -sunWay.xyz) * 0.8 + 0.2, 0);
    color.rgb *= mix(ground.rgb, sky.rgb, up.y * 0.5 + 0.5) + sunColor.rgb * sun * 0.55 + lampLight(up);

    float haze = fog.a * smoothstep(fogRange.x, fogRange.y, distance(place, eye.xyz));
    return vec4(mix(color.rgb, fog.rgb * color.a, haze), color.a);
}
