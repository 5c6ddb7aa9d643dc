#version 330 core

// What every shader knows about the picture. FrameValues fills it in.
layout(std140) uniform Frame {
    mat4 viewProjection;
    vec4 eye;               // its place; w is the game time in seconds
    vec4 sunWay, sunColor;  // sunWay.w is the real time, for interfaces of a stopped game
    vec4 sky, ground;
    vec4 fog;
    vec2 fogRange;
    int litLamps;           // the first ones
    float shadowShare;      // how much of what shadows do is seen
    vec4 focus;             // from how far away on everything is soft, and as z up to where; 0 where nothing is
    vec4 lines;             // x is the least width of outlines one unit away
    mat4 shadowView;
    vec4 lamps[16];         // place and reach, then colour and what the lamp has for shaders of one's own
    vec4 clips[62];         // how far across a clip a point lies, then how far up
};

// How thick the haze is between the eye and a place.
float hazeBefore(vec3 at) { return fog.a * smoothstep(fogRange.x, fogRange.y, distance(at, eye.xyz)); }

#if defined(Mesh) && !defined(Corners)
in float haze;              // worked out for corners: on meshes they lie close together
#define hazeBefore(at) haze
#endif

// A colour, with its alpha multiplied in, behind the haze before its place.
vec3 hazed(vec3 color, float alpha, vec3 at) { return mix(color, fog.rgb * alpha, hazeBefore(at)); }

// What lamps add to a surface that looks that way.
vec3 lampLight(vec3 at, vec3 way) {
    vec3 light = vec3(0);
#ifdef NoLamps
    return light;
#endif
    for (int i = 0; i < litLamps; i++) {   // i * 2 below keeps drivers from writing it out for all eight, lit or not
        vec4 lamp = lamps[i * 2];
        vec3 to = lamp.xyz - at;
        float reach = clamp(1 - dot(to, to) / (lamp.w * lamp.w), 0, 1);
        light += lamps[i * 2 + 1].rgb * reach * reach * 0.6 * max(dot(way, normalize(to)) * 0.7 + 0.3, 0);
    }
    float most = max(light.r, max(light.g, light.b));
    return light * inversesqrt(1 + most * most * 2);   // many lamps at one place light it hardly more than one: colours stay to be seen
}

// The light of the sky and of the sun on what they reach wholly.
vec3 skyLight(float up) { return mix(ground.rgb, sky.rgb, up * 0.5 + 0.5); }
vec3 sunLight() { return sunColor.rgb * 0.55; }
vec3 daylight() { return skyLight(1) + sunLight(); }

// The sky without its clouds, from the horizon at 0 up to 1. While the sun is low it has layers: gold or rose, then violet, then blue.
vec3 skyColor(float up) {
    vec3 layers = mix(mix(fog.rgb, vec3(0.96, 0.53, 0.45), smoothstep(0.0, 0.36, up)), vec3(0.62, 0.45, 0.76), smoothstep(0.3, 0.66, up));
    layers = mix(layers, vec3(0.22, 0.42, 0.76), smoothstep(0.6, 1.0, up));
    return mix(mix(fog.rgb, sky.rgb * vec3(0.72, 1.3, 1.62), up), layers, smoothstep(0.12, 0.42, fog.r - fog.b));
}

// How pale a colour is, from 0 to 1: pale things have warm shades and brown lines.
float paleness(vec3 color) {
    float high = max(color.r, max(color.g, color.b));
    return smoothstep(0.42, 0.24, (high - min(color.r, min(color.g, color.b))) / max(high, 0.001));
}

// The colour of the line around a shape.
vec3 inked(vec3 color) {
    vec3 deep = mix(color * (0.42 * color + 0.06), vec3(0.5, 0.3, 0.17), paleness(color) * smoothstep(0.3, 0.7, color.r));
    return deep * min(daylight(), 1);
}

uniform sampler2D _Shadows;

// How much the sun is kept from a place by what stands still, from 0 to 1.
float shadowed(vec3 at) {
    vec3 seen = (shadowView * vec4(at, 1)).xyz;
    vec2 depths = texture(_Shadows, seen.xy).rg;
    float behind = min(seen.z, 1) - depths.r;   // beyond the end of the map there is light
    float spread = max(depths.g - depths.r * depths.r, 0.000001);
    vec2 within = clamp(10 - abs(seen.xy * 20 - 10), 0, 1);   // its last row would go on for ever
    return behind > 0 ? shadowShare * smoothstep(0.3, 0.8, behind * behind / (spread + behind * behind)) * within.x * within.y : 0;
}
