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

    /// <summary>How near its arrow comes to the end of the bubble, in interface units.</summary>
    const float EdgeWidth = 60;

    /// <summary>What stays free between the bubble and the end of the screen.</summary>
    const float Margin = 16;

    [Authored(Required = true)] public Text? uiText;
    [Authored(Required = true)] public Image? bg;

    /// <summary>Points at the element from wherever the bubble has room.</summary>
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
    /// <param name="autoAdjust">It stands at the element's corner instead of on top.</param>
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
        if (CameraUtil.uiCamera is { } eye) PlaceBy(target, autoAdjust, eye);
    }

    /// <summary>
    /// On top of the element, or at its upper left; where the screen ends there, on its other sides. The picture is turned to point at it.
    /// </summary>
    void PlaceBy(RectTransform target, bool autoAdjust, Camera eye)
    {
        var (low, high) = OnScreen(target, autoAdjust ? relativeRectOffset : Vector2.Zero, eye);
        var (near, far) = OnScreen(Rect, Vector2.Zero, eye);
        var half = (far - near) / 2;
        var pixelsPerUnit = 2 * half.X / Rect.Width;
        var isBelow = high.Y + 2 * half.Y >= Screen.Height;
        var isRight = autoAdjust && low.X - 2 * half.X <= 0;
        var x = isRight ? high.X + half.X
            : autoAdjust ? low.X - half.X
            : eye.WorldToScreen(target.Position).X + arrowHOffset * pixelsPerUnit + half.X * (1 - (int)arrowHAlign);
        var place = new Vector3(
            Within(x, half.X + Margin * pixelsPerUnit, Screen.Width),
            Within(isBelow ? low.Y - half.Y : high.Y + half.Y, half.Y, Screen.Height),
            (low.Z + high.Z) / 2);

        uiText!.Rect.AnchoredPosition = isBelow ? textOffsetFlip : textOffset;
        Transform.Position = eye.ScreenToWorld(place);
        bg!.Transform.LocalScale = new Vector3(isRight ? -1 : 1, isBelow ? -1 : 1, 1);
        if (arrow.Alive()) PointAt((low.X + high.X) / 2, place.X, half.X - EdgeWidth * pixelsPerUnit, eye);
    }

    /// <summary>Moves the arrow along the bubble to where the element is.</summary>
    /// <param name="reach">How far from the bubble's middle the arrow may stand.</param>
    void PointAt(float target, float middle, float reach, Camera eye)
    {
        var at = eye.WorldToScreen(arrow!.Transform.Position);
        at.X = middle + Math.Clamp(target - middle, -MathF.Max(reach, 0), MathF.Max(reach, 0));
        arrow.Transform.Position = eye.ScreenToWorld(at);
    }

    /// <summary>The nearest place where something of that half size lies on the screen; its middle where it is too large.</summary>
    internal static float Within(float place, float half, float screen) => 2 * half >= screen ? screen / 2 : Math.Clamp(place, half, screen - half);

    /// <summary>The lower left and upper right end of what a rectangle covers, in pixels.</summary>
    internal static (Vector3 Low, Vector3 High) OnScreen(RectTransform rect, Vector2 offset, Camera eye)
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
