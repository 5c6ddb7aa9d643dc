using System.Numerics;
using Engine.Drawing;
using Vxf;

/// <summary>In close views only people are sharp: from the nearest one that is seen back to those who stand with them.</summary>
public sealed class PeopleInFocus : DepthOfField
{
    const float Close = 3.85f, Fading = 0.25f;   // units that half of a close view's height shows, and over how many more it becomes a wide one
    const float Group = 2.2f, Pair = 8;        // units behind the nearest one in which people count as standing with them, and the next one as talking to them
    const float Room = 0.7f, Softening = 2.5f;
    const float Head = 1;                      // units above the ground

    public PeopleInFocus() => (FromQuality, Haze, Fall) = (0, 0.24f, Softening);

    protected override void Aim(Camera camera)
    {
        var (nearest, next) = (float.MaxValue, float.MaxValue);
        foreach (var person in FakeIKController.All)
        {
            var ahead = AheadOf(camera, person);
            if (ahead < nearest) (nearest, next) = (ahead, nearest);
            else next = MathF.Min(next, ahead);
        }
        Strength = Math.Clamp((Close - camera.HalfHeightAt(nearest)) / Fading + 1, 0, 1);
        if (Strength == 0) return;

        var deep = Reach(next - nearest, Pair);
        foreach (var person in FakeIKController.All) deep = MathF.Max(deep, Reach(AheadOf(camera, person) - nearest, Group));
        (Focus, Sharp) = (nearest + deep / 2, deep / 2 + Room);
    }

    /// <summary>How deep the focus is for somebody so far behind the nearest one. Whoever goes away leaves it bit by bit.</summary>
    static float Reach(float behind, float most) => MathF.Max(MathF.Min(behind, 2 * most - behind), 0);

    /// <summary>How far away a person is who is in view.</summary>
    static float AheadOf(Camera camera, FakeIKController person) =>
        camera.Mask.Has(person.Object.Layer) && camera.WorldToView(person.Transform.Position + Vector3.UnitY * Head) is { X: > -0.05f and < 1.05f, Y: > 0 and < 1, Z: > 0 } seen ? seen.Z : float.MaxValue;
}
