// White parts of a painted shape take one colour.
uniform vec4 _Color = vec4(1);

vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    own *= mix(vec3(1), _Color.rgb, smoothstep(0.9, 0.98, min(own.r, min(own.g, own.b))));
    return vec4(hazed(painted(own, dot(normalize(normal), -sunWay.xyz), 0), 1, place), 1) * tint.a;
}
