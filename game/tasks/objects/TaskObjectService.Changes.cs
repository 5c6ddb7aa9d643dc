using System.Numerics;
using Engine.Drawing;

// Objects that come and go while the player is in the garden: a task begins, is done or is given up.
public sealed partial class TaskObjectService
{
    const float PetalsWidth = 2.5f;
    static readonly Vector3 PersonSize = new(1.6f, 2.4f, 1.6f);

    /// <summary>What the task will remove comes with the next visit of the garden.</summary>
    public void LuaCreateOldTaskObjects(int taskId)
    {
        foreach (var prefab in Known(Find(taskId)?.table.old_obj_list)) loader.Load(Graph.tasks[taskId], prefab, kPrefabObject.Old, immediate: false);
    }

    /// <summary>Brings what the task adds. Of three to choose from all come until one is chosen.</summary>
    public void LuaCreateNewTaskObjects(int taskId, bool immediate)
    {
        if (Find(taskId) is not { } task) return;
        int[] choices = TaskService.ChoicesOf(taskId);
        if (task.IsComplete && choices is [var first, ..]) choices = [Tasks.getTaskItemConfigSelect(taskId) is > 0 and var chosen ? chosen : first];
        foreach (var prefab in Known(choices.Concat(task.NewObjects)))
        {
            loader.Load(task, prefab, kPrefabObject.New, immediate);
            if (immediate && prefab.isSkinPrefab) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, prefab.prefabId);
        }
        if (immediate) OnChanged();
    }

    public void LuaDestroyOldTaskObjects(int taskId) => Destroy(Find(taskId)?.table.old_obj_list);

    /// <summary>What was to be chosen from stays.</summary>
    public void LuaDestroyNewTaskObjects(int taskId) => Destroy(Find(taskId)?.NewObjects);

    /// <summary>Brings what comes and goes with several tasks, unless an earlier one has brought it.</summary>
    public void LuaTryCreateTempPrefabs(int taskId)
    {
        if (Find(taskId) is not { } task) return;
        foreach (var temp in task.temps)
        {
            if (temp.IsFirstTaskStart() && temp.prefabObject.Alive()) continue;
            temp.currId = taskId;
            foreach (var prefab in Known([temp.prefabId])) loader.Load(task, prefab, kPrefabObject.Temp, immediate: true);
        }
    }

    /// <summary>Takes away what no task needs any more.</summary>
    public void LuaTryDestroyTempPrefabs(int taskId) =>
        Destroy(Find(taskId)?.temps.FindAll(static temp => temp.IsLastTaskComplete()).ConvertAll(static temp => temp.prefabId));

    /// <summary>Brings a single object as if the task had added it, unless it is there.</summary>
    public void Bring(int taskId, int prefabId)
    {
        if (Find(taskId) is not { } task) return;
        if (Tasks.taskPrefabs.prefabs.GetValueOrDefault(prefabId) is not { } prefab) CommonPopupText.DebugAlert($"{nameof(TaskObjectService)} can't find prefab config {prefabId}");
        else if (GetPrefab(prefab.table) is null) loader.Load(task, prefab, kPrefabObject.New, immediate: true);
    }

    /// <summary>Animates what a task takes away or brings.</summary>
    public static void PlayAnimation(int taskId, bool isOld, string animation)
    {
        if (Find(taskId) is not { } task) return;
        foreach (var id in isOld ? task.table.old_obj_list : task.NewObjects)
            Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.AnimationWithName, id, new EventArgsPrefabPlayAnimationWithName(animation));
    }

    /// <summary>Lets the player see what a task has brought: it leaps among petals, and the camera comes close for so many seconds.</summary>
    public void Admire(int taskId, float seconds)
    {
        if (BoxOf(taskId) is not { } box || WorldInputManager.Instance?.worldController is not { } view) return;
        ChangedBy(taskId).ForEach(LeapAmongPetals);
        var main = AgentService.Instance.MainAgent;
        if (TopOf(taskId) is not { } top || !StandingRoom.GiveWay(top)) main?.Rejoice(2);
        if (view.Show(WithPeople(box, main, around: 4.5f), seconds) || view.Show(WithPeople(box, main, around: 0), seconds)) return;
        view.Show(box, seconds);
    }

    static void LeapAmongPetals(Transform thing)
    {
        if (thing.Find("Burst") is { } petals && BoxOf([thing]) is { } box)
        {
            petals.Position = box.Center with { Z = box.Min.Z };   // before it
            petals.LocalScale = new Vector3(Math.Clamp(box.Size.X / PetalsWidth, 1, 2));
        }
        thing.Get<PrefabObject>()?.PlayAnimation("Leap");
    }

    /// <summary>The box with one character in it, and with all people who stand so near.</summary>
    static Bounds WithPeople(in Bounds box, Agent? always, float around)
    {
        var (all, middle) = (box, box.Center with { Y = 0 });
        foreach (var agent in AgentService.Instance.Agents)
        {
            var isNear = agent.Alive() && agent.npcType == "Person" && Vector3.Distance(agent.GetWorldPosition(), middle) < around;
            if (agent == always || isNear) all = all.Join(Bounds.Around(agent.GetWorldPosition() + PersonSize.Y / 2 * Vector3.UnitY, PersonSize));
        }
        return all;
    }

    /// <summary>The camera has in its middle what a task changes, with the garden behind it, until the main character walks on.</summary>
    public void LookTowards(int taskId)
    {
        const float behind = 1.5f;
        if (SiteOf(taskId) is { } middle) WorldInputManager.Instance?.worldController.LookTowards(middle + behind * Vector3.UnitZ);
    }

    /// <summary>Where a task changes something, or will; none when it changes nothing here.</summary>
    public Vector3? SiteOf(int taskId) => PlaceOf(taskId) ?? (getTaskOldPrefabByTaskId(taskId) is [var old, ..] ? old.Position : null);

    /// <summary>All that is seen of what a task changes; none when it changes nothing here.</summary>
    Bounds? BoxOf(int taskId) => BoxOf(ChangedBy(taskId));

    static Bounds? BoxOf(List<Transform> things)
    {
        var boxes = things.SelectMany(static thing => thing.Object.GetAllBelow<MeshRenderer>()).Where(IsUpright).Select(static part => part.LocalBounds.Under(part.Transform.WorldMatrix)).ToList();
        return boxes is [var first, ..] ? boxes.Aggregate(first, static (all, box) => all.Join(box)) : null;
    }

    /// <summary>The middle of what a task changes; none when it changes nothing here.</summary>
    public Vector3? PlaceOf(int taskId) =>
        ChangedBy(taskId) is { Count: > 0 } places ? places.Aggregate(Vector3.Zero, static (sum, place) => sum + place.Position) / places.Count : null;

    /// <summary>The same place, as high as what stands there.</summary>
    public Vector3? TopOf(int taskId) => PlaceOf(taskId) is not { } place ? null : place with
    {
        Y = BoxOf(taskId)?.Max.Y ?? 0,
    };

    List<Transform> ChangedBy(int taskId) =>
        Find(taskId) is { } task ? Placed(task.always is { } always ? task.NewObjects.Append(always.prefabId) : task.NewObjects) : [];

    static void Destroy(IEnumerable<int>? prefabIds)
    {
        foreach (var id in prefabIds ?? []) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.Destroy, id);
        OnChanged();
    }

    static IEnumerable<TaskInfoPrefab> Known(IEnumerable<int>? prefabIds) =>
        (prefabIds ?? []).Select(static id => Tasks.taskPrefabs.prefabs.GetValueOrDefault(id)).OfType<TaskInfoPrefab>().ToList();

    static TaskInfoBasis? Find(int taskId, [System.Runtime.CompilerServices.CallerMemberName] string caller = "")
    {
        if (Graph.tasks.GetValueOrDefault(taskId) is { } task) return task;
        VXDebug.LogError($"[{caller}]can't find task config: {taskId}");
        return null;
    }
}
