using Engine.Motion;

/// <summary>A part of an object that can look different. Its looks have names, which <see cref="tbl.TableObjectSkin.SkinValue"/> tells.</summary>
public abstract class PrefabSkin : Component, IWearsSkin
{
    /// <summary>The look that was put on last.</summary>
    public string selectedSkinName { get; protected set; } = "";

    /// <summary>Its place among the looks; -1 for one that the part doesn't know.</summary>
    public abstract int FindSkin(string skin);

    public abstract void SetSkin(string skin);
}

/// <summary>Shows one of several objects.</summary>
public sealed class PrefabSkinEngine : PrefabSkin
{
    public sealed class PrefabSkinConfigEngine : IAuthoredValue
    {
        [Authored] public string name = "";
        [Authored] public SceneObject? gameObject;
    }

    [Authored] public List<PrefabSkinConfigEngine> configs = [];

    public override int FindSkin(string skin) => configs.FindIndex(config => config.name == skin);

    public override void SetSkin(string skin)
    {
        var index = FindSkin(skin);
        for (var i = 0; i < configs.Count; i++) configs[i].gameObject?.ActiveSelf = i == index;
        if (index < 0) VXDebug.LogError($"[PrefabSkinEngine][SetSkin] {Object.Name} can't find skin {skin}");
        else selectedSkinName = skin;
    }
}

/// <summary>Gives skeletons another skin.</summary>
public sealed class PrefabSkinSkeleton : PrefabSkin
{
    public sealed class PrefabSkinConfigSkeleton : IAuthoredValue
    {
        [Authored] public string name = "";
        [Authored] public List<PrefabSkinConfigSkeletonItem> items = [];
    }

    public sealed class PrefabSkinConfigSkeletonItem : IAuthoredValue
    {
        [Authored] public Skeleton? skeleton;
        [Authored] public string skinName = "";
    }

    [Authored] public List<PrefabSkinConfigSkeleton> configs = [];

    public override int FindSkin(string skin) => configs.FindIndex(config => config.name == skin);

    public override void SetSkin(string skin)
    {
        if (FindSkin(skin) is not (>= 0 and var index)) return;
        foreach (var item in configs[index].items)
        {
            if (item.skeleton is { } skeleton) skeleton.Skin = item.skinName;
            else CommonPopupText.DebugAlert($"[PrefabSkinSkeleton][SetSkin] {Object.Name}: a part of {skin} has no skeleton ");
        }
        selectedSkinName = skin;
    }
}
