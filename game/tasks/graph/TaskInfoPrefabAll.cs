/*
 * Indexes the rows of the object table by id and gives each a category from its type text, so that
 * other code can ask whether an object has looks. The lookups go through Find, which logs an
 * unknown id and returns null; its callers turn that into None or false.
 */
using tbl;

/// <summary>What the looks of an object are made of.</summary>
public enum kPrefabCategory { None, SkinEngine, SkinSkeleton, SkinMixed, AlwaysDelete }

/// <summary>An object that tasks can put into a garden.</summary>
public sealed class TaskInfoPrefab(TableTaskPrefab row)
{
    public readonly TableTaskPrefab table = row;

    /// <summary>
    /// The match is exact, including upper and lower case; other text gives None.
    /// </summary>
    public readonly kPrefabCategory catetory = row.type switch
    {
        "skinEngine" => kPrefabCategory.SkinEngine,
        "skinSkeleton" => kPrefabCategory.SkinSkeleton,
        "skinMixed" => kPrefabCategory.SkinMixed,
        "alwaysDel" => kPrefabCategory.AlwaysDelete,
        _ => kPrefabCategory.None,
    };

    public int prefabId => table.id;
    /// <summary>
    /// AlwaysDelete is a category of its own but doesn't count as having looks.
    /// </summary>
    public bool isSkinPrefab => catetory is kPrefabCategory.SkinEngine or kPrefabCategory.SkinSkeleton or kPrefabCategory.SkinMixed;
}

/// <summary>All objects that tasks can put into gardens.</summary>
public sealed class TaskInfoPrefabAll
{
    public readonly Dictionary<int, TaskInfoPrefab> prefabs =
        TableTaskPrefabUtility.Instance.Data.ToDictionary(static row => row.Key, static row => new TaskInfoPrefab(row.Value));

    public kPrefabCategory GetCategory(int prefabId) => Find(prefabId)?.catetory ?? kPrefabCategory.None;

    public bool IsPrefabWithSkin(int prefabId) => Find(prefabId)?.isSkinPrefab ?? false;

    TaskInfoPrefab? Find(int prefabId)
    {
        if (prefabs.GetValueOrDefault(prefabId) is { } found) return found;
        VXDebug.LogError($"[TaskInfoPrefabAll][ContainsCategory]can't find task prefab object: {prefabId}");
        return null;
    }
}
