using Engine.Drawing;

/// <summary>Orders the cameras of the whole game: one is the base, and those of the stack draw over it one after the other.</summary>
public sealed class CameraManager : Component
{
    readonly List<Camera> cameraStack = [];
    int baseOrder;

    /// <summary>The base camera.</summary>
    public Camera? DefaultCamera { get; private set; }

    /// <summary>The manager; null before a scene has brought it.</summary>
    public static CameraManager? GetIntance() => Sole<CameraManager>.Instance;

    protected override void OnCreate()
    {
        Object.Keep();
        Sole<CameraManager>.Instance = this;
    }

    /// <summary>Draws the camera first after the base, wherever it stood before.</summary>
    public void AddCamera(Camera cam)
    {
        cameraStack.Remove(cam);
        AddCameraIndex(cam, 0);
    }

    public void AddCameraIndex(Camera cam, int index)
    {
        cameraStack.Insert(Math.Clamp(index, 0, cameraStack.Count), cam);
        InitCameaData();
    }

    public void AddCameraLast(Camera cam) => AddCameraIndex(cam, cameraStack.Count);

    public void RemoveCamera(Camera cam)
    {
        if (cameraStack.Remove(cam)) InitCameaData();
    }

    public void SetMainCamera(Camera? camera)
    {
        if (camera is null) return;
        if (camera.IsOverlay) camera.Order = baseOrder;   // its number was one in the stack, and would grow with every change
        baseOrder = camera.Order;
        DefaultCamera = camera;
        VXDebug.Log("SetMainCamera()....");
        InitCameaData();
    }

    /// <summary>Gives every camera its place. One that was the base before and is still listed becomes an overlay.</summary>
    public void InitCameaData()
    {
        if (!DefaultCamera.Alive()) return;
        DefaultCamera.IsOverlay = false;
        var order = DefaultCamera.Order;
        foreach (var camera in cameraStack)
        {
            if (!camera.Alive() || camera == DefaultCamera) continue;
            camera.IsOverlay = true;
            camera.Order = ++order;
        }
    }
}

/// <summary>Makes the camera of its object the base while it is enabled.</summary>
public sealed class GameCamera : Component
{
    Camera _camera = null!;

    protected override void OnCreate() => _camera = Get<Camera>()!;

    protected override void OnEnable()
    {
        CameraManager.GetIntance()!.AddCamera(_camera);
        CameraManager.GetIntance()!.SetMainCamera(_camera);
    }

    protected override void OnDisable() => CameraManager.GetIntance()?.RemoveCamera(_camera);
}

/// <summary>Lays its cameras over the base for as long as it lives; the last listed draws first.</summary>
public sealed class GameCameraList : Component
{
    [Authored] public List<Camera> cameras = [];

    protected override void OnCreate()
    {
        foreach (var camera in cameras) CameraManager.GetIntance()!.AddCamera(camera);
    }

    protected override void OnDestroy()
    {
        foreach (var camera in cameras) CameraManager.GetIntance()?.RemoveCamera(camera);
    }
}
