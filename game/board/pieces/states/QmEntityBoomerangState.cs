using System.Numerics;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using static coremsg.QmEnumCrashType;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A paper plane takes off, flies to its target nose first, and goes off there.</summary>
public sealed class QmEntityBoomerangState : QmMoveableState
{
    const int FlightOrder = 105;
    const int TakeOff = 0, Flight = 1, Landing = 2;
    const float LIMIT_VAL = 300;   // so far from the middle, in interface units, planes keep off the board's edge
    const float StartReach = 0.237f;   // how long it follows its nose, as a share of the way

    /// <summary>Where the nose of the picture points.</summary>
    static readonly Vector3 rocket_head_dir = new(0.45f, 0.89f, 0);

    enum fly_state { None, Big_fly, idle_fly, Small_fly }

    readonly IFlyCurve? flight = QmFlyCurveHelper.CreateCurveByID(Config.BoomerangCurveIdUpLevel1);
    readonly List<float> values = new(4);
    fly_state cur_fly_state;
    float big_fly_time;   // seconds that it takes to come up, and to come down

    static QmConfigRocketConfig Config => QmConfig.Instance.RocketConfig;

    public QmEntityBoomerangState() => states.AddRange(default, new(0, Moveable: true, flight), default);

    protected override void InitParam()
    {
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
        var (from, to) = (controller.PositionV3, controller.TargetPos);
        var shape = QmFlyCurveHelper.InitCurveParamWithID(CurveTo(from, to));
        values.Clear();
        values.AddRange(StartAngle(to - from), StartReach, shape.Count > 2 ? shape[2] : 0, shape.Count > 3 ? shape[3] : 0);
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(from, to), values);

        SetTicks(TakeOff, (int)Config.BoomerangTakeOffTime);
        SetTicks(Flight, FlightTicks(controller.Pos, controller.TargetVec2));
        SetTicks(Landing, (int)Config.BoomerangArriveTime);
    }

    void SetTicks(int step, int ticks) => states[step] = states[step].ChangeLifeTime(ticks * Time.FixedStep);

    /// <summary>The core counts by the same rule.</summary>
    public static int FlightTicks(QmVector2 from, QmVector2 to)
    {
        var shortest = Math.Max((int)Config.RocketBaseLength, 1);
        return Math.Max((int)MathF.Sqrt(from.Distance2(to)), shortest) * (int)QmConfig.Instance.LogicConfig.RocketTime / shortest;
    }

    /// <summary>From the way to the nose, against the clock.</summary>
    public static float StartAngle(Vector3 way)
    {
        way = way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
        var angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(way, rocket_head_dir), -1, 1)));
        return rocket_head_dir.X * way.Y - rocket_head_dir.Y * way.X < 0 ? angle : 360 - angle;
    }

    /// <summary>The row of the curve: by the distance, and upwards or downwards. Near an edge of the board it bends away from it.</summary>
    int CurveTo(Vector3 from, Vector3 to)
    {
        var distance = controller.Pos.Distance(controller.TargetVec2);
        var (up, down) = distance < Config.BoomerangCurveLimit1 ? (Config.BoomerangCurveIdUpLevel1, Config.BoomerangCurveIdDownLevel1)
            : distance < Config.BoomerangCurveLimit2 ? (Config.BoomerangCurveIdUpLevel2, Config.BoomerangCurveIdDownLevel2)
            : (Config.BoomerangCurveIdUpLevel3, Config.BoomerangCurveIdDownLevel3);
        var isUp = to.Y >= from.Y;

        var grid = controller.Controller!.GetMap().Grid;
        var limit = LIMIT_VAL / Engine.Drawing.Sprite.UnitsPerWorldUnit * grid.Step;
        var (rocket, cell) = (from - grid.GetCenter(), to - grid.GetCenter());
        if (rocket.X < -limit && cell.X < -limit) isUp = cell.Y <= rocket.Y;
        if (rocket.X > limit && cell.X > limit) isUp = cell.Y > rocket.Y;
        if (rocket.Y < -limit && cell.Y < -limit) isUp = rocket.X <= cell.X;
        if (rocket.Y > limit && cell.Y > limit) isUp = rocket.X > cell.X;
        return isUp ? up : down;
    }

    protected override void OnStateChange(int step)
    {
        if (step == TakeOff)
        {
            MoveTo(QmPieceInfo.DrawGroupType.AvionFly);
            GameHelper.EntityPlayAnimation(controller, Blast_TakeOff);
        }
        if (step == Flight) big_fly_time = GameHelper.EntityPlayAnimation(controller, Rocket_Fly_Big);
        cur_fly_state = step == Flight ? fly_state.Big_fly : fly_state.None;
    }

    void MoveTo(QmPieceInfo.DrawGroupType group)
    {
        if (controller.Controller!.GetMap().Grid.GetPieceRoot((int)group) is { } root) controller.Transform?.SetParent(root);
    }

    protected override void UpdateMove(float elapsed)
    {
        var part = lifeTime > 0 ? Math.Min(elapsed / lifeTime, 1) : 1;
        var before = controller.PositionV3;
        controller.PositionV3 = curve!.GetPosition(part * part);
        var way = controller.PositionV3 - before;
        if (way.Length() > 1e-5f)
            controller.SetRotation(Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X) - MathF.Atan2(rocket_head_dir.Y, rocket_head_dir.X)));

        if (cur_fly_state == fly_state.Big_fly && elapsed >= big_fly_time)
        {
            SetPart("fire", false);
            SetPart("fire1", true);
            GameHelper.EntityPlayAnimation(controller, Rocket_Fly_Idle);
            cur_fly_state = fly_state.idle_fly;
        }
        else if (cur_fly_state == fly_state.idle_fly && lifeTime - elapsed <= big_fly_time)
        {
            GameHelper.EntityPlayAnimation(controller, Rocket_Fly_Small);
            cur_fly_state = fly_state.Small_fly;
        }
    }

    void SetPart(string name, bool active) => controller.Transform?.Find(name)?.Object.ActiveSelf = active;

    protected override void OnAllStateFinished()
    {
        controller.PositionV3 = controller.TargetPos;
        (controller.AnimArg, controller.TickDuration, controller.CrashType) = (0, 1, EN_CT_ROCKET);
        controller.ChangeState(controller.CollectTarget is null ? EEntityState.Crash : EEntityState.Collect);
    }

    public override void OnLeave()
    {
        base.OnLeave();
        MoveTo(QmPieceInfo.DrawGroupType.DynamicEntity);
        controller.SelectEffect?.ForceRecycle();
        controller.SelectEffect = null;
    }
}
