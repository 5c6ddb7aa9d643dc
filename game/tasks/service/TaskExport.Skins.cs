using Lua;
using tbl;

// Looks of objects.
public static partial class TaskExport
{
    static TaskInfoSkinExAll Skins => Service.skins;
    static PrefabSkinClientData SkinRecord => Service.SkinClientData;

    /// <summary>The looks of an object that the player may know of: selectedSkinId, and a list of skinId, name, desc, previewIcon, skinStatus, taskCompleted and more.</summary>
    /// <param name="taskId">Taken for the callers' convenience.</param>
    public static void LuaGetPrefabSkinTable(int prefabId, int taskId, LuaTable table)
    {
        table.Set("selectedSkinId", Service.SkinOf(prefabId));
        foreach (var skin in Service.taskPrefabSkins.GetPrefabSkins(prefabId).OrderBy(static skin => skin.ShowOrder))
        {
            var status = Skins.GetSkinStatus(skin.ID);
            if (status == kSkinStatus.InValid || LuaIsSkinSupportedOfThisApk(skin.ID) != 0 || status != kSkinStatus.Free && Service.IsStoryPlaying) continue;
            var entry = Describe(skin);
            entry.Set("hide", skin.Hide == 1);
            entry.Set("skinStatus", (int)status);
            entry.Set("taskCompleted", Skins.IsTaskComplete(skin.ID, skin.TaskID == Service.currentTaskId));
            table.Set(table.ArrayLength + 1, entry);
        }
    }

    static LuaTable Describe(TableObjectSkin skin)
    {
        var table = new LuaTable();
        Describe(skin, table);
        return table;
    }

    static void Describe(TableObjectSkin skin, LuaTable table)
    {
        table.Set("skinId", skin.ID);
        table.Set("taskId", skin.TaskID);
        table.Set("skinIcon", skin.SkinIcon);
        table.Set("name", skin.SkinName);
        table.Set("desc", skin.SkinDesc);
        table.Set("quality", skin.SkinQuality);
        table.Set("qualityIcon", skin.SkinQualityIcon);
        table.Set("previewIcon", skin.SkinPreview);
        table.Set("skinBag", skin.SkinBag);
        table.Set("areaId", skin.AreaId);
        table.Set("gardenId", skin.GardenId);
    }

    /// <summary>All about one look, and count: how many of its item the player has.</summary>
    public static void LuaGetSkinTable(int skinId, LuaTable table)
    {
        if (Skins.skins.GetValueOrDefault(skinId) is not { } skin)
        {
            VXDebug.LogError($"[TaskService][LuaGetSkinTable]无法找到皮肤配置 {skinId}");
            return;
        }
        Describe(skin, table);
        table.Set("count", skin.ItemId > 0 ? PlayerController.Instance.BagData.GetBagItemCountWithId(skin.ItemId) : 0);
    }

    public static bool LuaIsItemSkin(int itemId) => Skins.itemSkins.ContainsKey(itemId);

    /// <summary>The look that an item brings; 0 for none.</summary>
    public static int GetItemSkinId(int itemId) => Skins.itemSkins.GetValueOrDefault(itemId);

    public static void LuaGetItemSkinTable(int itemId, LuaTable table)
    {
        if (LuaIsItemSkin(itemId)) LuaGetSkinTable(GetItemSkinId(itemId), table);
    }

    /// <summary>The camera turns to an object of the garden. It stays so as long as scripts hold it: LuaGamePlayExport.DisableCameraInGarden.</summary>
    public static void LookAtPrefabObject(int prefabId) => Service.EventManager.RaiseEventOfPrefab(TaskEvents.LookAtMe, prefabId);

    public static int LuaGetPrefabIdWithSkinId(int skinId) => Skins.GetPrefabIdOfSkin(skinId);

    /// <summary>0 everybody has it, 1 it waits for something, 2 it can be had, 3 unlocked, 100 there is none.</summary>
    public static int LuaGetSkinStatus(int skinId) => (int)Skins.GetSkinStatus(skinId);

    public static bool IsSkinUnlocked(int skinId) => Skins.GetSkinStatus(skinId) is kSkinStatus.Unlocked or kSkinStatus.Free;

    /// <summary>0 when this version of the game has all that the look needs.</summary>
    public static int LuaIsSkinSupportedOfThisApk(int skinId)
    {
        if (Skins.skins.GetValueOrDefault(skinId) is not { } skin) return 1;
        if (!Service.taskPrefabs.prefabs.ContainsKey(skin.ObjID)) return 2;
        if (skin.GardenId <= 0) return 0;
        return Graph.gardens.GetValueOrDefault(skin.GardenId) is not { } garden ? 3 : garden.regions.Contains(skin.AreaId) ? 0 : 4;
    }

    /// <summary>Whether the player has not yet looked at a look that can be had.</summary>
    public static bool LuaShowBagSkinReddot(int skinId) =>
        Skins.GetSkinStatus(skinId) is kSkinStatus.SkinConditionSatifisfied or kSkinStatus.Unlocked && Skins.IsTaskComplete(skinId) && !SkinRecord.IsSkinReddotSeted(skinId);

    public static void LuaSetBagSkinReddot(int skinId) => SkinRecord.SkinReddoted(skinId);

    /// <summary>Whether there is news among the looks that came from items.</summary>
    public static bool LuaAnyBagSkinReddot() => Skins.skinsInBag.Keys.Any(static skin => Skins.GetSkinStatus(skin) == kSkinStatus.Unlocked && !SkinRecord.IsSkinReddotSeted(skin));
}
