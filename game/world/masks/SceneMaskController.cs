using Engine.Drawing;
using Engine.Physics;

/// <summary>The room under a roof: while the camera is in it, the upper floor isn't drawn, and what stands in the room is. Scenes of the story can force either view.</summary>
public sealed class SceneMaskController : Component
{
    bool hideLevel2, _forceBySequencer, _showOrHideLevel;

    public static SceneMaskController? Instance => Sole<SceneMaskController>.Instance;

    protected override void OnCreate()
    {
        Sole<SceneMaskController>.Instance = this;
        if (Get<Collider>() is not { } room) return;
        room.Entered += other => OnCamera(other, true);
        room.Left += other => OnCamera(other, false);
    }

    void OnCamera(Collider other, bool isIn)
    {
        if (other.Get<NewWorldCameraController>() is null) return;
        hideLevel2 = isIn;
        UpdateSceneCameraMask();
    }

    public void SetSequencerState(bool show)
    {
        (_forceBySequencer, _showOrHideLevel) = (true, show);
        UpdateSceneCameraMask();
    }

    public void ResetSequencerState()
    {
        _forceBySequencer = _showOrHideLevel = false;
        UpdateSceneCameraMask();
    }

    void UpdateSceneCameraMask()
    {
        if (WorldInputManager.Instance?.worldController.Get<Camera>() is not { } camera) return;
        var (hidden, shown) = (_forceBySequencer ? _showOrHideLevel : hideLevel2)
            ? (LayerUtil.RoomLevel2, LayerUtil.InRoomItem) : (LayerUtil.InRoomItem, LayerUtil.RoomLevel2);
        camera.Mask = camera.Mask & ~(1 << hidden) | 1 << shown;
    }
}
