using Engine;
using Engine.Drawing;
using tbl;
using VX.Game.LevelGuide;

/// <summary>Plays a scene of the story where players see it: in the garden, with everything around it.</summary>
static class StoryPreview
{
    const int TaskScene = 2;
    const float Reading = 1;      // seconds that a line is left standing
    const float Rest = 7;         // in which people go about their day, as they do before players begin with a task

    /// <summary>Drawing takes most of the time, and few frames are looked at.</summary>
    public static float Frame { get; set; } = 1 / 12f;

    /// <summary>Who the player is in place of Tansy: a row of ClothingDefault; 0 for her.</summary>
    public static int Role { get; set; }

    static float waited;

    static FSequence? Scene => StoryReader.Scene;

    /// <summary>Goes to a garden in which the whole story has happened.</summary>
    /// <param name="scene">Such as "gardens/Lake".</param>
    public static void Visit(string scene)
    {
        EnterGame();
        Visit(TableGardenUtility.Instance.Data.Values.First(row => scene.EndsWith("/" + row.staticGardenRes, StringComparison.OrdinalIgnoreCase)).id);
    }

    static void Visit(int garden)
    {
        StoryReader.ComeHome();
        StoryReader.Go(garden);
    }

    public static void Begin(string path)
    {
        EnterGame();
        if (TaskOf(path) is { } task)
        {
            Begin(task);
            return;
        }
        if (path == StoryReader.Ending) StoryReader.ComeHome();
        else if (path == StoryReader.Arrival) StoryReader.VisitCoffeeHouse();
        else if (StoryReader.EggOf(path) is { } egg) Visit(int.Parse(egg.garden_id));
        else StoryReader.Gather(path);
        if (GameCinematicExport.PlayMainCinematic(0, path, TaskScene, false) < 0) throw new InvalidOperationException($"\"{path}\" can't be played; the log says why.");
    }

    static void EnterGame()
    {
        _ = Scenes.Load("Boot");
        Person.WaitUntil("the title is there", static () =>
        {
            Thread.Sleep(5);   // the boot has work on other threads, and without pictures frames take no time
            return Person.Sees("Play") && !Person.Sees("Cover");
        });
        Person.Click("Play");
        Person.WaitUntil("the garden is there", static () => LevelManager.Instance.currentProcedureName() == LevelManager.GardenScene && !Person.Sees("Cover"));
        foreach (var guide in TableOutsideLevelGuideUtility.Instance.Data.Keys)
            OuesideLevelGuideExport.AddLevelGuide(guide, LevelGuideClientData.Outside, complete: true);   // it would lie over the picture
        Person.Wait(1);   // its people arrive
        GameCinematicExport.SkipMainToFrameEnd();   // a new player's first scene
        Person.WaitUntil("nothing else plays", static () => Scene is null);
        if (Role > 0)
        {
            PlayerController.Instance.PlayerDataService.RealRoleId = Role;
            Vxf.MakeUpService.Instance.ResetMakeupData();
            var dressed = TaskObjectService.ReloadMainNpcSvn(false, 0);
            Person.WaitUntil("the player has become somebody else", () => dressed.IsCompleted);
        }
        Person.Wait(0.5f);
    }

    static TableTask? TaskOf(string path) => TableTaskUtility.Instance.Data.Values.FirstOrDefault(task => TableCinematicInfoUtility.Instance.Get(task.cinematic)?.sequence_name == path);

    /// <summary>A task's own scene begins with the task, in a garden where all before it are done.</summary>
    static void Begin(TableTask task)
    {
        StoryReader.FinishAllBefore(task.id);
        StoryReader.Go(task.garden_id);
        StoryReader.Rebuild();
        Wait(Rest);
        PlayerController.Instance.AddStar(task.consume_star, PlayerDataOpType.GM);
        Person.ClickAway("Thanks");   // a present stays until the player has seen it
        TaskExport.StartTask(task.id);
        Person.WaitUntil("the task's scene plays", static () => Scene is not null);
    }

    /// <summary>Lets the scene play on for a while, with a player who reads and answers.</summary>
    public static void Wait(float seconds)
    {
        for (; seconds > 0; seconds -= Frame)
        {
            World.Current.Step(MathF.Min(seconds, Frame));
            waited = Scene is { IsPaused: true } ? waited + Frame : 0;
            if (waited < Reading) continue;
            waited = 0;
            StoryReader.Answer();
        }
    }

    /// <summary>Pictures of moments of the scene, side by side.</summary>
    public static Pixels Take(float[] moments, int width, int height)
    {
        var pictures = new Pixels(width * moments.Length, height);
        for (var i = 0; i < moments.Length; i++)
        {
            while (Scene is { } scene && scene.CurrentTime < moments[i]) Wait(MathF.Max(MathF.Min(Frame, moments[i] - scene.CurrentTime), 0.01f));
            pictures.Put(Screen.Read(), i * width, 0);
        }
        return pictures;
    }
}
