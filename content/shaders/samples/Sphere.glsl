// Turns what lies within a ball into gold: SwapEffect says where the ball is and how big.
uniform vec4 OrignPos;
uniform float Radius;

vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    float inside = Radius - distance(place, OrignPos.xyz);
    float bright = dot(own, vec3(0.3, 0.59, 0.11));
    vec3 gold = mix(vec3(0.85, 0.5, 0.1), vec3(1, 0.93, 0.55), bright);
    vec3 color = painted(mix(own, gold, smoothstep(0, 0.05, inside)), dot(normalize(normal), -sunWay.xyz), shadowed(place));
    color += vec3(1, 0.9, 0.6) * smoothstep(0.14, 0, abs(inside)) * 0.8;   // the edge of the ball shines
    return vec4(hazed(color, 1, place), 1) * tint.a;
}
