/// <summary>Lets other objects of the garden move along with its own.</summary>
public sealed class PrefabObjectBroadcastAni : Component
{
    /// <summary>What is played here is played there as well.</summary>
    public sealed class BroadcastAnimation : IAuthoredValue
    {
        [Authored] public string parameter = "";

        /// <summary>Rows of <see cref="tbl.TableTaskPrefab"/>.</summary>
        [Authored] public int[] taskPrefabIds = [];
    }

    /// <summary>When the object shows a look that an item has brought, others follow one after the other.</summary>
    public sealed class ItemSkinTimeline : IAuthoredValue
    {
        [Authored] public int skinId;
        [Authored] public List<ItemSkinTimelineEvent> events = [];
    }

    public sealed class ItemSkinTimelineEvent : IAuthoredValue
    {
        [Authored] public int prefabId;

        /// <summary>Seconds.</summary>
        [Authored] public float time;
    }

    int prefabId;

    [Authored] public List<BroadcastAnimation> configs = [];
    [Authored] public List<ItemSkinTimeline> timelines = [];

    static EventManager Events => TaskService.Instance.EventManager;

    protected override void OnStart()
    {
        prefabId = Get<PrefabObject>()?.ID ?? 0;
        Events.RegisterEventOfPrefab(TaskEvents.AnimationWithName, prefabId, OnPrefabPlayAnimationWithName);
    }

    protected override void OnDestroy()
    {
        if (!TaskService.IsQuiting) Events.UnregisterEventOfPrefab(TaskEvents.AnimationWithName, prefabId, OnPrefabPlayAnimationWithName);
    }

    void OnPrefabPlayAnimationWithName(EventArgsPrefab? args)
    {
        if (args is not EventArgsPrefabPlayAnimationWithName play) return;
        foreach (var id in configs.Find(config => config.parameter == play.aniName)?.taskPrefabIds ?? [])
            if (id != prefabId) Events.RaiseEventOfPrefab(TaskEvents.AnimationWithName, id, play with { parent = null });
        if (play.aniName != PrefabAnimation.PARAMETER_ITEMSKIN) return;
        var skin = TaskService.Instance.SkinOf(prefabId);
        foreach (var follower in timelines.Find(timeline => timeline.skinId == skin)?.events ?? [])
            Events.RaiseEventOfPrefab(TaskEvents.ItemSkin, follower.prefabId, new EventArgsPrefabItemSkin(follower.time));
    }
}
