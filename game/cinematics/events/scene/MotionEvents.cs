using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

/// <summary>Moves its owner, also the camera.</summary>
public sealed class FTweenPositionEvent : FTweenEvent
{
    Vector3 start;

    [Authored] public Vector3 From { get; set; }
    [Authored] public Vector3 To { get; set; }

    /// <summary>Begins wherever the owner is.</summary>
    [Authored] public bool NoFrom { get; set; }

    /// <summary>Turns to where it goes before it sets out, seen flat.</summary>
    [Authored] public bool LookAtTarget { get; set; }

    [Authored] public bool UseStartRotation { get; set; }
    [Authored] public Vector3 StartRotation { get; set; }

    protected override void OnTrigger(float time)
    {
        if (Owner is not { } moving) return;
        start = NoFrom ? moving.LocalPosition : From;
        if (UseStartRotation) moving.Euler = StartRotation;
        if (LookAtTarget) moving.Euler = new Vector3(0, (MathF.Atan2(To.Y - start.Y, To.X - start.X) * 180 / MathF.PI + 180) % 360, 0);
    }

    protected override void ApplyProperty(float part) => Owner?.LocalPosition = Vector3.Lerp(start, To, part);
}

/// <summary>Lets the hours of a <see cref="DayClock"/> pass with the scene: while that waits for the player, the sun does, too.</summary>
public sealed class FTweenHourEvent : FTweenEvent
{
    [Authored(Required = true)] public float From { get; set; }
    [Authored(Required = true)] public float To { get; set; }

    protected override void ApplyProperty(float part) => Owner?.Get<DayClock>()?.Hour = float.Lerp(From, To, part);
}

/// <summary>Moves an element of the interface.</summary>
public sealed class FTweenRectPositionEvent : FTweenEvent
{
    [Authored] public Vector2 From { get; set; }
    [Authored] public Vector2 To { get; set; }

    protected override void OnInit()
    {
        if (Owner is not RectTransform) VXDebug.LogError("Tween Rect Position : No Rect Transform");
    }

    protected override void ApplyProperty(float part) => (Owner as RectTransform)?.AnchoredPosition = Vector2.Lerp(From, To, part);
}

/// <summary>Shows more or less of the world: half the height of a flat picture, or the degrees that a camera with depth sees.</summary>
public sealed class FTweenCameraSizeEvent : FTweenEvent
{
    float _startSize, start;

    [Authored] public float From { get; set; }
    [Authored(Required = true)] public float To { get; set; }
    [Authored] public bool NoFrom { get; set; }

    /// <summary>A scene that is stopped leads back within these seconds, a flat picture to this size.</summary>
    [Authored] public bool TweenOnStop { get; set; } = true;
    [Authored] public float TweenSizeOnStop { get; set; } = 8.5f;
    [Authored] public float TweenTimeOnStop { get; set; } = 1;

    Camera? _camera => Owner?.Get<Camera>();

    protected override void OnTrigger(float time)
    {
        if (_camera is not { } camera) return;
        _startSize = camera.Orthographic ? camera.HalfHeight : camera.FieldOfView;
        start = NoFrom ? _startSize : From;
    }

    protected override void ApplyProperty(float part)
    {
        if (_camera is { } camera) Show(camera, float.Lerp(start, To, part));
    }

    protected override void OnStop()
    {
        if (!TweenOnStop || _camera is not { } camera) return;
        Tween.KillAll(camera);   // the first of several events knows where the scene began, and is stopped last
        var (from, to) = camera.Orthographic ? (camera.HalfHeight, TweenSizeOnStop) : (camera.FieldOfView, _startSize);
        Tween.Value(from, to, TweenTimeOnStop, size => Show(camera, size)).Of(camera);
    }

    static void Show(Camera camera, float size)
    {
        if (camera.Orthographic) CameraUtil.SetOrthographicSize(camera, size);
        else camera.FieldOfView = size;
    }
}

/// <summary>Puts its owner somewhere in the world. Who skips this leaves it where it was.</summary>
public class FSetTransformEvent : FEvent
{
    [Authored] public bool SetPosition { get; set; } = true;
    [Authored] public bool SetRotation { get; set; } = true;
    [Authored] public Vector3 Position { get; set; }
    [Authored] public Vector3 Rotation { get; set; }

    protected override void OnTrigger(float time)
    {
        if (Owner is not { } thing) return;
        if (SetPosition) thing.Position = Position;
        if (SetRotation) thing.Rotation = Turns.Euler(Rotation);
    }
}

/// <summary>The same, seen from what the owner belongs to.</summary>
public sealed class FSetLocalTransformEvent : FSetTransformEvent
{
    protected override void OnTrigger(float time)
    {
        if (Owner is not { } thing) return;
        if (SetPosition) thing.LocalPosition = Position;
        if (SetRotation) thing.LocalEuler = Rotation;
    }
}
