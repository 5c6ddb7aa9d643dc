using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using tbl;
using static GameEventDefine;

/// <summary>The panel of a level: its host, its targets, the moves that are left, the items and the settings.</summary>
public sealed partial class BattleUIMainPanel : Component
{
    [RowOf(typeof(BuffListTable))] const int Squadron = 9001;

    /// <summary>The one that came last, or null.</summary>
    public static BattleUIMainPanel? Instance => Sole<BattleUIMainPanel>.Instance;

    [Authored] public Transform? CenterDummy;
    [Authored] public BattleNpcController? BattleNpc;

    /// <summary>What has another picture for each difficulty.</summary>
    [Authored] public List<DifficultyLook> Looks = [];

    [Authored] public Text? LevelName;
    [Authored] public StepCounter? Steps;

    /// <summary>Where what is left of the moves flies from.</summary>
    [Authored] public Transform? StepDummy;

    /// <summary>Reminds of the buff that sends planes out in pairs.</summary>
    [Authored] public SceneObject? buffs;

    protected override void OnCreate()
    {
        Sole<BattleUIMainPanel>.Instance = this;
        ListenToItems();
        ListenToSettings();
    }

    protected override void OnEnable()
    {
        if (BattleUIController.Instance is { } screen) (screen.CenterDummy, screen.StepDummy, screen.Targets) = (CenterDummy, StepDummy, items);
        Listen(true);
        Await(UpPanAnim, "UpPan");
        Await(DownPanAnim, "DownPan");
        CloseSettingsAtOnce();
    }

    /// <summary>What comes in with the level waits beyond the edge of the screen.</summary>
    static void Await(ClipPlayer? part, string clip)
    {
        part?.Stop();
        part?.Play(clip);
        part?.Sample();
        part?.Pause();
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_ITEM_COLLECT_FINISHED, OnNotifyItemCollectFinished);
        events.Listen(isOn, GAME_RESULT, OnResult);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnStepsChanged);
        events.Listen(isOn, GAME_MONEY_INIT_EVENT, OnNotifyMoneyInit);
        events.Listen(isOn, GAME_ITEM_NUM_CHANGED_EVENT, OnNotifyItemNumChanged);
    }

    /// <summary>A level stands on the board.</summary>
    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        StopRoutines();
        foreach (var look in Looks) look.Show(map.Diff);
        LevelName?.Content = LevelTitle.Of(map);
        buffs?.ActiveSelf = PlayerController.Instance.HasBuff(Squadron);
        ShowTargets(map);
        ShowItems(map);
        UpPanAnim?.Play("UpPan");
        DownPanAnim?.Play("DownPan");
        BattleNpc?.Begin(map.MaxStep);
    }
}

/// <summary>An image whose picture has the number of the level's difficulty at the end of its name.</summary>
public sealed class DifficultyLook : IAuthoredValue
{
    [Authored(Required = true)] public Image Image = null!;
    [Authored(Required = true)] public string Name = "";

    public void Show(int diff) => UIImageExport.SetImageName2(Image, Name + diff, false);
}
