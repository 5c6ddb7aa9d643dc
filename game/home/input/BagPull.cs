using System.Numerics;
using Engine.Drawing;

/// <summary>A finger pulls a piece of furniture out of the bag: it hangs there until it is let go, and stays in the player's hand.</summary>
/// <param name="unpacking">Brings the piece into the player's hand; the server may refuse.</param>
sealed class BagPull(int finger, Task<bool> unpacking)
{
    Vector2 at = Input.TouchPosition(finger);
    bool isLetGo, isOverBag;

    /// <summary>The piece is there, under the finger.</summary>
    public bool IsSeen { get; private set; }

    /// <returns>False when it is over.</returns>
    public bool Follow()
    {
        Listen();
        if (!unpacking.IsCompleted) return true;
        if (!unpacking.Result || HomeScene.Instance is not { currentSelected: { } piece } home || piece.Obj.Get<Furniture>() is not { } shown) return false;
        if (Camera.Main?.Ray(at) is { } ray) home.MoveTo(ray.At((shown.Hanging - ray.From.Y) / ray.Direction.Y));
        if (!IsSeen) shown.Appear();
        IsSeen = true;
        if (isLetGo && isOverBag) home.PutBack();
        return !isLetGo;
    }

    void Listen()
    {
        if (isLetGo) return;
        at = Input.TouchPosition(finger);
        foreach (ref readonly var happened in Input.Events)
            if (happened.Kind == InputKind.PointerUp && happened.Pointer == finger) (at, isLetGo, isOverBag) = (happened.Position, true, happened.IsOnUi);
    }
}
