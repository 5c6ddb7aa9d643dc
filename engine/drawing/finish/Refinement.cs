namespace Engine.Drawing;

/// <summary>Makes pictures more beautiful where the machine has the strength for it.</summary>
public abstract class Refinement : Component
{
    /// <summary>The lowest <see cref="Screen.Quality"/> that has it.</summary>
    [Authored] public int FromQuality { get; set; } = 1;

    /// <summary>It is on, and the quality of now has it.</summary>
    public bool IsShown => IsRunning && Screen.Quality >= FromQuality;
}
