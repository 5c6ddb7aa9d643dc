using Engine.Motion;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Fades one kind of thing on its object. <see cref="TweenAlpha"/> fades whatever is there.</summary>
public abstract class FadeTween<TSelf, TPart> : PartTween<TSelf, TPart> where TSelf : FadeTween<TSelf, TPart>, new() where TPart : Component
{
    protected FadeTween() : base(overshoots: false, without: 1) => from = to = 1;

    /// <summary>Fades between two values; null where there is nothing to fade.</summary>
    public static TSelf? Begin(SceneObject go, float duration, float from, float to)
    {
        if (go.Get<TPart>() is null || Begin<TSelf>(go, duration) is not { } tween) return null;
        (tween.from, tween.to) = (from, to);
        return tween;
    }
}

/// <summary>Fades all that lies on a canvas.</summary>
public sealed class TweenCanvasAlpha : FadeTween<TweenCanvasAlpha, CanvasGroup>
{
    public static new TweenCanvasAlpha? Begin(SceneObject go, float duration, float from, float to)
    {
        if (go.Get<Canvas>() is null) return null;
        go.GetOrAdd<CanvasGroup>();
        return FadeTween<TweenCanvasAlpha, CanvasGroup>.Begin(go, duration, from, to);
    }

    protected override float Read(CanvasGroup group) => group.Alpha;
    protected override void Write(CanvasGroup group, float value) => group.Alpha = value;
}

public sealed class TweenImageAlpha : FadeTween<TweenImageAlpha, Image>
{
    protected override float Read(Image image) => image.Alpha;
    protected override void Write(Image image, float value) => image.Alpha = value;
}

/// <summary>Fades a jointed figure, and shows one that was switched off.</summary>
public sealed class TweenSkeletonAlpha : FadeTween<TweenSkeletonAlpha, Skeleton>
{
    protected override float Read(Skeleton figure) => figure.Color.A;
    protected override void Write(Skeleton figure, float value) => (figure.Color, figure.Enabled) = (figure.Color.WithAlpha(value), true);
}
