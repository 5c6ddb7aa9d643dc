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
        currentController = new HomeNormalController(worldController);
    }

    protected override void OnEnable() => currentController.AddRecognizer();

    protected override void OnDisable() => Gestures.Clear();

    protected override void OnUpdate() => currentController.Update();

    /// <inheritdoc cref="HomeService.EnterAssembling"/>
    public void EnterAssembling(FurnitureInfo? dragged = null)
    {
        Change(new AssemblingController(worldController, dragged is null ? null : HomeScene.Instance!.SetSelected(dragged)));
        if (dragged is null) worldController.Oversee();   // else the floor would move away under the finger
    }

    public void ExitAssembling()
    {
        Change(new HomeNormalController(worldController));
        worldController.EndOverview();
        _ = HomeScene.Instance?.ConfirmChanges();
    }

    /// <inheritdoc cref="HomeBaseController.Pull"/>
    public void Pull(int finger, Task<bool> unpacking) => currentController.Pull(finger, unpacking);

    void Change(HomeBaseController controller)
    {
        Gestures.Clear();
        currentController = controller;
        if (IsRunning) controller.AddRecognizer();
    }
}
