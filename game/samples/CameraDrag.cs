using System.Numerics;
using Engine.Ui;

/// <summary>Hands fingers on its element to a camera that doesn't look for them itself.</summary>
public sealed class CameraDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    const float Push = 8;   // for each pixel of the last movement

    Vector2 last;

    [Authored(Required = true)] public WorldCameraController Eye = null!;

    public void OnBeginDrag(PointerEvent pointer)
    {
        Eye.StopMoving();
        Eye.Operation_exit = false;
    }

    public void OnDrag(PointerEvent pointer)
    {
        last = pointer.Delta;
        Eye.LiftOrRightMove(new Vector3(last, 0) * CanvasInfo.Scale);
        Eye.UpOrDownMove(new Vector3(last, 0) * CanvasInfo.Scale);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        Eye.Operation_exit = true;
        Eye.MoveByForce(new Vector3(last, 0), last.Length() * Push);
    }
}
