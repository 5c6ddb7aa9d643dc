using Engine.Motion;
using QmNativeCore;
using static GameEventDefine;

/// <summary>The screen around a board: its targets, and the places that its pieces fly to and from.</summary>
public sealed class BattleUIController : Component, IBattleScreen
{
    /// <summary>The one on the screen, or null.</summary>
    public static BattleUIController? Instance => Sole<BattleUIController>.Instance;

    [Authored] public Transform? CenterDummy { get; set; }
    [Authored] public Transform? StepDummy { get; set; }
    [Authored] public Transform? RainbowTrans { get; set; }
    [Authored] public Transform? ReloadCenter { get; set; }
    [Authored] public Skeleton? Shovel { get; set; }
    [Authored] public Skeleton? GoldTouch { get; set; }

    public readonly List<BattleTargetItemController> Targets = [];

    IReadOnlyList<IBattleTarget> IBattleScreen.Targets => Targets;

    protected override void OnCreate() => Boards.Screen = Sole<BattleUIController>.Instance = this;

    protected override void OnDestroy()
    {
        if (Boards.Screen == this) Boards.Screen = null;
    }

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
}
