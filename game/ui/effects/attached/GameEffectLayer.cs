/*
 * Keeps the effects of one layer in a list and places each by its attach mode. GameEffectHolder
 * starts attaching, detaching and reattaching; an effect that ends by itself reports through
 * onRelease and leaves the list. Listed effects are those subscribed to OnRelease, so list and
 * subscription must change together.
 */
using System.Numerics;
using Engine.Drawing;
using static GameEffect;

/// <summary>Effects of one thing that belong together.</summary>
public sealed class GameEffectLayer(GameEffectHolder mEffectHolder)
{
    readonly List<GameEffect> mGameEffects = [];

    public IReadOnlyList<GameEffect> GameEffects => mGameEffects;

    internal void Attach(GameEffect effect, Vector3 position, Quaternion rotation)
    {
        // Placed before OnPlay, so that an effect starts from its final position.
        DoAttach(effect, position, rotation);
        mGameEffects.Add(effect);
        effect.onRelease += OnRelease;
        effect.OnPlay();
    }

    internal void DetachAll()
    {
        foreach (var effect in mGameEffects)
        {
            // Unsubscribed first, because OnRelease would remove from the list while this loop
            // walks it; OnStop is therefore not called here.
            effect.onRelease -= OnRelease;
            effect.Release();
        }
        mGameEffects.Clear();
    }

    /// <summary>Effects that hang on a point move to the one that has its name now.</summary>
    internal void ReattachAll()
    {
        // The local pose goes back in as the offset: 2 units above the old point becomes 2 above
        // the new.
        foreach (var effect in mGameEffects)
            if (effect is { IsDestroyed: false, attachMode: AttachMode.FOLLOW }) DoAttach(effect, effect.Transform.LocalPosition, effect.Transform.LocalRotation);
    }

    void OnRelease(GameEffect effect)
    {
        effect.OnStop();
        effect.onRelease -= OnRelease;
        mGameEffects.Remove(effect);
    }

    void DoAttach(GameEffect effect, Vector3 position, Quaternion rotation)
    {
        var own = effect.Transform;
        if (effect.attachMode == AttachMode.FOLLOW_CAMERA)
        {
            Hang(own, Camera.Main!.Transform, Vector3.Zero, Quaternion.Identity);
            return;
        }
        // Without a point, as with an empty name, the position and rotation count in the world.
        if (mEffectHolder.FindAttachPoint(effect.attachPoint) is not { } point)
        {
            (own.Position, own.Rotation, own.LocalScale) = (position, rotation, Vector3.One);
            return;
        }
        switch (effect.attachMode)
        {
            case AttachMode.STAY_POSITION:
                own.Position = point.ToWorld(position);
                break;
            case AttachMode.STAY or AttachMode.FOLLOW_POSITION:
                (own.Position, own.Rotation, own.LocalScale) = (point.ToWorld(position), point.Rotation * rotation, point.LocalScale);
                // GameEffect.OnUpdate follows this point's position each frame; the rotation is
                // set only once, above.
                effect.attachTransform = effect.attachMode == AttachMode.STAY ? null : point;
                break;
            case AttachMode.FOLLOW:
                Hang(own, point, position, rotation);
                break;
            default:
                VXDebug.LogWarning($"GameEffect（{effect.Object.Name}）的附着模式（attachMode）为空,请检查attachMode的设置");
                break;
        }
    }

    static void Hang(Transform own, Transform on, Vector3 position, Quaternion rotation)
    {
        own.SetParent(on, keepWorld: false);
        (own.LocalPosition, own.LocalRotation, own.LocalScale) = (position, rotation, Vector3.One);
    }
}
