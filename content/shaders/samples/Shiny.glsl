// Glazed or polished: a picture of light, by the way in which the surface looks, and the gleam of one more light.
uniform sampler2D _MatcapTex;
uniform vec4 _AddSpecularLightDirectionWS, _AddSpecularLightColor;   // the way to the light
uniform float _AddSpecularLightIntensity;

vec4 surface() {
    vec3 own = tint.rgb / max(tint.a, 0.01), up = normalize(normal), toEye = normalize(eye.xyz - place);
    vec3 right = normalize(cross(vec3(0, 1, 0), -toEye));
    vec2 seen = vec2(dot(up, right), dot(up, cross(-toEye, right))) * 0.49 + 0.5;
    vec3 color = painted(own, dot(up, -sunWay.xyz), shadowed(place)) * (0.55 + texture(_MatcapTex, seen).rgb * 0.9);
    float gleam = pow(max(dot(up, normalize(toEye + _AddSpecularLightDirectionWS.xyz)), 0), 60);
    color += _AddSpecularLightColor.rgb * _AddSpecularLightIntensity * smoothstep(0.3, 0.5, gleam);
    return vec4(hazed(color, 1, place), 1) * tint.a;
}
