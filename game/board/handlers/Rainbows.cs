/*
 * Shows what a rainbow does, alone or paired with another. For a single one, the length of the
 * show is worked out first, input and settings are held for that time, the pieces still to be hit
 * are collected and the beams begin; events then tell the rest of the game. The list and the event
 * arguments are static and filled anew by each message, so they describe one rainbow at a time.
 * The pair only needs its first piece, which carries animation, sound and effect.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static EEntityState;
using static GameEventDefine;
using static QmCore.Data.QmAnimationStateDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>A rainbow sends a beam to every piece of a colour.</summary>
public static class CoreMsgRainbowHandler
{
    static readonly List<QMEntityController> targets = [];
    static readonly EnableSettingArg settings = new() { bEnable = false };
    static readonly StartRainbowArg start = new();
    static readonly InteractiveAgentArgs watcher = new() { AnimName = "Action_rainbow" };

    /// <summary>
    /// Runs once, before the class is first used. Emptying the list with the world keeps it from
    /// holding on to pieces of the former one.
    /// </summary>
    static CoreMsgRainbowHandler() => World.Renewed += targets.Clear;

    public static void ProcessRainbowEffect(MsgRainbow data, IMapController controller)
    {
        var config = QmConfig.Instance.RainbowConfig;
        // The two config times are counted in steps: 60 and 30 steps of 1/60 s would make 1.5 s.
        var duration = (config.ChargeTime + config.HitTime) * Time.FixedStep;
        var map = controller.GetMap();
        QmInputManager.Instance?.DisableNewbie = true;
        map.UpdateEnableInputNewbieTick(duration);
        settings.delayEnableTime = start.Time = duration;
        GameEventManager.Instance.RaiseEvent(GAME_ENABLE_SETTING, settings);

        targets.Clear();
        // Unknown ids and pieces that already crash or are being collected get no beam.
        foreach (var id in data.ids)
            if (controller.GetEntity((int)id) is { CurrentState: not (Crash or Collect) } target) targets.Add(target);
        // Without a block at this cell no beam is drawn, yet the events below are still raised.
        if (controller.GetLayoutBlock(QmVector2.Convert(data.pos!)) is { } block)
            map.AddRainbowline(RainbowLineEntity.Begin(block, targets, controller, controller.GetEntity((int)data.rainbow)));

        GameEventManager.Instance.RaiseEvent(START_RAINBOW, start);
        GameEventManager.Instance.RaiseEvent(InteractiveAgent, watcher);
    }
}

/// <summary>Two rainbows take off together and clear the board.</summary>
public static class CoreMsgDualRainbow
{
    const int Order = 111, EffectOrder = 101;
    [RowOf(typeof(AudioEventBase))] const int TakeOffAudio = 40229;
    [RowOf(typeof(QmEffectInfo))] const int Effect = 1025;
    const float ShakeAfter = 2.15f;

    public static void DoAction(ProtoDualRainbow data, IMapController controller)
    {
        if (controller.GetEntity((int)data.id1) is not { } piece) return;
        // The piece gets 111 and its effect 101, so the piece stands in front of the effect.
        piece.SetSortingOrder(Order);
        GameHelper.EntityPlayAnimation(piece, State.Blast_TakeOff);
        AudioManager.Instance.PlayAudio(TakeOffAudio);
        EffectItem.Play(new EffectParams(Effect, piece.GameObject, EffectOrder, controller));
        Boards.Screen?.PlayDoubleRainbowAnimNew(piece.PositionV3);
        (controller as BoardController)?.PlayDoubleRainbowAnim(ShakeAfter);
    }
}
