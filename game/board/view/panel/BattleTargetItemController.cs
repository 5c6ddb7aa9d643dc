using Engine.Ui;
using static GameEventDefine;

/// <summary>Shows how much of a target is still to be collected, and tells pieces that they fly here.</summary>
public sealed class BattleTargetItemController : Component
{
    /// <summary>Where the pieces land.</summary>
    [Authored] public Transform? CollectDummy;
    [Authored] public Text? Label;

    public int collectID, count, maxCount;

    protected override void OnEnable()
    {
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_REACHED, OnNotifyReached);
    }

    protected override void OnDisable()
    {
        GameEventManager.Instance.UnregisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);
        GameEventManager.Instance.UnregisterEvent(GAME_COLLECT_REACHED, OnNotifyReached);
    }

    /// <summary>A piece leaves the board for this target.</summary>
    void OnNotifyCollect(GameEventArgs? argument)
    {
        if (argument is not CollectChangedArg { isNewbie: false } collected || collected.CollectID != collectID) return;
        if (Boards.Current?.GetEntity(collected.EntityID) is not { } piece) return;
        (piece.CollectTarget, piece.CollectTargetInstanceId) = (CollectDummy ?? Transform, 0);
    }

    /// <summary>It has arrived.</summary>
    void OnNotifyReached(GameEventArgs? argument)
    {
        if (argument is not CollectReachedArg reached || reached.CollectID != collectID) return;
        count = Math.Min(count + reached.Delta, maxCount);
        Label?.Content = (maxCount - count).ToString();
    }
}
