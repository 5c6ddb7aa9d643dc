using Engine.Content;
using QmCore.Data;
using tbl;

/// <summary>Gets the garden ready while the player looks at the title, so that "Play" leads straight into it.</summary>
static class GardenAhead
{
    const int Rest = 20;   // frames for the title to come without a hitch

    static bool IsAtTitle => LevelManager.Instance is { InSwitching: false } places && places.currentProcedureName() == LevelManager.LoginScene;

    /// <summary>The scene, its camera and panel, and the people who live there. What was got ready before costs nothing.</summary>
    public static async Task Prepare()
    {
        if (Device.GraphicsName == "") return;   // nobody looks
        var garden = TableGardenUtility.Instance.Get(GardenService.Instance.MaxUnlockedGardenId)?.staticGardenRes ?? "";
        await Frames.Next;
        Assets.ReadAhead<SceneFile>("Hall", garden);   // some players press "Play" at once
        Assets.ReadAhead<SceneObject>("panels/Loading", "panels/Hall");
        for (var frame = 0; frame < Rest; frame++) await Frames.Next;
        await Assets.Prepare<SceneFile>("Hall", garden);
        await Assets.Prepare<SceneObject>("panels/Hall");
        await MapTableUtility.Instance.Prepare();   // the panel tells of the next level
        if (Assets.Load<SceneFile>(garden)?.Make() is not { } things) return;
        int[] people = [.. things.SelectMany(static thing => thing.GetAllBelow<GardenResident>()).Select(static resident => resident.Character)];
        await MakeUpService.Instance.DressAhead(people, static () => IsAtTitle);
        await Rehearsal.Of(things, people, static () => IsAtTitle);
    }
}
