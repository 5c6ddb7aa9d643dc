namespace VX.Game.Effect;

/// <summary>Runs the effects of the board.</summary>
public sealed class VXEffectManager : TSingleton<VXEffectManager>
{
    public void Init() { }
    public void Tick() { }
    public void Clear() { }

    /// <summary>The effects that hang on an object.</summary>
    public EffectHolder? GetHolder(SceneObject obj) => null;

    /// <summary>Ends them; their particles may die out.</summary>
    public void RemoveHolder(SceneObject obj) { }
}

/// <summary>The effects that hang on one object.</summary>
public sealed class EffectHolder
{
    public void KillAll(bool forceRecycle) { }
}
