// The painted ground. The picture lies where _Area says, and its edge goes on around it.
uniform vec4 _Area = vec4(0, 0, 1, 1);   // the left and the near edge, then width and depth, in world units
uniform sampler2D _Clouds;

vec4 surface() {
    vec3 color = picture((place.xz - _Area.xy) / _Area.zw).rgb * tint.rgb;
    color *= 1 - 0.12 * texture(_Clouds, place.xz * 0.028 + eye.w * vec2(0.004, 0.002)).r;   // clouds pass over
    return vec4(hazed(painted(color, 0.5, shadowed(place)) + color * lampLight(place, vec3(0, 1, 0)), 1, place), 1);
}
