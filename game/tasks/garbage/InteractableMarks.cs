using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>The panel over the garden on which the player wipes: something follows the finger, such as a broom.</summary>
public sealed class InteractableGarbageBG : Component, IBeginDrag, IDrag, IEndDrag
{
    [Authored(Required = true)] public SceneObject? effect;

    protected override void OnCreate() => effect?.ActiveSelf = true;

    public void OnBeginDrag(PointerEvent pointer)
    {
        effect?.ActiveSelf = true;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer) => effect?.Transform.LocalPosition = new Vector3(pointer.In(Object.Rect), 0);

    public void OnEndDrag(PointerEvent pointer) => effect?.ActiveSelf = false;
}

/// <summary>Lies over a thing in the garden. The finger wipes the thing away by coming here.</summary>
public sealed class InteractableGarbageOnDrag : Component, IPointerEnter
{
    string objName = "";

    /// <param name="worldPos">Where the thing is.</param>
    public void InitOnDrag(string objName, Vector3 worldPos)
    {
        this.objName = objName;
        if (Camera.Main is not { } world || PanelService.GetUICamera() is not { } eye || Transform.Parent is not RectTransform panel) return;
        var pixel = world.WorldToScreen(worldPos);
        Transform.LocalPosition = new Vector3(panel.FromScreen(new Vector2(pixel.X, pixel.Y), eye), 0);
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        ChooseOneExport.LuaDestroyInteractableGarbage(objName);
        LuaService.Instance.FireEvent("LeaveInteractableObjecGarbagetSystem");
        Object.ActiveSelf = false;
    }
}

/// <summary>Lets the player flick a thing of the garden away, to the left or down.</summary>
public sealed class InteractableObjectOnDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    const float FlickPixels = 15;

    string _appearName = "", _disappearName = "", _objectTrailingName = "";
    float _disappearTime;
    bool _showTrailing, IsDragged;

    /// <summary>Where the flick has to begin; on the own element unless it is set.</summary>
    [Authored] public RectTransform? rect;

    /// <inheritdoc cref="ChooseOneExport.LuaDestroyInteractableObject"/>
    public void InitOnDrag(string appearName, string disappearName, float disappearTime, bool ShowTrailing, string objectTrailingName)
    {
        _appearName = appearName;
        _disappearName = disappearName;
        _disappearTime = disappearTime;
        _showTrailing = ShowTrailing;
        _objectTrailingName = objectTrailingName;
        WorldInputManager.RemoveAllGestureRecognizers();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        var area = rect.OrNone() ?? Object.Rect;
        IsDragged = area.Contains(area.FromScreen(pointer.Position, PanelService.GetUICamera() ?? pointer.PressCamera));
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsDragged || (pointer.Delta.X >= -FlickPixels && pointer.Delta.Y >= -FlickPixels)) return;
        IsDragged = false;
        ChooseOneExport.LuaDestroyInteractableObject(_appearName, _disappearName, _disappearTime, _showTrailing, _objectTrailingName);
        LuaService.Instance.FireEvent("LeaveInteractableObjectSystem");
        WorldInputManager.Instance?.SetGestureRecognizersForGame();
    }

    public void OnEndDrag(PointerEvent pointer) => IsDragged = false;
}
