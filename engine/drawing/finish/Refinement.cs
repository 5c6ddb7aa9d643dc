namespace Engine.Drawing;

/// <summary>Makes pictures more beautiful where the machine has the strength for it.</summary>
public abstract class Refinement : Component
{
    const float FadeTime = 1.2f;   // seconds

    /// <summary>The lowest <see cref="Screen.Quality"/> that has it.</summary>
    [Authored] public int FromQuality { get; set; } = 1;

    /// <summary>It is on, and the quality of now has it, or had it a moment ago.</summary>
    public bool IsShown => IsRunning && Share > 0;

    /// <summary>How much of it is seen, from 0 to 1: where the quality changes in the player's sight, it fades.</summary>
    public float Share { get; private set; }

    bool IsWanted => Screen.Quality >= FromQuality;

    /// <summary>The quality has changed where nobody sees it.</summary>
    public static void EndFades()
    {
        foreach (var refinement in Scenes.FindAll<Refinement>()) refinement.OnEnable();
    }

    protected override void OnEnable() => Share = IsWanted ? 1 : 0;

    protected override void OnLateUpdate() => Share = Math.Clamp(Share + (IsWanted ? Time.RealDelta : -Time.RealDelta) / FadeTime, 0, 1);
}
