using System.Collections;
using Engine.Content;

namespace Vxf;

/// <summary>Loads the assets of one resource type by path. Some keep what they loaded; whoever uses the others keeps what it needs.</summary>
public sealed class ResourceLoader
{
    readonly Func<string, string> address;
    readonly bool shouldCacheGameObject;
    readonly Dictionary<string, object> mResourceObjects = [];

    /// <param name="address">Makes the address of an asset out of a path.</param>
    public ResourceLoader(Func<string, string> address, bool shouldCacheGameObject)
    {
        (this.address, this.shouldCacheGameObject) = (address, shouldCacheGameObject);
        ResourceService.Instance.ListenOnLowMemory(OnLowMemory);
    }

    public string GetConfigAssetName(string path) => address(path);

    /// <summary>The path itself where an asset lies there: its name alone could mean another one of a different folder.</summary>
    internal string AddressOf<T>(string path) where T : class => address(path) is var name && name != "" && Assets.Has<T>(path) ? path : name;

    /// <summary>The asset, waited for; none is reported unless the caller can do without.</summary>
    public object? Load(string path, bool logError = true) => Load<object>(path, logError);

    /// <summary>The same for one type where several assets share a name.</summary>
    public T? Load<T>(string path, bool logError = true) where T : class
    {
        if (mResourceObjects.TryGetValue(path, out var cached)) return cached as T;
        var name = AddressOf<T>(path);
        var loaded = name == "" ? null : Assets.Load<T>(name);
        if (loaded is null)
        {
            if (logError) VXDebug.LogErrorFormat("资源不存在:{0}，请确认！", path);
            return null;
        }
        if (shouldCacheGameObject) mResourceObjects[path] = loaded;
        return loaded;
    }

    /// <summary>Keeps every data file of the label under its name and the suffix. Of two with one name the first stays.</summary>
    public IEnumerator LoadAll(string label, string suffix)
    {
        var load = Assets.LoadLabel<DataFile>(label);
        yield return load;
        foreach (var file in load.Result!)
            if (!mResourceObjects.TryAdd(file.Name + suffix, file) && mResourceObjects[file.Name + suffix] != file)
                VXDebug.LogError($"[ResourceLoader][LoadAll]two assets of {label} are named {file.Name}");
    }

    public Operation<T?> LoadAsync<T>(string path) where T : class => Assets.LoadAsync<T>(AddressOf<T>(path));

    /// <param name="addresses">Taken as they are.</param>
    public Operation<T?[]> LoadAsync<T>(IList<string> addresses) where T : class => Assets.LoadAsync<T>(addresses);

    /// <param name="address">A path of this type when it has folders, else the address itself.</param>
    public Task<T?> LoadAsyncAddressable<T>(string address) where T : class =>
        LoadTask<T>(address, address.LastIndexOf('/') > 0 ? AddressOf<T>(address) : address);

    public Task<T?> LoadAsyncCharacter<T>(string address) where T : class => LoadTask<T>(address, address);

    static async Task<T?> LoadTask<T>(string given, string address) where T : class
    {
        var loaded = await Assets.LoadAsync<T>(address);
        if (loaded is null) VXDebug.LogError("LoadAsyncAddressable address name:" + given);
        return loaded;
    }

    /// <summary>A living copy of the template at the path.</summary>
    public SceneObject? Instantiate(string path)
    {
        if (Load<SceneObject>(PathUtil.NormalizePath(path)) is not { } template) return null;
        var made = template.Copy();
        made.ActiveSelf = true;
        return made;
    }

    /// <param name="gc">Also cleans up everywhere else.</param>
    public void UnloadAll(bool gc)
    {
        mResourceObjects.Clear();
        if (gc) ResourceService.Instance.GC();
    }

    void OnLowMemory() => UnloadAll(false);
}
