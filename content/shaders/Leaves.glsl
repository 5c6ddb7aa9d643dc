// Crowns and bushes: the tones meet along leaves. The leaves are painted as seen from the eye, so none is ever stretched.
uniform float _Sway = 0;
uniform float _Leaves = 0.35;     // leaf pictures in a unit
uniform float _Depth = 0.8;       // how far a leaf turns to the light or away from it
#ifdef Corners
out vec3 still;                       // where it is without wind: shadows are baked there, and a leaf that leaves its own would flicker
void move() {
    extra.x = uv.x;                   // whether leaves grow here
    vec3 right = normalize(vec3(viewProjection[0].x, viewProjection[1].x, viewProjection[2].x));
    vec3 up = normalize(vec3(viewProjection[0].y, viewProjection[1].y, viewProjection[2].y));
    uv = vec2(dot(place - origin, right), dot(place - origin, up)) * _Leaves + origin.xz * 0.37;
    still = place;
    place += swayed(_Sway);
    light = lampLight(place, normalize(normal));
}
#else
in vec3 still;
vec4 surface() {
    float leaf = (picture(uv).r - 0.5) * extra.x;
    float facing = dot(normalize(normal), -sunWay.xyz) + leaf * _Depth;
    vec3 color = tint.rgb / max(tint.a, 0.01) * (1 + leaf * 0.25);
    return vec4(hazed(painted(color, facing, shadowed(still)) + color * light, 1, place), 1) * tint.a;
}
#endif
