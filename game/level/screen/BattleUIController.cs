using System.Collections;
using System.Numerics;
using coremsg;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using static GameEventDefine;

/// <summary>The screen around a board, as the board sees it: panels enter here where things fly to and from. What belongs to no panel it shows itself.</summary>
public sealed partial class BattleUIController : Component, IBattleScreen
{
    const int MostSteps = 7;
    const float BeforeJump = 0.7f;   // who has just won may still be swiping
    [RowOf(typeof(AudioEventBase))] const int FirstMatchAudio = 40104, ShuffleAudio = 40126;

    static readonly Color Dark = new(0.6f, 0.6f, 0.6f);
    static readonly AvatarAnimationArg cheer = new() { AnimName = "Combo" };

    readonly List<(IColored Shown, Color Color)> darkened = [];
    readonly List<DanScoreItemController> scores = [];

    /// <summary>The one on the screen, or null.</summary>
    public static BattleUIController? Instance => Sole<BattleUIController>.Instance;

    /// <summary>The targets of the level. They keep their numbers after their panel has gone, until the next level begins.</summary>
    public List<BattleTargetItemController> Targets { get; set; } = [];

    IReadOnlyList<IBattleTarget> IBattleScreen.Targets => Targets;
    IReadOnlyList<IBattleTarget> IBattleScreen.CountedTargets => GameStaticManager.Instance.LastGameStatics.GameTargets;

    public Transform? CenterDummy { get; set; }
    public Transform? StepDummy { get; set; }
    public Transform? CoinDummy { get; set; }
    public bool TakesCoins { get; set; }
    [Authored] public Transform? RainbowTrans { get; set; }
    [Authored] public Transform? ReloadCenter { get; set; }
    [Authored] public Skeleton? Shovel { get; set; }
    [Authored] public Skeleton? GoldTouch { get; set; }

    /// <summary>What keeps its colours the next time that the screen is darkened.</summary>
    public Transform? StaysBright { get; set; }

    /// <summary>The player sees the level: nothing covers it any more.</summary>
    public bool LoadingEnd { get; private set; }

    /// <summary>Praises a long cascade, with one text for each length from the shortest on. It comes and goes by its clip.</summary>
    [Authored] public ClipPlayer? ItemComboAnim;
    [Authored] public Text? ItemComboText;
    [Authored] public List<string> ItemComboTexts = [];
    [Authored] public int ItemComboMin = 3;

    /// <summary>Praise stands in the first while the level is played. Then the friend celebrates there, and it stands in the second.</summary>
    [Authored] public List<Transform> ItemComboPlaces = [];

    /// <summary>Brings the gifts for winning in a row: "Open" lasts as long as the gifts wait, and "level1" to "level3" show how many levels it were.</summary>
    [Authored] public Skeleton? VornBottle;

    /// <summary>Tells that no move is left and the board is shuffled.</summary>
    [Authored] public ClipPlayer? ReloadTip;

    /// <summary>A number that pops up where something was won.</summary>
    [Authored] public SceneObject? RankScore;

    /// <summary>Lets the player pass over the bonus of a won level.</summary>
    [Authored] public SceneObject? JumpSuccess;
    [Authored] public Button? JumpSuccessBtn;

    protected override void OnCreate()
    {
        Boards.Screen = Sole<BattleUIController>.Instance = this;
        JumpSuccessBtn?.Clicked += Jump;
    }

    protected override void OnDestroy()
    {
        if (Boards.Screen == this) Boards.Screen = null;
    }

    protected override void OnEnable()
    {
        LoadingEnd = false;
        HideJumpSuccess();
        Listen(true);
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, START_GAME, OnStartGame);
        events.Listen(isOn, GAME_RESULT, OnResult);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnSteps);
        events.Listen(isOn, GAME_MONEY_INIT_EVENT, OnPays);
        events.Listen(isOn, COMBO_ADD, OnComboGrows);
        events.Listen(isOn, COMBO_END, OnComboEnds);
        events.Listen(isOn, GAME_OPERATE, OnOperate);
        events.Listen(isOn, GAME_OPERATE_REMOVE, OnOperateEnd);
        events.Listen(isOn, GAME_LOADING_END, OnLoadingEnd);
    }

    void OnLoadingEnd(GameEventArgs? argument) => LoadingEnd = true;

    void OnResult(GameEventArgs? argument)
    {
        if (argument is not GameResultArg { result: true }) return;
        PlacePraise(isWon: true);
        CelebrateWin();
    }

    /// <summary>Praise for the last move may still be seen when the friend comes.</summary>
    void PlacePraise(bool isWon)
    {
        if (ItemComboPlaces is [var usual, var whenWon]) ItemComboAnim?.Transform.SetParent(isWon ? whenWon : usual, keepWorld: false);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        PlacePraise(isWon: false);
        (isWon, movesLeft) = (false, Boards.Current?.GetMap().MapInfo?.MaxStep ?? 0);
        SetMaskEnable(false);
        HideJumpSuccess();
    }

    /// <summary>A level that is to be passed over is won as soon as play begins.</summary>
    void OnStartGame(GameEventArgs? argument)
    {
        if (!PlayerController.Instance.GetSkipMapTarget() || Boards.Current is not { } board) return;
        QmRequest.CollectAll(board.Context);
        QmRequest.Win(board.Context, 1);
    }

    /// <summary>Each step of a cascade sounds higher.</summary>
    void OnComboGrows(GameEventArgs? argument)
    {
        if (argument is ComboEndArg { CombType: (int)ComboEndArg.Type.Item } combo) AudioManager.Instance.PlayAudio(FirstMatchAudio + Math.Min(combo.Count, MostSteps));
    }

    void OnComboEnds(GameEventArgs? argument)
    {
        if (argument is ComboEndArg combo && !IsLost) SetCombo(combo.Count);
    }

    /// <summary>No move is left and a target is: the core is about to say so.</summary>
    static bool IsLost => Boards.Current?.GetMap().MapInfo is { MaxStep: > 0 } && PlayerController.Instance.RemainSteps <= 0
        && GameStaticManager.Instance.LastGameStatics.GameTargets.Exists(static target => target.Count < target.TargetCount);

    /// <summary>Praises a cascade of so many matches. In a lesson only the friend does: its own words stand there.</summary>
    public void SetCombo(int count)
    {
        if (count < ItemComboMin) return;
        if (ItemComboTexts.Count > 0) Praise(ItemComboTexts[Math.Min(count - ItemComboMin, ItemComboTexts.Count - 1)]);
        GameEventManager.Instance.RaiseEvent(AVATAR_ANIMATION_EVENT, cheer);
    }

    void Praise(string words)
    {
        ItemComboText?.Content = words;
        if (QmInputManager.Instance is not { ISLevelGuide: true }) Restart(ItemComboAnim);
    }

    public void PlayWinStreak(int levels)
    {
        if (VornBottle is null || Boards.Current is not { } board) return;
        VornBottle.Transform.Position = board.GetMap().Grid.GetCenter();
        VornBottle.Object.ActiveSelf = true;
        VornBottle.Clear();
        VornBottle.Play("Open");
        for (var level = 1; level <= levels; level++) VornBottle.Play("level" + level, track: level);
    }

    public void ShowScore(Vector3 place, int number)
    {
        var score = scores.Find(static score => !score.Object.ActiveSelf);
        if (score is null && RankScore?.Copy(Transform).Get<DanScoreItemController>() is { } made) scores.Add(score = made);
        score?.SetItemInfo(place.X, place.Y, place.Z, number);
    }

    public void ShowReloadTip()
    {
        AudioManager.Instance.PlayAudio(ShuffleAudio);
        Restart(ReloadTip);
    }

    static void Restart(ClipPlayer? notice)
    {
        notice?.Stop();
        notice?.Play();
    }

    void OnPays(GameEventArgs? argument) => StartRoutine(OfferJump());

    IEnumerator OfferJump()
    {
        yield return Wait.Seconds(BeforeJump);
        ShowJumpSuccess();
        while (Boards.Current is { Context.State: < (uint)QmEnumLevelStateType.EN_ELST_RESULT_WIN }) yield return null;
        HideJumpSuccess();
    }

    /// <summary>The level is won, and still pays.</summary>
    public static bool IsBonusOn => Boards.Current is { Context.State: >= (uint)QmEnumLevelStateType.EN_ELST_SUCCESS and < (uint)QmEnumLevelStateType.EN_ELST_RESULT_WIN };

    /// <summary>The bonus may be over before there was time to pass over it.</summary>
    public void ShowJumpSuccess() => JumpSuccess?.ActiveSelf = IsBonusOn;

    public void HideJumpSuccess() => JumpSuccess?.ActiveSelf = false;

    void Jump()
    {
        HideJumpSuccess();
        if (Boards.Current is not { } board) return;
        QmRequest.JumpSuccess(board.Context);
        if (board.Context.GetResultData() is { } result) ShowAllCoins(result.coin);
    }

    /// <summary>The reward is at once what the player gets: coins that are still in the air add nothing.</summary>
    static void ShowAllCoins(int coins)
    {
        const int Coin = BattleTargetItemController.Coin;
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_TARGET_CHANGE, new CollectTargetChangeArg { CollectID = Coin, Number = coins });
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_REACHED, new CollectReachedArg { CollectID = Coin, Delta = coins });
    }

    void OnOperate(GameEventArgs? argument) => SetMaskEnable(true);

    void OnOperateEnd(GameEventArgs? argument) => SetMaskEnable(false);

    /// <summary>Darkens all that stands around the board, or gives it its colours back.</summary>
    public void SetMaskEnable(bool enable)
    {
        if (enable == darkened.Count > 0) return;
        foreach (var (shown, color) in darkened) shown.Color = color;
        darkened.Clear();
        if (!enable)
        {
            StaysBright = null;
            return;
        }
        foreach (var shown in Object.GetAllBelow<IColored>())
        {
            if (StaysBright is not null && ((Component)shown).Transform.IsUnder(StaysBright)) continue;
            darkened.Add((shown, shown.Color));
            shown.Color *= Dark;
        }
    }
}
