using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using QmCore.Data;
using tbl;

/// <summary>A place in a garden that a single star has mended, or a level of the home's fame: what was old there is gone, and something new has come to stay. The parts "Old" and "New" say what.</summary>
public sealed class MendedPlace : Component
{
    const float High = 1.8f, Appears = 0.15f, Falls = 0.7f, Lands = Falls / 2.75f;   // units and seconds; then it bounces

    /// <summary>The task for which the star is won, and which of its stars that is; without a task, the level of fame.</summary>
    [Authored, RowOf(typeof(TableTask))] public int Task { get; set; }
    [Authored(Required = true)] public int Star { get; set; }

    /// <summary>What the camera sees of it when it comes near.</summary>
    [Authored] public Vector3 Size { get; set; } = new(3, 2.4f, 3);

    SceneObject Old => Transform.Find("Old")!.Object;
    SceneObject New => Transform.Find("New")!.Object;

    public Vector3 Top => Transform.Position + Size.Y * Vector3.UnitY;
    public Bounds Seen => Bounds.Around(Transform.Position + Size.Y / 2 * Vector3.UnitY, Size);

    /// <summary>It stands there as if it had always been so.</summary>
    public void Show(bool isMended) => (Old.ActiveSelf, New.ActiveSelf) = (!isMended, isMended);

    /// <summary>What is new falls into its place, and petals fly up as it lands.</summary>
    public void Mend()
    {
        if (New.ActiveSelf) return;
        Show(true);
        var falling = New.Transform;
        (falling.LocalPosition, falling.LocalScale) = (High * Vector3.UnitY, Vector3.Zero);
        Tween.Scale(falling, 1, Appears);
        Tween.LocalMove(falling, Vector3.Zero, Falls).With(Ease.OutBounce).WhenDone(BakedShadows.RenewAll);
        Tween.Sequence().Of(New).Wait(Lands).Then(() =>
        {
            Get<ParticleSystem>()?.Play();
            SoundEngineAudioService.Instance.Play("Furniture_Land");
        });
    }
}
