using System.Collections;
using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using static GameEventDefine;

// What is to be collected, and the coins that a won level pays.
public sealed partial class BattleUIMainPanel
{
    const int Usual = 1;   // kind of level; those of coins and hidden ones have their coins as targets or none
    const int MostInRow = 2;
    const float SingleRow = 1.1f, TwoRows = 1.05f;   // how large the targets are
    const float BeforeReward = 4.5f;
    const string TargetTitle = "Target", RewardTitle = "Reward";

    /// <summary>Where the targets stand and how large they are, by their number.</summary>
    static readonly (float X, float Y, float Scale)[][] Places =
    [
        [],
        [(-182, 42, 1.25f)],
        [(-259, 44, 1.25f), (-116, 44, 1.25f)],
        [(-250, 96, 1), (-116, 96, 1), (-181, 4, 0.94f)],
        [(-237, 88, 1), (-122, 88, 1), (-237, -1, 1), (-122, -1, 1)],
    ];

    /// <summary>The targets of the level, and the coins that it pays.</summary>
    readonly List<BattleTargetItemController> items = [], itemsGold = [];
    readonly FinishedTargets finished = new();

    [Authored] public SceneObject? TargetPrefab;
    [Authored] public SceneObject? LevelTargets;
    [Authored] public SceneObject? GoldTargets;
    [Authored] public Text? TargetName;

    /// <summary>Brings the header in by its clip "UpPan", and turns the targets into the reward by "Target_Change".</summary>
    [Authored] public ClipPlayer? UpPanAnim;

    /// <summary>Brings what the player can use by "DownPan", and takes it away by "DownPan_Off" when the level is decided.</summary>
    [Authored] public ClipPlayer? DownPanAnim;

    void ShowTargets(QmMapInfo map)
    {
        Clear(items);
        Clear(itemsGold);
        finished.Clear();
        TargetName?.Content = GameLevelExport.IsGoldLevel(map.Id) ? RewardTitle : TargetTitle;
        LevelTargets?.ActiveSelf = true;
        GoldTargets?.ActiveSelf = false;
        foreach (var target in map.Target) items.Add(MakeTarget(LevelTargets, target.Id, target.Count, map.Diff));
        if (items.Count < Places.Length)
            for (var i = 0; i < items.Count; i++) Place(items[i], Places[items.Count][i]);
        LevelTargets?.Transform.Parent?.LocalScale = new Vector3(items.Count <= MostInRow ? SingleRow : TwoRows);

        if (map.LevelModel == Usual) itemsGold.Add(MakeTarget(GoldTargets, BattleTargetItemController.Coin, 0, diff: 0));
        if (BattleUIController.Instance is not { } screen) return;
        (screen.CoinDummy, screen.TakesCoins) = (itemsGold.Count > 0 ? itemsGold[0].CollectDummy : null, itemsGold.Count == 0);
    }

    BattleTargetItemController MakeTarget(SceneObject? holder, int id, int wanted, int diff)
    {
        var slot = TargetPrefab!.Copy(holder?.Transform).Get<BattleTargetItemController>()!;
        slot.InitItem(wanted, id);
        slot.ItemSetOutLine(diff);
        return slot;
    }

    static void Place(BattleTargetItemController slot, (float X, float Y, float Scale) place)
    {
        slot.Object.Rect.AnchoredPosition = new Vector2(place.X, place.Y);
        slot.Transform.LocalScale = new Vector3(place.Scale);
    }

    static void Clear(List<BattleTargetItemController> slots)
    {
        foreach (var slot in slots) slot.OrNone()?.Object.DestroyNow();
        slots.Clear();
    }

    void OnNotifyItemCollectFinished(GameEventArgs? argument)
    {
        if (argument is not ItemCollectFinishedArg { CollectID: var id }) return;
        var isLast = finished.Add(id, items);
        if (isLast) QmInputManager.CachedEnableInput = false;
        BattleNpc?.PlayHeadAnimation(isLast ? "Process_win" : "Process_target");
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: true }) DownPanAnim?.Play("DownPan_Off");
    }

    /// <summary>The level is won and pays its first coins. More come with the blasts of the bonus.</summary>
    void OnNotifyMoneyInit(GameEventArgs? argument)
    {
        if (argument is not MoneyInitArg coins) return;
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_REACHED, new CollectReachedArg { CollectID = BattleTargetItemController.Coin, Delta = coins.Count });
        StartRoutine(ShowReward());
    }

    /// <summary>The coins of the blasts wait until the header shows where they belong.</summary>
    IEnumerator ShowReward()
    {
        yield return Wait.Seconds(BeforeReward);
        if (!BattleUIController.IsBonusOn) yield break;   // it was short, or the player has passed over it
        if (itemsGold.Count > 0)
        {
            TargetName?.Content = RewardTitle;
            GoldTargets?.ActiveSelf = true;
            LevelTargets?.ActiveSelf = false;
            if (UpPanAnim?.Play("Target_Change") == true) yield return Wait.Seconds(UpPanAnim.Current!.Length);
        }
        BattleUIController.Instance?.TakesCoins = true;
    }
}
