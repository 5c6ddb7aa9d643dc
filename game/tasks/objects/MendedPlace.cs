using QmCore.Data;
using tbl;

/// <summary>A place in a garden that a task mends on the way: its part "Old" is seen until the task is done, and its part "New" since.</summary>
public sealed class MendedPlace : Component
{
    [Authored(Required = true), RowOf(typeof(TableTask))] public int Task { get; set; }

    protected override void OnCreate() => Show(TaskService.Instance.taskInfos.tasks.GetValueOrDefault(Task) is { IsComplete: true } or { IsUnderWay: true });

    /// <summary>What is old would be in the way of the task's scene: the places change before it begins, and back if it is given up.</summary>
    public static void Show(int task, bool isMended)
    {
        foreach (var place in Scenes.FindAll<MendedPlace>())
            if (place.Task == task) place.Show(isMended);
    }

    void Show(bool isMended) => (Transform.Find("Old")!.Object.ActiveSelf, Transform.Find("New")!.Object.ActiveSelf) = (!isMended, isMended);
}
