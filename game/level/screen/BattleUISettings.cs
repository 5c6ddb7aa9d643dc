/*
 * Runs the settings window of a level and the button that opens it. Opening raises PAUSE_GAME;
 * closing goes through Leave and then Hide, which after AnimTime either restarts the level or
 * lifts the pause. Restart and exit first pass through Ask, whose answers come back as events that
 * this component listens to itself. Whether the button is seen and whether it can be pressed are
 * two separate states, both driven by the game's events: GAME_OPERATE locks it, for instance, and
 * a countdown, a step change or a reload frees it.
 */
using System.Collections;
using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using Vxf.UI;
using static GameEventDefine;

/// <summary>The settings of a level in the second kind of interface. The game pauses while they are open; from there the player begins anew or leaves.</summary>
public sealed class BattleUISettings : Component
{
    const string ConfirmExit = "UI_BattleSetting_Event_Confirm_Exit", CancelExit = "UI_BattleSetting_Event_Cancel_Exit";
    const string ConfirmRetry = "UI_BattleSetting_Event_Confirm_Retry", CancelRetry = "UI_BattleSetting_Event_Cancel_Retry";
    [RowOf(typeof(AudioEventBase))] const int PressAudio = 10001;

    /// <summary>
    /// isAsking keeps a second question from opening over the first, isClosing makes the window
    /// count as shut while it still moves out, and isWon keeps later step changes from unlocking
    /// the button.
    /// </summary>
    bool isAsking, isClosing, isWon;
    float settingBtnLeftTick;   // seconds until the button can be pressed again

    /// <summary>Seconds in which the settings come and go.</summary>
    [Authored] public float AnimTime = 0.3f;

    /// <summary>The first level of the road that can be left from here.</summary>
    [Authored] public int SettingEnableLevelIndex = 3;
    [Authored(Required = true)] public Button SettingButton = null!, CloseButton = null!, RestartButton = null!, ExitButton = null!;
    [Authored(Required = true)] public TwoStateButton MusicButton = null!, AudioButton = null!;
    [Authored(Required = true)] public PlayTween RootObj = null!;
    [Authored] public Text? LevelNameLable;

    static SoundEngineAudioService Volumes => SoundEngineAudioService.Instance;

    bool IsOpen => RootObj.Object.ActiveSelf && !isClosing;

    protected override void OnCreate()
    {
        SettingButton.Clicked += Show;
        CloseButton.Clicked += () => Leave(needRestart: false);
        RestartButton.Clicked += () => Ask("RetryBattle", ConfirmRetry, CancelRetry);
        ExitButton.Clicked += () => Ask("ExitBattle", ConfirmExit, CancelExit);
        AudioButton.CurrButton!.Clicked += () => Toggle(AudioButton, Volumes.GetSoundVolume() <= 0, Volumes.SetSoundVolume, SettingExport.ChangeSound);
        MusicButton.CurrButton!.Clicked += () => Toggle(MusicButton, Volumes.GetMusicVolume() <= 0, Volumes.SetMusicVolume, SettingExport.ChangeMusic);
    }

    protected override void OnEnable()
    {
        Listen(true);
        // The button stays hidden until an event such as START_GAME shows it.
        RootObj.Object.ActiveSelf = SettingButton.Object.ActiveSelf = isAsking = isClosing = isWon = false;
        SetSettingButtonInteractable(true);
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, START_GAME, OnStartGame);
        events.Listen(isOn, GAME_OPERATE, OnOperate);
        events.Listen(isOn, GAME_OPERATE_REMOVE, OnOperateEnd);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnSteps);
        events.Listen(isOn, GAME_MANUAL_RELOAD, OnManualReload);
        events.Listen(isOn, GAME_RESULT, OnResult);
        events.Listen(isOn, FORCE_NEWBIE_ENABLE, OnForceNewbie);
        events.Listen(isOn, GAME_ENABLE_SETTING, OnEnableSetting);
        events.Listen(isOn, ConfirmExit, OnConfirmExit);
        events.Listen(isOn, ConfirmRetry, OnConfirmRetry);
        events.Listen(isOn, CancelExit, OnCancel);
        events.Listen(isOn, CancelRetry, OnCancel);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        isWon = false;
        LevelNameLable?.Content = LevelTitle.Of(map);
        // With the limit at 3, a level of index 2 greys the exit button out and one of index 3
        // frees it.
        Enable(ExitButton, GameHelper.GetMapIndexByID(map.Id) >= SettingEnableLevelIndex);
    }

    void Show()
    {
        if (IsOpen) return;
        // The window can be opened again while it closes. The pending Hide must then be dropped,
        // or it would lift the pause under the open window. A waiting ShowButtonAfter goes too,
        // but the next Hide shows the button anyway.
        StopRoutines();
        isClosing = false;
        AudioManager.Instance.PlayAudio(PressAudio);
        SettingButton.Object.ActiveSelf = false;
        GameEventManager.Instance.RaiseEvent(PAUSE_GAME, new EnableArg { Enable = true });
        ShowState(AudioButton, Volumes.GetSoundVolume() > 0);
        ShowState(MusicButton, Volumes.GetMusicVolume() > 0);
        RootObj.Play(true);
    }

    /// <summary>
    /// Does nothing unless the window is open, so OnOperate can call it without asking, and a
    /// second press during the closing starts no second Hide.
    /// </summary>
    void Leave(bool needRestart)
    {
        if (!IsOpen) return;
        isClosing = true;
        AudioManager.Instance.PlayAudio(PressAudio);
        RootObj.Play(false);
        StartRoutine(Hide(needRestart));
    }

    IEnumerator Hide(bool needRestart)
    {
        // The wait goes by AnimTime and not by the end of the tween, so a longer tween would still
        // run when the game goes on.
        yield return Wait.Seconds(AnimTime);
        isClosing = false;
        SettingButton.Object.ActiveSelf = true;
        if (needRestart)
        {
            LuaService.Instance.FireEvent("OnRequestRestartGame");
            GameEventManager.Instance.RaiseEvent(RESTART_GAME);
        }
        else GameEventManager.Instance.RaiseEvent(PAUSE_GAME, new EnableArg { Enable = false });
    }

    static void ShowState(TwoStateButton button, bool isOn)
    {
        if (isOn) button.SetEnable();
        else button.SetDisable();
    }

    /// <summary>
    /// Sound knows only full and silent here. A volume of 0.4 counts as on, so the first press sets
    /// it to 0 and the next to 1, not back to 0.4.
    /// </summary>
    static void Toggle(TwoStateButton button, bool turnsOn, Action<float> setVolume, Action<bool> remember)
    {
        AudioManager.Instance.PlayAudio(PressAudio);
        setVolume(turnsOn ? 1 : 0);
        remember(turnsOn);
        ShowState(button, turnsOn);
    }

    /// <summary>A level that has cost nothing yet is not worth a question.</summary>
    void Ask(string what, string confirm, string cancel)
    {
        if (isAsking || !IsOpen) return;
        // The confirm event is raised directly, so the same handler runs as after a yes in the
        // popup, and isAsking stays false.
        if (!GameControllerManager.Instance.IsLevelCounted)
        {
            GameEventManager.Instance.RaiseEvent(confirm);
            return;
        }
        isAsking = true;
        // The popup answers through the event names in its buttons. They must be names that Listen
        // registers, or isAsking would stay true and block further questions.
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum(what + "_Title", what + "_Message", new ButtonInfo(confirm), new ButtonInfo(cancel)));
    }

    void OnCancel(GameEventArgs? argument) => isAsking = false;

    void OnConfirmRetry(GameEventArgs? argument)
    {
        isAsking = false;
        Leave(needRestart: true);
    }

    /// <summary>The scripts take the player away.</summary>
    void OnConfirmExit(GameEventArgs? argument)
    {
        AudioManager.Instance.PlayAudio(PressAudio);
        GameEventManager.Instance.RaiseEvent(QUIT_GAME);
        LuaService.Instance.FireEvent("OnRequestQuitGame");
    }

    void OnStartGame(GameEventArgs? argument)
    {
        SettingButton.Object.ActiveSelf = true;
        SetSettingButtonInteractable(true);
    }

    void OnOperate(GameEventArgs? argument)
    {
        Leave(needRestart: false);
        SetSettingButtonInteractable(false);
    }

    /// <summary>
    /// Starts the countdown that OnUpdate ends. At least one tick is needed: a setting of 0 would
    /// give 0 seconds, which OnUpdate takes for no countdown, and the button would not be freed by
    /// it.
    /// </summary>
    void OnOperateEnd(GameEventArgs? argument) => settingBtnLeftTick = Time.FixedStep * Math.Max(QmConfig.Instance.LogicConfig.tool_lock_tick, 1);

    void OnSteps(GameEventArgs? argument)
    {
        // At 0 steps the lock stays. After a lost level isWon is false, so a count above 0 frees
        // the button again.
        if (!isWon && argument is StepChangedArg { Step: > 0 }) SetSettingButtonInteractable(true);
    }

    void OnManualReload(GameEventArgs? argument) => SetSettingButtonInteractable(true);

    void OnResult(GameEventArgs? argument)
    {
        isWon = argument is GameResultArg { result: true };
        SetSettingButtonInteractable(false);
    }

    void OnForceNewbie(GameEventArgs? argument)
    {
        if (argument is EnableArg forced) SettingButton.Object.ActiveSelf = !forced.Enable;
    }

    /// <summary>Long effects have the screen for themselves.</summary>
    void OnEnableSetting(GameEventArgs? argument)
    {
        if (argument is not EnableSettingArg setting) return;
        // While the window is open the button stays hidden even if it is enabled; Hide shows it
        // later.
        SettingButton.Object.ActiveSelf = setting.bEnable && !IsOpen;
        if (!setting.bEnable && setting.delayEnableTime > 0) StartRoutine(ShowButtonAfter(setting.delayEnableTime));
    }

    IEnumerator ShowButtonAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        // The window may have been opened during the wait, so its state is read again here.
        SettingButton.Object.ActiveSelf = !IsOpen;
    }

    /// <summary>
    /// Sets the state at once and cancels a running countdown. Otherwise the lock of OnResult could
    /// be undone a moment later by OnUpdate.
    /// </summary>
    void SetSettingButtonInteractable(bool isOn)
    {
        Enable(SettingButton, isOn);
        settingBtnLeftTick = 0;
    }

    static void Enable(Button button, bool isOn)
    {
        button.Interactable = isOn;
        button.Get<DisabledColors>()?.SetInteractable(isOn);
    }

    /// <summary>
    /// Unlocking also sets the rest to 0, so a countdown takes effect once and the next frames
    /// return at the first check.
    /// </summary>
    protected override void OnUpdate()
    {
        if (settingBtnLeftTick <= 0) return;
        settingBtnLeftTick -= Time.Delta;
        if (settingBtnLeftTick <= 0) SetSettingButtonInteractable(true);
    }
}
