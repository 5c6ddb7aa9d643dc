// Things that a plane can cut open, so that one sees what they are made of: SwithPlaneClip says when.
uniform float ActiveClip = 0;
uniform vec4 _Plane = vec4(0, 0, -1, 0);                 // where it looks to, and how far it lies that way from the middle of the world
uniform vec4 _Inside = vec4(0.98, 0.78, 0.36, 1);

vec4 surface() {
    if (ActiveClip > 0.5 && dot(place, _Plane.xyz) > _Plane.w) discard;
    if (!gl_FrontFacing) return vec4(_Inside.rgb * min(daylight(), 1), 1);   // seen through the cut, it seems to lie in the plane
    vec3 own = tint.rgb / max(tint.a, 0.01);
    return vec4(hazed(painted(own, dot(normalize(normal), -sunWay.xyz), shadowed(place)) + own * lampLight(place, normalize(normal)), 1, place), 1);
}
