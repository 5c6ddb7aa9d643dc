using Engine.Drawing;
using Engine.Ui;

/// <summary>An area of the dressing screens on which a finger turns the character; the scripts hear by how many degrees and do so.</summary>
public class UIMakeUpRotateMask : Component, IDrag
{
    /// <summary>Degrees for a drag as long as the window is high: the character grows with it.</summary>
    [Authored] public float rotateSpeed = 100;
    [Authored] public string rotateEventName = "onRotateMakeUp";

    public void OnDrag(PointerEvent pointer)
    {
        if (Object.Rect.Contains(pointer.In(Object.Rect))) LuaService.Instance.FireEvent(rotateEventName, -1, pointer.Delta.X / Screen.Height * rotateSpeed);
    }
}

/// <summary>The same under its other name.</summary>
public sealed class UIMakeUpMoveTest : UIMakeUpRotateMask;
