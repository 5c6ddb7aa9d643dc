/// <summary>Keeps its object where a camera is, such as rain that falls wherever the player looks.</summary>
public sealed class PrefabObjectFollowTarget : Component
{
    const string EffectCamera = "EffectCamera", MainCamera = "Camera";

    Transform? target;

    /// <summary>Which camera.</summary>
    [Authored] public string parent = EffectCamera;

    /// <param name="whom">What a row of <see cref="tbl.TableTaskPrefab"/> says; anything but a camera leaves the object where it is.</param>
    public static void Follow(SceneObject thing, string? whom)
    {
        if (whom is EffectCamera or MainCamera) thing.GetOrAdd<PrefabObjectFollowTarget>().parent = whom;
    }

    protected override void OnLateUpdate()
    {
        target = target.OrNone() ?? FindCamera()?.Transform;
        if (target is not null) Transform.Position = target.Position;
    }

    /// <summary>Where effects have no camera of their own, the main one draws them.</summary>
    Engine.Drawing.Camera? FindCamera() => (parent == EffectCamera ? CameraUtil.effectCamera : null) ?? Engine.Drawing.Camera.Main;
}
