using Engine.Motion;

/// <summary>The places around a board that its pieces fly to and from. All but the targets may be missing.</summary>
public sealed class BattleUIController : Component
{
    /// <summary>The one on the screen, or null.</summary>
    public static BattleUIController? Instance => PerWorld<Place>.Current.Instance.OrNone();

    /// <summary>Where targets are sorted above the board.</summary>
    [Authored] public Transform? CenterDummy;
    [Authored] public Transform? StepDummy;
    [Authored] public Transform? RainbowTrans;
    [Authored] public Transform? ReloadCenter;
    [Authored] public Skeleton? Shovel, GoldTouch;

    public readonly List<BattleTargetItemController> Targets = [];

    protected override void OnCreate() => PerWorld<Place>.Current.Instance = this;

    sealed class Place
    {
        public BattleUIController? Instance;
    }
}
