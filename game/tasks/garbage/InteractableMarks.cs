using System.Numerics;
using Engine.Ui;

// What the player touches in the interface to clean up in the garden.

/// <summary>Something that wipes follows the finger.</summary>
public sealed class InteractableGarbageBG : Component, IDragReady, IDrag, IPointerUp
{
    [Authored(Required = true)] public RectTransform? effect;

    public void OnDragReady(PointerEvent pointer) => effect?.Object.ActiveSelf = true;

    public void OnDrag(PointerEvent pointer)
    {
        if (effect is { } wiped && CameraUtil.uiCamera is { } camera) wiped.Position = camera.ScreenToWorld(new Vector3(pointer.Position, 0)) with { Z = wiped.Position.Z };
    }

    public void OnPointerUp(PointerEvent pointer) => effect?.Object.ActiveSelf = false;
}

/// <summary>The mark of one piece of litter: the finger only needs to pass over it.</summary>
public sealed class InteractableGarbageOnDrag : Component, IPointerEnter
{
    string objName = "";

    public void InitOnDrag(string objName, Vector3 worldPos)
    {
        this.objName = objName;
        Transform.Position = TaskObjectService.ConvertWorldPosFromIsoToUI(worldPos) with { Z = Transform.Position.Z };
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        ChooseOneExport.LuaDestroyInteractableGarbage(objName);
        LuaService.Instance.FireEvent("LeaveInteractableObjecGarbagetSystem");
        Object.ActiveSelf = false;
    }
}

/// <summary>The player flicks something away, to the left or down.</summary>
public sealed class InteractableObjectOnDrag : Component, IDragReady, IDrag
{
    const float Flick = 15;   // pixels in one frame

    string _appearName = "", _disappearName = "", _objectTrailingName = "";
    float _disappearTime;
    bool _showTrailing;

    public bool IsDragged { get; private set; }

    public void InitOnDrag(string appearName, string disappearName, float disappearTime, bool ShowTrailing, string objectTrailingName)
    {
        (_appearName, _disappearName, _disappearTime, _showTrailing, _objectTrailingName) = (appearName, disappearName, disappearTime, ShowTrailing, objectTrailingName);
        WorldInputManager.RemoveAllGestureRecognizers();
    }

    public void OnDragReady(PointerEvent pointer) => IsDragged = true;

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsDragged || pointer.Delta.X >= -Flick && pointer.Delta.Y >= -Flick) return;
        IsDragged = false;
        ChooseOneExport.LuaDestroyInteractableObject(_appearName, _disappearName, _disappearTime, _showTrailing, _objectTrailingName);
        LuaService.Instance.FireEvent("LeaveInteractableObjectSystem");
        WorldInputManager.Instance?.SetGestureRecognizersForGame();
    }
}
