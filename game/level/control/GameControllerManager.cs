using System.Collections;
using coremsg;
using NetProto;
using QmNativeCore;
using static GameEventDefine;

/// <summary>Starts and ends levels, each by the controller of its mode of play.</summary>
/// <remarks>
/// A level is asked for first and begins with its scene: <see cref="RequestStartGame"/>, then the procedure "Battle". When it
/// is won, it ends by itself with the frame in which the core reports its last state; in all other cases when the player leaves.
/// </remarks>
public sealed class GameControllerManager : Singleton<GameControllerManager>
{
    static readonly GamePlayStateChangedArg change = new();

    readonly Dictionary<LevelType, QmGameController> mapControllers = [];

    /// <summary>The mode of the level that is asked for or played.</summary>
    public LevelType RunningMode { get; private set; } = LevelType.LevelType_Invalid;

    public QmGameController.RunningState CurrentState => GetController((int)RunningMode)?.State ?? QmGameController.RunningState.Invalid;

    /// <summary>Makes the same level fall the same way again; 0 for another way each time.</summary>
    public uint RandomSeed { get; set; }

    /// <summary>The level has cost its heart, so leaving it is a defeat. Still true while its end is told.</summary>
    public bool IsLevelCounted => GetController((int)LevelType.LevelType_Main) is CommonGameController { IsStartOfflineSend: true };

    protected override void OnInit()
    {
        foreach (var controller in new QmGameController[] { new CommonGameController(), new GuideGameController() }) mapControllers.Add(controller.Mode, controller);
        NativeCoreImport.Context.OnStateChanged += OnStateChanged;
    }

    /// <summary>Who closes the window while a win is celebrated has won all the same.</summary>
    protected override void OnQuitApp()
    {
        if (GameStaticManager.Instance.LastGameStatics.Result == BattleResult.win) RequestEndGame(false);
    }

    public QmGameController? GetController(int mode) => mapControllers.GetValueOrDefault((LevelType)mode);

    public void RequestStartGame(int Mode)
    {
        RequestEndGame(false);
        if (GetController(Mode) is not { } controller)
        {
            VXDebug.LogError("Request invalid game mode " + (LevelType)Mode);
            return;
        }
        RunningMode = controller.Mode;
        controller.Start();
    }

    /// <summary>Ends the level that is played. One that is only asked for is still to come: a restart leaves the old scene by then.</summary>
    public void RequestEndGame(bool IsSkip)
    {
        if (CurrentState == QmGameController.RunningState.Start) return;
        var controller = GetController((int)RunningMode);
        RunningMode = LevelType.LevelType_Invalid;   // whoever hears of the end may ask for the next level
        if (controller is { State: QmGameController.RunningState.Running }) controller.End(IsSkip);
    }

    /// <summary>The player logs out: the level is given up without a result.</summary>
    public void ResetRunningType()
    {
        RunningMode = LevelType.LevelType_Invalid;
        NativeCoreImport.Context.Stop();
    }

    public void ClearData()
    {
        foreach (var controller in mapControllers.Values) controller.ClearData();
    }

    public void SetGameStartItem(int Mode, List<long> ItemList) => GetController(Mode)?.SetLevelUseItems(ItemList);

    public long[]? GetCurrentModeGameUseItems() => GetController((int)RunningMode)?.GetLevelUseItems();

    /// <summary>The last state ends a level that <see cref="VX.Game.CoreMsgcalHandler.CoreMsgBattleResultHandler"/> has shown as won.</summary>
    void OnStateChanged(Context ctx, uint state)
    {
        if (RunningMode == LevelType.LevelType_Invalid) return;
        change.State = (int)state;
        GameEventManager.Instance.RaiseEvent(GAMEPLAY_STATE_CHANGE, change);
        if (ctx.IsStable) TellScripts(state);
        if (state == (uint)QmEnumLevelStateType.EN_ELST_RESULT_WIN) StartRoutine(EndWithFrame());
    }

    static void TellScripts(uint state)
    {
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_BATTLE_STATE_SYN, (int)state);
        if (state != (uint)QmEnumLevelStateType.EN_ELST_GAME) return;
        LuaService.Instance.FireEvent("LevelInfoInitListText");
        GameEventManager.Instance.RaiseEvent("LevelInfoInitListText");
    }

    /// <summary>The core cannot be stopped while it tells its news.</summary>
    IEnumerator EndWithFrame()
    {
        yield return Wait.FrameEnd;
        RequestEndGame(false);
    }
}
