namespace Vxf.UI;

/// <summary>Takes a property from one value to another.</summary>
/// <typeparam name="TSelf">The tween itself, so that it is started by its name: <c>TweenAlpha.Begin(button, 0.3f, 1)</c>.</typeparam>
/// <typeparam name="TValue">What the property holds.</typeparam>
public abstract class ValueTween<TSelf, TValue> : Tweener where TSelf : ValueTween<TSelf, TValue>, new()
{
    [Authored] public TValue from = default!;
    [Authored] public TValue to = default!;

    /// <summary>The property as it is now.</summary>
    public abstract TValue value { get; set; }

    /// <summary>Takes the property from what it is now to another value; without a duration it is there at once.</summary>
    public static TSelf? Begin(SceneObject go, float duration, TValue to)
    {
        if (Begin<TSelf>(go, duration) is not { } tween) return null;
        (tween.from, tween.to) = (tween.value, to);
        tween.EndIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;

    protected override void OnUpdate(float factor, bool isFinished) => value = Between(factor);

    protected abstract TValue Between(float factor);
}
