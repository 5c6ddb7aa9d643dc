/// <summary>The board on which two copies of a piece of furniture become a finer one. Scripts drive it by the events that it names.</summary>
public sealed class MergeItemUI : Component
{
    /// <summary>Fills the cells with what the player has; with the second one it flies in.</summary>
    public const string InitMeregeBag = "InitMeregeBag", MeregeBagClick = "MeregeBagClick";

    /// <summary>Merges all pairs that wait in the bag.</summary>
    public const string MeregeOnceKeyClick = "MeregeOnceKeyClick";

    /// <summary>Has all cells below it, and what flies over them.</summary>
    [Authored(Required = true)] public SceneObject? AllGridRoot;

    /// <summary>The template of what brings furniture to its cell.</summary>
    [Authored] public string BornGridEffect = "UI_Login_Day8";

    /// <summary>Where it flies off.</summary>
    [Authored(Required = true)] public SceneObject? BornEffectBegin;

    /// <summary>Seconds of its flight.</summary>
    [Authored] public float BornEffectTime = 0.6f;

    public List<GridItem> grids { get; } = [];

    static MergeItemService Service => MergeItemService.Instance;

    protected override void OnCreate() => AllGridRoot!.GetAllBelow(grids, inactiveToo: true);

    protected override void OnEnable()
    {
        Sole<MergeItemUI>.Instance = this;
        Listen(true);
    }

    protected override void OnDisable() => Listen(false);

    static void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, InitMeregeBag, OnInit);
        events.Listen(isOn, MeregeBagClick, OnUnpack);
        events.Listen(isOn, MeregeOnceKeyClick, OnMergeAll);
    }

    static void OnInit(GameEventArgs? args) => Service.InitAllGridData(showEffect: false);
    static void OnUnpack(GameEventArgs? args) => Service.InitAllGridData(showEffect: true);
    static void OnMergeAll(GameEventArgs? args) => Service.MergeAll();
}
