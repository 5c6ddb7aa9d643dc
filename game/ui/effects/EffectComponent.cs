namespace VX.Game.Effect;

/// <summary>The root of an effect's object.</summary>
public sealed class EffectComponent : Component
{
    /// <summary>Shows or hides all that the effect consists of.</summary>
    public void EnableChildren(bool enable)
    {
        foreach (var child in Transform.Children) child.Object.ActiveSelf = enable;
    }
}
