// The painted ground. The picture lies where _Area says, and its edge goes on around it.
uniform vec4 _Area = vec4(0, 0, 1, 1);   // the left and the near edge, then width and depth, in world units

vec4 surface() {
    vec3 color = picture((place.xz - _Area.xy) / _Area.zw).rgb;
    float cloud = sin(place.x * 0.21 + eye.w * 0.06) + sin(place.z * 0.27 - place.x * 0.11 + eye.w * 0.05) + sin((place.x + place.z) * 0.13 - eye.w * 0.04);
    color *= 1 - 0.09 * smoothstep(0.5, 1.3, cloud);   // clouds pass over
    return vec4(hazed(painted(color, 0.5, shadowed(place)) + color * lampLight(place, vec3(0, 1, 0)), 1, place), 1);
}
