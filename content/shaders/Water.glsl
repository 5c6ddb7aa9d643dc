// Painted water with its banks. The picture's red grows with the way from the shore, its green shows where it is deep.
uniform sampler2D _Ripples;
uniform sampler2D _Clouds;
uniform vec4 _Deep = vec4(0.24, 0.58, 0.87, 1);
uniform vec4 _Water = vec4(0.36, 0.72, 0.94, 1);
uniform vec4 _Shallow = vec4(0.58, 0.9, 0.98, 1);
uniform vec4 _Bank = vec4(0.93, 0.78, 0.52, 1);

vec4 surface() {
    vec2 lake = picture(uv).rg;
    float wet = lake.r;
    float unrest = texture(_Clouds, place.xz * vec2(0.09, 0.14) + eye.w * vec2(0.02, -0.013)).r - 0.3;
    float lap = wet + unrest * 0.05;   // the edge comes and goes
    float sharp = fwidth(wet) + 0.01;

    float ripples = texture(_Ripples, place.xz * vec2(0.16, 0.3) + vec2(eye.w * 0.012, unrest * 0.05)).r;
    vec3 water = mix(_Shallow.rgb, _Water.rgb, smoothstep(0.6, 0.97, wet));
    water = mix(water, _Deep.rgb, smoothstep(0.45, 0.55, lake.g + unrest * 0.15) * 0.7);
    water = mix(water, vec3(1), ripples * clamp(0.6 + unrest * 1.5, 0, 1));
    water = mix(water, vec3(0.93, 1, 1), (1 - smoothstep(0.0, sharp, abs(lap - 0.6) - 0.025)) * 0.85);   // a line of foam

    float shadow = shadowed(place);
    vec3 bank = mix(inked(_Bank.rgb), painted(mix(_Bank.rgb, _Bank.rgb * 0.72, smoothstep(0.4, 0.48, wet)), 0.5, shadow), smoothstep(0.22, 0.22 + sharp, wet));
    vec3 color = mix(bank, painted(water, 0.4, shadow * 0.75), smoothstep(0.5 - sharp, 0.5 + sharp, lap));
    float night = 1 - smoothstep(0.4, 0.7, dot(sunColor.rgb, vec3(0.3, 0.6, 0.1)));
    color *= 1 - night * vec3(0.05, 0.25, 0.48);   // blue light would make it glow
    float seen = smoothstep(0.16, 0.16 + sharp, wet);
    return vec4(hazed(color, 1, place) * seen, seen);
}
