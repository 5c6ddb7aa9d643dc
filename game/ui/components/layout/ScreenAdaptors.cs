using System.Numerics;
using Engine.Drawing;

public enum ScreenOrientation { Portrait = 1, Landscape = 3 }

/// <summary>Moves its element clear of what covers the edges of some screens. None acts by itself: they wait for a device that needs it.</summary>
public abstract class ScreenAdaptor : Component
{
    [Authored] public Vector2 offset;

    /// <summary>How the screen must lie for it.</summary>
    [Authored] public ScreenOrientation adaptOrientation = ScreenOrientation.Landscape;

    protected bool IsWanted => adaptOrientation == (Screen.Width > Screen.Height ? ScreenOrientation.Landscape : ScreenOrientation.Portrait);

    protected void Move() => Object.Rect.AnchoredPosition += offset;
}

public sealed class UIComponentAdaptor : ScreenAdaptor
{
    public void Adaptor()
    {
        if (IsWanted) Move();
    }
}

/// <summary>Also moves the edges, except for locked ones.</summary>
public abstract class EdgeAdaptor : ScreenAdaptor
{
    [Authored] public bool careOrientation = true;
    [Authored] public bool lockUp;
    [Authored] public bool lockDown;
    [Authored] public bool lockLeft;
    [Authored] public bool lockRight;

    protected void Adapt(Vector2 min, Vector2 max, float sign = 1)
    {
        if (careOrientation && !IsWanted) return;
        Object.Rect.AnchorMin = new Vector2(lockLeft ? 0 : min.X, lockDown ? 0 : min.Y) * sign;
        Object.Rect.AnchorMax = new Vector2(lockRight ? 1 : max.X, lockUp ? 1 : max.Y) * sign;
        Move();
    }
}

public sealed class UIPanelAdaptor : EdgeAdaptor
{
    const float Cutout = 100;   // pixels

    public void IOSAdaptor() => Adapt(Object.Rect.AnchorMin, Object.Rect.AnchorMax);

    public void AndroidAdaptor() => Adapt(new Vector2(Cutout / Screen.Width, 0), new Vector2(1 - Cutout / Screen.Width, 1));
}

/// <summary>Takes back for one element what the panel around it has moved.</summary>
public sealed class UIPanelInverseAdaptor : EdgeAdaptor
{
    public void Adaptor() => Adapt(Object.Rect.AnchorMin, Object.Rect.AnchorMax, sign: -1);
}

public sealed class UIRectTransformAdaptor : Component;
