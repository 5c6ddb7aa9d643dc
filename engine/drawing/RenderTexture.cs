namespace Engine.Drawing;

/// <summary>A texture that cameras draw into, with a depth buffer of its own.</summary>
public sealed class RenderTexture(int width, int height, string name = "RenderTexture") : Texture(width, height, name);
