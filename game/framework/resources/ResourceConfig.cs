/*
 * Turns a resource path into an asset address, with one rule per resource type.
 * RegisterResourceLoaders wraps each rule in a ResourceLoader, which runs it whenever a path isn't
 * in its cache. A rule also acts as a gate: if it returns an empty string, the loader stops there,
 * but otherwise the loader prefers the full path when an asset lies there.
 */
using System.Text.RegularExpressions;

namespace Vxf;

public enum ResourceType
{
    /// <summary>
    /// None must stay the zero value: GetResourceType gets it from Array.Find when no folder
    /// matches. It has no rule, hence no loader.
    /// </summary>
    None, DataTable, Panel, Effect, Level, DynamicProps, Cinematic, Scene, Character, Texture,
    Prefab, Skeleton, TextureRepack, Font, Animation, Sound, CarMateria, Sprite, LuaScript,
}

/// <summary>How the path of a resource becomes the address of an asset, for each type of resource. An empty address loads nothing.</summary>
public static partial class ResourceConfig
{
    /// <summary>
    /// Caches makes a loader keep what it loads, under the path asked for and not the address.
    /// Level and Animation reject a path without logging here; the other checked types log first.
    /// </summary>
    static readonly (ResourceType Type, Func<string, string> Address, bool Caches)[] Rules =
    [
        (ResourceType.DataTable, static path => path.Replace("DataTables/", ""), true),
        (ResourceType.Panel, LastSegment, false),
        (ResourceType.Effect, LastSegment, false),
        (ResourceType.Level, static path => InLevel().IsMatch(path) ? LastSegment(path) : "", false),
        (ResourceType.DynamicProps, static path => HasFolder(path, "[DynamicProps] 动态物件路径格式不对 " + path) ? Path.ChangeExtension(path, ".prefab") : "", false),
        (ResourceType.Cinematic, static path =>
            HasFolder(path, "[ResourceConfig][GetCinematicAssetBundleConfig]剧情资源路径格式不对，应该有路径分隔符") ? path + ".prefab" : "", false),
        (ResourceType.Scene, static path => HasFolder(path, "[Scene] Scene资源路径格式不对 " + path) ? LastSegment(path) : "", false),
        (ResourceType.Character, static path => path, false),
        (ResourceType.Texture, LastSegment, false),
        (ResourceType.Prefab, static path => Valid(InPrefab(), path, "Prefab: resource path not valid "), false),
        (ResourceType.Skeleton, LastSegment, false),
        (ResourceType.TextureRepack, static path => Valid(InFolder(), path, "TextureRepack: resource path not valid "), false),
        (ResourceType.Font, LastSegment, false),
        (ResourceType.Animation, static path => InAnimation().IsMatch(path) ? LastSegment(path) : "", false),
        (ResourceType.Sound, LastSegment, false),
        (ResourceType.CarMateria, LastSegment, false),
        (ResourceType.Sprite, static path => path, false),
        (ResourceType.LuaScript, static path => path, true),
    ];

    /// <summary>
    /// Has to run before LuaService.Init, which fetches the LuaScript loader. On a repeat, the
    /// first loaders stay and each type logs an error.
    /// </summary>
    public static void RegisterResourceLoaders()
    {
        foreach (var (type, address, caches) in Rules)
            ResourceService.Instance.RegisterResourceLoader(type, new ResourceLoader(address, caches));
    }

    /// <summary>
    /// "a/b/c" gives "c". Without a slash, -1 + 1 = 0 keeps the whole path; a trailing slash gives
    /// "".
    /// </summary>
    internal static string LastSegment(string path) => path[(path.LastIndexOf('/') + 1)..];

    static bool HasFolder(string path, string complaint)
    {
        if (path.Contains('/')) return true;
        VXDebug.LogError(complaint);
        return false;
    }

    static string Valid(Regex rule, string path, string complaint)
    {
        if (rule.IsMatch(path)) return LastSegment(path);
        VXDebug.LogError(complaint + path);
        return "";
    }

    [GeneratedRegex(@"level/\w+/", RegexOptions.IgnoreCase)] private static partial Regex InLevel();
    /// <summary>
    /// "Prefab/ui/Button" passes and becomes "Button"; "prefab/Button" fails for want of a second
    /// folder.
    /// </summary>
    [GeneratedRegex(@"^prefab/\w+/", RegexOptions.IgnoreCase)] private static partial Regex InPrefab();
    [GeneratedRegex(@"^\w+/\w+")] private static partial Regex InFolder();
    [GeneratedRegex(@"^animationclip/\w+/", RegexOptions.IgnoreCase)] private static partial Regex InAnimation();
}
