namespace Engine.Drawing;

/// <summary>What is bright in the picture of its camera shines over its edges.</summary>
public sealed class Bloom : Refinement
{
    [Authored] public float Strength { get; set; } = 0.5f;

    /// <summary>How bright something must be to shine, from 0 to 1.</summary>
    [Authored] public float From { get; set; } = 0.75f;
}
