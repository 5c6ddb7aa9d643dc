// What a surface has at hand. A shader's own text follows and gives vec4 surface(), the colour with its alpha multiplied in.
in vec3 place;
in vec3 normal;
in vec2 uv;
in vec4 tint;
in vec3 looks;
in vec2 extra;
in vec3 light;
flat in int slot;
out vec4 result;

#ifdef Mesh
uniform sampler2D _BaseMap;
uniform vec4 _Tiling = vec4(1, 1, 0, 0);   // how much of the picture a surface shows across and up, and from where on

vec4 picture(vec2 at) { return texture(_BaseMap, at * _Tiling.xy + _Tiling.zw); }
#elif defined(NoPicture)
uniform sampler2D pictures[1];   // for shaders that look into it by themselves

vec4 picture(vec2 at) { return vec4(1); }
#elif defined(OnePicture)
uniform sampler2D pictures[1];

vec4 picture(vec2 at) { return texture(pictures[0], at); }
#else
uniform sampler2D pictures[8];

vec4 picture(vec2 at) {
    if (slot == 1) return texture(pictures[1], at);
    if (slot == 2) return texture(pictures[2], at);
    if (slot == 3) return texture(pictures[3], at);
    if (slot == 4) return texture(pictures[4], at);
    if (slot == 5) return texture(pictures[5], at);
    if (slot == 6) return texture(pictures[6], at);
    if (slot == 7) return texture(pictures[7], at);
    return texture(pictures[0], at);
}
#endif

// What was drawn before, as it stands behind this pixel or beside it: for water, glass and hot air. Such surfaces don't see each other.
uniform sampler2D _VXTransparentColor;

vec4 behind(vec2 aside) {
    return texture(_VXTransparentColor, gl_FragCoord.xy / vec2(textureSize(_VXTransparentColor, 0)) + aside);
}

#ifdef Masked
uniform sampler2D _Masks;   // what the shapes of masks cover, a channel for each
uniform vec4 masked[2];     // how much a mask lets through where its shape is, beside what it lets through elsewhere
uniform bool isShape;       // this is such a shape

vec4 mask(vec4 color) {
    if (isShape) return vec4(color.a);
    vec4 open = masked[1] + masked[0] * texelFetch(_Masks, ivec2(gl_FragCoord.xy), 0);
    return color * open.x * open.y * open.z * open.w;
}
#else
vec4 mask(vec4 color) { return color; }
#endif

// Turns a colour white, grey or into light, as the corner asks.
vec4 withLooks(vec4 color) {
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), looks.y);
    color.rgb = mix(color.rgb, vec3(color.a), looks.x);
    return vec4(color.rgb, color.a * (1 - looks.z));
}

// The tones of a painted surface: how far it faces the sun, and how much it lies in the shadow of others.
vec3 painted(vec3 color, float facing, float shadow) {
    float lit = smoothstep(-0.02, 0.16, facing) * (1 - shadow);
    float gleam = smoothstep(0.62, 0.8, facing) * lit;
    vec3 shade = mix(mix(color, color * color, 0.42) * vec3(0.76, 0.74, 0.9), color * vec3(0.9, 0.79, 0.76), paleness(color));
    shade *= min(skyLight(1) * 2, daylight());   // what the sun doesn't reach loses its colour, too
    color += (1 - color) * sunColor.rgb * 0.2 * gleam;
    return mix(shade, color * daylight(), lit);
}

// Most of the light's tinge is taken off people, and what is bright in it counts more, so that their faces are warm at every hour.
vec3 kindly(vec3 light) {
    float most = max(light.r, max(light.g, light.b));
    return min(mix(light, vec3(dot(light, vec3(1)) / 6 + most / 2), 0.75), 1);
}

// The tones of people: wide and soft, so that no edge of a shadow crosses a face, with a warm shade on skin, hair and straw.
vec3 paintedPerson(vec3 color) {
    float facing = dot(normalize(normal), -sunWay.xyz);
    float lit = smoothstep(-0.5, 0.25, facing) * (1 - 0.2 * shadowed(place));
    float gleam = smoothstep(0.1, 0.8, facing) * lit;
    float warm = smoothstep(-0.2, 0.1, color.r - color.b);
    vec3 shade = mix(mix(color, color * color, 0.42) * vec3(0.76, 0.74, 0.9), color * vec3(0.93, 0.76, 0.7), warm);
    shade *= kindly(min(skyLight(1) * 2, daylight()));
    vec3 tone = mix(shade, (color + (1 - color) * kindly(sunColor.rgb) * 0.2 * gleam) * kindly(daylight()), lit);
    return tone + (1 - tone * tone) * color * light;   // lamps don't bleach a face that is bright already
}

vec4 surface();

void main() {
#ifdef Mesh
    if (slot == 1) {
        result = mask(tint);
        return;
    }
#endif
#ifdef DepthAlone
    if (surface().a < 0.5) discard;
    result = vec4(0);
    return;
#endif
    result = mask(surface());
#ifdef NoShortWay
    result *= 1.0000001;   // Mesa's short way for what only multiplies mistakes channels and tints; a factor above 1 keeps it away
#endif
}
