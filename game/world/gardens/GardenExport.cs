using Engine.Drawing;

/// <summary>Gardens for scripts.</summary>
public static partial class GardenExport
{
    const string Mended = "Mended_";   // begins the names of the player's notes on that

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

    /// <summary>Shows what stars have mended in this garden, for tasks that are done and for those to come.</summary>
    public static void ShowMended()
    {
        foreach (var place in Scenes.FindAll<MendedPlace>()) place.Show(WorldSurroundings.Current.IsTaskComplete(place.Task) || place.Star <= CountMended(place.Task));
        BakedShadows.RenewAll();
    }

    /// <summary>How many stars have mended something for a task before the player's eyes.</summary>
    public static int CountMended(int task) => int.Parse(PlayerNotesExport.Get(Mended + task, "0"));

    /// <summary>The camera comes close to what a star mends, for so many seconds, unless the player moves it.</summary>
    public static void LookAtMended(int task, int star, float seconds)
    {
        if (FindMended(task, star) is { } place) WorldInputManager.Instance?.worldController.Show(place.Seen, seconds);
    }

    /// <summary>A star mends something before the player's eyes, for good.</summary>
    public static void Mend(int task, int star)
    {
        FindMended(task, star)?.Mend();
        PlayerNotesExport.Set(Mended + task, star.ToString());
    }

    static MendedPlace? FindMended(int task, int star) => Scenes.FindAll<MendedPlace>().Find(place => place.Task == task && place.Star == star);

    /// <summary>The picture behind the garden's tasks; empty for none.</summary>
    public static string GetCurrGardenTaskBgPath() => Service.GetCurrentGardenConfig()?.task_bg_path ?? "";

    public static bool LuaIsInMyGarden() => GardenService.IsInMyGarden();
    public static bool IsGardenNight() => Service.Night.enable;
    public static bool IsInNight() => Service.Night.IsNightTime;

    public static void DumpGardenNightOn() { }
}
