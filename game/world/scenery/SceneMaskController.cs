using Engine.Physics;

/// <summary>The room around the upper floor of a house: while the camera is in it, that floor isn't drawn, and what is only seen from within is. Scenes of the story may decide instead.</summary>
/// <remarks>It stands beside a trigger. The camera is noticed by a collider of its own.</remarks>
public sealed class SceneMaskController : Component
{
    bool hideLevel2, _forceBySequencer, _showOrHideLevel;

    public static SceneMaskController? Instance => Sole<SceneMaskController>.Instance;

    protected override void OnCreate()
    {
        Sole<SceneMaskController>.Instance = this;
        if (Get<Collider>() is not { } volume) return;
        volume.Entered += other => OnTrigger(other, true);
        volume.Left += other => OnTrigger(other, false);
    }

    void OnTrigger(Collider other, bool isInside)
    {
        if (other.Get<NewWorldCameraController>() is null) return;
        hideLevel2 = isInside;
        UpdateSceneCameraMask();
    }

    /// <param name="show">The view from within, wherever the camera is.</param>
    public void SetSequencerState(bool show)
    {
        (_forceBySequencer, _showOrHideLevel) = (true, show);
        UpdateSceneCameraMask();
    }

    public void ResetSequencerState()
    {
        (_forceBySequencer, _showOrHideLevel) = (false, false);
        UpdateSceneCameraMask();
    }

    void UpdateSceneCameraMask()
    {
        if (WorldInputManager.Instance?.worldController.WorldCamera.OrNone() is not { } camera) return;
        var (floor, within) = (1 << LayerUtil.RoomLevel2, 1 << LayerUtil.InRoomItem);
        var isWithin = _forceBySequencer ? _showOrHideLevel : hideLevel2;
        camera.Mask = isWithin ? camera.Mask & ~floor | within : camera.Mask & ~within | floor;
    }
}
