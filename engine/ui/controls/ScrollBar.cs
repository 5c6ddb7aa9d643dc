namespace Engine.Ui;

/// <summary>Shows and sets which part of something long is seen.</summary>
public sealed class ScrollBar : Track
{
    [Authored]
    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value) return;
            Update(ref field, value);
            Tell(value);
        }
    }

    /// <summary>How much of the whole is seen: the length of the handle.</summary>
    [Authored] public float Share { get; set => Update(ref field, Math.Clamp(value, 0.02f, 1)); } = 0.2f;

    private protected override float HandleShare => Share;

    private protected override float Place { get => Value; set => Value = value; }
}
