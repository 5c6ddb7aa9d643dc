#version 330 core

// What every shader knows about the picture. FrameValues fills it in.
layout(std140) uniform Frame {
    mat4 viewProjection;
    vec4 eye;               // its place; w is the game time in seconds
    vec4 sunWay, sunColor;  // sunWay.w is the real time, for interfaces of a stopped game
    vec4 sky, ground;
    vec4 fog, fogRange;
    vec4 lamps[16];         // place and reach, then colour and what the lamp has for shaders of one's own
    vec4 clips[62];         // how far across a clip a point lies, then how far up
};
