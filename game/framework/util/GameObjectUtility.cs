namespace Vxf;

/// <summary>Calls that a walk through the object tree makes; false keeps it out of the object's children.</summary>
public delegate bool TraversalFunc(SceneObject go);

public static class GameObjectUtility
{
    /// <summary>Sets the layer down to the first objects that are on it already: what lies below those is left alone.</summary>
    public static void SetLayerRecursively(SceneObject? go, int layer)
    {
        if (go is null || go.Layer == layer) return;
        go.Layer = layer;
        foreach (var child in go.Transform.Children) SetLayerRecursively(child.Object, layer);
    }

    /// <summary>Visits parents before children.</summary>
    public static void TraversalRecursively(SceneObject? go, TraversalFunc? func)
    {
        if (go is null || func is null || !func(go)) return;
        for (var i = 0; i < go.Transform.ChildCount; i++) TraversalRecursively(go.Transform.Child(i).Object, func);
    }
}
