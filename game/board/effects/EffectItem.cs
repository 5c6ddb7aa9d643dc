namespace VX.Game.Effect;

/// <summary>An effect that was started. It may be kept for any time: the effect's object is used again, but never touched through an old item.</summary>
public readonly record struct EffectItem
{
    readonly EffectRun? run;
    readonly int issue;

    internal EffectItem(EffectRun run) => (this.run, issue) = (run, run.Issue);

    /// <summary>Starts an effect; one that is unknown or lacks its template is over at once.</summary>
    public static EffectItem Play(in EffectParams start) => VXEffectManager.Instance.Play(start);

    /// <summary>False as soon as it only fades.</summary>
    public bool IsPlaying => Run is { IsAlive: true };

    /// <summary>What is seen of it; null once it is over.</summary>
    public EffectComponent? EffectComp => Run?.EffectComp.OrNone();

    /// <summary>Ends it; what flies already flies on.</summary>
    public void Recycle() => Run?.Recycle();

    /// <summary>Ends it at once.</summary>
    public void ForceRecycle() => Run?.ForceRecycle();

    EffectRun? Run => run is { IsOver: false } && run.Issue == issue ? run : null;
}
