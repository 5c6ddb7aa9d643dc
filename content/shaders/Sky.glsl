// The sky by direction: haze at the horizon, deeper colour above, a glow around the sun, clouds, and stars when it is dark.
uniform sampler2D _Clouds;
uniform float _Exposure = 1;
uniform vec4 _Noon = vec4(0);   // how blue it is on a clear day; such a sky has no clouds of its own

float star(vec2 at) {
    vec2 cell = floor(at);
    float chance = fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
    return chance > 0.965 ? smoothstep(0.16, 0.02, length(fract(at) - 0.5)) * (0.6 + 0.4 * sin(eye.w * 2 + chance * 900)) : 0;
}

vec4 surface() {
    vec3 way = normalize(place - eye.xyz);
    float up = smoothstep(-0.02, 0.5, way.y);
    vec3 color = skyColor(mix(up, smoothstep(-0.02, 0.26, way.y), smoothstep(0.12, 0.42, fog.r - fog.b)));   // layers lie low
    float day = _Noon.a * smoothstep(0.55, 0.85, fog.g) * smoothstep(0.3, 0.1, fog.r - fog.b);
    color = mix(color, mix(fog.rgb, _Noon.rgb, smoothstep(0.0, 0.17, way.y)), day);
    color += sunColor.rgb * pow(max(dot(way, -sunWay.xyz), 0), 24) * 0.35;
    float dark = smoothstep(0.46, 0.38, sky.g);
    color += vec3(0.9, 0.95, 1) * dark * up * star(way.xy / max(way.z, 0.2) * 26);
    vec2 far = way.xz / (max(way.y, 0) + 0.18);
    float cloud = texture(_Clouds, far * vec2(0.3, 0.42) + eye.w * vec2(0.0015, 0)).r + texture(_Clouds, far * vec2(0.9, 1.3) + 0.3).r * 0.3;
    color = mix(color, daylight() * vec3(1, 0.99, 0.97), smoothstep(0.5, 0.62, cloud) * smoothstep(0.02, 0.16, way.y) * 0.75 * (1 - _Noon.a));
    return vec4(color * _Exposure, 1);
}
