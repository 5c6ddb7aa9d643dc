using System.Numerics;
using tbl;

// The people whom tasks bring into the garden and send away.
public sealed partial class TaskObjectService
{
    /// <summary>Brings the people of a task; done when all are there. One who can't come keeps nobody else away.</summary>
    public static async Task LuaCreateNewNpcTaskObjects(int taskId)
    {
        if (Find(taskId) is { } task) await Task.WhenAll(task.npcCreates.Select(LoadNpcObjectGarden));
    }

    static async Task LoadNpcObjectGarden(TaskInfoNpcCreate npc)
    {
        if (TableTaskPrefabUtility.Instance.Get(npc.prefabId) is not { } row)
        {
            VXDebug.LogError($"[LuaCreateNewNpcTaskObjects]can't find task prefab config: {npc.prefabId}");
            return;
        }
        try
        {
            if (npc.initPos is null && GardenResident.Of(npc.prefabId) is { } home)
            {
                await home.Arrive();
                return;
            }
            if (await NPCHolders.Instance.Load(row) is not { } person) return;
            if (person.Get<PositionHistory>()?.GetSavedPosition(out var saved) != true) saved = npc.initPos ?? person.Transform.Position;
            if (person.Get<Agent>() is { } agent) agent.SetWorldPosition(saved);
            else person.Transform.Position = saved;
            NPCHolders.Instance.OnNPCLoadedGarden(person, row, "", saved);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>Sends away whom the task sends away; one that was given up only those whom it had brought.</summary>
    public static void LuaDestroyNewNpcTaskObjects(int taskId, bool complete)
    {
        if (Find(taskId) is not { } task) return;
        foreach (var id in complete ? task.npcDestroys : task.npcCreates.ConvertAll(static npc => npc.prefabId))
        {
            if (TableTaskPrefabUtility.Instance.Get(id) is { } row) NPCHolders.Instance.Unload(NPCHolders.GetRealPrefabName(row), kNPCState.Garden);
            else VXDebug.LogError($"[DestroyNewNpcTaskObjects]can't find task prefab config: {taskId} {id}");
        }
    }

    /// <summary>Somebody comes into this garden with one of its tasks, and wasn't there before.</summary>
    public static bool IsBroughtHere(int character) =>
        Graph.gardens.GetValueOrDefault(GardenService.Instance.CurrentSelectedGardenId)?.taskIds.Exists(task => Graph.tasks[task].npcCreates.Exists(npc => npc.prefabId == character)) == true;

    /// <summary>Tells who of those who live in a garden will be there when the player arrives, also before it has been built.</summary>
    public static Func<int, bool> WillBeIn(int garden)
    {
        var (done, clocks) = (Tasks.FindDone(), Tasks.ClientData.Data.taskStates);
        var (brought, there) = (new HashSet<int>(), new HashSet<int>());
        foreach (var id in Graph.gardens.GetValueOrDefault(garden)?.taskIds ?? [])
        {
            var task = Graph.tasks[id];
            var people = task.npcCreates.ConvertAll(static npc => npc.prefabId);
            brought.UnionWith(people);
            if (done.Contains(id) || clocks.GetTaskState(id) is { time: > 0 } || task == Graph.gardens[garden].firstTask) there.UnionWith(people);
            if (done.Contains(id)) there.ExceptWith(task.npcDestroys);
        }
        return character => there.Contains(character) || !brought.Contains(character);
    }

    /// <summary>Brings everybody whom the tasks so far have brought and not sent away.</summary>
    public static Task ReloadTaskNpcsPrefabs()
    {
        var there = new Dictionary<int, TaskInfoNpcCreate>();
        foreach (var task in Counting())
        {
            foreach (var npc in task.npcCreates)
                if (!there.TryAdd(npc.prefabId, npc)) CommonPopupText.DebugAlert($"[TaskObjectService][Reload]重复加载任务npc: {task.taskId} {npc.prefabId}");
            foreach (var id in task.IsComplete ? task.npcDestroys : []) there.Remove(id);   // who lives in the scene goes below
        }
        return Task.WhenAll(there.Values.Select(LoadNpcObjectGarden));
    }

    /// <summary>Somebody has other clothes and is made anew, where he stands and in what he does: also in a scene of the story.</summary>
    /// <param name="prefabId">A row of <see cref="TableTaskPrefab"/>.</param>
    public static async Task RealodTaskObj(int prefabId)
    {
        if (TableTaskPrefabUtility.Instance.Get(prefabId) is not { } row || NPCHolders.GetRealPrefabName(row) is var name && NPCHolders.Instance.GetTarget(name) is not { } old) return;
        var (place, turn) = (old.Transform.Position, old.Transform.Rotation);
        old.DestroyNow();
        await NPCHolders.Instance.Reload();
        if (NPCHolders.Instance.GetTarget(name) is not { } dressed) return;
        if (dressed.Get<Agent>() is { } agent) agent.SetWorldPosition(place);
        else dressed.Transform.Position = place;
        dressed.Transform.Rotation = turn;
        if (!Tasks.IsStoryPlaying) return;
        AgentService.Instance.TakePossessionAllAgents();
        GameCinematicExport.ReAwake();
    }

    /// <summary>The same for whom the player walks with, who may have become somebody else.</summary>
    /// <param name="yRotate">Where he looks then, in degrees; only with <paramref name="setRoot"/>.</param>
    public static async Task ReloadMainNpcSvn(bool setRoot, float yRotate)
    {
        await RealodTaskObj(MakeUpService.GetMainNPCId());
        if (setRoot && AgentService.Instance.MainAgent is { } walker) walker.Transform.Euler = new Vector3(0, yRotate, 0);
    }

    /// <summary>With whom the player walks since the last task that says so; empty for none.</summary>
    public static string MainNpc => Counting().LastOrDefault(static task => task.table.main_npc != "")?.table.main_npc ?? "";

    /// <summary>The tasks whose people are in the garden: those done, those on which somebody works, and the first, which begins with them.</summary>
    static IEnumerable<TaskInfoBasis> Counting()
    {
        var id = GardenService.Instance.CurrentSelectedGardenId;
        if (!Tasks.IsGardenUnlocked(id) || Graph.gardens.GetValueOrDefault(id) is not { } garden) return [];
        return garden.taskIds.Select(static task => Graph.tasks[task]).Where(task => task.IsComplete || task.IsUnderWay || task == garden.firstTask);
    }
}
