namespace Engine.Ui;

/// <summary>States the sizes of its rectangle for the layouts around it; -1 leaves a size to the other components.</summary>
public sealed class LayoutElement : Component, ILayoutSource
{
    [Authored] public float MinWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float MinHeight { get; set => Change(ref field, value); } = -1;
    [Authored] public float PreferredWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float PreferredHeight { get; set => Change(ref field, value); } = -1;
    [Authored] public float FlexibleWidth { get; set => Change(ref field, value); } = -1;
    [Authored] public float FlexibleHeight { get; set => Change(ref field, value); } = -1;

    /// <summary>The group around it passes it over.</summary>
    [Authored] public bool IgnoresLayout { get; set => Change(ref field, value); }

    int ILayoutSource.LayoutPriority => 1;

    LayoutSize ILayoutSource.Measure(int axis) => axis == 0
        ? new LayoutSize(MinWidth, PreferredWidth, FlexibleWidth)
        : new LayoutSize(MinHeight, PreferredHeight, FlexibleHeight);

    protected override void OnEnable() => Layout.Mark(this);

    protected override void OnDisable() => Layout.Mark(this);

    void Change<T>(ref T field, T value)
    {
        field = value;
        Layout.Mark(this);
    }
}
