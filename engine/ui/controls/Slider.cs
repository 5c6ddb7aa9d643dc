namespace Engine.Ui;

/// <summary>Sets a number between two limits.</summary>
public sealed class Slider : Track
{
    [Authored] public float MinValue { get; set => Update(ref field, value); }
    [Authored] public float MaxValue { get; set => Update(ref field, value); } = 1;
    [Authored] public bool WholeNumbers { get; set; }

    /// <summary>Reaches from the start of the track to the handle.</summary>
    [Authored] public RectTransform? Fill { get; set => Update(ref field, value); }

    [Authored]
    public float Value
    {
        get => Math.Clamp(field, MathF.Min(MinValue, MaxValue), MathF.Max(MinValue, MaxValue));
        set
        {
            var before = Value;
            Update(ref field, WholeNumbers ? MathF.Round(value) : value);
            if (Value != before) Tell(Value);
        }
    }

    private protected override float Place
    {
        get => MaxValue == MinValue ? 0 : (Value - MinValue) / (MaxValue - MinValue);
        set => Value = float.Lerp(MinValue, MaxValue, value);
    }

    private protected override void Show()
    {
        base.Show();
        if (!Fill.Alive()) return;
        Span(Fill, 0, Place);
        Fill.Object.ActiveSelf = Place > 0;   // the round ends of an empty one would still show
    }
}
