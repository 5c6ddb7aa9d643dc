using Engine.Content;
using Engine.Drawing;
using QmCore.Data;
using tbl;

/// <summary>Gets the garden ready while the player looks at the title, so that "Play" leads straight into it.</summary>
static class GardenAhead
{
    const string Last = "GardenAhead";   // the garden that the last player had reached
    const string EyeOfGardens = "world/CS_New", StoryPanel = "panels/Story", FilmOfStory = "panels/OpeningStory";
    const int Rest = 20;                 // frames for the title to come without a hitch

    static bool IsAtTitle => LevelManager.Instance is { InSwitching: false } places && places.currentProcedureName() == LevelManager.LoginScene;

    static int Expected => Preferences.GetInt(Last, GardenService.FIRST_GRADEN_ID);

    /// <summary>Notes how far the player is: the next start has to know it before he is logged in, and without a server he never is.</summary>
    public static void Expect(int garden) => Preferences.SetInt(Last, garden);

    /// <summary>The scene, its camera and panel, and the people who are there. What was got ready before costs nothing.</summary>
    public static async Task Prepare()
    {
        if (Device.GraphicsName == "") return;   // nobody looks
        await Frames.Next;
        await Frames.Next;   // the title is seen first
        Assets.ReadAhead<SceneFile>("Hall", SceneOf(Expected));   // some players press "Play" at once
        Assets.ReadAhead<SceneObject>("panels/Loading", "panels/Hall", "people/Person");
        Assets.ReadAhead<Sprite>("people/hair_brown");   // on the page with all that people wear
        for (var frame = 0; frame < Rest; frame++) await Frames.Next;

        var number = LoginModule.Instance.IsPlaying ? GardenService.Instance.MaxUnlockedGardenId : Expected;
        var garden = SceneOf(number);
        await Assets.Prepare<SceneFile>("Hall", garden);
        await Assets.Prepare<SceneObject>("panels/Hall", EyeOfGardens);
        await ReadTables();
        await PrepareStory(number);
        if (!Time.IsHurried) await PrepareScripts();
        if ((await Assets.LoadAsync<SceneFile>(garden))?.Make() is not { } things || Assets.Load<SceneObject>(EyeOfGardens) is not { } camera) return;
        var people = FindPeople(things, number);
        await Frames.Next;
        await MakeUpService.Instance.DressAhead(people, static () => IsAtTitle);
        await Rehearsal.Of(things, camera, people, static () => IsAtTitle && !Time.IsHurried);   // it would only take longer for who has pressed "Play"
    }

    /// <summary>What its first frames ask for, a table a frame. The panel tells of the next level.</summary>
    static async Task ReadTables()
    {
        foreach (var read in new Func<Task>[]
        {
            MapTableUtility.Instance.Prepare, AudioEventBaseUtility.Instance.Prepare, CollectItemBaseUtility.Instance.Prepare,
            TableNewGardenCameraConfigUtility.Instance.Prepare, TableRegionUtility.Instance.Prepare, TableCityMapUtility.Instance.Prepare,
            AIBehaviourUtility.Instance.Prepare, AIUnitUtility.Instance.Prepare, AIAnimationUtility.Instance.Prepare, ScheduledAIUtility.Instance.Prepare, RandomNPCUtility.Instance.Prepare,
            CharacterAnimationEffectMapUtility.Instance.Prepare, TableSystemUnlockUtility.Instance.Prepare, TableOutsideLevelGuideUtility.Instance.Prepare, TableActivityUtility.Instance.Prepare,
            TableTaskSkinUtility.Instance.Prepare, TableCinematicInfoUtility.Instance.Prepare, DialogueGroupUtility.Instance.Prepare, DialogueEventBaseUtility.Instance.Prepare,
            TableGardenAudioUtility.Instance.Prepare, TableEasterEggsUtility.Instance.Prepare, AIGroupUtility.Instance.Prepare,
            TableHomeUtility.Instance.Prepare,
            ClothingDefaultUtility.Instance.Prepare, ClothingConfigUtility.Instance.Prepare, ClothingTextureUtility.Instance.Prepare, ClothingTypeUtility.Instance.Prepare,
        })
        {
            await read();
            await Frames.Next;
        }
    }

    /// <summary>What scripts will call and replace. On arrival they do a lot for the first time.</summary>
    static async Task PrepareScripts()
    {
        var scripts = await Assets.LoadLabel<DataFile>("luaScript");
        await Task.Run(() => Array.ForEach(scripts, static script => LuaExports.BindAhead(script.Text)));
        await LuaReplaceable.Prepare();
    }

    /// <summary>The scene that plays on arrival where nobody has done anything yet, and what its task brings.</summary>
    static async Task PrepareStory(int garden)
    {
        if (TaskService.Instance.taskInfos.gardens.GetValueOrDefault(garden) is not { } story || TaskService.Instance.FindDone().Contains(story.FirstTaskId)) return;
        if (TableTaskUtility.Instance.Get(story.FirstTaskId) is not { } task || TableCinematicInfoUtility.Instance.Get(task.cinematic) is not { } scene) return;
        await Assets.Prepare<SceneObject>(scene.sequence_name, StoryPanel, FilmOfStory);
        if (TableTaskPrefabUtility.Instance.Get(task.new_obj_1) is { } thing) await Assets.Prepare<SceneObject>(thing.prefab);
    }

    /// <summary>Those who live in the garden and are there now, as far as the player is.</summary>
    static int[] FindPeople(SceneObject[] things, int garden)
    {
        var done = TaskService.Instance.FindDone();
        var residents = things.SelectMany(static thing => thing.GetAllBelow<GardenResident>())
            .Where(resident => resident.Object.GetAbove<SinceTask>() is not { Task: var task } || done.Contains(task));
        return [.. residents.Select(static resident => resident.Character).Where(TaskObjectService.WillBeIn(garden))];
    }

    static string SceneOf(int garden) => TableGardenUtility.Instance.Get(garden)?.staticGardenRes ?? "";
}
