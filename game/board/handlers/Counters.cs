/*
 * Passes counts from the core on to the rest of the game, mostly as events: moves left, combos,
 * broken pieces, coins, energy and targets. The handlers stand alone, apart from the combo ones,
 * which share Combos.Raise. Some arguments are static and reused, so listeners must copy what they
 * want to keep. The step handler can also pause the game, the target handler also changes a
 * curtain, and CoreMsgCoinHandler puts coins on the board instead of raising an event.
 */
using coremsg;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using static GameEventDefine;
using static GameEventDefine.ComboEndArg.Type;
using PieceIds = MatchCore.PieceIds;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>The moves that are left.</summary>
public static class CoreMsgSyncStepCountHandler
{
    static readonly StepChangedArg steps = new();

    public static void OnSyncStepCount(MsgLeftOperates data, IMapController controller)
    {
        (controller as BoardController)?.RemainStepCount = data.step;
        (steps.Step, steps.max_step_add) = (data.step, data.max_step_add);
        GameEventManager.Instance.RaiseEvent(GAME_STEP_CHANGED_EVENT, steps);
        GameEventManager.Instance.RaiseEvent("LevelInfoInitListText");
        // A message with a max_step_add other than 0 does not count down.
        if (data.max_step_add == 0) CountDownToBoosters(LevelSurroundings.Current);
    }

    /// <summary>The player waits while the boosters come; the core goes on, or they never would.</summary>
    static void CountDownToBoosters(LevelSurroundings game)
    {
        // A delay of 2 becomes 1 and returns on the first call, then reaches 0 and pauses on the
        // next. From then on it is below 1, so the pause does not come again until the delay is
        // set anew.
        if (game.OutsideItemStepDelay < 1 || --game.OutsideItemStepDelay > 0) return;
        GameEventManager.Instance.RaiseEvent(PAUSE_GAME);
        QmInputManager.CachedEnableInput = false;
    }
}

/// <summary>The chain of matches is longer.</summary>
public static class CoreMsgComboAddHandler
{
    public static void DoAction(MsgCrashCombo data, IMapController controller) => Combos.Raise(COMBO_ADD, Item, data);
}

/// <summary>It has ended.</summary>
public static class CoreMsgComboFinish
{
    public static void OnAction(MsgCrashCombo data, IMapController controller) => Combos.Raise(COMBO_END, Item, data);
}

/// <summary>A chain of blasts has ended.</summary>
public static class CoreMsgBoomComboFinishHandler
{
    /// <summary>
    /// The event is the same as for the end of matches; CombType tells the two apart.
    /// </summary>
    public static void OnAction(MsgCrashCombo data, IMapController controller) => Combos.Raise(COMBO_END, Boom, data);
}

static class Combos
{
    /// <summary>
    /// Shared by the combo handlers above, so both fields must be written before each event.
    /// </summary>
    static readonly ComboEndArg combo = new();

    public static void Raise(string name, ComboEndArg.Type type, MsgCrashCombo data)
    {
        (combo.CombType, combo.Count) = ((int)type, data.count);
        GameEventManager.Instance.RaiseEvent(name, combo);
    }
}

/// <summary>What a whole move has broken.</summary>
public static class CoreMsgCrashInfoHandler
{
    static readonly AddCrashInfoArg info = new();

    public static void OnAction(MsgCrashInfodMsg data, IMapController controller)
    {
        // The lists belong to the shared argument; without clearing, the pieces of earlier moves
        // would be reported again.
        info.piece_id_list.Clear();
        info.piece_number_list.Clear();
        info.piece_id_list.AddRange(data.piece_list);
        info.piece_number_list.AddRange(data.piece_number);
        GameEventManager.Instance.RaiseEvent(GAME_ADD_CRASH_INFO, info);
    }
}

/// <summary>A level for coins has ended, and tells how many there could have been.</summary>
public static class CoreMsgGoldLevelSuccessHandler
{
    public static void OnAction(MsgGoldLevelSuccessMsg data, IMapController controller) =>
        GameEventManager.Instance.RaiseEvent(GOLD_LEVEL_SUCCESS, new GoldLevelSuccessArgs { gold_max_count = (int)data.gold_max_count });
}

/// <summary>The player's friend gathers strength.</summary>
public static class CoreMsgEnergyHandler
{
    /// <summary>
    /// Both percentages become fractions: 35 gives 0.35. A message without a position leaves
    /// StartPosition at its default.
    /// </summary>
    public static void HandleEnergy(MsgEnergy data, IMapController controller) => GameEventManager.Instance.RaiseEvent(GAME_ENERGY_CHANGED_EVENT, new EnergyChangedArg
    {
        Percent = data.current / 100f, RealPercent = data.total / 100f, bAdd = data.is_add, Level = (int)data.energy_type,
        StartPosition = data.pos is null ? default : controller.GetLayoutPosition(QmVector2.Convert(data.pos)),
    });
}

/// <summary>A target of the level, or of a curtain, wants another number.</summary>
public static class CoreMsgCollectTargetChangeHandler
{
    public static void OnAction(MsgDataCollectTargetChange data, IMapController controller)
    {
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_TARGET_CHANGE, new CollectTargetChangeArg { CollectID = (int)data.object_id, Number = (int)data.num });
        // The same id serves as collect id in the event and as key of the curtain; where no
        // curtain has it, the event is all that happens.
        controller.GetMap().GetCurtain((int)data.object_id)?.AddTarget((int)data.num);
    }
}

/// <summary>A blast after the win pays coins: they leave its cell one after another.</summary>
public static class CoreMsgCoinHandler
{
    [RowOf(typeof(QmPieceInfo))] const int Coin = PieceIds.Coin;
    const float Interval = 0.2f;

    public static void OnAction(MsgCoin data, IMapController controller)
    {
        // No coins come without a purse to fly to, or once the level state is beyond
        // EN_ELST_RESULT_STEPS in numeric order.
        if (Boards.Screen?.CoinDummy is not { } purse || controller.Context.State > (uint)QmEnumLevelStateType.EN_ELST_RESULT_STEPS) return;
        var cell = QmVector2.Convert(data.center!);
        if (data.cur_coin > 0) Boards.Screen.ShowScore(controller.GetLayoutPosition(cell), (int)data.cur_coin);
        // Three coins get waits of 0, 0.2 and 0.4.
        for (var i = 0; i < data.cur_coin; i++)
        {
            // If one coin cannot be added, the rest are given up too; the score shown above keeps
            // the full number.
            if (controller.GetMap().AddItemById(cell, Coin) is not { } coin) return;
            (coin.Center, coin.CollectTarget, coin.SkeletonActive) = (cell, purse, false);
            (coin.Looks as CoinLooks)?.SetGoldCollectWait(i * Interval);
        }
    }
}

/// <summary>The coins that a win starts with.</summary>
public static class CoreMsgInitCoinHandler
{
    public static void OnAction(MsgInitCoin data, IMapController controller) =>
        GameEventManager.Instance.RaiseEvent(GAME_MONEY_INIT_EVENT, new MoneyInitArg { Count = (int)data.coin });
}
