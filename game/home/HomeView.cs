using System.Numerics;

/// <summary>Lets the camera show the whole home. Broad windows have room for all of it, others for the part in which the player is busy.</summary>
public sealed class HomeView : Component, IOverview
{
    const float Rim = 0.02f, Buttons = 0.11f, Bag = 0.21f;   // parts of the screen that stay free: around the home, and below it for what covers it there
    const float Broad = 1.5f;   // how much wider than high a window is that has room for all
    const float Beyond = 2.6f;  // units that are seen beyond what the player is busy with
    const float Speed = 4;

    float aside, wanted;   // from 0 to 1: how far the camera has gone from the first room to the last, and shall
    Vector3 busyAt;
    Vector3? held;

    /// <summary>The room on the right, from wall to wall, and the last one on the left.</summary>
    [Authored] public Bounds First { get; set; }
    [Authored] public Bounds Last { get; set; }

    /// <summary>The player furnishes, and the bag covers the lower end of the screen.</summary>
    public bool IsArranged { get; set; }

    /// <summary>It follows nothing for now.</summary>
    public bool IsStill { get; set; }

    NewWorldCameraController Controller => Get<NewWorldCameraController>()!;

    /// <summary>The window shows one room at a time.</summary>
    bool IsSplit => HomeScene.Instance is { HasWing: true } && Controller.WorldCamera.Aspect < Broad;

    Bounds Shown => HomeScene.Instance is not { HasWing: true } ? First : IsSplit ? new(Vector3.Lerp(First.Min, Last.Min, aside), Vector3.Lerp(First.Max, Last.Max, aside)) : First.Join(Last);

    float IOverview.Steeper => Controller.WorldCamera.Aspect < 1 ? 8 : 0;   // upright windows have height to spare

    (float Height, Vector3 Middle) IOverview.View => Controller.ViewOf(Shown, Rim, Rim, IsArranged ? Bag : Controller.WorldCamera.Aspect < 1 ? Buttons : Rim);

    /// <summary>What the player has in hand, or has had last, while they furnish.</summary>
    public Vector3? Detail => IsArranged ? held = HomeScene.Instance?.currentSelected?.Obj.Transform.Position ?? held : held = null;

    protected override void OnCreate() => Controller.Overview = this;

    /// <summary>Slides to the next room.</summary>
    /// <returns>False where all rooms are seen.</returns>
    public bool Drag(PanRecognizer pan)
    {
        if (!IsSplit || !Controller.CanOperation) return false;
        var moved = Controller.ScreenPointToPlanePoint(new Vector3(pan.Position, 0)) - Controller.ScreenPointToPlanePoint(new Vector3(pan.Position - pan.Movement, 0));
        wanted = aside = Math.Clamp(aside + moved.X / (First.Min.X - Last.Min.X), 0, 1);
        return true;
    }

    protected override void OnUpdate()
    {
        var busy = Detail ?? AgentService.Instance.MainAgent?.GetWorldPosition() ?? First.Center;
        if (busy != busyAt && !IsStill) Follow(busyAt = busy);
        aside = float.Lerp(wanted, aside, MathF.Exp(-Speed * Time.Delta));
    }

    /// <summary>What the player is busy with stays in the picture, and no more than that moves it.</summary>
    void Follow(Vector3 busy)
    {
        var way = First.Min.X - Last.Min.X;
        var (least, most) = ((First.Min.X - busy.X + Beyond) / way, (First.Max.X - busy.X - Beyond) / way);
        wanted = Math.Clamp(Math.Clamp(wanted, least, most), 0, 1);
    }
}
