using Engine.Ui;

/// <summary>An area of the dressing screens on which a finger turns the character; the scripts hear of it and do so.</summary>
public class UIMakeUpRotateMask : Component, IDrag
{
    [Authored] public float rotateSpeed = 100;
    [Authored] public string rotateEventName = "onRotateMakeUp";

    public void OnDrag(PointerEvent pointer)
    {
        if (Object.Rect.Contains(pointer.In(Object.Rect))) LuaService.Instance.FireEvent(rotateEventName, -1, pointer.Delta.X * rotateSpeed * Time.Delta);
    }
}

/// <summary>The same under its other name.</summary>
public sealed class UIMakeUpMoveTest : UIMakeUpRotateMask;
