/*
 * Removes an object that gives way to another: at once if it has a collect target, in the next
 * Update if needReplaceAnim is set, or else when an event reports that the item with the id in
 * ReplacedBy has arrived.
 */
using static GameEventDefine;

/// <summary>The object makes way for another, as soon as that one is there.</summary>
public sealed class QmEntityReplaceState : QmEntityState
{
    /// <summary>
    /// Kept in a field so that registering and unregistering use the same handler.
    /// </summary>
    readonly GameEventHandler onItemReached;
    bool isWaiting;

    public QmEntityReplaceState() => onItemReached = OnNotifyItemReached;

    public override void OnEnter()
    {
        if (controller.CollectTarget is not null)
        {
            QmEntityCollectState.TellReached(controller.CollectId);
            controller.Remove();
            return;
        }
        isWaiting = !controller.needReplaceAnim;
        if (isWaiting) GameEventManager.Instance.RegisterEvent(GAME_REWARD_ITEM_REACHED, onItemReached);
        else if (controller.replaceSkin != "") controller.SetSkin(controller.replaceSkin);
    }

    void OnNotifyItemReached(GameEventArgs? argument)
    {
        if (argument is RewardReachedArg reached && reached.Id == controller.ReplacedBy) controller.Remove();
    }

    public override void Update()
    {
        if (!isWaiting) controller.Remove();
    }

    public override void OnLeave()
    {
        if (!isWaiting) return;
        // Cleared before Remove, so that a second call of OnLeave would return at once.
        isWaiting = false;
        GameEventManager.Instance.UnregisterEvent(GAME_REWARD_ITEM_REACHED, onItemReached);
        controller.Remove();
    }
}
