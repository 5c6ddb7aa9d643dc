using System.Numerics;
using System.Runtime.InteropServices;
using VX.Core.QmCore.Data;
using static EEntityState;

namespace VX.Game.Effect;

/// <summary>A rainbow bomb at work: it gathers its light, then sends one beam after another to its targets, which glow until all burst.</summary>
public sealed class RainbowLineEntity : ISteppedEffect
{
    const int BeamOrder = 202;   // above the target's own

    static readonly Stack<RainbowLineEntity> free = [];

    readonly List<Rainbowline> effectlines = [];
    IMapController _controller = null!;
    SceneObject _rainbowGO = null!;
    float flytime, lifeTime, time;

    static RainbowLineEntity() => World.Renewed += free.Clear;

    /// <param name="rainbow">The cell that the beams leave from.</param>
    /// <param name="piece">The bomb, if it is still there.</param>
    public static RainbowLineEntity Begin(Transform rainbow, List<QMEntityController> targets, IMapController controller, QMEntityController? piece)
    {
        if (piece is not null) Charge(piece);
        var line = free.TryPop(out var used) ? used : new RainbowLineEntity();
        (line._controller, line._rainbowGO, line.time) = (controller, rainbow.Object, 0);
        var config = QmConfig.Instance.RainbowConfig;
        line.flytime = config.HitTime * Time.FixedStep;
        line.lifeTime = (targets.Count * config.FlyInterval + config.ChargeTime + config.HitTime + config.CrashWaitTime) * Time.FixedStep;
        for (var i = 0; i < targets.Count; i++) line.effectlines.Add(new Rainbowline(targets[i], rainbow.Position, (config.ChargeTime + i * config.FlyInterval) * Time.FixedStep));
        return line;
    }

    public void Update(float deltaTime)
    {
        time += deltaTime;
        foreach (ref var line in CollectionsMarshal.AsSpan(effectlines)) Update(ref line);
        if (time < lifeTime) return;
        foreach (var line in effectlines) Spare(line);
        _controller.GetUtility().RemoveRainbowline(this);
    }

    /// <summary>What has not burst by now was held by a rope, or the like, and stays.</summary>
    static void Spare(in Rainbowline line)
    {
        if (line.Target.Binding == line.Binding && line.Target.CurrentState == RainbowCharge) line.Target.ChangeState(Idle);
    }

    void Update(ref Rainbowline line)
    {
        if (line.HasHit || time < line.Start) return;
        if (!line.IsFlying)
        {
            line.IsFlying = true;
            line.Effect = EffectItem.Play(new EffectParams(QmConfig.Instance.EffectConfig.effect_id_rainbow_line, _rainbowGO, line.Target.RenderOrder + BeamOrder, _controller));
        }
        var way = flytime > 0 ? Math.Min((time - line.Start) / flytime, 1) : 1;
        if (line.Effect.EffectComp is { } beam) beam.Transform.Position = line.PlaceAt(way);
        if (way < 1) return;
        line.HasHit = true;
        if (line.Target.Binding == line.Binding) Charge(line.Target);
    }

    static void Charge(QMEntityController piece)
    {
        if (piece.CurrentState is not (Crash or Collect)) piece.ChangeState(RainbowCharge);
    }

    /// <summary>The next rainbow uses it again.</summary>
    public void Dispose()
    {
        foreach (var line in effectlines) line.Effect.Recycle();
        effectlines.Clear();
        (_controller, _rainbowGO) = (null!, null!);   // the board may go before the next one comes
        free.Push(this);
    }

    /// <summary>A beam to one target, on a way that bends to a side by chance.</summary>
    struct Rainbowline(QMEntityController target, Vector3 rainbow, float start)
    {
        const float MaxBend = 0.25f;   // as a part of the way's length

        readonly Vector3 targetPos = target.PositionV3;
        readonly float bend = (Random.Shared.NextSingle() * 2 - 1) * MaxBend;

        public readonly QMEntityController Target = target;

        /// <summary>Which piece the view showed when the bomb went off.</summary>
        public readonly int Binding = target.Binding;
        public readonly float Start = start;
        public EffectItem Effect;
        public bool IsFlying, HasHit;

        public readonly Vector3 PlaceAt(float part)
        {
            var way = targetPos - rainbow;
            return rainbow + way * part + new Vector3(-way.Y, way.X, 0) * (bend * 2 * part * (1 - part));
        }
    }
}
