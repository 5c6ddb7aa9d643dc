using tbl;

/// <summary>The looks of each object.</summary>
public sealed class TaskInfoPrefabSkinsAll
{
    readonly Dictionary<int, List<TableObjectSkin>> prefabSkins =
        TableObjectSkinUtility.Instance.Data.Values.GroupBy(static skin => skin.ObjID).ToDictionary(static group => group.Key, static group => group.ToList());

    public bool HasPrefabSkin(int prefabId) => prefabSkins.ContainsKey(prefabId);

    public IReadOnlyList<TableObjectSkin> GetPrefabSkins(int prefabId) => Find(prefabId, "GetPrefabFreeSkins") ?? [];

    public TableObjectSkin? GetPrefabSkin(int prefabId, int skinId)
    {
        if (prefabSkins.GetValueOrDefault(prefabId)?.Find(skin => skin.ID == skinId) is { } found) return found;
        VXDebug.LogError($"[TaskInfoPrefabSkinsAll][GetPrefabSkin]can't find prefab skin{(HasPrefabSkin(prefabId) ? "" : " config")}: {prefabId} {skinId}");
        return null;
    }

    /// <summary>The look that an object has until the player chooses another one.</summary>
    public int GetDefaultSelectedSkinId(int prefabId)
    {
        if (Find(prefabId, nameof(GetDefaultSelectedSkinId)) is not { } skins) return 0;
        if (skins.Find(static skin => skin.ShowOrder == 1) is { } first) return first.ID;
        VXDebug.LogError($"[TaskInfoPrefabSkinsAll][GetDefaultSelectedSkinId]can't find default skin config: {prefabId}");
        return 0;
    }

    /// <summary>Whether the task is done with which the object gets its looks.</summary>
    public bool IsFirstTaskOfSkinCompleted(int prefabId) =>
        Find(prefabId, nameof(IsFirstTaskOfSkinCompleted)) is [var first, ..] && IsComplete(prefabId, first.FirstUseTaskID, nameof(IsFirstTaskOfSkinCompleted));

    public bool IsSkinTaskCompelte(int prefabId) =>
        prefabSkins.GetValueOrDefault(prefabId) is [var first, ..] && IsComplete(prefabId, first.TaskID, nameof(IsSkinTaskCompelte));

    public int GetCompletedSkinTaskId(int prefabId) => prefabSkins.GetValueOrDefault(prefabId) is [var first, ..] ? first.TaskID : -1;

    /// <summary>Whether the player has more than one look to choose from. While a scene of the story plays, only those count that everybody has.</summary>
    public bool CanShowSkin(int prefabId)
    {
        var isInStory = TaskService.Instance.IsStoryPlaying;
        return GetPrefabSkins(prefabId).Count(skin => !(isInStory && skin.Hide == 1) && TaskService.Instance.skins.GetSkinStatus(skin.ID) switch
        {
            kSkinStatus.Free => true,
            kSkinStatus.SkinConditionSatifisfied or kSkinStatus.Unlocked => !isInStory,
            _ => false,
        }) > 1;
    }

    /// <summary>Whether one of its looks is that it isn't there.</summary>
    public bool IsPrefabWithHideSkin(int prefabId) => Find(prefabId, "IsPrefabSkinsWithHideSkin")?.Exists(static skin => skin.Hide == 1) ?? false;

    static bool IsComplete(int prefabId, int taskId, string caller)
    {
        if (TaskService.Instance.taskInfos.tasks.GetValueOrDefault(taskId) is { } task) return task.IsComplete;
        VXDebug.LogError($"[TaskInfoPrefabSkinsAll][{caller}]can't find prefab skin task config: {prefabId} {taskId}");
        return false;
    }

    List<TableObjectSkin>? Find(int prefabId, string caller)
    {
        if (prefabSkins.GetValueOrDefault(prefabId) is { } skins) return skins;
        VXDebug.LogError($"[TaskInfoPrefabSkinsAll][{caller}]can't find prefab skin config: {prefabId}");
        return null;
    }
}
