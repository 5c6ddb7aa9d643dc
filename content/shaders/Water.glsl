// Painted water with its banks. The picture's red grows with the way from the shore, its green shows where it is deep.
uniform sampler2D _Ripples;
uniform vec4 _Deep = vec4(0.24, 0.58, 0.87, 1);
uniform vec4 _Water = vec4(0.36, 0.72, 0.94, 1);
uniform vec4 _Shallow = vec4(0.58, 0.9, 0.98, 1);
uniform vec4 _Bank = vec4(0.93, 0.78, 0.52, 1);

vec4 surface() {
    float time = eye.w;
    vec2 lake = picture(uv).rg;
    float wet = lake.r;
    float lap = wet + sin(time * 1.4 + place.x * 1.7 + place.z * 2.3) * 0.025;   // the edge comes and goes
    float sharp = fwidth(wet) + 0.01;

    vec2 wave = place.xz * vec2(0.16, 0.3);
    float ripples = texture(_Ripples, wave + vec2(time * 0.012, sin(time * 0.5 + place.x) * 0.02)).r;
    float deep = lake.g + sin(time * 0.8 + place.x * 1.3 - place.z) * 0.06;
    vec3 water = mix(_Shallow.rgb, _Water.rgb, smoothstep(0.6, 0.97, wet));
    water = mix(water, _Deep.rgb, smoothstep(0.45, 0.55, deep) * 0.7);
    water = mix(water, vec3(1), ripples * (0.4 + 0.3 * sin(time * 0.9 + place.x * 0.8 + place.z)));
    water = mix(water, vec3(0.93, 1, 1), (1 - smoothstep(0.0, sharp, abs(lap - 0.6) - 0.025)) * 0.85);   // a line of foam
    water = painted(water, 0.4, shadowed(place) * 0.75);

    vec3 bank = mix(_Bank.rgb, _Bank.rgb * 0.72, smoothstep(0.4, 0.48, wet));
    bank = painted(mix(inked(_Bank.rgb), bank, smoothstep(0.22, 0.22 + sharp, wet)), 0.5, shadowed(place));
    vec3 color = mix(bank, water, smoothstep(0.5 - sharp, 0.5 + sharp, lap));
    float seen = smoothstep(0.16, 0.16 + sharp, wet);
    return vec4(hazed(color, 1, place) * seen, seen);
}
