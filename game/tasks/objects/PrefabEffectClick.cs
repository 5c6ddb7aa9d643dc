/*
 * Lets taps step through decorations once a task is complete. Init attaches the component only
 * where a "ClickEffect" exists, hides the children of each such place, shows one if the task is
 * already complete, and subscribes to the Click event of the prefab. The handler then advances the
 * place that was tapped, using the places and the id which Init stored.
 */
using tbl;

/// <summary>Decorations that a tap changes: of the children of each "ClickEffect" below an object one is seen, and after a tap the next.</summary>
public sealed class PrefabEffectClick : Component
{
    readonly List<Transform> effects = [];
    int prefabId;

    static EventManager Events => TaskService.Instance.EventManager;

    /// <summary>Objects without decorations get none of this.</summary>
    public static void Init(SceneObject root, int prefabId)
    {
        var places = root.GetAllBelow<Transform>(inactiveToo: true).FindAll(static below => below.Object.Name == "ClickEffect");
        if (places.Count == 0) return;
        var made = root.GetOrAdd<PrefabEffectClick>();
        made.effects.AddRange(places);
        // Must be set before the loop, because IsTaskCompleted looks up its row by this id.
        made.prefabId = prefabId;
        foreach (var place in places)
        {
            TransformUtil.SetChildrenVisible(place, false);
            if (made.IsTaskCompleted()) TransformUtil.SetChildExclusiveVisibleInTurn(place);
        }
        Events.RegisterEventOfPrefab(TaskEvents.Click, prefabId, made.OnPrefabLogicObjectClick);
    }

    protected override void OnDestroy()
    {
        // The id is still 0 if Init never ran, and then nothing was registered.
        if (!TaskService.IsQuiting && prefabId > 0) Events.UnregisterEventOfPrefab(TaskEvents.Click, prefabId, OnPrefabLogicObjectClick);
    }

    /// <summary>
    /// Also false where the row is missing or has no positive `clickEffectTaskId`; Init then leaves
    /// the children hidden and taps change nothing.
    /// </summary>
    bool IsTaskCompleted() =>
        TableTaskPrefabUtility.Instance.Get(prefabId) is { clickEffectTaskId: > 0 and var task } && TaskService.Instance.taskInfos.IsTaskComplete(task, nameof(PrefabEffectClick));

    void OnPrefabLogicObjectClick(EventArgsPrefab? args)
    {
        // The task is asked about again at each tap, since it may have been completed after Init.
        if (args is not EventArgsPrefabLogicObjectClick { logicObject: var tapped } || !IsTaskCompleted()) return;
        foreach (var place in effects)
            if (TransformUtil.IsChild(place, tapped.Transform)) TransformUtil.SetChildExclusiveVisibleInTurn(place);
    }
}
