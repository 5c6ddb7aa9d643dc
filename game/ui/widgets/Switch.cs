using System.Numerics;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Is on or off; its knob slides to the right or to the left.</summary>
public sealed class Switch : Selectable, IPointerClick
{
    const float SlideSeconds = 0.12f;

    float place = -1;   // the knob's, from 0 to 1; it stands at once where it belongs when it is first seen

    public event Action<bool>? Changed;

    [Authored]
    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Changed.Tell(this, value);
        }
    }

    /// <summary>Slides within the rectangle around it.</summary>
    [Authored] public RectTransform? Knob { get; set; }

    /// <summary>Shows as far as the switch is on.</summary>
    [Authored] public Graphic? Light { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable) IsOn = !IsOn;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        var end = IsOn ? 1 : 0;
        if (place == end) return;
        var step = Time.RealDelta / SlideSeconds;
        place = place < 0 ? end : Math.Clamp(end, place - step, place + step);
        Light?.Alpha = place;
        if (!Knob.Alive()) return;
        var at = new Vector2(place, Knob.Pivot.Y);
        (Knob.Pivot, Knob.AnchorMin, Knob.AnchorMax) = (at, at, at);
        Knob.AnchoredPosition = Vector2.Zero;
    }
}
