using System.Collections;
using Engine.Motion;
using QmCore.Data;
using QmNativeCore;
using tbl;

/// <summary>Leads a new player through the first battle: a story, the board with a character who joins in, and a story to end with.</summary>
public sealed class GuideService : Singleton<GuideService>
{
    /// <summary>The preference that is "Finish" once the player has been through.</summary>
    public const string First_Guide = "First_Guide";

    const int Closing = 5;
    const float Arrives = 0.75f, Leaves = 0.4f;   // seconds in which a story comes and goes
    [RowOf(typeof(AudioEventBase))] const int BeginAudio = 10012, EndAudio = 50022;

    static GuideMapController? Stage => GuideMapController.Instance;

    public enum PlayerState { TriggerRed, TriggerYellow, TriggerBlue, TriggerGreen, TriggerBoom, TriggerPlane }

    /// <summary>Pieces have changed places since the last reaction.</summary>
    public bool SwapOperated { get; set; }

    public static int FirstGuideStep() => 1;

    public static void SetData(string key, string value) => Preferences.SetString(key, value);

    public static string GetData(string key) => Preferences.GetString(key);

    /// <summary>The scene is there: the first story begins.</summary>
    public void InitFrame()
    {
        if (Stage is not { } stage) return;
        StopRoutines();   // who left during the story is back already
        AudioManager.Instance.PlayAudio(BeginAudio);
        stage.HideCheckerboard();
        StartRoutine(LoadReactions(stage));
        StartRoutine(Tell(stage.bgFirstStory, "story1_3", FirstStoryFinish));
    }

    static IEnumerator LoadReactions(GuideMapController stage)
    {
        yield return Wait.FrameEnd;
        foreach (var pose in stage.mPlayerStates.Skip(1).Take(4)) pose.LoadTexture();
    }

    /// <summary>Whoever has read enough touches the screen.</summary>
    static IEnumerator Tell(ClipPlayer? story, string clip, Action end)
    {
        story?.Object.ActiveSelf = true;
        story?.Stop();
        for (var told = story?.Play(clip) == true ? story.Current : null; story is { IsPlaying: true };)
        {
            if (Input.PointerPressed && told!.Time > Arrives) told.Time = Math.Max(told.Time, told.Length - Leaves);
            yield return null;
        }
        end();
    }

    /// <summary>The board fades in. It takes presses when it is there.</summary>
    public void FirstStoryFinish()
    {
        if (Stage is not { } stage) return;
        stage.bgFirstStory?.Object.ActiveSelf = false;
        stage.BG2?.ActiveSelf = true;
        stage.BgUpdate();
        stage.Act(0);
        stage.ShowCheckerboard();
        QmRequest.LoadFinish(NativeCoreImport.Context);
        QmInputManager.CachedEnableInput = false;
    }

    /// <summary>The character reacts, unless it still does to something else.</summary>
    public void RefreshPlayerState(int state)
    {
        if (Stage is not { mPlayerStates: [{ play_state: ImageAnimation.State.playing } idle, ..] } stage) return;
        if (state == (int)PlayerState.TriggerBoom) return;   // there is no pose for it
        var pose = state == (int)PlayerState.TriggerPlane ? Closing : state + 1;
        idle.Pause();
        stage.Pose(0, isShown: false);
        stage.Act(pose);
    }

    /// <summary>The colours count alike in all ranges of ids: 1002 is yellow, and so is 50002.</summary>
    public void RefreshPlayerStateById(int pieceId) => RefreshPlayerState((int)((pieceId % 1000) switch
    {
        2 => PlayerState.TriggerYellow,
        3 => PlayerState.TriggerBlue,
        4 => PlayerState.TriggerGreen,
        _ => PlayerState.TriggerRed,
    }));

    /// <summary>The battle is won.</summary>
    public void StartPlayEndRoleAni()
    {
        AudioManager.Instance.PlayAudio(EndAudio);
        if (Stage is not { } stage || stage.mPlayerStates.ElementAtOrDefault(Closing) is not { } closing)
        {
            ExitGuide();
            return;
        }
        closing.onCompleteEvent += PlaySecondStory;
        stage.FrameAnimCallBack();
        stage.Pose(0, isShown: false);
        stage.Act(Closing);
    }

    void PlaySecondStory()
    {
        if (Stage is not { } stage) return;
        stage.mPlayerStates[Closing].onCompleteEvent -= PlaySecondStory;
        stage.windEffect?.ActiveSelf = false;
        stage.BG2?.ActiveSelf = false;
        stage.Pose(0, isShown: false);
        stage.Pose(Closing, isShown: false);
        StartRoutine(Tell(stage.bgSecondStory, "story02", SecondStoryFinish));
    }

    public void SecondStoryFinish() => ExitGuide();

    public void ExitGuide()
    {
        SetData(First_Guide, "Finish");
        LuaService.Instance.FireEvent("ExitBattleGuide");
        Object.Destroy();
    }
}

/// <summary>What scripts can do with the first battle.</summary>
public static class GuideExport
{
    /// <summary>The scene of the first battle is there.</summary>
    public static void GuideLoadingOK() => GuideService.Instance.InitFrame();

    public static int GetFirstGuide() => 1;
    public static void ChangeToGuideScene() { }
}
