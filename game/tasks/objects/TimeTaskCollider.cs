using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

/// <summary>The clock of a timed task in the world. While it runs a tap offers to end it for coins; then a tap takes what was made.</summary>
public sealed class TimeTaskCollider : Component, ISceneButton
{
    const float UnseenScale = 0.01f;

    /// <summary>Seen while the clock runs, and when the time is up.</summary>
    [Authored] public SceneObject? objClock;
    [Authored] public SceneObject? objTick;

    /// <summary>Turns once around while the task lasts.</summary>
    [Authored] public Transform? hand;

    bool mRunningtime = true;
    Vector3 place;

    public TaskInfoBasis? task;

    public void SetIsTimeRunning(bool running)
    {
        mRunningtime = running;
        objClock?.ActiveSelf = running;
        objTick?.ActiveSelf = !running;
    }

    protected override void OnCreate() => place = Transform.LocalPosition;

    protected override void OnEnable() => PopChatTextController.FindFaces += FindFace;

    protected override void OnDisable() => PopChatTextController.FindFaces -= FindFace;

    /// <summary>Whoever works below it mustn't hide it with their words.</summary>
    void FindFace(List<SeenFace> faces)
    {
        const float faceHeight = 0.95f, faceRadius = 0.75f, weight = 2;
        if (Camera.Main is { } camera && camera.WorldToScreen(Transform.Position + faceHeight * Vector3.UnitY) is { Z: > 0 } seen)
            faces.Add(new SeenFace(seen.AsVector2(), faceRadius * Screen.Height / 2 / camera.HalfHeightAt(seen.Z), weight));
    }

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera) Face(camera);
        else Transform.LocalScale = new Vector3(UnseenScale);   // whoever dresses in the garden is seen by another camera, and by themselves
        if (mRunningtime && task is not null) hand?.LocalEuler = new(0, 0, 360 * Math.Clamp(task.remainTime / task.table.task_time, 0, 1));
    }

    /// <summary>It stands beside the buttons, and vanishes while its place leaves the picture.</summary>
    void Face(Camera camera)
    {
        (Transform.Rotation, Transform.LocalPosition) = (camera.Transform.Rotation, place);
        var seen = camera.WorldToScreen(Transform.Position);
        if (seen.Z <= 0) return;
        var pixelsPerUnit = Screen.Height / 2f / camera.HalfHeightAt(seen.Z);
        var edge = ButtonPlaces.Beside * Screen.Width + (Get<BoxCollider>()?.Size.X ?? 0) / 2 * pixelsPerUnit;
        var beyond = MathF.Max(-seen.X, seen.X - Screen.Width);
        Transform.LocalScale = new Vector3(Math.Clamp(1 - beyond / edge, UnseenScale, 1));
        Transform.Position += camera.Transform.Right * ((UITips.Within(seen.X, edge, Screen.Width) - seen.X) / pixelsPerUnit);
    }

    public void OnClick()
    {
        if (task is null) return;
        if (mRunningtime) LuaService.Instance.FireEvent("OnOpenTaskTimePanel", task.taskId);
        else TaskService.Instance.ReqCompleteTimeTask(task.taskId);
    }
}
