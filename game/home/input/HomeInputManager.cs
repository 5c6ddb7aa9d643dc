/// <summary>Turns fingers on the home into what they mean there. One controller at a time has them: one to walk around, one to move furniture.</summary>
public sealed class HomeInputManager : Component
{
    HomeBaseController currentController = null!;

    public static HomeInputManager? Instance => Sole<HomeInputManager>.Instance;

    public NewWorldCameraController worldController { get; private set; } = null!;

    protected override void OnCreate()
    {
        worldController = Get<NewWorldCameraController>()!;
        Sole<HomeInputManager>.Instance = this;
        // Walking is the mode to begin with; OnEnable and OnUpdate call the controller without a
        // null check.
        currentController = new HomeNormalController(worldController);
    }

    /// <summary>
    /// Recognizers are registered afresh from the current controller, so furniture mode outlasts a
    /// disable and enable.
    /// </summary>
    protected override void OnEnable() => currentController.AddRecognizer();

    protected override void OnDisable() => Gestures.Clear();

    protected override void OnUpdate() => currentController.Update();

    public void EnterAssembling()
    {
        // A new controller each time: no drag or bag pull of an earlier round is left in its
        // fields.
        Change(new AssemblingController(worldController));
        Get<HomeView>()?.IsArranged = true;
    }

    public void ExitAssembling()
    {
        Change(new HomeNormalController(worldController));
        Get<HomeView>()?.IsArranged = false;
        // Not awaited: fingers already walk while the changes are being confirmed.
        _ = HomeScene.Instance?.ConfirmChanges();
    }

    /// <inheritdoc cref="HomeBaseController.Pull"/>
    public void Pull(int finger, Task<bool> unpacking) => currentController.Pull(finger, unpacking);

    void Change(HomeBaseController controller)
    {
        // The old recognizers call back into the old controller; left in place, one tap would both
        // select and walk.
        Gestures.Clear();
        currentController = controller;
        // Otherwise OnEnable adds them later.
        if (IsRunning) controller.AddRecognizer();
    }
}
