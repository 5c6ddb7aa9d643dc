using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Fits something to the shape of the screen, again whenever the window changes its size.</summary>
public abstract class FitsScreen : Component
{
    protected override void OnEnable()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    protected abstract void Fit();
}

/// <summary>Keeps the width that the interface is designed for on narrow screens, and its height on wide ones: all of it shows.</summary>
public sealed class GameCanvasScaler : FitsScreen
{
    [Authored] public CanvasScaler? canvScaler;
    [Authored] public float TargetWidth = Panel.Width;
    [Authored] public float TargetHeight = Panel.Height;

    protected override void Fit()
    {
        if (canvScaler.Alive()) canvScaler.Match = TargetWidth / TargetHeight < Screen.Size.X / Screen.Size.Y ? 1 : 0;
        else Enabled = false;
    }
}

/// <summary>Lets a background cover the whole screen in its own shape; what is too much on one axis lies beyond the edges.</summary>
public sealed class UIBackground : FitsScreen
{
    Vector2 min, max;

    [Authored] public float Ref_Width = Panel.Width;
    [Authored] public float Ref_Height = Panel.Height;

    protected override void OnCreate() => (min, max) = (Object.Rect.AnchorMin, Object.Rect.AnchorMax);

    protected override void Fit()
    {
        var taller = Screen.Size.Y / Screen.Size.X / (Ref_Height / Ref_Width);
        var beyond = taller > 1 ? new Vector2((taller - 1) / 2, 0) : new Vector2(0, (1 / taller - 1) / 2);
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = taller == 1 ? (min, max) : (-beyond, Vector2.One + beyond);
    }
}
