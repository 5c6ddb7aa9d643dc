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
        made.prefabId = prefabId;
        foreach (var place in places) Show(place, made.IsTaskCompleted() ? 0 : -1);
        Events.RegisterEventOfPrefab(TaskEvents.Click, prefabId, made.OnPrefabLogicObjectClick);
    }

    protected override void OnDestroy()
    {
        if (!TaskService.IsQuiting && prefabId > 0) Events.UnregisterEventOfPrefab(TaskEvents.Click, prefabId, OnPrefabLogicObjectClick);
    }

    bool IsTaskCompleted() => TableTaskPrefabUtility.Instance.Get(prefabId) is { clickEffectTaskId: > 0 and var task } && TaskService.Instance.taskInfos.IsTaskComplete(task, nameof(PrefabEffectClick));

    void OnPrefabLogicObjectClick(EventArgsPrefab? args)
    {
        if (args is not EventArgsPrefabLogicObjectClick { logicObject: var tapped } || !IsTaskCompleted()) return;
        foreach (var place in effects)
        {
            if (place == tapped.Transform || !place.IsUnder(tapped.Transform) || place.Children.Length == 0) continue;
            var seen = -1;
            for (var i = 0; i < place.Children.Length && seen < 0; i++)
                if (place.Children[i].Object.ActiveSelf) seen = i;
            Show(place, (seen + 1) % place.Children.Length);
        }
    }

    static void Show(Transform place, int number)
    {
        for (var i = 0; i < place.Children.Length; i++) place.Children[i].Object.ActiveSelf = i == number;
    }
}
