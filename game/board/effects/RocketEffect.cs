using System.Numerics;
using Engine.Effects;
using QmCore.Data;
using VX.Core.QmCore.Common;

namespace VX.Game.Effect;

/// <summary>Drives one end of a line blast across the board, faster and faster, until it meets the edge.</summary>
/// <remarks>It passes the cells as fast as the simulation lets them burst. The effect's life must be longer than the longest flight and its tail.</remarks>
public sealed class RocketEffect : Component
{
    public enum EffectDir { up, down, left, right }

    const int HitOrder = 110;
    [RowOf(typeof(QmEffectInfo))] const int HitEffect = 1165;
    const int PipeOrder = 41, LiftedPipeOrder = 102;
    const float TailTime = 30 * Time.FixedStep, LiftTime = 20 * Time.FixedStep;

    readonly Queue<(QMEntityController Pipe, int Binding, double Since)> lifted = [];
    IMapController? board;
    Vector3 startPos;
    QmVector2 centerPos, step;
    int distance, passed;
    float way, speed, addspeed;   // in cells; the speed for each tick, and what it gains each tick
    double? hitTime;

    [Authored] public ParticleSystem? headParticle;
    [Authored] public ParticleSystem? fireParticle;

    /// <param name="dis">How many cells to fly.</param>
    public void init(EffectDir dir, int dis, QmVector2 centerPos, bool isRocketBomb)
    {
        board = Boards.Current;
        (startPos, this.centerPos, distance) = (Transform.Position, centerPos, dis);
        step = dir switch
        {
            EffectDir.up => QmVector2.Up,
            EffectDir.down => QmVector2.Down,
            EffectDir.left => QmVector2.Left,
            _ => QmVector2.Right,
        };
        (speed, addspeed) = isRocketBomb ? (0.17f, 0.0006f) : (0.12f, 0.0005f);
        (way, passed, hitTime) = (0, 0, null);
        ShowHead(true);
        Object.ActiveSelf = true;
    }

    protected override void OnUpdate()
    {
        if (board is null) return;
        LowerPipes(before: Time.Now - LiftTime);
        if (hitTime is null) Fly(board);
        else if (Time.Now > hitTime + TailTime) Object.ActiveSelf = false;
    }

    protected override void OnDisable() => LowerPipes(before: double.MaxValue);

    void Fly(IMapController board)
    {
        if (way > distance)
        {
            Hit(board);
            return;
        }
        var ticks = Time.Delta / Time.FixedStep;
        speed += addspeed * ticks;
        way += speed * ticks;
        Transform.Position = startPos + new Vector3(step.X, -step.Y, 0) * (way * board.GetUtility().Grid.Step);
        while (passed < (int)way) LiftPipe(board.GetUtility(), CellAt(++passed));
    }

    void Hit(IMapController board)
    {
        hitTime = Time.Now;
        ShowHead(false);
        if (board.GetLayoutBlock(CellAt(distance)) is { } block) EffectItem.Play(new EffectParams(HitEffect, block.Object, HitOrder, board));
    }

    QmVector2 CellAt(int cells) => centerPos + new QmVector2(step.X * cells, step.Y * cells);

    void ShowHead(bool visible)
    {
        headParticle?.Enabled = visible;
        fireParticle?.Enabled = visible;
    }

    /// <summary>A pipe that the blast runs through is seen in front of it for a moment, unless something covers it.</summary>
    void LiftPipe(MapControllerUtility map, QmVector2 cell)
    {
        if (map.GetPiece(cell) is not { IsPipe: true } pipe || map.GetCovering(cell) is not null) return;
        lifted.Enqueue((pipe, pipe.Binding, Time.Now));
        pipe.SetSortingOrder(LiftedPipeOrder);
    }

    void LowerPipes(double before)
    {
        while (lifted.TryPeek(out var first) && first.Since < before)
        {
            lifted.Dequeue();
            if (first.Pipe.Binding == first.Binding) first.Pipe.SetSortingOrder(PipeOrder);
        }
    }
}
