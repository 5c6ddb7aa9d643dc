using Engine.Content;
using tbl;

/// <summary>Gets the garden ready while the player looks at the title, so that "Play" leads straight into it.</summary>
static class GardenAhead
{
    const int Rest = 40;   // frames for the title to come without a hitch

    /// <summary>The scene, its camera and panel, and the people who live there. What was got ready before costs nothing.</summary>
    public static async Task Prepare()
    {
        if (Device.GraphicsName == "") return;   // nobody looks
        for (var frame = 0; frame < Rest; frame++) await Frames.Next;
        await Assets.Prepare<SceneFile>("Hall");
        if (TableGardenUtility.Instance.Get(GardenService.Instance.MaxUnlockedGardenId) is { } garden) await Assets.Prepare<SceneFile>(garden.staticGardenRes);
        await Assets.Prepare<SceneObject>("panels/Hall");
        foreach (var person in TableTaskPrefabUtility.Instance.Data.Values)
            if (person.canSuit == 1 && LevelManager.Instance.currentProcedureName() == LevelManager.LoginScene) await MakeUpService.Instance.Prepare(person.id);
    }
}
