using Engine.Drawing;
using Engine.Ui;
using static GameEventDefine;

/// <summary>Shows how much of a target is still to be collected, and tells pieces that they fly here.</summary>
public sealed class BattleTargetItemController : Component, IBattleTarget
{
    /// <summary>Where the pieces land.</summary>
    [Authored(Required = true)] public Image CollectDummy = null!;
    [Authored(Required = true)] public Text Label = null!;

    public int collectID { get; private set; }
    public int count { get; private set; }
    public int maxCount { get; private set; }

    public bool IsDone => count >= maxCount;

    public void Show(int collectId, int wanted, Sprite? icon)
    {
        (collectID, count, maxCount) = (collectId, 0, wanted);
        CollectDummy.Sprite = icon;
        Count(0);
    }

    public void Count(int delta)
    {
        count = Math.Min(count + delta, maxCount);
        Label.Content = (maxCount - count).ToString();
    }

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);

    /// <summary>A piece leaves the board for this target.</summary>
    void OnNotifyCollect(GameEventArgs? argument)
    {
        if (argument is not CollectChangedArg { isNewbie: false } collected || collected.CollectID != collectID) return;
        if (Boards.Current?.GetEntity(collected.EntityID) is { } piece) (piece.CollectTarget, piece.CollectTargetInstanceId) = (CollectDummy.Transform, 0);
    }
}
