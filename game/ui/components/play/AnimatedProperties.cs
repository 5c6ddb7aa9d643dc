using Engine.Ui;

namespace Vxf.UI;

// Clips change plain numbers and colours of these components, and they bring them to the element after the clips of the frame.

/// <summary>The size of its rectangle, whatever its anchors are.</summary>
public sealed class AnimatedRect : Component
{
    [Authored] public float width { get; set; } = 1;
    [Authored] public float height { get; set; } = 1;

    protected override void OnEnable() => OnLateUpdate();

    protected override void OnLateUpdate()
    {
        if (Transform is RectTransform rect) rect.Size = new(width, height);
    }
}

public sealed class AnimatedAlpha : Component
{
    Graphic? mMaskableGraphic;

    [Authored] public float alpha { get; set; } = 1;

    protected override void OnEnable()
    {
        mMaskableGraphic = Get<Graphic>();
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (mMaskableGraphic is not null) mMaskableGraphic.Alpha = alpha;
    }
}

public sealed class AnimatedColor : Component
{
    Graphic? mMaskableGraphic;

    [Authored] public Color color { get; set; } = Color.White;

    protected override void OnEnable()
    {
        mMaskableGraphic = Get<Graphic>();
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (mMaskableGraphic is not null) mMaskableGraphic.Color = color;
    }
}
