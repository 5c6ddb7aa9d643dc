using Engine.Ui;
using Lua;

/// <summary>Lies behind the dressing screens: tells the scripts where it was touched, and lets the touch reach what it covers.</summary>
public sealed class MakeBgClick : Component, IPointerDown
{
    readonly List<Hit> below = [];

    public void OnPointerDown(PointerEvent pointer)
    {
        var place = pointer.In(Object.Rect);
        LuaService.Instance.FireEvent("OnMakeUpScreenClick", new LuaTable { ["x"] = place.X, ["y"] = place.Y });
        below.Clear();
        EventSystem.RaycastAll(pointer.Position, below);
        foreach (var hit in below)
            if (hit.Object != pointer.Target) EventSystem.Send<IPointerClick>(hit.Object, pointer, static (what, how) => what.OnPointerClick(how));
    }
}
