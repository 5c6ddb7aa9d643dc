// How much of the sky things nearby keep from each place, smaller than the picture.
uniform sampler2D _Depth;
uniform vec4 _Ground;       // see Finish.cs
uniform vec4 _Reach;        // the share of the picture that a unit covers at a distance of one, across and up; the radius in units
uniform float _Near, _Far;

// One over the distance, which changes evenly along a flat surface. Signs and other things without depth count as the ground.
float nearness(vec2 at) {
    float depth = texture(_Depth, at).r;
    if (depth == 1 && _Ground.x <= 0) return 1 / _Far;
    float down = _Ground.y + (at.y * 2 - 1) * _Ground.z + (at.x * 2 - 1) * _Ground.w;
    return depth == 1 ? max(down / _Ground.x, 1 / _Far) : (_Far - depth * (_Far - _Near)) / (_Near * _Far);
}

vec4 surface() {
    float here = nearness(uv), closed = 0;
    for (int i = 0; i < 8; i++) {
        float turn = i * 2.4;
        vec2 aside = vec2(cos(turn), sin(turn)) * _Reach.xy * (_Reach.z * here * (i + 1) / 8);
        vec2 both = vec2(nearness(uv + aside), nearness(uv - aside));
        float hollow = (both.x + both.y - 2 * here) / (2 * here * here * _Reach.z);
        float gap = (max(both.x, both.y) - here) / (here * here * _Reach.z);   // what stands far before it is no neighbour
        closed += clamp(hollow * 4, 0, 1) * (1 - smoothstep(1, 2, gap));
    }
    return vec4(vec3(closed / 8), 1);
}
