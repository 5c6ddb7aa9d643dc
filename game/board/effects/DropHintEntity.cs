/*
 * Builds one entry for each target up front, with its start time and its arrow effect. Update adds
 * up the frame times and plays each arrow once when its start is reached. After maxTime it asks
 * the board's utility to remove it, and Dispose ends the arrows.
 */
using MatchCore;

namespace VX.Game.Effect;

/// <summary>Shows the way of the drop items: an arrow on each cell that they will pass, one after another.</summary>
public sealed class DropHintEntity(List<QMEntityController> targets, List<int> delays, List<int> directions, float maxTime, IMapController controller)
    : ISteppedEffect
{
    const int MarkerOrder = 101;

    /// <summary>
    /// Delays and directions are read by the target's index, so neither may be shorter than
    /// targets.
    /// </summary>
    readonly DropHint[] effectlines =
        [.. targets.Select((target, i) => new DropHint { Target = target, Start = delays[i] * Time.FixedStep, Marker = MarkerOf(directions[i]) })];
    float time;

    static int MarkerOf(int direction) => direction switch { 1 => 1076, 2 => 1074, 3 => 1075, _ => 1073 };

    /// <summary>Cells of the board that are no places of their own.</summary>
    static bool IsPlain(QMEntityController target) => !PieceIds.IsHole(target.EntityID);

    public void Update(float deltaTime)
    {
        time += deltaTime;
        // By reference, since DropHint is a struct: changes to a copy would be lost, and the arrow
        // would start again every frame.
        foreach (ref var hint in effectlines.AsSpan())
        {
            if (hint.IsShown || time < hint.Start) continue;
            // Set before the checks, so a hole or a cell without a block is passed over for good.
            hint.IsShown = true;
            if (IsPlain(hint.Target) && controller.GetLayoutBlock(hint.Target.Pos) is { } block)
                hint.Effect = EffectItem.Play(new EffectParams(hint.Marker, block.Object, MarkerOrder, controller));
        }
        if (time >= maxTime) controller.GetUtility().RemoveDropHint(this);
    }

    public void Dispose()
    {
        foreach (var hint in effectlines) hint.Effect.Recycle();
        QmInputManager.Instance?.ResumeDropHint();
    }

    struct DropHint
    {
        public QMEntityController Target;
        public float Start;
        public int Marker;
        public EffectItem Effect;
        public bool IsShown;
    }
}
