using System.Collections;
using Engine.Content;

/// <summary>Hands out the loader of each resource type and keeps memory tidy.</summary>
public sealed class ResourceService : Singleton<ResourceService>
{
    static readonly (string Folder, ResourceType Type)[] Filters = [("effects/", ResourceType.Effect), ("level/", ResourceType.Level)];

    readonly Dictionary<ResourceType, ResourceLoader> mResourceLoaders = [];
    Action? lowMemoryHandler;
    bool cleaningMemory;

    public void Initialize() => ResourceConfig.RegisterResourceLoaders();

    public void RegisterResourceLoader(ResourceType type, ResourceLoader loader)
    {
        if (!mResourceLoaders.TryAdd(type, loader)) VXDebug.LogError($"[ResourceService] resource loader for type {type} already exist!");
    }

    public ResourceLoader? GetResourceLoader(ResourceType type) => mResourceLoaders.GetValueOrDefault(type);

    /// <summary>Loads what the whole run needs at hand: the tables by name, the scripts by name and ending.</summary>
    public IEnumerator PreloadResources()
    {
        yield return GetResourceLoader(ResourceType.DataTable)!.LoadAll("DataTables", "");
        yield return GetResourceLoader(ResourceType.LuaScript)!.LoadAll("luaScript", ".lua");
    }

    public IEnumerator UnloadUnusedAssets()
    {
        Assets.UnloadUnused();
        LuaService.Instance.FireEvent("NotifyUnloadUnusedAssetsEnd");
        yield break;
    }

    public void UnloadUnusedAssetsCoroutine() => StartRoutine(UnloadUnusedAssets());

    public IEnumerator DirectlyUnloadUnusedAssets()
    {
        Assets.UnloadUnused();
        yield return Wait.FrameEnd;
        LuaService.Instance.FireEvent("OnDirectlyUnloadUnusedAssetsFinished");
    }

    public void DirectlyUnloadUnusedAssetsCoroutine() => StartRoutine(DirectlyUnloadUnusedAssets());

    public void ListenOnLowMemory(Action callback) => lowMemoryHandler += callback;

    public void UnlistenOnLowMemory(Action callback) => lowMemoryHandler -= callback;

    /// <summary>Empties every cache and lets go of what nothing uses. A call while one is under way is dropped.</summary>
    public void GC()
    {
        if (cleaningMemory) return;
        cleaningMemory = true;
        StartRoutine(Clean());
    }

    IEnumerator Clean()
    {
        try
        {
            lowMemoryHandler?.Invoke();
            yield return null;
            yield return UnloadUnusedAssets();
        }
        finally
        {
            cleaningMemory = false;   // one failure must not end all cleaning
        }
    }

    public bool GetResourceType(string path, out ResourceType type)
    {
        type = Array.Find(Filters, filter => path.Contains(filter.Folder, StringComparison.OrdinalIgnoreCase)).Type;
        return type != ResourceType.None;
    }

    /// <summary>The template itself, not a copy.</summary>
    public SceneObject? LoadGameObject(string path)
    {
        if (GetResourceType(path, out var type)) return GetResourceLoader(type)?.Load<SceneObject>(path);
        var found = LoadFromResources<SceneObject>(path);
        if (found is not null) found.ActiveSelf = true;
        return found;
    }

    public Operation<SceneObject?>? LoadGameObjectAsync(string path)
    {
        if (!GetResourceType(path, out var type)) VXDebug.LogError("Can not find resource type: " + path);
        return GetResourceLoader(type)?.LoadAsync<SceneObject>(path);
    }

    public object? LoadObject(string path) => LoadFromResources(path);

    public object? LoadFromResources(string path) => Assets.Load<object>(path);

    public T? LoadFromResources<T>(string path) where T : class => Assets.Load<T>(path);

    public void Unload(object asset) => Assets.Release(asset);

    /// <summary>The object if it is of the type; one that isn't is destroyed, since nobody else holds it.</summary>
    public T? SafeConvertObject<T>(object? obj) where T : class
    {
        if (obj is null or T) return (T?)obj;
        if (obj is SceneObject sceneObject) sceneObject.Destroy();
        else Assets.Release(obj);
        VXDebug.LogError("SafeConvertObject<T>(), type convert fail.");
        return null;
    }

    protected override void OnInit() => Device.LowMemory += GC;

    protected override void OnRelease()
    {
        Device.LowMemory -= GC;
        StopRoutines();
    }
}
