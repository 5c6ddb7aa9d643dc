/*
 * Lets the controls derived from it show whether they are pointed at, pressed or off. The pointer
 * handlers only set flags; OnUpdate reads them, picks one colour and sprite, and moves the face
 * towards that state. A change of Interactable or of a group above therefore shows without any
 * event. OnDisable clears the flags, so a control that is enabled again starts unpressed.
 */
using Engine.Drawing;

namespace Engine.Ui;

public enum Transition { Color, Sprite, None }

/// <summary>A control that people point at. It shows by colour or sprite whether it is pointed at, pressed or off.</summary>
public abstract class Selectable : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelect, IDeselect
{
    bool isOver, isShown;

    /// <summary>The control's own switch; groups above can turn it off too.</summary>
    [Authored] public bool Interactable { get; set; } = true;

    /// <summary>What shows the state; the object's own graphic unless another is set.</summary>
    [Authored] public Graphic? Face { get; set; }

    [Authored] public Transition Transition { get; set; }
    [Authored] public Color NormalColor { get; set; } = Color.White;
    [Authored] public Color OverColor { get; set; } = Color.White;
    [Authored] public Color PressedColor { get; set; } = new(0.8f, 0.8f, 0.8f);
    [Authored] public Color DisabledColor { get; set; } = new(0.8f, 0.8f, 0.8f, 0.5f);
    [Authored] public float FadeSeconds { get; set; } = 0.1f;
    [Authored] public Sprite? OverSprite { get; set; }
    [Authored] public Sprite? PressedSprite { get; set; }
    [Authored] public Sprite? DisabledSprite { get; set; }

    /// <summary>Whether the control reacts now.</summary>
    public bool IsInteractable => IsRunning && Interactable && CanvasGroup.Allow(Transform);

    public bool IsPressed { get; private set; }

    /// <summary>
    /// Set even while the control is off. OnUpdate tests IsInteractable first, so the disabled look
    /// wins, and a subclass that acts on a press must test it too.
    /// </summary>
    public virtual void OnPointerDown(PointerEvent pointer) => IsPressed = true;

    public virtual void OnPointerUp(PointerEvent pointer) => IsPressed = false;

    public void OnPointerEnter(PointerEvent pointer) => isOver = true;

    public void OnPointerExit(PointerEvent pointer) => isOver = false;

    public virtual void OnSelect() { }

    public virtual void OnDeselect() { }

    protected override void OnDisable() => isOver = IsPressed = isShown = false;

    protected override void OnUpdate()
    {
        if ((Face ?? Get<Graphic>()).OrNone() is not { } face || Transition == Transition.None) return;
        var (color, sprite) =
            !IsInteractable ? (DisabledColor, DisabledSprite)
            : IsPressed ? (PressedColor, PressedSprite)
            : isOver ? (OverColor, OverSprite)
            : (NormalColor, null);
        if (Transition == Transition.Sprite && face is Image image) image.Override = sprite;
        if (Transition != Transition.Color || face.Tint == color) return;
        // The first change of tint after enabling jumps. Later ones cover a share of what is left:
        // with 0.1 seconds and a frame of 0.02 that is a fifth, so red goes 1, 0.96, 0.928 on its
        // way to 0.8.
        var step = isShown && FadeSeconds > 0 ? MathF.Min(1, Time.RealDelta / FadeSeconds) : 1;
        // Shrinking steps would only creep up on the colour, so the last bit is jumped.
        face.Tint = Near(face.Tint, color) ? color : Color.Lerp(face.Tint, color, step);
        isShown = true;
    }

    static bool Near(Color a, Color b) =>
        MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) + MathF.Abs(a.A - b.A) < 0.01f;
}
