// How far away solid things are, and the square of it: softened together, they still tell how likely something is in front (see "shadowed").
vec4 surface() {
    float depth = gl_FragCoord.z;
    return vec4(depth, depth * depth, 0, 1);
}
