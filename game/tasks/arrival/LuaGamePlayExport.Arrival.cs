// The way into gardens for scripts.
public static partial class LuaGamePlayExport
{
    /// <summary>The player is free to act. In a garden happens what he came for.</summary>
    public static void NofityLoadingUIFinished(string lastScene, string currScene)
    {
        if (currScene == LevelManager.GardenScene) GardenArrival.ProcessEnterhall();
    }

    /// <summary>What lies in the garden may be heard from now on.</summary>
    public static void NotifyGardenAudioLoaded() => GameEventManager.Instance.RaiseEvent(GameEventDefine.AUDIO_GARDEN_LOADED);

    /// <summary>The player chooses a garden on the city map.</summary>
    /// <param name="gardenId">Its number; -1 takes the choice back.</param>
    public static void SetMapPointGarden(string gardenId) => GardenService.Instance.MapPointGarden = int.Parse(gardenId);

    /// <summary>"OnSwitchGarden" follows, unless the player is there already.</summary>
    public static void EnterMapPointGarden()
    {
        var chosen = GardenService.Instance.MapPointGarden;
        if (chosen <= 0 || chosen == GardenService.Instance.CurrentSelectedGardenId) return;
        ReportExport.Report("Map_Change_Scene", chosen.ToString());
        LuaService.Instance.FireEvent("OnSwitchGarden");
    }
}
