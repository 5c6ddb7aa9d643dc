using System.Numerics;
using Engine.Drawing;

/// <summary>In a task's scene: the camera goes to what the task changes.</summary>
public sealed class FTaskViewEvent : FTweenEvent
{
    Vector3 from, way;

    protected override void OnTrigger(float time)
    {
        if (Camera.Main is not { } camera || TaskObjectService.Instance?.PlaceOf(TaskService.Instance.currentTaskId) is not { } place) return;
        var (eye, forward) = (camera.Transform.Position, camera.Transform.Forward);
        var seen = eye - forward * (eye.Y / forward.Y);   // the ground in the middle of the picture
        (from, way) = (eye, place - seen);
    }

    protected override void ApplyProperty(float part)
    {
        if (way != default) Camera.Main?.Transform.Position = from + way * part;
    }
}

/// <summary>In a task's scene: what the task takes away or brings is animated.</summary>
public sealed class FTaskObjectsEvent : FEvent
{
    /// <summary>What it takes away, in place of what it brings.</summary>
    [Authored] public bool IsOld { get; set; }

    [Authored(Required = true)] public string Animation { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        if (TaskService.Instance.currentTaskId is > 0 and var task) TaskObjectService.PlayAnimation(task, IsOld, Animation);   // scenes are also seen again later
    }
}
