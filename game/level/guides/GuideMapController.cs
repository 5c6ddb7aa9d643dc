using System.Collections;
using System.Numerics;
using coremsg;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using Vxf.UI;
using static GameEventDefine;

/// <summary>The board of the first battle, and the stage around it: stories, a character in six poses, and a board that fades in and out.</summary>
public sealed class GuideMapController : BoardController
{
    const float FadeTime = 2, Seen = 0.001f;
    const int EndOrder = 202, FirstReaction = 1, Closing = 5;
    static readonly Vector3 Parked = new(10000, 0, 0);

    /// <summary>The one of this world, or null.</summary>
    public static GuideMapController? Instance => Sole<GuideMapController>.Instance;

    [Authored] public RawImage? BG1;

    /// <summary>The second background, which moves by its two tweens.</summary>
    [Authored] public SceneObject? BG2;

    /// <summary>All of the board, which fades by its alpha tween.</summary>
    [Authored] public TweenAlpha? UILevelRoot;

    /// <summary>The poses of the character: idle, four reactions, and the one that ends the battle.</summary>
    [Authored] public List<ImageAnimation> mPlayerStates = [];

    /// <summary>Brings the character while the board is still to come.</summary>
    [Authored] public TweenPosition? arrival;
    [Authored] public ClipPlayer? bgFirstStory;
    [Authored] public ClipPlayer? bgSecondStory;
    [Authored] public SceneObject? temEffect;
    [Authored] public SceneObject? windEffect;

    public override Context Context => NativeCoreImport.Context;
    internal override int Rank => 1;
    protected override bool SkipsRest => true;
    protected override int LeastCells => 0;   // the few pieces of the first board are large

    protected override void OnCreate()
    {
        base.OnCreate();
        Sole<GuideMapController>.Instance = this;
        for (var pose = 0; pose < mPlayerStates.Count; pose++)
        {
            if (pose is 0 or Closing) mPlayerStates[pose].LoadTexture();
            if (pose > 0) mPlayerStates[pose].onCompleteEvent += FrameAnimCallBack;
            Pose(pose, isShown: false);
        }
        if (BG2?.Get<TweenScale>() is { } breath) breath.onFinished += BgUpdate;
        BG2?.ActiveSelf = false;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        GameEventManager.Instance.RegisterEvent(GAME_RESULT, OnResult);
        Context.OnEventProtocol += React;
    }

    protected override void OnDisable()
    {
        GameEventManager.Instance.UnregisterEvent(GAME_RESULT, OnResult);
        Context.OnEventProtocol -= React;
        base.OnDisable();
    }

    /// <summary>The map may name both pictures.</summary>
    protected override void InitBgTexture(QmMapInfo map)
    {
        if (map.Bg0 == "") base.InitBgTexture(map);
        else Show(BG0, map.Bg0, logError: true);
        Show(BG1, map.Bg1, logError: true);
    }

    /// <summary>The story decides when the board is seen and when play begins.</summary>
    protected override IEnumerator Appear()
    {
        yield return Wait.FrameEnd;
    }

    /// <summary>Each swap is followed by one reaction, to what bursts first.</summary>
    void React(Context context, CoreMsg message)
    {
        if (!GuideService.IsCreated || message.body is not { } body) return;
        var guide = GuideService.Instance;
        if (body.evt_stop_swap is not null) guide.SwapOperated = true;
        if (body.evt_crash is not { ids: [var first, ..], crash_source: not QmEnumCrashSource.EN_CS_AUTO } crash || !guide.SwapOperated) return;   // an earlier swap may still go on
        guide.SwapOperated = false;
        if (crash.crash_type == QmEnumCrashType.EN_CT_ROCKET) guide.RefreshPlayerState((int)GuideService.PlayerState.TriggerPlane);
        else if ((int)crash.crash_type is (>= 1 and <= 7) or (>= 9 and <= 12) or 14 or 24 && GetEntity((int)first)?.GetPieceInfo() is { } kind) guide.RefreshPlayerStateById(kind.Id);
    }

    public void HideCheckerboard() => FadeBoard(0, 0, 1);

    /// <summary>The board waits a while, and then fades in.</summary>
    public void ShowCheckerboard()
    {
        foreach (var pose in mPlayerStates) pose.LoadTexture();   // a reaction follows the first swap at once
        arrival?.PlayForward();
        UILevelRoot?.onFinished += ShowCheckerboard_All;
        FadeBoard(0, 0, FadeTime);
        windEffect?.ActiveSelf = true;
    }

    void ShowCheckerboard_All()
    {
        UILevelRoot!.onFinished -= ShowCheckerboard_All;
        UILevelRoot.onFinished += TweenFinished;
        FadeBoard(Seen, 1, FadeTime);
    }

    void TweenFinished()
    {
        VXDebug.Log("GuideMapController Tween Finished");
        UILevelRoot!.onFinished -= TweenFinished;
        QmInputManager.CachedEnableInput = true;
        UITempGuide.Instance?.Init_Guide();
    }

    void FadeBoard(float from, float to, float seconds)
    {
        if (UILevelRoot is not { } fade) return;
        (fade.from, fade.to, fade.duration) = (from, to, seconds);
        fade.ResetToBeginning();
        fade.PlayForward();
    }

    public void BgUpdate()
    {
        foreach (var tween in (Tweener?[])[BG2?.Get<TweenScale>(), BG2?.Get<TweenBezier>()])
        {
            tween?.ResetToBeginning();
            tween?.PlayForward();
        }
    }

    /// <summary>A reaction has ended, and the character is idle again; the closing pose goes on.</summary>
    public void FrameAnimCallBack()
    {
        for (var pose = FirstReaction; pose < Closing; pose++) Pose(pose, isShown: false);
        if (mPlayerStates.ElementAtOrDefault(Closing)?.play_state == ImageAnimation.State.playing) return;
        Pose(Closing, isShown: false);
        Pose(0, isShown: true);
        mPlayerStates.ElementAtOrDefault(0)?.Replay();
    }

    /// <summary>Shows a pose and plays it. Its first picture is there at once, not only when the second is due.</summary>
    public void Act(int pose)
    {
        Pose(pose, isShown: true);
        if (mPlayerStates.ElementAtOrDefault(pose) is not { } animation) return;
        animation.LoadTexture();
        animation.Stop();
        animation.Play();
    }

    /// <summary>A pose that is not shown stands far away.</summary>
    public void Pose(int pose, bool isShown) => mPlayerStates.ElementAtOrDefault(pose)?.Transform.LocalPosition = isShown ? Vector3.Zero : Parked;

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: true }) OnBattleResult();
    }

    /// <summary>The battle is over: the board fades out, and the character has the last word.</summary>
    public void OnBattleResult()
    {
        QmRequest.JumpSuccess(Context);   // nothing is paid here
        FadeBoard(1, 0, FadeTime);
        temEffect?.ActiveSelf = true;
        if (temEffect is not null) GameHelper.SetSortingOrder(temEffect.Transform, EndOrder, includeDeactive: true);
        StartRoutine(PlayRoleEndAni(temEffect?.GetBelow<ClipPlayer>() is { Clips: [var clip, ..] } ? clip.Length : 0));
    }

    static IEnumerator PlayRoleEndAni(float time)
    {
        if (time > 0) yield return Wait.Seconds(time);
        GuideService.Instance.StartPlayEndRoleAni();
    }
}
