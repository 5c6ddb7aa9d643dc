using System.Collections;
using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Vxf.UI;
using static GameEventDefine;

/// <summary>Opens a level: it shows what is to be collected, and then lets play begin. A touch is enough to pass over it.</summary>
public sealed class BattleUIStartPanel : Component
{
    const int Fans = 9;   // the one reward that nearly every level gives
    const int Coins = 1;
    [RowOf(typeof(AudioEventBase))] const int OpenAudio = 40001;

    bool isPassedOver;

    /// <summary>The one that waits for a level, or null.</summary>
    public static BattleUIStartPanel? Instance => Sole<BattleUIStartPanel>.Instance;

    [Authored(Required = true)] public SceneObject StartUp = null!;

    /// <summary>They bring it in one after the other, and take it away together.</summary>
    [Authored] public List<Tweener> StartUpTween = [];

    /// <summary>Seconds for which it can be read.</summary>
    [Authored] public float StartUpTweenStayTime = 1;

    /// <summary>Holds one target, which is copied for the others.</summary>
    [Authored(Required = true)] public SceneObject StartUpItemGrid = null!;
    [Authored] public Text? TextCollectTarget;

    /// <summary>Tells that the level gives something special to who wins it first.</summary>
    [Authored] public SceneObject? LevelReward;
    [Authored] public Image? LevelRewardPicture;

    /// <summary>Passes over it.</summary>
    [Authored] public Button? Touch;

    protected override void OnCreate()
    {
        Sole<BattleUIStartPanel>.Instance = this;
        Touch?.Clicked += () => isPassedOver = true;
    }

    protected override void OnEnable()
    {
        StartUp.ActiveSelf = false;
        GameEventManager.Instance.RegisterEvent(GAME_MAP_INIT, OnMapInit);
    }

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GAME_MAP_INIT, OnMapInit);

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        StopRoutines();
        StartUp.ActiveSelf = false;
        ShowReward(map.Id == PlayerController.Instance.CurrentLevel ? GameHelper.GetMapRewardByID(map.Id) ?? [] : []);
        var isForCoins = GameLevelExport.IsGoldLevel(map.Id);   // whoever plays it wins, and takes what he gets
        TextCollectTarget?.Content = isForCoins ? "Level_Coins" : map.Diff switch { 1 => "Level_Hard", 2 => "Level_VeryHard", _ => "Level_Goals" };
        SetStartUpTargetInfo(map, isForCoins);
    }

    /// <summary>Coins stand for it only where there is nothing else, and a basket for clothes, which are seen on who the player is.</summary>
    void ShowReward(List<int> reward)
    {
        var isSpecial = HasReward(reward);
        LevelReward?.ActiveSelf = isSpecial;
        if (!isSpecial || LevelRewardPicture is not { } picture) return;
        var gift = reward.Where(static (_, i) => i % 2 == 0).FirstOrDefault(static item => item is not (Coins or Fans), Coins);
        var isSeen = ItemBaseUtility.Instance.Get(gift) is { item_type: not (int)ItemTableHelper.ItemType.Clothing };
        UIImageExport.SetImageName2(picture, isSeen ? ItemBaseUtility.Instance.Get(gift)!.icon : "basket", false);
    }

    /// <param name="reward">Item and number by turns.</param>
    public static bool HasReward(List<int> reward)
    {
        for (var i = 0; i < reward.Count; i += 2)
            if (reward[i] != Fans) return true;
        return false;
    }

    void SetStartUpTargetInfo(QmMapInfo map, bool isForCoins)
    {
        var items = StartUpItemGrid.Transform;
        while (items.ChildCount < map.Target.Count) items.Child(0).Object.Copy(items);
        for (var i = 0; i < items.ChildCount; i++)
        {
            var item = items.Child(i).Object;
            item.ActiveSelf = i < map.Target.Count;
            if (item.ActiveSelf) SetSignleTargetInfo(item, map.Target[i].Id, isForCoins ? 0 : map.Target[i].Count);
        }
    }

    static void SetSignleTargetInfo(SceneObject item, int collectId, int count)
    {
        if (CollectItemBaseUtility.Instance.Get(collectId) is { } look) UIImageExport.SetImageName2(item.GetBelow<Image>(inactiveToo: true)!, look.ui_skin, false);
        item.GetBelow<Text>(inactiveToo: true)?.Content = count > 0 ? count.ToString() : "";
    }

    /// <summary>The board stands there. Play begins when the player has seen what it is about.</summary>
    public void Present()
    {
        StopRoutines();
        StartRoutine(Opening());
    }

    IEnumerator Opening()
    {
        while (BattleUIController.Instance is { LoadingEnd: false }) yield return null;
        LuaService.Instance.FireEvent("OnStartPlayLoadingAnim");
        isPassedOver = false;
        StartUp.ActiveSelf = true;
        foreach (var tween in StartUpTween) tween.Sample(0, false);
        AudioManager.Instance.PlayAudio(OpenAudio);
        foreach (var tween in StartUpTween)
        {
            tween.Play(true);
            yield return Wait.Seconds(tween.duration);
        }
        for (var end = Time.Now + StartUpTweenStayTime; Time.Now < end && !isPassedOver;) yield return null;
        foreach (var tween in StartUpTween) tween.Play(false);
        yield return Wait.Seconds(StartUpTween.Count > 0 ? StartUpTween[0].duration : 0);
        StartUp.ActiveSelf = false;
        PlayerController.Instance.RaiseGameStartEvent();
    }
}
