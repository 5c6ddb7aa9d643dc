// A lake is a picture of the sky: warm below the other shore, deep near the viewer. On shapes that hang upside down below it, the same water shows what lies in it.
uniform sampler2D _Lake;                        // its red grows with the way from the shore
uniform vec4 _Area = vec4(-30, -1, 60, 21);     // where that picture lies: the left and the near edge, then width and depth
uniform sampler2D _Ripples;
uniform sampler2D _Clouds;
uniform vec4 _Bank = vec4(0.95, 0.82, 0.58, 1);
uniform vec3 _Way = vec3(6.5, 0.28, 2.6);      // of the light to the viewer: where it meets the near edge, how it leans, how wide it is
uniform float _IsSea = 0;                       // 1: it reaches the horizon, and each place shows the sky that stands as high above that as it lies below
#ifdef Corners
void move() {
#ifdef Mesh
    place.x += sin(place.y * 3.2 + place.z + eye.w * 1.4) * 0.07 * min(-place.y, 1);
#endif
}
#else
vec4 surface() {
    vec3 at = place;
#ifdef Mesh
    at += (eye.xyz - place) * (place.y / (place.y - eye.y));   // where the water shows it
#endif
    vec2 across = (at.xz - _Area.xy) / _Area.zw;
    float wet = texture(_Lake, across).r;
    float sharp = fwidth(wet) + 0.01;
    float unrest = texture(_Clouds, at.xz * vec2(0.07, 0.16) + eye.w * vec2(0.012, -0.009)).r - 0.3;
    vec2 ripples = texture(_Ripples, at.xz * vec2(0.17, 0.26) + vec2(eye.w * 0.012, unrest * 0.05)).rg;   // those that lean away, and those that shine

    float mirrored = smoothstep(-0.02, 0.26, normalize(eye.xyz - at).y);   // as the sky itself
    float high = mix((0.84 - across.y) * 1.55, mirrored, _IsSea) + unrest * 0.14 - ripples.r * 0.26;   // a ripple leans away, and shows what is lower
    vec3 color = skyColor(clamp(high, 0, 1)) * (1 - vec3(0.1, 0.17, 0.06) * _IsSea);   // a little deeper, so that one sees where it ends
#ifdef Mesh
    vec3 own = tint.rgb / max(tint.a, 0.01);
    vec3 lying = painted(own, dot(normalize(normal) * vec3(1, -1, 1), -sunWay.xyz), 0) * 0.72;
    color = mix(color, lying, 0.78 * exp(place.y * 0.22) * (1 - 0.7 * ripples.r) * smoothstep(0.6, 0.85, wet));
#endif
    float beside = abs(at.x - _Way.x - (at.z - _Area.y) * _Way.y) / _Way.z + unrest;
    color = mix(color, min(sunColor.rgb * 1.25 + 0.12, 1), ripples.g * max(smoothstep(0.12, 0.4, unrest) * 0.35, smoothstep(1.1, 0.3, beside)));

    vec3 night = 1 - vec3(0.3, 0.34, 0.32) * (1 - smoothstep(0.4, 0.7, dot(sunColor.rgb, vec3(0.3, 0.6, 0.1))));   // blue light would make it glow
    color *= night;
    float lap = wet + unrest * 0.05;   // the edge comes and goes
    color = mix(color, _Bank.rgb * daylight() * night, (1 - smoothstep(0.5, 0.78, wet)) * 0.4);
    color = mix(color, vec3(0.95, 1, 1) * min(daylight(), 1), (1 - smoothstep(0.0, sharp, abs(lap - 0.62) - 0.02)) * 0.75);   // a line of foam
    float seen = smoothstep(0.5 - sharp, 0.5 + sharp, lap);
    return vec4(color * seen, seen);
}
#endif
