using Engine.Drawing;
using Engine.Sound;
using Engine.Ui;

namespace Vxf.UI;

/// <param name="overshoots">Whether it goes beyond its two values where the curve does.</param>
public abstract class NumberTween<TSelf>(bool overshoots) : ValueTween<TSelf, float> where TSelf : NumberTween<TSelf>, new()
{
    protected override float Between(float factor) => float.Lerp(from, to, overshoots ? factor : Math.Clamp(factor, 0, 1));
}

/// <summary>Changes a number that a component of the same object holds.</summary>
/// <param name="needs">What the log calls a missing component; null where the tween may go without.</param>
/// <param name="without">What the number counts as without the component.</param>
public abstract class PartTween<TSelf, TPart>(bool overshoots, string? needs = null, float without = 0) : NumberTween<TSelf>(overshoots)
    where TSelf : PartTween<TSelf, TPart>, new() where TPart : Component
{
    TPart? part;

    protected abstract float Read(TPart part);
    protected abstract void Write(TPart part, float value);

    public override float value
    {
        get => Find() is { } found ? Read(found) : without;
        set
        {
            if (Find() is { } found) Write(found, value);
        }
    }

    TPart? Find()
    {
        part = part.OrNone() ?? Get<TPart>();
        if (part is not null || needs is null) return part;
        VXDebug.LogError($"{GetType().Name} needs an {needs} to work with", this);
        Enabled = false;
        return null;
    }
}

/// <summary>Fills a picture.</summary>
public sealed class TweenAmount : PartTween<TweenAmount, Image>
{
    public TweenAmount() : base(overshoots: false) => from = to = 1;

    protected override float Read(Image image) => image.FillAmount;
    protected override void Write(Image image, float value) => image.FillAmount = value;
}

/// <summary>Fills a picture from one amount to another.</summary>
public sealed class TweenProgressBar : PartTween<TweenProgressBar, Image>
{
    public TweenProgressBar() : base(overshoots: false, needs: "mImage") => from = to = 1;

    public static TweenProgressBar? Begin(SceneObject go, float duration, float from, float to)
    {
        if (Begin<TweenProgressBar>(go, duration) is not { } tween) return null;
        (tween.from, tween.to) = (from, to);
        tween.EndIfInstant();
        return tween;
    }

    protected override float Read(Image image) => image.FillAmount;
    protected override void Write(Image image, float value) => image.FillAmount = value;
}

public sealed class TweenSlider : PartTween<TweenSlider, Slider>
{
    public TweenSlider() : base(overshoots: false, needs: "Slider") => from = to = 1;

    protected override float Read(Slider slider) => slider.Value;
    protected override void Write(Slider slider, float value) => slider.Value = value;
}

/// <summary>Makes a sound louder or softer, and switches it off where it can't be heard.</summary>
public sealed class TweenVolume : PartTween<TweenVolume, AudioSource>
{
    public TweenVolume() : base(overshoots: true, needs: "AudioSource") => from = to = 1;

    /// <summary>Always ends with a frame of its own, also without a duration.</summary>
    public static new TweenVolume? Begin(SceneObject go, float duration, float targetVolume)
    {
        if (Begin<TweenVolume>(go, duration) is not { } tween) return null;
        (tween.from, tween.to) = (tween.value, targetVolume);
        return tween;
    }

    protected override float Read(AudioSource source) => source.Volume;

    protected override void Write(AudioSource source, float value)
    {
        source.Volume = value;
        source.Enabled = source.Volume > 0.01f;
    }
}

public sealed class TweenFOV : PartTween<TweenFOV, Camera>
{
    public TweenFOV() : base(overshoots: true) => from = to = 45;

    protected override float Read(Camera camera) => camera.FieldOfView;
    protected override void Write(Camera camera, float value) => camera.FieldOfView = value;
}

public sealed class TweenOrthoSize : PartTween<TweenOrthoSize, Camera>
{
    public TweenOrthoSize() : base(overshoots: true) => from = to = 1;

    protected override float Read(Camera camera) => camera.HalfHeight;
    protected override void Write(Camera camera, float value) => CameraUtil.SetOrthographicSize(camera, value);
}

/// <summary>Changes the size of a rectangle and leaves its anchors.</summary>
public abstract class SizeTween<TSelf> : PartTween<TSelf, RectTransform> where TSelf : SizeTween<TSelf>, new()
{
    protected SizeTween() : base(overshoots: true) => from = to = 100;

    public static TSelf? Begin(RectTransform rectTrans, float duration, int size) => Begin(rectTrans.Object, duration, size);
}

public sealed class TweenHeight : SizeTween<TweenHeight>
{
    protected override float Read(RectTransform rect) => rect.Height;
    protected override void Write(RectTransform rect, float value) => rect.Height = value;
}

public sealed class TweenWidth : SizeTween<TweenWidth>
{
    protected override float Read(RectTransform rect) => rect.Width;
    protected override void Write(RectTransform rect, float value) => rect.Width = value;
}

/// <summary>Keeps the rectangle square.</summary>
public sealed class TweenWidthHeight : SizeTween<TweenWidthHeight>
{
    protected override float Read(RectTransform rect) => rect.Width;
    protected override void Write(RectTransform rect, float value) => rect.Size = new(value);
}
