// Paper on the walls of a room. Its picture starts over along each wall, and it is darker below the ceiling and where two walls meet.
uniform vec4 _Paper = vec4(1, 1, 0, 0);   // how wide and high the picture is, then x and z of the corner, in world units

vec4 surface() {
    vec3 way = normalize(normal);
    float along = abs(way.x) > abs(way.z) ? _Paper.w - place.z : place.x - _Paper.z;
    vec3 color = picture(vec2(along, place.y) / _Paper.xy).rgb;
    color *= mix(vec3(0.74, 0.85, 0.9), vec3(1), smoothstep(0, 2.2, abs(along)) * smoothstep(4, 2.9, place.y));
    return vec4(hazed(painted(color, 0.5, shadowed(place)) + color * lampLight(place, way), 1, place), 1);
}
