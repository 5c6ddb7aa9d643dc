/*
 * Keeps an object out of sight until an ItemSkin event arrives, then shows it with a look that
 * depends on the player's items. PrefabObject calls Init at the end of its own, which subscribes
 * and switches the object off. The event, which PrefabObjectBroadcastAni raises with a delay,
 * switches it on and starts DelayPlayItemSkin. Bag events only set a flag that OnLateUpdate turns
 * into a Refresh.
 */
using System.Collections;

/// <summary>An object that looks different for who owns one of some items. It isn't there until another object's look brings it.</summary>
public sealed class PrefabObjectNewDAN : Component
{
    const string Owned = "Idle01";

    /// <summary>
    /// Null until Init has run; Refresh and OnDestroy take that as a sign that there is nothing to
    /// do.
    /// </summary>
    PrefabObject? owner;
    bool mItemChange;

    /// <summary>Items that bring looks.</summary>
    [Authored(Required = true)] public int[] itemIds = [];

    /// <summary>Its first look is for who owns none, its second for all others; without it the object moves differently.</summary>
    [Authored] public PrefabSkinSkeleton? skinSkeleton;

    static TaskService Tasks => TaskService.Instance;

    /// <summary>
    /// False in a garden that isn't the player's own; otherwise one item whose skin has any of
    /// these three states is enough.
    /// </summary>
    bool HasItem => GardenService.IsInMyGarden() &&
        itemIds.Any(static item => Tasks.skins.GetSkinStatus(TaskExport.GetItemSkinId(item)) is kSkinStatus.Free or kSkinStatus.SkinConditionSatifisfied or kSkinStatus.Unlocked);

    /// <summary>The object is in its place and hides.</summary>
    public void Init(PrefabObject placed)
    {
        owner = placed;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_NOTIFY_BAG_CHANGED, OnItemsChange);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_NOTIFY_BAGITEM_COUNT_CHANGED, OnItemsChange);
        Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.ItemSkin, placed.ID, OnSkinItemSkin);
        Object.ActiveSelf = false;
    }

    protected override void OnDestroy()
    {
        if (owner is null) return;
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.GAME_NOTIFY_BAG_CHANGED, OnItemsChange);
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.GAME_NOTIFY_BAGITEM_COUNT_CHANGED, OnItemsChange);
        if (!TaskService.IsQuiting) Tasks.EventManager.UnregisterEventOfPrefab(TaskEvents.ItemSkin, owner.ID, OnSkinItemSkin);
    }

    protected override void OnEnable() => Refresh();

    /// <summary>
    /// Several changes within one frame thus cost a single Refresh.
    /// </summary>
    void OnItemsChange(GameEventArgs? args) => mItemChange = true;

    protected override void OnLateUpdate()
    {
        if (!mItemChange) return;
        mItemChange = false;
        Refresh();
    }

    void Refresh()
    {
        if (owner is null) return;
        var hasItem = HasItem;
        // The looks are taken by position, not by name. A skeleton with fewer than two looks
        // changes nothing and plays nothing.
        if (skinSkeleton is null) owner.PlayAnimation(hasItem ? Owned : PrefabAnimation.PARAMETER_ENTRY);
        else if (skinSkeleton.configs is [var without, var with, ..])
        {
            skinSkeleton.SetSkin((hasItem ? with : without).name);
            owner.PlayAnimation(PrefabAnimation.PARAMETER_ENTRY);
        }
    }

    void OnSkinItemSkin(EventArgsPrefab? args)
    {
        Object.ActiveSelf = true;
        StartRoutine(DelayPlayItemSkin(((EventArgsPrefabItemSkin)args!).time));
    }

    IEnumerator DelayPlayItemSkin(float seconds)
    {
        // Look and entry animation are set before the wait. With a time of 1.5 the object spends
        // 1.5 seconds on the Culling layer, then returns to Default and plays the item animation.
        Refresh();
        GameObjectUtility.SetLayerRecursively(Object, LayerUtil.Culling);
        yield return Wait.Seconds(seconds);
        GameObjectUtility.SetLayerRecursively(Object, LayerUtil.Default);
        owner!.PlayAnimation(PrefabAnimation.PARAMETER_ITEMSKIN);
    }
}
