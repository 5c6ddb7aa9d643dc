using System.Numerics;
using Engine;
using Engine.Content;
using tbl;

namespace Bench;

/// <summary>A player who comes to any scene of the story, reads its lines and answers.</summary>
static class StoryBot
{
    const int TaskScene = 2;
    const float Reading = 0.4f;   // seconds that a line is left standing

    /// <summary>Scenes that belong to no task.</summary>
    static readonly string[] Samples = ["samples/Stagecraft", "samples/Lights", "samples/Sweeping", "samples/Interludes"];

    public static FSequence? Scene => StoryReader.Scene;

    public static int Stars => PlayerController.Instance.Star;

    /// <summary>All scenes, each with its task or 0, and those that characters play by themselves.</summary>
    public static List<(string Path, int Task)> Scenes()
    {
        Begin(0);
        var tasks = TableTaskUtility.Instance.Data.Values;
        return
        [
            .. tasks.Select(static task => (PathOf(task.cinematic) ?? "tasks/Restoring", task.id)),
            .. tasks.Select(static task => PathOf(task.finish_cinematic)).OfType<string>().Select(static path => (path, 0)),
            .. Samples.Select(static path => (path, 0)),
            (StoryReader.Ending, 0),
            (StoryReader.Arrival, 0),
            .. TableEasterEggsUtility.Instance.Data.Values.SelectMany(static egg => new[] { egg.pre_plot, egg.last_plot })
                .Select(PathOf).OfType<string>().Select(static path => (path, 0)),   // small things have none
            .. AIGroupUtility.Instance.Data.Values.Where(static group => group.type == -3).Select(static group => (group.behaviour, 0)),
        ];
    }

    static string? PathOf(int scene) => TableCinematicInfoUtility.Instance.Get(scene)?.sequence_name;

    /// <summary>The group that plays a scene of a character's day; 0 for scenes of the story.</summary>
    public static int VisitOf(string path) => AIGroupUtility.Instance.Data.Values.FirstOrDefault(group => group.behaviour == path)?.id ?? 0;

    /// <summary>A new player comes to where a scene plays. What a garden hides is found before its last task.</summary>
    public static void ComeTo(string path, int task, string? content = null)
    {
        var egg = StoryReader.EggOf(path);
        Begin(egg is not null ? TaskService.Instance.taskInfos.gardens[int.Parse(egg.garden_id)].taskIds[^1] : task, content);
        if (path == StoryReader.Ending) StoryReader.ComeHome();
        else if (path == StoryReader.Arrival) StoryReader.VisitCoffeeHouse();
        else if (task == 0 && egg is null) StoryReader.Gather(path);
    }

    /// <summary>A new player stands in the garden of a task, has done all before it, and can pay for it. A garden's first scene begins by itself.</summary>
    /// <param name="content">Where the game finds its built content; its own without it.</param>
    public static void Begin(int task, string? content = null)
    {
        Renew(content);
        Directory.Delete(Folders.Persistent, recursive: true);
        Directory.CreateDirectory(Folders.Persistent);
        if (task != TaskService.INIT_TASK_ID) GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            if (Record.LastFinishedTask == 0) Record.LastFinishedTask = TaskService.INIT_TASK_ID;
        });
        Enter();
        if (task == 0 || task == TaskService.INIT_TASK_ID) return;

        var garden = GardenService.Instance.CurrentSelectedGardenId;
        Record.LastFinishedTask = StoryReader.FinishAllBefore(task);
        PlayerController.Instance.AddStar(5 - Stars, PlayerDataOpType.GM);
        if (TaskService.Instance.taskInfos.tasks[task].table.garden_id != garden)
        {
            Renew(content);
            Enter();
            return;
        }
        StoryReader.Rebuild();
    }

    static TaskServiceClientData Record => DataSyncController.Instance.GetLogicData<TaskServiceClientData>();

    /// <summary>The game starts anew.</summary>
    public static void Renew(string? content = null)
    {
        World.Renew();
        if (content is not null) Assets.Open(content);
        Assets.Steady = true;   // frames pass faster than files come
    }

    public static void Enter()
    {
        Road.BeginAtTitle();
        Person.Click("Play");
        Road.WaitFor("Garden");
        Person.Wait(0.5f);
    }

    public static void Play(string path, int task)
    {
        if (task > 0 && Scene is not null) return;
        if (task > 0) TaskExport.StartTask(task);
        else if (VisitOf(path) is > 0 and var visit) AgentExport.OnClickAI(visit);
        else GameCinematicExport.PlayMainCinematic(0, path, TaskScene, false);
        Person.WaitUntil("the scene plays or is given up", static () => Scene is not null || TaskService.Instance.currentTaskId == 0 || AgentService.Instance.EnableUpdate);
    }

    /// <summary>Reads and answers until something is so.</summary>
    /// <param name="act">Done in every frame.</param>
    public static void Read(Func<bool> isSo, Action? act = null)
    {
        var waited = 0f;
        Person.WaitUntil("the story goes on", () =>
        {
            if (isSo()) return true;
            act?.Invoke();
            waited = Scene is { IsPlaying: true } ? 0 : waited + Time.FixedStep;
            if (waited < Reading) return false;
            waited = 0;
            StoryReader.Answer();
            return false;
        }, 90);
    }

    /// <summary>Reads on until the garden is the player's again.</summary>
    public static void ReadToTheEnd() => Read(static () => Scene is null && Person.Sees("Levels") && !Person.Sees("Sheet/Take"));

    /// <summary>All who stand in one another. Whoever walks may squeeze past.</summary>
    public static List<string> Crowds()
    {
        Agent[] people = [.. AgentService.Instance.Agents.Where(static agent => agent.navMeshAgent is not { HasPath: true })];
        return
        [
            .. from one in people from other in people
               where string.CompareOrdinal(one.npcName, other.npcName) < 0 && Vector3.Distance(one.GetWorldPosition(), other.GetWorldPosition()) < 0.5f
               select $"{one.npcName} stands in {other.npcName} at {one.GetWorldPosition()}",
        ];
    }
}
