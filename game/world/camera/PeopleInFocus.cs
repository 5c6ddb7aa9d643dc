using System.Numerics;
using Engine.Drawing;

/// <summary>In close views only people are sharp: from the nearest one that is seen back to those who stand with them.</summary>
/// <remarks>Players see their garden sharp, however close they are to anybody: what a scene has left soft clears up at once.</remarks>
public sealed class PeopleInFocus : DepthOfField
{
    const float CloseHalfHeight = 3.85f, FadingHeight = 0.25f;
    const float ClearingSeconds = 0.8f;
    const float GroupDepth = 5;
    const float Room = 0.7f, Softening = 2.5f;
    const float HeadHeight = 1;

    /// <summary>The player chooses how something of the garden looks, and sees all of it sharp.</summary>
    public bool IsOnGarden { get; set; }

    public PeopleInFocus() => (FromQuality, Haze, Fall) = (0, 0.24f, Softening);

    protected override void Aim(Camera camera)
    {
        var nearest = float.MaxValue;
        foreach (var person in FakeIKController.All) nearest = MathF.Min(nearest, AheadOf(camera, person));
        var most = IsOnGarden || Get<NewWorldCameraController>() is { IsIncinematic: false } ? MathF.Max(Strength - Time.Delta / ClearingSeconds, 0) : 1;
        Strength = Math.Clamp((CloseHalfHeight - camera.HalfHeightAt(nearest)) / FadingHeight + 1, 0, most);
        if (Strength == 0) return;

        var deep = 0f;   // whoever goes away leaves the focus bit by bit
        foreach (var person in FakeIKController.All)
        {
            var behind = AheadOf(camera, person) - nearest;
            deep = MathF.Max(deep, MathF.Min(behind, 2 * GroupDepth - behind));
        }
        (Focus, Sharp) = (nearest + deep / 2, deep / 2 + Room);
    }

    /// <summary>How far away a person is who is in view.</summary>
    static float AheadOf(Camera camera, FakeIKController person)
    {
        if (!person.Object.ActiveInHierarchy || !camera.Mask.Has(person.Object.Layer)) return float.MaxValue;
        var head = camera.WorldToView(person.Transform.Position + Vector3.UnitY * HeadHeight);
        return head is { X: > -0.05f and < 1.05f, Y: > 0 and < 1, Z: > 0 } ? head.Z : float.MaxValue;
    }
}
