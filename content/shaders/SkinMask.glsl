// A face whose new make-up comes through bit by bit, the dark parts of the mask first. What it hides is still the face as it was.
uniform sampler2D _BaseMap_mask, _blendMask;
uniform vec4 _factor;   // x: from 0, the old face, to 1, the new one
#ifdef Corners
void move() { light = lampLight(place, normalize(normal)); }
#else
vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01);
    if (uv.x >= 0) {
        float shown = smoothstep(0.0, 0.2, _factor.x * 1.2 - texture(_blendMask, uv).r);
        own *= mix(texture(_BaseMap_mask, uv).rgb, picture(uv).rgb, shown);
    }
    return vec4(hazed(paintedPerson(own), 1, place), 1) * tint.a;
}
#endif
