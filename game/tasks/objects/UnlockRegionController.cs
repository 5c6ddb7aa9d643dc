using Engine.Motion;

/// <summary>Reveals a part of the garden that has just opened: something covers the view, and parts. Scripts ask for it by events and hear of its end.</summary>
public sealed class UnlockRegionController : Component
{
    const string Covers = "UI_TaskNewRegion_mask", Parts = "UI_TaskNewRegion_maskCrash";

    ClipPlayer animationEngine = null!;

    /// <summary>What was there before, as a picture.</summary>
    [Authored] public CameraSnapshot? cameraSnapshot;

    protected override void OnCreate()
    {
        animationEngine = Get<ClipPlayer>()!;
        animationEngine.Finished += OnEndAnimation;
        Listen(true);
    }

    protected override void OnDestroy() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, nameof(UnlockRegionAnimation), UnlockRegionAnimation);
        GameEventManager.Instance.Listen(isOn, nameof(DeactiveCameraSnapshot), DeactiveCameraSnapshot);
    }

    void UnlockRegionAnimation(GameEventArgs? args)
    {
        cameraSnapshot?.Snapshot();
        animationEngine.Play(Covers);
    }

    void OnEndAnimation(ClipState ended)
    {
        if (ended.Clip.Name == Covers) animationEngine.Play(Parts);
        else LuaService.Instance.FireEvent("OnAnimationEventEnd_TaskNewRegion");
    }

    void DeactiveCameraSnapshot(GameEventArgs? args) => cameraSnapshot?.Deactive();
}
