using System.Numerics;

namespace Engine.Drawing;

/// <summary>The window's drawing area in pixels. The host sets it; the window may change size at any time.</summary>
public static class Screen
{
    const int Best = 2;

    static Screen() => World.Renewed += static () => Quality = Best;

    public static int Width { get; private set; } = 540;
    public static int Height { get; private set; } = 960;

    /// <summary>How much effort pictures get: 0 little, 1 some, 2 or more all.</summary>
    public static int Quality { get; set; } = Best;

    /// <summary>How wide and high the world is drawn, as a part of the window (render scale); interfaces stay sharp. Only a processor that plays the graphics card needs it.</summary>
    public static float WorldScale { get; set; } = 0.7f;   // half of the pixels; at 0.5 they begin to show

    /// <summary>The same while the world's camera moves fast: the step from the window to the world is made twice.</summary>
    public static float HastyScale => WorldScale * WorldScale;

    public static float Dpi { get; set; } = 96;
    public static Vector2 Size => new(Width, Height);

    public static event Action? Resized;

    /// <summary>Draw calls of the last frame.</summary>
    public static int DrawCalls => Card.Current?.Painter.Calls ?? 0;

    /// <summary>Triangles of the last frame, those of outlines included.</summary>
    public static int Triangles => Card.Current?.Painter.Triangles ?? 0;

    /// <summary>What lies on the graphics card, in bytes.</summary>
    public static long CardMemory => Card.Current?.Memory ?? 0;

    public static void Resize(int width, int height)
    {
        if (width == Width && height == Height) return;
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        Resized.Tell();
    }

    /// <summary>The picture as the last frame left it; empty pixels where there is no graphics card.</summary>
    public static Pixels Read() => Card.Current is { } card ? card.Targets.Screen.Read() : new Pixels(Width, Height);
}
