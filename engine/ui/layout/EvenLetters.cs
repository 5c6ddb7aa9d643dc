namespace Engine.Ui;

/// <summary>Gives the labels of all buttons below it, or all texts of a name, one size: that of the longest. Only texts with <see cref="Text.BestFit"/> take part.</summary>
public sealed class EvenLetters : LayoutController
{
    /// <summary>What those texts are called; empty for the labels of buttons.</summary>
    [Authored] public string Named { get; set => Change(ref field, value); } = "";

    protected internal override void Arrange(int axis)
    {
        if (axis == 1) Share(Transform, Smallest(Transform, false), false);   // when all widths are known
    }

    bool TakesPart(Transform at) => Named == "" ? at.Object.Get<Button>() is not null : at.Object.Name == Named;

    float Smallest(Transform at, bool isWithin)
    {
        isWithin |= TakesPart(at);
        var smallest = isWithin && at.Object.Get<Text>() is { BestFit: true } text ? text.FittingSize : float.MaxValue;
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) smallest = MathF.Min(smallest, Smallest(child, isWithin));
        return smallest;
    }

    void Share(Transform at, float size, bool isWithin)
    {
        isWithin |= TakesPart(at);
        if (isWithin) at.Object.Get<Text>()?.SharedSize = size;
        foreach (var child in at.Children) Share(child, size, isWithin);
    }

    private protected override int Look() => Smallest(Transform, false).GetHashCode();
}
