// How far from the focus everything lies.
uniform sampler2D _Depth;
uniform vec4 _Focus;        // the sharpest distance, how far around it is sharp, the fall from there on, the strength
uniform vec4 _Ground;       // see Finish.cs
uniform float _Near, _Far;

// How soft a place is, from 0 to 1 behind the focus and to -1 before it.
float softness(vec2 at) {
    float depth = texture(_Depth, at).r;
    float far = _Near * _Far / (_Far - depth * (_Far - _Near));
    float down = _Ground.y + (at.y * 2 - 1) * _Ground.z + (at.x * 2 - 1) * _Ground.w;
    if (min(down, _Ground.x) > 0) far = min(far, _Ground.x / down);   // what is mirrored in water lies below, and the shore covers it
    float behind = far - _Focus.x;
    return sign(behind) * _Focus.w * clamp((abs(behind) - _Focus.y) / (behind < 0 ? _Focus.z / 2 : _Focus.z), 0, 1);
}
