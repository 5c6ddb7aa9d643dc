using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using tbl;
using static GameEventDefine;

/// <summary>One target of the level: how much of it is still missing. Pieces fly to it, and it counts them when they arrive.</summary>
public sealed class BattleTargetItemController : Component, IBattleTarget
{
    /// <summary>Coins are counted upwards.</summary>
    public const int Coin = 50077;

    const int Wallpaper = 40051, Roulette = 60020, BigObstacle = 50071, CrashCollect = 50091;
    const float CoinHopPause = 0.5f;   // a rain of coins is one hop after another
    [RowOf(typeof(AudioEventBase))] const int DoneAudio = 10013;

    static readonly AvatarAnimationArg cheer = new() { AnimName = "Collect" };
    static readonly CollectReachedArg reachedAtOnce = new();
    static readonly ItemCollectFinishedArg finished = new();

    float nextCoinHop;
    string CollectEvent = "";   // the clip that plays when something arrives
    int gold_max_count;
    bool Gold_Level_is_end;

    [Authored] public Text? CountLabel;
    [Authored] public Image? Icon;
    [Authored] public SceneObject? CountRegion;
    [Authored] public SceneObject? CheckRegion;
    [Authored] public ClipPlayer? Anim;

    /// <summary>Where the pieces land; the icon unless another place is set.</summary>
    [Authored] public Transform? CollectDummy { get; set; }

    public int collectID { get; private set; }
    public int count { get; private set; }
    public int maxCount { get; private set; }

    bool IsCoin => collectID == Coin;
    bool IsDone => count >= maxCount;

    public void InitItem(int MaxCount, int CollectID)
    {
        (collectID, count, maxCount) = (CollectID, 0, CollectID == Coin ? int.MaxValue : MaxCount);
        (Gold_Level_is_end, nextCoinHop) = (false, 0);
        var look = CollectItemBaseUtility.Instance.Get(CollectID);
        CollectEvent = look?.collect_event ?? "";
        if (look is not null && Icon is not null) Icon.Sprite = ResourceService.Instance.GetResourceLoader(ResourceType.Sprite)?.Load<Sprite>(look.ui_skin);
        ShowNumber();
        ShowWhetherDone(false);
        Anim?.Prepare();   // it hops in the midst of play
    }

    /// <summary>Gives the number an edge that tells how hard the level is.</summary>
    public void ItemSetOutLine(int diff) => CountLabel?.OutlineColor = LevelColors.Edge(diff);

    /// <summary>It counts from the beginning on, even before it is seen.</summary>
    protected override void OnAttach()
    {
        CollectDummy ??= Icon?.Transform ?? Transform;
        Listen(true);
    }

    protected override void OnDetach() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_COLLECT_CHANGED_EVENT, OnCollected);
        events.Listen(isOn, GAME_COLLECT_REACHED, OnReached);
        events.Listen(isOn, GAME_COLLECT_TARGET_CHANGE, OnTargetChanged);
        events.Listen(isOn, GOLD_LEVEL_SUCCESS, OnAllCoinsKnown);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    /// <summary>A piece leaves the board for this target. What has no flight of its own counts at once.</summary>
    void OnCollected(GameEventArgs? argument)
    {
        if (argument is not CollectChangedArg { isNewbie: false } collected || collected.CollectID != collectID) return;
        if (Boards.Current?.GetEntity(collected.EntityID) is not { } piece) return;
        (piece.CollectTarget, piece.CollectTargetInstanceId) = (CollectDummy, 0);
        if (collectID is not (Wallpaper or Roulette) || IsDone) return;
        reachedAtOnce.CollectID = collectID;
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_REACHED, reachedAtOnce);
    }

    void OnReached(GameEventArgs? argument)
    {
        if (argument is not CollectReachedArg reached || reached.CollectID != collectID) return;
        var wasDone = IsDone;
        count = Math.Min(count + reached.Delta, maxCount);
        ShowNumber();
        if (IsCoin)
        {
            if (Time.Now >= nextCoinHop) Hop("collect");
            if (Gold_Level_is_end && count >= gold_max_count) FinishCoins();
            return;
        }
        if (IsDone && !wasDone)
        {
            ShowWhetherDone(true);
            Finish();
            if (collectID == CrashCollect) Boards.Current?.GetMap().OnBigObstacleInit(1);
        }
        if (reached.Delta >= 1) GameEventManager.Instance.RaiseEvent(AVATAR_ANIMATION_EVENT, cheer);
        Hop(CollectEvent);
    }

    void Hop(string clip)
    {
        if (clip == "") return;
        Anim?.Stop();
        Anim?.Play(clip);
        nextCoinHop = (float)Time.Now + CoinHopPause;
    }

    void Finish()
    {
        AudioManager.Instance.PlayAudio(DoneAudio);
        finished.CollectID = collectID;
        GameEventManager.Instance.RaiseEvent(GAME_ITEM_COLLECT_FINISHED, finished);
    }

    void FinishCoins()
    {
        Gold_Level_is_end = false;
        Finish();
    }

    /// <summary>The core knows how many coins a level of coins has given. The last of them may still be in the air.</summary>
    void OnAllCoinsKnown(GameEventArgs? argument)
    {
        if (!IsCoin || argument is not GoldLevelSuccessArgs coins) return;
        (Gold_Level_is_end, gold_max_count) = (true, coins.gold_max_count);
        if (count >= gold_max_count) FinishCoins();
    }

    void OnTargetChanged(GameEventArgs? argument)
    {
        if (argument is not CollectTargetChangeArg change || change.CollectID != collectID) return;
        maxCount = change.Number;
        count = Math.Min(count, maxCount);
        ShowNumber();
    }

    /// <summary>A big obstacle ends with the level, whatever is left of it.</summary>
    void OnResult(GameEventArgs? argument)
    {
        if (collectID != BigObstacle || argument is not GameResultArg { result: true }) return;
        count = maxCount;
        ShowNumber();
        ShowWhetherDone(true);
    }

    void ShowNumber() => CountLabel?.Content = (IsCoin ? count : maxCount - count).ToString();

    void ShowWhetherDone(bool isDone)
    {
        CheckRegion?.ActiveSelf = isDone;
        CountRegion?.ActiveSelf = !isDone;
    }
}
