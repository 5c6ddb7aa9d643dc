namespace Engine.Ui;

/// <summary>Gives the labels of all buttons below it one size: that of the longest. Only texts with <see cref="Text.BestFit"/> take part.</summary>
public sealed class EvenLetters : LayoutController
{
    protected internal override void Arrange(int axis)
    {
        if (axis == 1) Share(Transform, Smallest(Transform, false), false);   // when all widths are known
    }

    static float Smallest(Transform at, bool isInButton)
    {
        isInButton |= at.Object.Get<Button>() is not null;
        var smallest = isInButton && at.Object.Get<Text>() is { BestFit: true } text ? text.FittingSize : float.MaxValue;
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) smallest = MathF.Min(smallest, Smallest(child, isInButton));
        return smallest;
    }

    static void Share(Transform at, float size, bool isInButton)
    {
        isInButton |= at.Object.Get<Button>() is not null;
        if (isInButton) at.Object.Get<Text>()?.SharedSize = size;
        foreach (var child in at.Children) Share(child, size, isInButton);
    }

    private protected override int Look() => Smallest(Transform, false).GetHashCode();
}
