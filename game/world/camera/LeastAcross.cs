using Engine.Drawing;

/// <summary>Lets a camera see so much from left to right, also in narrow windows.</summary>
public sealed class LeastAcross : Component
{
    Camera eye = null!;
    float upright;

    /// <summary>An angle in degrees.</summary>
    [Authored] public float Angle { get; set; }

    protected override void OnCreate() => (eye, upright) = (Get<Camera>()!, Get<Camera>()!.FieldOfView);

    protected override void OnLateUpdate() => eye.FieldOfView = MathF.Max(upright, 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(Angle / 2)) / eye.Aspect)));
}
