namespace VX.Game.Effect;

/// <summary>An effect of the board that plays, or has played.</summary>
public sealed class EffectItem
{
    /// <summary>The root component of the effect's object.</summary>
    public EffectComponent EffectComp = null!;

    /// <summary>Starts an effect; null where there is nothing to show.</summary>
    public static EffectItem? Play(EffectParams param) => null;

    /// <summary>Ends the effect; its particles may die out.</summary>
    public void Recycle() { }

    /// <summary>Ends the effect at once.</summary>
    public void ForceRecycle() { }
}
