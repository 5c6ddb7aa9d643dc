/// <summary>Finds components by the path of their object, and adds what is missing.</summary>
public static class EngineExtensions
{
    /// <summary>
    /// As an extension it may be called on a null transform, which gives null like a path that
    /// leads nowhere.
    /// </summary>
    public static T? FindComponent<T>(this Transform? trans, string name, bool reportError = false) where T : class
    {
        var found = trans?.Find(name);
        var component = found?.Get<T>();
        // The first message covers both a null start and a path without an object; the second
        // means that the object is there but lacks the component.
        if (component is null && reportError)
            VXDebug.LogError(found is null ? "Transform is null, name = " + name : "Component is null, type = " + typeof(T).Name);
        return component;
    }

    /// <summary>
    /// Leaves reportError at false, so a miss is silent and only the null tells of it.
    /// </summary>
    public static T? FindComponetWithName<T>(this Transform? root, string subPath) where T : class => root.FindComponent<T>(subPath);

    public static T GetOrAddComponent<T>(this SceneObject go) where T : Component, new() => go.GetOrAdd<T>();

    public static T GetOrAddComponent<T>(this Component child) where T : Component, new() => child.Object.GetOrAdd<T>();

    public static void ChangeLayersRecursively(this Transform trans, string name) =>
        TransformUtil.SetLayerRecursively(trans, Layers.Number(name));
}

/// <summary>A component that looks for others below its object.</summary>
public abstract class BehaviourEx : Component
{
    /// <summary>
    /// Paths start at this component's own object.
    /// </summary>
    public T? FindComponent<T>(string name, bool reportError = false) where T : class => Transform.FindComponent<T>(name, reportError);
}
