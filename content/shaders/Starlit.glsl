// Ground on which lamps lie as stars: AddLightData says how deep the notches between the rays are.
vec4 surface() {
    vec3 color = picture(uv).rgb * tint.rgb;
    vec3 lit = painted(color, 0.5, shadowed(place));
    for (int i = 0; i < litLamps; i++) {
        vec2 away = place.xz - lamps[i * 2].xz;
        float ray = pow(abs(cos(atan(away.x, away.y) * 2.5)), 3);
        float reach = lamps[i * 2].w * mix(1, mix(0.35, 1, ray), lamps[i * 2 + 1].a);
        lit += color * lamps[i * 2 + 1].rgb * smoothstep(reach, reach * 0.7, length(away));
    }
    return vec4(hazed(lit, 1, place), 1);
}
