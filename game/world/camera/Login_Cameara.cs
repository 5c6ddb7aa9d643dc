using Engine.Drawing;

/// <summary>The camera before the first garden. It outlives the change of scenes, until the garden's own camera is there.</summary>
public sealed class Login_Cameara : Component
{
    Camera? own;

    public static Login_Cameara? Instance => Sole<Login_Cameara>.Instance;

    protected override void OnCreate()
    {
        Sole<Login_Cameara>.Instance = this;
        own = Get<Camera>();
        Object.Keep();
    }

    protected override void OnEnable() => CameraManager.GetIntance()?.SetMainCamera(own);

    protected override void OnDisable()
    {
        if (own is not null) CameraManager.GetIntance()?.RemoveCamera(own);
    }

    public static void Dispose() => Instance?.Object.DestroyNow();
}
