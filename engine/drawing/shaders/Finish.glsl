// The last look at a camera's picture: what is defined here is done to it.
#ifdef DepthOfField
uniform sampler2D _Soft;    // with what soft things before the focus cover as alpha
uniform vec4 _Haze;         // the light of the air, which lies over what is soft behind the focus

// Soft things before the focus have no edge of their own: they reach over what is sharp beside them.
vec3 focused(vec3 color, vec2 at) {
    float own = softness(at), before = max(-own, 0);
    vec4 soft = texture(_Soft, uv);
    color = mix(color, soft.rgb, min(max(abs(own), 2 * soft.a - before), 1));
    return color + max(1 - color, 0) * _Haze.rgb * max(own, 0);
}
#endif

#ifdef AmbientOcclusion
uniform sampler2D _Closed;
uniform float _ClosedStrength;
#endif

#ifdef Bloom
uniform sampler2D _Shine;
uniform float _ShineStrength;
#endif

#ifdef ToneCurves
uniform vec4 _Curve0, _Curve1, _Curve2, _Curve3;

vec3 graded(vec3 color) {
    vec3 at = clamp(color, 0, 1);
    return _Curve0.rgb + at * (_Curve1.rgb + at * (_Curve2.rgb + at * _Curve3.rgb));
}
#elif defined(ColorGrading)
uniform sampler2D _Lookup;
uniform float _GradingStrength;

vec3 graded(vec3 color) {
    vec3 at = clamp(color, 0, 1) * 15;
    vec2 place = (vec2(floor(at.b) * 16 + at.r, at.g) + 0.5) / vec2(256, 16);
    vec3 less = textureLod(_Lookup, place, 0).rgb;
    vec3 more = textureLod(_Lookup, place + vec2(at.b < 15 ? 16.0 / 256 : 0, 0), 0).rgb;
    return mix(color, mix(less, more, fract(at.b)), _GradingStrength);
}
#endif

// The picture with what belongs to each place of it.
vec3 seen(vec2 at) {
    vec3 color = textureLod(pictures[0], at, 0).rgb;
#ifdef AmbientOcclusion
    color *= mix(vec3(1), vec3(0.4, 0.36, 0.55), min(texture(_Closed, uv).r * _ClosedStrength, 1));   // as shadows are coloured
#endif
#ifdef DepthOfField
    color = focused(color, at);
#endif
    return color;
}

#ifdef Smoothing
uniform float _Smoothness;  // how much is seen of edges that are smooth already, where alpha is 0: see StandingPart.cs

float bright(vec3 color) { return dot(color.rg, vec2(0.35, 0.65)); }
float bright(ivec2 at) { return bright(texelFetch(pictures[0], at, 0).rgb); }

// Blurs along edges in place of several samples a pixel (FXAA). A processor reads a single pixel at half the cost of a mixed one.
vec4 smoothed() {
    ivec2 size = textureSize(pictures[0], 0), at = ivec2(uv * size), last = size - 1;
    ivec2 low = max(at - 1, 0), high = min(at + 1, last);
    float a = bright(ivec2(low.x, high.y)), b = bright(high), c = bright(low), d = bright(ivec2(high.x, low.y));
    vec2 way = vec2(c + d - a - b, a + c - b - d);
    way = clamp(way / (min(abs(way.x), abs(way.y)) + (a + b + c + d) * 0.03 + 0.01), -3, 3) * 0.25 / size;
    vec3 color = (seen(uv - way) + seen(uv + way)) / 2;
    vec4 own = texelFetch(pictures[0], at, 0);
#ifndef DepthOfField
    vec3 crisp = own.rgb + 0.25 * (bright(own.rgb) - (a + b + c + d) / 4);   // as much as the step up to the window takes
    color = mix(color, crisp, _Smoothness * (1 - own.a));
#endif
    return vec4(color, _Smoothness > 0 ? 1 : own.a);
}
#endif

vec4 surface() {
#ifdef Smoothing
    vec4 color = smoothed();
#else
    vec4 color = vec4(seen(uv), picture(uv).a);
#endif
#ifdef Bloom
    color.rgb += (1 - color.rgb) * texture(_Shine, uv).rgb * _ShineStrength;
#endif
#ifdef ColorGrading
    color.rgb = graded(color.rgb);
#endif
    return color;
}
