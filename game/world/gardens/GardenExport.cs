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

    /// <summary>Shows what stars have mended in this garden: all for tasks that are done, and the first places for the next one.</summary>
    /// <param name="wish">The next task; 0 for none.</param>
    /// <param name="stars">How many of its stars have mended something.</param>
    public static void ShowMended(int wish, int stars)
    {
        foreach (var place in Scenes.FindAll<MendedPlace>()) place.Show(place.Task == wish ? place.Star <= stars : WorldSurroundings.Current.IsTaskComplete(place.Task));
        BakedShadows.RenewAll();
    }

    /// <summary>The camera comes close to what a star mends, for so many seconds, unless the player moves it. Tells whether there is anything.</summary>
    public static bool LookAtMended(int wish, int star, float seconds)
    {
        if (FindMended(wish, star) is not { } place) return false;
        WorldInputManager.Instance?.worldController.Show(place.Seen, seconds);
        return true;
    }

    /// <summary>A star mends something before the player's eyes.</summary>
    public static void Mend(int wish, int star) => FindMended(wish, star)?.Mend();

    static MendedPlace? FindMended(int wish, int star) => Scenes.FindAll<MendedPlace>().Find(place => place.Task == wish && place.Star == star);

    /// <summary>The picture behind the garden's tasks; empty for none.</summary>
    public static string GetCurrGardenTaskBgPath() => Service.GetCurrentGardenConfig()?.task_bg_path ?? "";

    public static bool LuaIsInMyGarden() => GardenService.IsInMyGarden();
    public static bool IsGardenNight() => Service.Night.enable;
    public static bool IsInNight() => Service.Night.IsNightTime;

    public static void DumpGardenNightOn() { }
}
