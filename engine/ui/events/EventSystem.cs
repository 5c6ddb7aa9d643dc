using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>A graphic under a point.</summary>
public readonly record struct Hit(Graphic Graphic, Canvas Canvas)
{
    public SceneObject Object => Graphic.Object;
}

/// <summary>Brings what people do with mouse, fingers and keys to the interface.</summary>
public static class EventSystem
{
    static Pointers Pointers => PerWorld<Pointers>.Current;

    /// <summary>How many pixels a pressed pointer moves before it drags.</summary>
    public static float DragThreshold { get; set; } = 10;

    /// <summary>What keys and typed text go to.</summary>
    public static SceneObject? Selected
    {
        get => Pointers.Selected.OrNone();
        set => Pointers.Select(value);
    }

    public static bool IsPointerOverUi(int pointer = 0) => Pointers.All[pointer].Target.Alive();

    /// <summary>Lists everything under a pixel, front to back: by sorting order, then by hierarchy.</summary>
    public static void RaycastAll(Vector2 point, List<Hit> into) => Collect(point, into, onlyFirst: false);

    /// <summary>Calls the listening components of one object. One that fails is logged and does not stop the others.</summary>
    public static bool Send<T>(SceneObject? to, PointerEvent pointer, Action<T, PointerEvent> call) where T : class
    {
        var heard = false;
        for (var i = 0; to.Alive() && i < to.Components.Length; i++)
        {
            if (to.Components[i] is not T listener || !to.Components[i].IsRunning) continue;
            heard = true;
            try
            {
                call(listener, pointer);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, to);
            }
        }
        return heard;
    }

    /// <summary>The nearest object, from this one upwards, with a running component that listens.</summary>
    internal static SceneObject? Listener<T>(SceneObject? from) where T : class
    {
        for (var at = from.OrNone()?.Transform; at is not null; at = at.Parent)
            foreach (var component in at.Object.Components)
                if (component is T && component.IsRunning) return at.Object;
        return null;
    }

    internal static void Collect(Vector2 point, List<Hit> into, bool onlyFirst)
    {
        into.Clear();
        CanvasPlan.Current.Settle();
        var renderers = PerWorld<RendererList>.Current.Sorted();
        Camera? camera = null;
        Ray line = default;
        for (var r = renderers.Count - 1; r >= 0; r--)
        {
            if (renderers[r] is not Canvas { DrawsItself: true } canvas || canvas.Camera is not { Target: null } eye || !eye.Mask.Has(canvas.Object.Layer)) continue;
            if (camera != eye) line = (camera = eye).Ray(point);
            for (var i = canvas.Items.Count - 1; i >= 0; i--)
            {
                var item = canvas.Items[i];
                if (item.Part is not Graphic { HitTarget: true } graphic || !item.Canvas.TakesHits || item.Group is { LetsHits: false }) continue;
                if (!ScreenPoints.TryCross(graphic.Rect, line, out var local) || !graphic.Covers(local)) continue;
                if (!PassesMasks(item.Masking, line)) continue;
                into.Add(new Hit(graphic, item.Canvas));
                if (onlyFirst) return;
            }
        }
    }

    static bool PassesMasks(Masking? masking, in Ray line)
    {
        for (; masking is not null; masking = masking.Outer)
            if (!masking.LetsThrough(line)) return false;
        return true;
    }
}
