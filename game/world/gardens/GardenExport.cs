using Engine.Drawing;

/// <summary>Gardens for scripts.</summary>
public static partial class GardenExport
{
    static GardenService Service => GardenService.Instance;

    /// <summary>The garden in which the player arrives next.</summary>
    public static void SelectGarden(int gardenId) => Service.SelectGarden(gardenId);

    /// <inheritdoc cref="GardenService.SelectArea"/>
    public static void SelectArea(float x, float y, float z) => GardenService.SelectArea(x, y, z);

    /// <summary>Marks a thing of the garden, or takes the mark away.</summary>
    /// <param name="item">What "OnClickObjectAI" has brought; nil for none.</param>
    public static void SetCurrentSelectItem(object? item) => Service.currentSelectItem = item as IMarkable;

    public static string LuaGetCurrGardenOwerId() => Service.currentOwnerId.ToString();
    public static int LuaGetCurrGardenId() => Service.CurrentSelectedGardenId;

    /// <summary>Puts a thing of the garden there, or takes it away.</summary>
    /// <param name="path">Its name, or the way down to it.</param>
    public static void ShowThing(string path, bool isThere)
    {
        if (Scenes.FindObject(path, inactiveToo: true) is not { } thing || thing.ActiveSelf == isThere) return;
        thing.ActiveSelf = isThere;
        BakedShadows.RenewAll();
    }

    /// <summary>The picture behind the garden's tasks; empty for none.</summary>
    public static string GetCurrGardenTaskBgPath() => Service.GetCurrentGardenConfig()?.task_bg_path ?? "";

    public static bool LuaIsInMyGarden() => GardenService.IsInMyGarden();
    public static bool IsGardenNight() => Service.Night.enable;
    public static bool IsInNight() => Service.Night.IsNightTime;

    public static void DumpGardenNightOn() { }
}
