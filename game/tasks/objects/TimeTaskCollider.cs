using Engine.Drawing;

/// <summary>The clock of a timed task in the world. While it runs a tap offers to end it for coins; then a tap takes what was made.</summary>
public sealed class TimeTaskCollider : Component, ISceneButton
{
    /// <summary>Seen while the clock runs, and when the time is up.</summary>
    [Authored] public SceneObject? objClock;
    [Authored] public SceneObject? objTick;

    /// <summary>Turns once around while the task lasts.</summary>
    [Authored] public Transform? hand;

    bool mRunningtime = true;

    public TaskInfoBasis? task;

    public void SetIsTimeRunning(bool running)
    {
        mRunningtime = running;
        objClock?.ActiveSelf = running;
        objTick?.ActiveSelf = !running;
    }

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera) Transform.Rotation = camera.Transform.Rotation;
        if (mRunningtime && task is not null) hand?.LocalEuler = new(0, 0, 360 * Math.Clamp(task.remainTime / task.table.task_time, 0, 1));
    }

    public void OnClick()
    {
        if (task is null) return;
        if (mRunningtime) LuaService.Instance.FireEvent("OnOpenTaskTimePanel", task.taskId);
        else TaskService.Instance.ReqCompleteTimeTask(task.taskId);
    }
}
