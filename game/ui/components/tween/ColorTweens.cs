using Engine.Drawing;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Fades its object: all that lies below its group, else what it shows itself, else the first picture below it.</summary>
public sealed class TweenAlpha : NumberTween<TweenAlpha>
{
    CanvasGroup? mCanvasGroup;
    IColored? shown;

    public TweenAlpha() : base(overshoots: false) => from = to = 1;

    public override float value
    {
        get
        {
            Cache();
            return mCanvasGroup?.Alpha ?? shown?.Color.A ?? 1;
        }
        set
        {
            Cache();
            if (mCanvasGroup is not null) mCanvasGroup.Alpha = value;
            else if (shown is not null) shown.Color = shown.Color.WithAlpha(value);
        }
    }

    void Cache()
    {
        if (mCanvasGroup is null && shown is null) (mCanvasGroup, shown) = (Get<CanvasGroup>(), TweenColor.FindShown(Object));
    }
}

/// <summary>Colours what its object shows or shines, else the first picture below it.</summary>
public sealed class TweenColor : ValueTween<TweenColor, Color>
{
    IColored? shown;

    public TweenColor() => from = to = Color.White;

    public override Color value
    {
        get => (shown ??= FindShown(Object))?.Color ?? Color.Black;
        set
        {
            shown ??= FindShown(Object);
            if (shown is null) return;
            shown.Color = value;
            if (shown is Light light) light.Enabled = value.R + value.G + value.B > 0.01f;
        }
    }

    internal static IColored? FindShown(SceneObject go) => go.Get<IColored>() ?? go.GetBelow<Graphic>(inactiveToo: true);

    protected override Color Between(float factor) => Color.Lerp(from, to, Math.Clamp(factor, 0, 1));
}

/// <summary>Hands its colours to whoever set the callback.</summary>
public sealed class CustomTweenerColor : ValueTween<CustomTweenerColor, Color>
{
    public Action<Color>? onUpdate;

    public CustomTweenerColor() => from = to = Color.White;

    public override Color value
    {
        get;
        set
        {
            field = value;
            onUpdate?.Invoke(value);
        }
    } = Color.White;

    protected override Color Between(float factor) => Color.Lerp(from, to, Math.Clamp(factor, 0, 1));
}
