namespace Engine.Drawing;

/// <summary>Corners, and the ground where things stand on it, are darker in the picture of its camera: less of the sky reaches them.</summary>
public sealed class AmbientOcclusion : Refinement
{
    [Authored] public float Strength { get; set; } = 0.7f;

    /// <summary>How far away things still count, in world units.</summary>
    [Authored] public float Radius { get; set; } = 0.7f;
}
