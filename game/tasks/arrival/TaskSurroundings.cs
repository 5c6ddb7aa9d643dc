/*
 * Answers what gardens and their people ask about the story by reading the task, object, cinematic
 * and garden services afresh at each call, so it holds no state of its own. Questions about placed
 * objects give null or false while there is no TaskObjectService. Clicks, easter eggs and the end
 * of a preselection are only passed on.
 */
using System.Numerics;
using tbl;

/// <summary>What gardens, and those who live in them, know of the tasks.</summary>
public sealed class TaskSurroundings : NpcSurroundings
{
    static TaskService Tasks => TaskService.Instance;

    public override bool IsTaskComplete(int task) => TaskService.GetTaskStatus(task) == (int)kTaskStatus.Complete;

    public override bool IsTaskRunning(int task) => TaskService.GetTaskStatus(task) == (int)kTaskStatus.Running;

    public override bool IsCurrentTask(int task) => Tasks.IsCurrentTask(task);

    public override bool ComesWithTask(int character) => TaskObjectService.Instance is not null && TaskObjectService.IsBroughtHere(character);

    /// <summary>
    /// -1 stands for an unknown task as well as for a row whose cinematic is 0 or less.
    /// </summary>
    public override int GetCurTaskCinematicId(int task) => Tasks.taskInfos.tasks.GetValueOrDefault(task) is { table.cinematic: > 0 and var scene } ? scene : -1;

    public override int MainCinematicTableId => Tasks.IsStoryPlaying ? GameCinematicService.Instance.MainCinematicTableId : 0;

    public override int CurrentTask => Tasks.currentTaskId;

    public override Vector3? Restored
    {
        get
        {
            // The current task goes first, then the last of the timed ones, then the last
            // finished: with current 0 and running [4, 7] it is 7.
            var task = Tasks.currentTaskId > 0 ? Tasks.currentTaskId : Tasks.runningTimeTasks is [.., var running] ? running : Tasks.ClientData.LastFinishedTask;
            return task > 0 ? TaskObjectService.Instance?.TopOf(task) : null;
        }
    }

    public override SceneObject? Find(string path) => TaskObjectService.Instance is null ? null : Scenes.FindObject(path);

    public override void Click(SceneObject thing)
    {
        thing.Get<ILogicObject>()?.OnClick();
        // An object that has both parts gets both calls; the floor is told the object's own
        // position.
        thing.Get<IFloor>()?.OnClick(thing.Transform.Position);
    }

    public override void AddEasterEggs(int id, int type) => EasterEggsService.Instance.AddEasterEggs(id, type);

    public override void EggLevelFinish(int level) => EasterEggsService.Instance.EggLevelFinish(level);

    public override Vector3? SiteOf(int task) => task == 0 ? null : TaskObjectService.Instance?.SiteOf(task);

    public override void OnPreSelectEnd() => TaskObjectService.Instance?.OnPreSelectEnd();

    /// <summary>The last task says how its garden is looked at; in a garden left behind, the one that the city map names. A garden beside the story has the row of its own number.</summary>
    public override (int Row, bool IsHome) View
    {
        get
        {
            if (Scenes.Find(LevelManager.HomeScene) is not null) return (MakeUpService.PlayersHome, true);
            var garden = GardenService.Instance.CurrentSelectedGardenId;
            if (Tasks.IsBesideStory(garden)) return (garden, false);
            // 0 leads to the last finished task, as in the newest garden.
            var named = garden != GardenService.Instance.MaxUnlockedGardenId ? TaskService.FindOpeningTask(garden) : 0;
            var task = TableTaskUtility.Instance.Get(named != 0 ? named : Tasks.ClientData.LastFinishedTask);
            // Without a row, or with a GardenCamera of 0 or less, the base class's row is used.
            return (task is { GardenCamera: > 0 and var row } ? row : base.View.Row, false);
        }
    }
}
