using tbl;

/// <summary>Whether the player can use a look.</summary>
public enum kSkinStatus { Free, SkinConditionNotSatisfied, SkinConditionSatifisfied, Unlocked, InValid = 100 }

/// <summary>All looks that objects of the gardens can have, and which of them the player has.</summary>
public sealed class TaskInfoSkinExAll
{
    public readonly TaskInfoSkinConditionAll conditions = new();

    public OrderedDictionary<int, TableObjectSkin> skins => TableObjectSkinUtility.Instance.Data;

    /// <summary>The look that an item brings, and the item that brings a look.</summary>
    public readonly OrderedDictionary<int, int> itemSkins = [], skinsInBag = [];

    public TaskInfoSkinExAll()
    {
        foreach (var skin in skins.Values.Where(static skin => skin.ItemId > 0)) (itemSkins[skin.ItemId], skinsInBag[skin.ID]) = (skin.ID, skin.ItemId);
    }

    static PrefabSkinClientData Record => TaskService.Instance.SkinClientData;

    public TableObjectSkin? GetSkinTable(int skinId, string caller = nameof(GetSkinTable))
    {
        if (skins.GetValueOrDefault(skinId) is { } skin) return skin;
        VXDebug.LogError($"[TaskInfoSkinExAll][{caller}]can't find skinId{(caller == nameof(GetSkinTable) ? " table" : "")} {skinId}");
        return null;
    }

    public string GetNameOfSkin(int skinId) => GetSkinTable(skinId, "GetShowOrderOfSkin")?.SkinValue ?? "";

    public int GetPrefabIdOfSkin(int skinId) => GetSkinTable(skinId, nameof(GetPrefabIdOfSkin))?.ObjID ?? 0;

    /// <summary>Items of looks are for good, unlike others that the bag lets the player use.</summary>
    public static bool HasItem(int item) => PlayerController.Instance.BagData.GetBagItemCountWithId(item) > 0;

    public kSkinStatus GetSkinStatus(int skinId)
    {
        if (GetSkinTable(skinId, nameof(GetSkinStatus)) is not { } skin) return kSkinStatus.InValid;
        if (skin.ItemId <= 0) return kSkinStatus.Free;
        if (!HasItem(skin.ItemId)) return kSkinStatus.SkinConditionNotSatisfied;
        if (Record.IsUnlocked(skinId)) return kSkinStatus.Unlocked;
        return conditions.CanUnlock(skinId) ? kSkinStatus.SkinConditionSatifisfied : kSkinStatus.SkinConditionNotSatisfied;
    }

    /// <summary>Whether the player may know of it. Nothing hides a look yet.</summary>
    public bool IsVisible(int skinId) => GetSkinTable(skinId, nameof(IsVisible)) is not null;

    /// <summary>Whether the task is done to which the look belongs.</summary>
    /// <param name="triggerByCinematic">It is being done in this moment.</param>
    public bool IsTaskComplete(int skinId, bool triggerByCinematic = false)
    {
        if (GetSkinTable(skinId, nameof(IsTaskComplete)) is not { } skin) return false;
        if (skin.TaskID <= 0) return true;
        if (TaskService.Instance.taskInfos.tasks.GetValueOrDefault(skin.TaskID) is { } task) return triggerByCinematic || task.IsComplete;
        VXDebug.LogError($"[TaskInfoSkinEx][IsTaskComplete]can't find task {skin.TaskID}");
        return false;
    }

    /// <summary>Unlocks the first look for which the player has all that it waits for; the next one follows at the next change.</summary>
    public bool OnConditionChange()
    {
        var isUnlocked = false;
        foreach (var skinId in conditions.skinConditions.Keys)
        {
            if (Record.IsUnlocked(skinId) || skins.GetValueOrDefault(skinId) is not { ItemId: > 0 and var item } || !HasItem(item)) continue;
            Record.SetSkinTime(skinId, TimeService.Instance.GetCurrentTimestamp());
            if (!isUnlocked && conditions.CanUnlock(skinId) && IsTaskComplete(skinId)) isUnlocked = Record.UnlockSkin(skinId);
        }
        return isUnlocked;
    }
}
