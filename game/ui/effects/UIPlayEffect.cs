/*
 * Starting an effect first releases the one before, and disabling the component releases it too.
 * The effect's release event, not the stop call itself, clears the reference, so an effect that
 * ends by other means is forgotten as well.
 */
using System.Numerics;
using Engine.Drawing;

/// <summary>Plays one effect below an element, whichever was asked for last.</summary>
public sealed class UIPlayEffect : Component
{
    GameEffect? mPlayingEffect;

    /// <summary>What the effect hangs on.</summary>
    [Authored] public SceneObject? EffectHolder;

    /// <summary>The effect's template.</summary>
    [Authored] public string EffectPath = "";

    [Authored] public int SortingOrder;
    [Authored] public bool PlayOnEnable;

    public void Play(bool onlyIfStopped)
    {
        if (onlyIfStopped && mPlayingEffect.Alive()) return;
        // Comes before the checks below, so a missing holder or an empty path still ends the old
        // effect and starts none.
        Stop();
        if (!EffectHolder.Alive() || string.IsNullOrEmpty(EffectPath) || GameEffectService.Instance.CreateEffect(EffectPath) is not { } effect) return;
        effect.Transform.SetParent(EffectHolder.Transform, keepWorld: false);
        (effect.Transform.LocalPosition, effect.Transform.LocalRotation, effect.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        TransformUtil.SetLayerRecursively(effect.Transform, EffectHolder.Layer);
        // Inactive parts are included, so those switched on later already have this order.
        foreach (var part in effect.Object.GetAllBelow<Renderer>(inactiveToo: true)) part.SortingOrder = SortingOrder;
        mPlayingEffect = effect;
        effect.onRelease += OnRelease;
    }

    public void Stop() => mPlayingEffect?.Release();

    protected override void OnEnable()
    {
        if (PlayOnEnable) Play(onlyIfStopped: false);
    }

    protected override void OnDisable() => Stop();

    void OnRelease(GameEffect effect)
    {
        // A handler left here would clear the field on a further release of this effect, even
        // while another plays.
        effect.onRelease -= OnRelease;
        mPlayingEffect = null;
    }
}
