using Engine.Motion;
using QmNativeCore;
using static GameEventDefine;

/// <summary>The targets and the places around a board that its pieces fly to and from. All but the targets may be missing.</summary>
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

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(GAME_COLLECT_REACHED, OnReached);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GAME_COLLECT_REACHED, OnReached);

    /// <summary>A piece has landed at its target. The core waits for the news that a target, and that all of them, show as done.</summary>
    void OnReached(GameEventArgs? argument)
    {
        if (argument is not CollectReachedArg reached || Boards.Current is not { } board) return;
        if (TargetOf(reached.CollectID) is not { IsDone: false } target) return;
        target.Count(reached.Delta);
        if (!target.IsDone) return;
        QmRequest.PieceCollectComplete(board.Context, target.collectID);
        if (Targets.TrueForAll(static target => target.IsDone)) QmRequest.CollectAll(board.Context);
    }

    BattleTargetItemController? TargetOf(int collectId)
    {
        foreach (var target in Targets)
            if (target.collectID == collectId) return target;
        return null;
    }

    sealed class Place
    {
        public BattleUIController? Instance;
    }
}
