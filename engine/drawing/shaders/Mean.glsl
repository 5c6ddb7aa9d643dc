// The mean of four pictures of one size. Its alpha tells the last step, Finish.glsl, that edges are smooth here already.
uniform sampler2D _Second, _Third, _Fourth;

vec4 surface() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    return vec4((texelFetch(pictures[0], at, 0).rgb + texelFetch(_Second, at, 0).rgb + texelFetch(_Third, at, 0).rgb + texelFetch(_Fourth, at, 0).rgb) / 4, 0);
}
