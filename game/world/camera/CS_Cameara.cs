using Engine.Drawing;

/// <summary>Makes the camera of gardens and the home the main one. Screens that cover the world switch it off meanwhile.</summary>
public sealed class CS_Cameara : Component
{
    Camera? csCamera;
    Light? csLight;   // a light that goes with the camera, where the place doesn't have its own

    protected override void OnCreate()
    {
        csCamera = Get<Camera>();
        if (csCamera is null)
        {
            VXDebug.LogError(" Awake HandleRecoverCSCamera csCamera is null");
            return;
        }
        CameraManager.GetIntance()?.SetMainCamera(csCamera);
        csLight = Transform.Find("Directional Light")?.Get<Light>();
    }

    protected override void OnEnable()
    {
        Listen(true);
        HandleChangeSceneLight(null);
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GameEventDefine.DisableCSCamera, HandleDisableCSCamera);
        events.Listen(isOn, GameEventDefine.RecoverCSCamera, HandleRecoverCSCamera);
        events.Listen(isOn, GameEventDefine.ChangeSceneLight, HandleChangeSceneLight);
    }

    void HandleChangeSceneLight(GameEventArgs? arg)
    {
        if (!csLight.Alive() || CS_CameraLightForScene.SceneLight is not { } scene) return;
        (csLight.Brightness, csLight.Color) = (scene.Brightness, scene.Color);
    }

    void HandleDisableCSCamera(GameEventArgs? arg)
    {
        if (!csCamera.Alive()) return;
        csCamera.Enabled = false;
        CameraManager.GetIntance()?.RemoveCamera(csCamera);
    }

    void HandleRecoverCSCamera(GameEventArgs? arg)
    {
        if (!csCamera.Alive()) return;
        csCamera.Enabled = true;
        CameraManager.GetIntance()?.SetMainCamera(csCamera);
    }
}

/// <summary>The light of a scene, whose colour and brightness the light of the camera takes over; it doesn't shine itself.</summary>
public sealed class CS_CameraLightForScene : Component
{
    public static Light? SceneLight => Sole<CS_CameraLightForScene>.Instance?.Get<Light>();

    protected override void OnEnable()
    {
        if (Get<Light>() is not { } light)
        {
            VXDebug.LogError("CS_CameraLightForScene No Light Component Found");
            return;
        }
        Sole<CS_CameraLightForScene>.Instance = this;
        light.Enabled = false;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeSceneLight);
    }
}

/// <summary>The camera of the interface: it is the main one until the world has its own, and again when the event says so.</summary>
public sealed class UI_Cameara : Component
{
    Camera uiCamera = null!;

    protected override void OnCreate()
    {
        uiCamera = Get<Camera>()!;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.UICameraMain, BecomeMain);
        CameraManager.GetIntance()?.AddCamera(uiCamera);
        BecomeMain(null);
    }

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.UICameraMain, BecomeMain);

    void BecomeMain(GameEventArgs? arg) => CameraManager.GetIntance()?.SetMainCamera(uiCamera);
}

/// <summary>Plays clips on a camera when the story asks for them by name.</summary>
public sealed class CSCameraAnimation : Component
{
    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(GameEventDefine.CSAnimation, Play);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.CSAnimation, Play);

    void Play(GameEventArgs? arg)
    {
        if (arg is GameEventDefine.StringArg { value: var clip }) Get<Engine.Motion.ClipPlayer>()?.Play(clip);
    }
}
