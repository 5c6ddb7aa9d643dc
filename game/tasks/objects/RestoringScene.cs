using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

/// <summary>The scene of a task that names none of its own: the view goes there, what was old leaves, and what is new grows.</summary>
/// <remarks>Scripts hear of it as of any other scene. Who leaves the garden meanwhile finds the task done.</remarks>
public sealed class RestoringScene : Component
{
    const float Way = 0.8f, Leaving = 0.45f, Growing = 1.5f;   // seconds
    const int NoSequence = -1;

    int taskId, purpose;

    /// <param name="purpose">2 for a task, 3 for the first task of a garden.</param>
    public void Play(int taskId, int purpose)
    {
        if (this.taskId != 0 || TaskService.Instance.taskInfos.tasks.GetValueOrDefault(taskId) is not { } task) return;
        (this.taskId, this.purpose) = (taskId, purpose);
        Tell(GameEventDefine.OnMainCinematicStart);
        LuaGamePlayExport.DisableCameraInGarden();
        if (IsRunning) StartRoutine(Run(task));
        else Skip();   // the player has left already
    }

    IEnumerator Run(TaskInfoBasis task)
    {
        if (PlaceOf(task) is { } place && Camera.Main is { } camera)
        {
            Tween.Move(camera.Transform, camera.Transform.Position + place - Seen(camera), Way).With(Ease.InOutCubic);
            yield return Wait.Seconds(Way);
        }
        Show(task.table.old_obj_list, PrefabAnimation.PARAMETER_HIDE);
        yield return Wait.Seconds(Leaving);
        Show(task.NewObjects, "Idle00_to_Idle01");
        yield return Wait.Seconds(Growing);

        End();
        yield return null;   // whoever hears of the end may still look at the objects
        if (task.IsComplete) TaskObjectExport.LuaDestroyOldTaskObjects(task.taskId);
        TaskObjectExport.RefreshTaskStatus(task.taskId);
        TaskObjectExport.OnTaskCancelOrComplete(task.taskId, true);
        TaskExport.OnTaskCinematicFinished(task.taskId);
        LuaGamePlayExport.ResetCameraInGarden();
    }

    protected override void OnDisable()
    {
        if (taskId != 0) Skip();
    }

    void Skip()
    {
        End();
        Get<TaskObjectService>()?.IsBuilt = false;   // the objects are those of the middle
    }

    void End()
    {
        Tell(GameEventDefine.OnMainCinematicFinish);
        taskId = 0;
        TaskService.Instance.OnCinematicEnd();
    }

    void Tell(string what)
    {
        LuaService.Instance.FireEvent(what, NoSequence, 0, purpose);
        GameEventManager.Instance.RaiseEvent(what);
    }

    static void Show(IEnumerable<int> prefabs, string animation)
    {
        foreach (var id in prefabs) TaskService.Instance.EventManager.RaiseEventOfPrefab(TaskEvents.AnimationWithName, id, new EventArgsPrefabPlayAnimationWithName(animation));
    }

    /// <summary>The middle of what the task changes.</summary>
    static Vector3? PlaceOf(TaskInfoBasis task)
    {
        var changed = task.always is { } always ? task.NewObjects.Append(always.prefabId) : task.NewObjects;
        var places = changed.Select(static id => TaskObjectService.Instance?.GetPrefab(TaskService.Instance.taskPrefabs.prefabs[id].table)?.Position).OfType<Vector3>().ToList();
        return places.Count == 0 ? null : places.Aggregate(Vector3.Add) / places.Count;
    }

    /// <summary>The ground in the middle of the picture.</summary>
    static Vector3 Seen(Camera camera)
    {
        var (from, way) = (camera.Transform.Position, camera.Transform.Forward);
        return from - way * (from.Y / way.Y);
    }
}
