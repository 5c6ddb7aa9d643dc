using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>A bubble that is as large as its text and points at an element.</summary>
public sealed class UITips : Component
{
    /// <summary>On which side of the element's middle the bubble has its arrow.</summary>
    public enum kArrowHAlign { Left, Center, Right }

    /// <summary>Where the bubble waits until its place is known.</summary>
    public const float REMOTE_DISTANCE = 10000;

    [Authored(Required = true)] public Text? uiText;
    [Authored(Required = true)] public Image? bg;
    [Authored] public Image? arrow;
    [Authored] public kArrowHAlign arrowHAlign = kArrowHAlign.Center;
    [Authored] public float arrowHOffset;

    /// <summary>Where the text stands in a bubble above the element, and in one below it.</summary>
    [Authored] public Vector2 textOffset;
    [Authored] public Vector2 textOffsetFlip;

    /// <summary>Moves the element's corners for the bubble.</summary>
    [Authored] public Vector2 relativeRectOffset;

    RectTransform Rect => Object.Rect;

    /// <summary>Shows a text beside an element with the next frame, when both have their sizes.</summary>
    /// <param name="autoAdjust">Chooses the side with room for it, otherwise it always stands above.</param>
    public void SetText(string text, RectTransform rectTransform, bool autoAdjust)
    {
        uiText!.Content = text;
        Rect.AnchoredPosition = new Vector2(REMOTE_DISTANCE);
        StopRoutines();
        StartRoutine(Place(rectTransform, autoAdjust));
    }

    protected override void OnStart() => Rect.AnchoredPosition = new Vector2(REMOTE_DISTANCE);

    IEnumerator Place(RectTransform target, bool autoAdjust)
    {
        yield return null;
        if (!target.Alive()) yield break;
        var border = bg!.Sprite?.Border ?? Vector4.Zero;
        var arrowHeight = arrow is { IsRunning: true, Sprite: { } picture } ? picture.Size.Y : 0;
        Rect.Size = uiText!.Arranged.Size + new Vector2(border.X + border.Z, border.Y + border.W + arrowHeight);
        if (autoAdjust && CameraUtil.uiCamera is { } eye) AutoAdjustUITips(target, eye);
        else LegacyUITips(target);
    }

    /// <summary>On top of the element.</summary>
    void LegacyUITips(RectTransform target)
    {
        var aside = arrowHOffset + Rect.Width * (1 - (int)arrowHAlign) / 2;
        var above = (1 - target.Pivot.Y) * target.Height * target.LocalScale.Y + Rect.Height / 2;
        Transform.LocalPosition = Transform.Parent!.ToLocal(target.Position) + new Vector3(aside, above, 0);
    }

    /// <summary>At the upper left of the element, or where the screen ends there on its other sides; the picture is turned to point at it.</summary>
    void AutoAdjustUITips(RectTransform target, Camera eye)
    {
        var (low, high) = OnScreen(target, relativeRectOffset, eye);
        var (near, far) = OnScreen(Rect, Vector2.Zero, eye);
        var half = (far - near) / 2;
        var isRight = low.X - 2 * half.X <= 0;
        var isBelow = high.Y + 2 * half.Y >= Screen.Height;
        uiText!.Rect.AnchoredPosition = isBelow ? textOffsetFlip : textOffset;
        Transform.Position = eye.ScreenToWorld(new Vector3(
            isRight ? high.X + half.X : low.X - half.X,
            isBelow ? low.Y - half.Y : high.Y + half.Y,
            (low.Z + high.Z) / 2));
        bg!.Transform.LocalScale = new Vector3(isRight ? -1 : 1, isBelow ? -1 : 1, 1);
    }

    /// <summary>The lower left and upper right end of what a rectangle covers, in pixels.</summary>
    static (Vector3 Low, Vector3 High) OnScreen(RectTransform rect, Vector2 offset, Camera eye)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var corner = 0; corner < 4; corner++)
        {
            var place = rect.Min + rect.Size * new Vector2(corner & 1, corner >> 1) + offset;
            var seen = eye.WorldToScreen(rect.ToWorld(new Vector3(place, 0)));
            (low, high) = (Vector3.Min(low, seen), Vector3.Max(high, seen));
        }
        return (low, high);
    }
}
