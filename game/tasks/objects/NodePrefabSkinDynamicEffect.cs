/*
 * Swaps a companion object whenever the look of `prefabId` changes. OnCreate subscribes to that
 * prefab's SetSelectedSkin event and OnDestroy ends the subscription. In between, the handler
 * finds the skin in `skinEffects`, sends Destroy to the other listed effects and has
 * TaskObjectService bring the wanted one. `lastEffectPrefabId` stops it from bringing the same
 * companion twice in a row.
 */
using tbl;

/// <summary>Brings a companion to an object with looks: another one for each of them.</summary>
public sealed class NodePrefabSkinDynamicEffect : Component
{
    public sealed class SkinEffect : IAuthoredValue
    {
        [Authored] public int skinId;

        /// <summary>A row of <see cref="TableTaskPrefab"/>.</summary>
        [Authored] public int effectPrefabId;

        /// <summary>The task as whose object it comes.</summary>
        [Authored] public int taskId;
    }

    int lastEffectPrefabId;

    /// <summary>The object with the looks.</summary>
    [Authored(Required = true)] public int prefabId;
    [Authored] public List<SkinEffect> skinEffects = [];

    static TaskService Tasks => TaskService.Instance;

    protected override void OnCreate() => Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.SetSelectedSkin, prefabId, OnPrefabSkinSelected);

    protected override void OnDestroy()
    {
        if (!TaskService.IsQuiting) Tasks.EventManager.UnregisterEventOfPrefab(TaskEvents.SetSelectedSkin, prefabId, OnPrefabSkinSelected);
    }

    void OnPrefabSkinSelected(EventArgsPrefab? args)
    {
        // An event that carries no positive skin id falls back to the look that SkinOf gives.
        var skin = args is EventArgsPrefabSelectedSkin { skinId: > 0 and var told } ? told : Tasks.SkinOf(prefabId);
        // A look without an entry leaves the present companion standing. If skins 1 and 2 share
        // effect 50, a change between them returns here too.
        if (skinEffects.Find(effect => effect.skinId == skin) is not { } wanted || wanted.effectPrefabId == lastEffectPrefabId) return;
        foreach (var other in skinEffects)
            if (other.effectPrefabId != wanted.effectPrefabId) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.Destroy, other.effectPrefabId);
        lastEffectPrefabId = wanted.effectPrefabId;
        TaskObjectService.Instance?.Bring(wanted.taskId, wanted.effectPrefabId);
    }
}
