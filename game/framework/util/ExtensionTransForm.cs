using System.Numerics;

/// <summary>Finds objects below others, and sets chains of them to rest for a while.</summary>
public static class ExtensionTransForm
{
    /// <summary>How an object stood below its parent.</summary>
    public readonly record struct TransformSaveData(Vector3 localPos, Quaternion localRotation, Vector3 localScale);

    /// <summary>The child of that name or path, else the first one found below the children, one child after another.</summary>
    public static Transform? FindTheChildNode(Transform parent, string name)
    {
        if (parent.Find(name) is { } direct) return direct;
        foreach (var child in parent.Children)
            if (FindTheChildNode(child, name) is { } found) return found;
        return null;
    }

    public static void ResetLocalPRS(Transform t) =>
        (t.LocalPosition, t.LocalRotation, t.LocalScale) = (default, Quaternion.Identity, Vector3.One);

    /// <summary>Resets the object and its ancestors up to the one of that name, which stays as it is; all of them without a name.</summary>
    public static void ResetLocalPRSUtilNameOrNull(Transform? t, string? rootName)
    {
        for (var at = t; at is not null && at.Object.Name != rootName; at = at.Parent) ResetLocalPRS(at);
    }

    /// <summary>The same; turns and scales too, whatever the name says.</summary>
    public static void ResetLocalPUtilNameOrNull(Transform? t, string? rootName) => ResetLocalPRSUtilNameOrNull(t, rootName);

    /// <summary>The same, and notes how each of them stood.</summary>
    public static void ResetLocalPRSUtilNameOrNullWithSaveList(Transform? t, string? rootName, List<TransformSaveData> saveData)
    {
        for (var at = t; at is not null && at.Object.Name != rootName; at = at.Parent)
            saveData.Add(new TransformSaveData(at.LocalPosition, at.LocalRotation, at.LocalScale));
        ResetLocalPRSUtilNameOrNull(t, rootName);
    }

    /// <summary>Puts the same chain back to how it stood.</summary>
    public static void RecoverLocalPRSUtilNameOrNullWithSaveList(Transform? t, string? rootName, List<TransformSaveData> saveData)
    {
        var at = t;
        foreach (var (position, rotation, scale) in saveData)
        {
            if (at is null || at.Object.Name == rootName) return;
            (at.LocalPosition, at.LocalRotation, at.LocalScale) = (position, rotation, scale);
            at = at.Parent;
        }
    }
}
