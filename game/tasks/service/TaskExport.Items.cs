using Lua;

// Looks that the player has as items in the bag.
public static partial class TaskExport
{
    /// <summary>Fills in a list of those that belong to a garden, 0 for all: id, name, icon, count, selected, time since when and more.</summary>
    public static void GetBagSkinsOfGarden(int gardenId, LuaTable table)
    {
        foreach (var (skinId, item) in Skins.skinsInBag)
        {
            var skin = Skins.skins[skinId]!;
            var count = PlayerController.Instance.BagData.GetBagItemCountWithId(item);
            if (count < 1 || gardenId != 0 && gardenId != skin.GardenId || !Skins.IsVisible(skinId)) continue;
            var entry = new LuaTable();
            entry.Set("id", skinId);
            entry.Set("name", skin.SkinName);
            entry.Set("icon", skin.SkinBag);
            entry.Set("quality", skin.SkinQuality);
            entry.Set("qualityIcon", skin.SkinQualityIcon);
            entry.Set("desc", skin.SkinDesc);
            entry.Set("selected", SkinRecord.GetSelectedSkinId(skin.ObjID) == skinId);
            entry.Set("areaId", skin.AreaId);
            entry.Set("gardenId", skin.GardenId);
            entry.Set("time", SkinRecord.GetSkinTime(skinId));
            entry.Set("count", count);
            table.Set(table.ArrayLength + 1, entry);
        }
    }

    /// <summary>Fills in a list of what a look still waits for: type (4 level, 5 prosperity, -1 a task) and value; for a task also taskName.</summary>
    public static void LuaGetBagSkinConditions(int skinId, LuaTable table)
    {
        if (Skins.skins.GetValueOrDefault(skinId) is not { } skin) return;
        foreach (var condition in Skins.conditions.skinConditions.GetValueOrDefault(skinId) ?? [])
            if (!TaskInfoSkinConditionAll.CheckConditionUsability(condition.Type, condition.Value)) table.Set(table.ArrayLength + 1, Lacking(condition.Type, condition.Value));
        if (Skins.IsTaskComplete(skinId)) return;
        var task = Lacking((int)TaskInfoSkinConditionAll.kConditionUsability.Task, skin.TaskID);
        task.Set("taskName", Find(skin.TaskID)?.table.name ?? skin.TaskID.ToString());
        table.Set(table.ArrayLength + 1, task);
    }

    static LuaTable Lacking(int type, LuaValue value)
    {
        var table = new LuaTable();
        table.Set("type", type);
        table.Set("value", value);
        return table;
    }

    /// <summary>Fills in a list of all looks that came from items: id, gardenId, and reddot for those that are news.</summary>
    public static void LuaGetBagSkinReddots(LuaTable table)
    {
        foreach (var skinId in Skins.skinsInBag.Keys)
        {
            var entry = new LuaTable();
            entry.Set("id", skinId);
            entry.Set("gardenId", Skins.skins[skinId]!.GardenId);
            entry.Set("reddot", LuaShowBagSkinReddot(skinId));
            table.Set(table.ArrayLength + 1, entry);
        }
    }

    /// <summary>The task that a look waits for: task, taskName, and taskOk, "true" when it is done.</summary>
    public static LuaTable LuaGetPrefabSkinLockInfo(int skinId)
    {
        var table = new LuaTable();
        if (Skins.skins.GetValueOrDefault(skinId) is not { } skin) return table;
        table.Set("task", skin.TaskID);
        table.Set("taskOk", Find(skin.TaskID) is { IsComplete: true } ? "true" : "false");
        table.Set("taskName", Find(skin.TaskID)?.table.name ?? "");
        return table;
    }
}
