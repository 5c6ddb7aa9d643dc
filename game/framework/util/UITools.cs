namespace Vxf;

/// <summary>Shows, hides and names objects of the interface.</summary>
public static class UITools
{
    public static string clipboard
    {
        get => Clipboard.Text;
        set => Clipboard.Text = value;
    }

    /// <summary>The names from the root down to the object, separated by a back slash.</summary>
    public static string GetHierarchy(SceneObject? obj)
    {
        if (obj is null) return "";
        var path = obj.Name;
        for (var at = obj.Transform.Parent; at is not null; at = at.Parent) path = $@"{at.Object.Name}\{path}";
        return path;
    }

    public static void SetActiveSelf(SceneObject go, bool state) => go.ActiveSelf = state;

    /// <param name="compatibilityMode">Also shows all that is below an object whose children are all hidden.</param>
    public static void SetActive(SceneObject? go, bool state, bool compatibilityMode = true)
    {
        if (!go.Alive()) return;
        go.ActiveSelf = state;
        if (!state || !compatibilityMode) return;

        foreach (var child in go.Transform.Children)
            if (child.Object.ActiveSelf) return;
        for (var i = 0; i < go.Transform.ChildCount; i++) SetActive(go.Transform.Child(i).Object, true);
    }

    public static bool GetActive(Component? mb) => mb.Alive() && mb.Enabled && mb.Object.ActiveInHierarchy;

    public static bool GetActive(SceneObject? go) => go.Alive() && go.ActiveInHierarchy;
}
