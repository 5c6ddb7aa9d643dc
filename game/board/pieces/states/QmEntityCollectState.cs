using System.Numerics;
using Engine.Motion;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static coremsg.QmEnumCrashType;
using static GameEventDefine;
using static QmCore.Data.QmAnimationStateDefine.State;
using PieceIds = MatchCore.PieceIds;

/// <summary>The object flies to the target that it counts for, and leaves the board there. Some are counted where they stand.</summary>
public class QmEntityCollectState : QmEntityState
{
    const int FlightOrder = 202, WaitOrder = 104, ArrivalOrder = 1003;
    [RowOf(typeof(AudioEventBase))] const int ArrivalAudio = 40325, GoldAudio = 40326, AcornAudio = 40216;
    [RowOf(typeof(QmEffectInfo))] const int ArrivalEffect = 1094, DropObstacleEffect = 1091, KeyEffect = 1218;
    const int FirstKey = 500010, LastKey = 500060;
    const float MostPulse = 1.3f, Dip = 1.2f;   // in cells below the start
    const float Haste = 1.25f;   // flights start slowly
    const float MergedPart = 0.45f;   // of its size, for what leaves a new special: that one is what must be seen

    enum CollectState { RainbowWait, CreateBoom, StartWait, CoinJump, Fly, CrashEnd }

    static readonly CollectReachedArg reached = new();

    protected readonly IFlyCurve flight;
    readonly List<float> flightValues = new(2);
    readonly CollectSender sender;
    readonly (int Id, IFlyCurve? Curve)[] merges = new (int, IFlyCurve?)[2];   // the upper and the lower way, kept for the next time
    IFlyCurve? merge;
    CollectState cur_state;
    float totaltime, updateTime;   // seconds that the phase takes, and that it has taken
    bool is_enter_boom, hasSendEndEvent, isFlying;
    Vector3 start, jump, scale;

    static QmCore.Data.QmConfigCollectConfig Config => QmConfig.Instance.CollectConfig;
    bool IsCoin => controller.EntityID == QmConfig.Instance.ItemIdConfig.CoinId;

    public QmEntityCollectState() : this(new EntityCollectFlyBezierCurve()) { }

    protected QmEntityCollectState(IFlyCurve flight)
    {
        this.flight = flight;
        sender = new CollectSender(flight, start => Aim(start, Config.FlySpeed), OnCounted);
    }

    public override void OnEnter()
    {
        (is_enter_boom, hasSendEndEvent, isFlying) = (false, false, false);
        controller.Event?.ResetDieEffect();
        controller.Event?.PlayDieEffect();
        controller.HideNumberText();
        if (CollectSender.Is(controller)) return;
        controller.Looks?.SetOff();
        if (controller.GetPieceInfo()?.PropNoCollectFly.BoolValue == true)
        {
            if (IsCoin) Arrive();
            else ChangeState(CollectState.CrashEnd);
            return;
        }
        if (controller.CollectTarget.Alive() && !controller.IsGold)
        {
            controller.Transform!.SetParent(controller.CollectTarget);
            controller.SetSortingOrder(FlightOrder + (controller.IsBigObstacol ? 10 * controller.Hp : 0));
        }
        ChangeState(controller.CrashType switch
        {
            >= EN_CT_FOUR_V and <= EN_CT_WINDOW => CollectState.CreateBoom,
            EN_CT_RAINBOW => CollectState.RainbowWait,
            _ => CollectState.StartWait,
        });
    }

    void ChangeState(CollectState phase)
    {
        (cur_state, updateTime) = (phase, 0);
        start = controller.PositionV3;
        totaltime = phase switch
        {
            CollectState.RainbowWait => StartRainbowWait(),
            CollectState.CreateBoom => StartMerge(),
            CollectState.StartWait => StartWait(),
            CollectState.CoinJump => StartJump(),
            CollectState.Fly => StartFlight(),
            _ => BurstInPlace(),
        };
    }

    public override void Update()
    {
        if (CollectSender.Is(controller))
        {
            sender.Step(controller);
            return;
        }
        updateTime += Time.Delta;
        var part = totaltime > 0 ? Math.Min(updateTime / totaltime, 1) : 1;
        if (cur_state == CollectState.CreateBoom && merge is not null) controller.PositionV3 = merge.GetPosition(part);
        if (cur_state == CollectState.CoinJump) controller.PositionV3 = start + jump * Ease.OutBack.At(part);
        if (cur_state == CollectState.Fly) Fly(part);
        if (part < 1) return;

        if (cur_state == CollectState.CreateBoom)
        {
            controller.Transform!.LocalScale *= MergedPart;
            ChangeState(CollectState.StartWait);
        }
        else if (cur_state is CollectState.Fly or CollectState.CrashEnd) Arrive();
        else if (cur_state != CollectState.CoinJump && IsCoin) ChangeState(CollectState.CoinJump);
        else ChangeState(CollectState.Fly);
    }

    /// <summary>A rainbow's beam is on its way to the piece.</summary>
    float StartRainbowWait()
    {
        controller.SetSortingOrder(WaitOrder);
        var wait = (int)(QmConfig.Instance.RainbowConfig.CrashLineEffectPercent * controller.TickDuration) * Time.FixedStep;
        GameHelper.EntityPlayAnimation(controller, Collected, wait);
        return wait;
    }

    /// <summary>The piece first flies into the special that its match makes.</summary>
    float StartMerge()
    {
        (is_enter_boom, merge) = (true, null);
        var time = Math.Max(1, QmConfig.Instance.BombConfig.create_bomb_frame) * Time.FixedStep;
        var (from, to) = (controller.Pos, controller.Center);
        if (from == to || from.X < 0 || to.X < 0) return time;

        var config = QmConfig.Instance.AnimationConfig;
        var isUpper = controller.AnimArg < 0.5f;
        var id = isUpper ? config.BoomGenerateCrashCurveUp : config.BoomGenerateCrashCurveDown;
        ref var known = ref merges[isUpper ? 0 : 1];
        if (id != known.Id) known = (id, QmFlyCurveHelper.CreateCurveByID(id));
        merge = known.Curve;
        if (merge is null)
        {
            VXDebug.LogErrorFormat("curve ID[{0}]表数据缺失！", id);
            return time;
        }
        var board = controller.Controller!;
        merge.Init(QmFlyCurveHelper.InitCurveVector3Params(board.GetLayoutPosition(from), board.GetLayoutPosition(to)), QmFlyCurveHelper.InitCurveParamWithID(id));
        GameHelper.EntityPlayAnimation(controller, QmEntityCrashState.MergeAnimation(controller), time);
        return time;
    }

    /// <summary>Colours start at once, other things first show what happens to them.</summary>
    float StartWait()
    {
        if (controller.SkeletonItemKey is not null) return StartKey();
        if (!controller.IsBigObstacol && !controller.IsGold) controller.SetSortingOrder(WaitOrder);
        var shown = GameHelper.EntityPlayAnimation(controller, controller.IsBigObstacol && controller.Hp is >= 0 and <= 4 ? HasCatIdle1 + controller.Hp : Collected);
        if (controller.IsGold) EffectItem.Play(new EffectParams(1217, controller.GameObject, 40, controller.Controller!));
        var wait = controller.IsNormal ? 0 : controller.IsBigObstacol ? 0.1f : shown;
        return wait + 2 * Time.FixedStep * Math.Max(controller.Collect_Delay - 1, 0);
    }

    /// <summary>The piece has burst, and its key flies on.</summary>
    float StartKey()
    {
        controller.UpdateItemKeySkeleton();
        controller.SetSortingOrder(WaitOrder);
        EffectItem.Play(new EffectParams(KeyEffect, controller.GameObject, 40, controller.Controller!));
        return GameHelper.EntityPlayAnimation(controller, Collected);
    }

    /// <summary>Coins jump off to the left and right in turn.</summary>
    float StartJump()
    {
        jump = new Vector3(Random.Shared.NextSingle() * (controller.CollectIndex % 2 == 0 ? 2 : -2), Config.CoinJumpHeight, 0);
        return Config.CoinJumpTime;
    }

    float StartFlight()
    {
        controller.Pos = QmVector2.Invalid;   // another piece falls into its cell meanwhile
        if (controller.IsGold) GameHelper.EntityPlayAnimation(controller, Blast_Loop);
        if (controller.CollectId is >= FirstKey and <= LastKey) GameHelper.EntityPlayAnimation(controller, Collected_Idle_1 + (controller.CollectId - FirstKey) / 10);
        if (!controller.IsBigObstacol) controller.SetSortingOrder(FlightOrder);
        var info = controller.GetPieceInfo()!;
        var isBlast = QmImportLogic.IsBombCrash(controller.CrashType);
        var id = isBlast && QmEntityCrashState.LayerItemContains(info.ItemType) ? Config.Boom_curve_id : info.CollectCurve;
        if (CurveConfigBaseUtility.Instance.Get(id) is null)
        {
            VXDebug.LogError("曲线id不存在 " + id);
            return 0;
        }
        isFlying = true;
        scale = controller.Transform!.LocalScale;   // below the target the same size is another number
        var speed = isBlast ? Config.BoomFlySpeed : info.CollectFlySpeed > 0 ? info.CollectFlySpeed : Config.FlySpeed;
        return Aim(start, speed) + (is_enter_boom ? controller.colltect_fly_delay : 0);
    }

    float Aim(Vector3 from, float speed)
    {
        var end = controller.CollectTarget.OrNone()?.Position ?? default;
        if (controller.IsBigObstacol) end += new Vector3(0.3f, -0.5f, 0);
        return LayWay(from, end with { Z = from.Z }, speed);
    }

    /// <returns>Seconds that the flight takes.</returns>
    protected virtual float LayWay(Vector3 from, Vector3 to, float speed)
    {
        flightValues.Clear();
        flightValues.AddRange(controller.Controller!.GetMap().Grid.Step, Dip);
        flight.Init(QmFlyCurveHelper.InitCurveVector3Params(from, to), flightValues);
        return flight.GetLength() / (speed > 0 ? speed : 1);
    }

    void Fly(float part)
    {
        if (!isFlying) return;
        controller.PositionV3 = flight.GetPosition(MathF.Pow(part, Haste));
        controller.Transform!.LocalScale = Vector3.Lerp(scale, new Vector3(controller.GetPieceInfo()!.CollectScale), part);
        controller.Skeleton?.LocalScale = new Vector3(Pulse(part));
    }

    /// <summary>The piece grows, stays big and shrinks again on its way.</summary>
    static float Pulse(float part)
    {
        float big = Config.CollectFlyBigTime, idle = Config.CollectFlyIdleTime, small = Config.CollectFlySmallTime;
        if (big == 0) return 1;
        part *= big + idle + small;
        if (part < big) return float.Lerp(1, MostPulse, part / big);
        return part <= big + idle ? MostPulse : float.Lerp(MostPulse, 1, (part - big - idle) / small);
    }

    /// <summary>What can't fly bursts, and counts at once.</summary>
    float BurstInPlace()
    {
        Tell();
        if (controller.Looks?.Crash() is { } own) return own;
        var ending = controller.Ending;
        var effect = controller.IsDropObstacles ? DropObstacleEffect : ending?.Effect ?? 0;
        if (effect > 0) EffectItem.Play(new EffectParams(effect, controller.GameObject, controller.RenderOrder + 1000, controller.Controller!));
        return GameHelper.EntityPlayAnimation(controller, ending?.Shows ?? Blast);
    }

    void Arrive()
    {
        Tell();
        controller.Remove();
    }

    /// <summary>The target counts one more.</summary>
    void Tell()
    {
        if (hasSendEndEvent) return;
        hasSendEndEvent = true;
        if (!controller.IsDisposed() && controller.GetPieceInfo()?.PropNoCollectFly.BoolValue == false) ShowArrival();
        TellReached(controller.CollectId);
        OnCounted();
    }

    /// <summary>Whoever waits for this kind has got one.</summary>
    internal static void TellReached(int collectId)
    {
        reached.CollectID = collectId;
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_REACHED, reached);
    }

    /// <summary>One has arrived.</summary>
    protected virtual void OnCounted() { }

    void ShowArrival()
    {
        var arrival = EffectItem.Play(new EffectParams(ArrivalEffect, controller) { Order = ArrivalOrder });
        if (arrival.EffectComp is { } shown && controller.CollectTarget.Alive()) shown.Transform.Position = controller.CollectTarget.Position;
        AudioManager.Instance.PlayAudio(controller.CollectId == PieceIds.Coin ? GoldAudio : ArrivalAudio);
        if (controller.IsDropItem) AudioManager.Instance.PlayAudio(AcornAudio);
    }

    /// <summary>Whatever takes the piece out of its flight, it has been counted and is gone.</summary>
    public override void OnLeave()
    {
        if (CollectSender.Is(controller))
        {
            sender.Clear();
            return;
        }
        Tell();
        controller.Remove();
    }
}

/// <summary>The same for what a curtain waits for. All flights there take as long.</summary>
public sealed class QmEntityCurtainCollectState() : QmEntityCollectState(new EntityFlyBezierCurve())
{
    [RowOf(typeof(AudioEventBase))] const int FlightAudio = 40276;
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 36;

    protected override float LayWay(Vector3 from, Vector3 to, float speed)
    {
        AudioManager.Instance.PlayAudio(FlightAudio);
        flight.Init(QmFlyCurveHelper.InitCurveVector3Params(from, to), QmFlyCurveHelper.InitCurveParamWithID(CurveID));
        return QmConfig.Instance.CrashConfig.CurtainCollectTime * Time.FixedStep;
    }

    protected override void OnCounted() => controller.Controller?.GetMap().GetCurtain(controller.curtain_index)?.SetText();
}
