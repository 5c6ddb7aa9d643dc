using System.Collections;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using static QmInputManager;

// The settings that fold out of their button, and the way out of the level.
public sealed partial class BattleUIMainPanel
{
    [RowOf(typeof(AudioEventBase))] const int PressAudio = 20004;
    const float BeforeExit = 0.1f;   // the button is seen pressed

    [Authored] public Button? Set1;

    /// <summary>The settings. They come by their clip "Birth" and go by "Crash".</summary>
    [Authored] public ClipPlayer? SetPan;
    [Authored] public Button? SetClose;

    /// <summary>Fills the window behind the open settings: a press there closes them, too.</summary>
    [Authored] public Button? SetBeside;
    [Authored] public Button? ExitBattle;
    [Authored] public Button? SoundSet;
    [Authored] public Button? MusicSet;

    /// <summary>Strike out what is switched off.</summary>
    [Authored] public SceneObject? SoundClose;
    [Authored] public SceneObject? MusicClose;

    static SoundEngineAudioService Volumes => SoundEngineAudioService.Instance;

    void ListenToSettings()
    {
        Set1?.Clicked += OnSetBtnClick;
        SetClose?.Clicked += OnCloseSetClick;
        SetBeside?.Clicked += OnCloseSetClick;
        ExitBattle?.Clicked += OnExitBattleClick;
        SoundSet?.Clicked += OnSoundBtnClick;
        MusicSet?.Clicked += OnMusicBtnClick;
    }

    void CloseSettingsAtOnce()
    {
        SetPan?.Object.ActiveSelf = false;
        Set1?.Object.ActiveSelf = true;
    }

    void OnSetBtnClick()
    {
        if (SetPan is null || !TakesPresses) return;
        Enter(InputMode.SetOpen);
        SoundClose?.ActiveSelf = Volumes.GetSoundVolume() <= 0;
        MusicClose?.ActiveSelf = Volumes.GetMusicVolume() <= 0;
        SetPan.Object.ActiveSelf = true;
        Set1?.Object.ActiveSelf = false;
        SetPan.Stop();
        SetPan.Play("Birth");
    }

    void OnCloseSetClick()
    {
        if (QmInputManager.Instance is not { Mode: InputMode.SetOpen }) return;
        Enter(InputMode.Idle);
        StartRoutine(SetPanClose());
    }

    static void Enter(InputMode mode)
    {
        QmInputManager.Instance!.ChangeImputMode(mode);
        ForgetPress();
        AudioManager.Instance.PlayAudio(PressAudio);
    }

    static void ForgetPress()
    {
        if (Boards.Current is { } board) QmRequest.ButtonClear(board.Context);
    }

    IEnumerator SetPanClose()
    {
        SetPan!.Stop();
        if (SetPan.Play("Crash")) yield return Wait.Seconds(SetPan.Current!.Length);
        CloseSettingsAtOnce();
    }

    void OnSoundBtnClick() => Switch(SoundClose, Volumes.SetSoundVolume);

    void OnMusicBtnClick() => Switch(MusicClose, Volumes.SetMusicVolume);

    static void Switch(SceneObject? off, Action<float> setVolume)
    {
        if (off is null || !CachedEnableInput) return;
        ForgetPress();
        off.ActiveSelf = !off.ActiveSelf;
        setVolume(off.ActiveSelf ? 0 : 1);
        AudioManager.Instance.PlayAudio(PressAudio);
    }

    void OnExitBattleClick()
    {
        if (CachedEnableInput) StartRoutine(OnExitBattleClickFinish());
    }

    /// <summary>A level that has cost its heart asks before it is left. Input comes back when the player stays.</summary>
    IEnumerator OnExitBattleClickFinish()
    {
        CachedEnableInput = false;   // a second click asks nothing more
        yield return Wait.Seconds(BeforeExit);
        Enter(InputMode.Idle);
        var isCounted = GameControllerManager.Instance.IsLevelCounted;
        CloseSettingsAtOnce();
        if (isCounted)
        {
            LuaService.Instance.FireEvent("OnOpenQuitPanel");
            yield break;
        }
        ReportExport.Report("PlayerSelectQuit", new Dictionary<string, string> { ["level_id"] = PlayerController.Instance.StartGameLevel.ToString() });
        PlayerController.Instance.StartGameLevel = PlayerController.Instance.CurrentLevel;
        LuaService.Instance.FireEvent(LuaEventDefine.QUIT_BATTLE);
    }
}
