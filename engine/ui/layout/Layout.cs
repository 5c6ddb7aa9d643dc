namespace Engine.Ui;

/// <summary>The sizes that something asks for on one axis; -1 stands for no wish.</summary>
/// <param name="Flexible">Its share of the room that is left over once all have what they prefer.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static readonly LayoutSize None = new(-1, -1, -1);
}

/// <summary>A component that knows how large its rectangle should be. Axis 0 is the width, 1 the height.</summary>
public interface ILayoutSource
{
    LayoutSize Measure(int axis);

    /// <summary>Of several on one object the highest that has a wish decides.</summary>
    int LayoutPriority => 0;
}

/// <summary>Sizes and places rectangles by what is in them. It happens before each frame is drawn, or at once on request.</summary>
public static class Layout
{
    public static float Min(RectTransform rect, int axis) => Measure(rect, axis).Min;

    public static float Preferred(RectTransform rect, int axis) => Measure(rect, axis).Preferred;

    public static float Flexible(RectTransform rect, int axis) => Measure(rect, axis).Flexible;

    /// <summary>What the components of the rectangle ask for together; what none asks for is 0.</summary>
    public static LayoutSize Measure(RectTransform rect, int axis)
    {
        var (min, preferred, flexible) = (new Wish(), new Wish(), new Wish());
        foreach (var component in rect.Object.Components)
        {
            if (component is not ILayoutSource source || !component.IsRunning) continue;
            var size = source.Measure(axis);
            min.Hear(size.Min, source.LayoutPriority);
            preferred.Hear(size.Preferred, source.LayoutPriority);
            flexible.Hear(size.Flexible, source.LayoutPriority);
        }
        return new LayoutSize(min.Size, MathF.Max(min.Size, preferred.Size), flexible.Size);
    }

    /// <summary>Works out everything in the rectangle now: widths first, since heights depend on them.</summary>
    public static void Rebuild(RectTransform rect)
    {
        Arrange(rect, 0);
        Arrange(rect, 1);
        Settle(rect);
    }

    /// <summary>The rectangle asks for another size than before: the groups around it are worked out anew.</summary>
    public static void Mark(Component changed)
    {
        if (changed.Object is null) return;
        foreach (var component in changed.Object.Components)
            if (component is LayoutController own) own.IsMarked = true;
        if (changed.Transform.Parent?.Object.Get<LayoutGroup>() is { } group) group.IsMarked = true;
    }

    static void Arrange(Transform at, int axis)
    {
        // First its own size, then what is in it.
        foreach (var component in at.Object.Components)
            if (component is LayoutController { IsRunning: true } and not LayoutGroup) ((LayoutController)component).Arrange(axis);
        foreach (var component in at.Object.Components)
            if (component is LayoutGroup { IsRunning: true } group) group.Arrange(axis);
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) Arrange(child, axis);
    }

    static void Settle(Transform at)
    {
        foreach (var component in at.Object.Components)
            if (component is LayoutController controller) controller.Settle();
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) Settle(child);
    }

    struct Wish()
    {
        public float Size;
        int priority = int.MinValue;

        public void Hear(float size, int from)
        {
            if (size < 0 || from < priority) return;
            Size = from > priority ? size : MathF.Max(Size, size);
            priority = from;
        }
    }
}
