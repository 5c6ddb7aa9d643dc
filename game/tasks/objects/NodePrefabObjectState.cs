/// <summary>An object that later tasks change: it rests as the last of them that is done says.</summary>
public sealed class NodePrefabObjectState : Component
{
    public sealed class PrefabObjectState : IAuthoredValue
    {
        [Authored] public int taskId;
        [Authored] public string parameter = "";
    }

    /// <summary>In the order of the tasks.</summary>
    [Authored] public List<PrefabObjectState> states = [];

    public string Current => states.FindLast(static state => TaskService.Instance.taskInfos.IsTaskComplete(state.taskId))?.parameter ?? "";

    protected override void OnEnable()
    {
        foreach (var state in states) TaskService.Instance.EventManager.RaiseEventOfTask(TaskEvents.AnimationRefreshStatus, state.taskId);
    }
}
