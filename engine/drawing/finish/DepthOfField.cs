namespace Engine.Drawing;

/// <summary>Only what lies in focus is sharp in the picture of its camera.</summary>
/// <remarks>What heeds depth in a higher sorting order lets the camera forget how far away the rest is: give signs that float over things a material that ignores it.</remarks>
public class DepthOfField : Refinement
{
    /// <summary>How far away things are sharpest.</summary>
    [Authored] public float Focus { get; set; } = 10;

    /// <summary>How many units before and behind the focus are still sharp, and how many more it takes until all is soft; before it half as many, as in photographs.</summary>
    [Authored] public float Sharp { get; set; } = 3;
    [Authored] public float Fall { get; set; } = 10;

    /// <summary>How soft things can get, from 0 to 1.</summary>
    [Authored] public float Strength { get; set; } = 1;

    /// <summary>How much light the air lays over what is soft, from 0 to 1.</summary>
    [Authored] public float Haze { get; set; }

    /// <summary>Chooses the focus for the picture that the camera takes next.</summary>
    protected internal virtual void Aim(Camera camera) { }
}
