using System.Numerics;
using Engine.Motion;

/// <summary>The moment in which two copies of a piece of furniture become a finer one: they fly to the bench, grow, and whirl into each other.</summary>
static class Union
{
    /// <summary>Seconds until something finer stands there.</summary>
    public const float Length = 0.8f;

    const float Arriving = 0.6f;   // the share of it in which they come
    const float Apart = 190, Large = 2.1f, Rounds = 1.25f;   // units of the interface, times, and turns around each other

    /// <param name="part">One of the two copies.</param>
    public static void Show(int part, Vector3 one, Vector3 other)
    {
        Throw(part, one, 0);
        Throw(part, other, MathF.PI);
    }

    /// <param name="side">Where on their circle it arrives.</param>
    static void Throw(int part, Vector3 from, float side)
    {
        var board = MergeItemService.Instance.Board!;
        if (GridDragItem.Make(board.AllGridRoot!.Transform) is not { } copy) return;
        copy.Fly(part);
        Move(0);
        Tween.Value(0, 1, Length, Move).With(Ease.Linear).Of(copy.Transform).WhenDone(copy.Object.DestroyNow);

        void Move(float time)
        {
            var (angle, radius) = (side + MathF.Tau * Rounds * time * time, Apart * (1 - time * time * time));
            var circling = board.Bench!.Transform.ToWorld(new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * radius);
            var away = MathF.Pow(MathF.Max(1 - time / Arriving, 0), 3);
            copy.Transform.Position = Vector3.Lerp(circling, from, away);
            copy.Transform.LocalScale = new(float.Lerp(Large, 1, away));
        }
    }
}
