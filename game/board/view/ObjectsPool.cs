using System.Collections;

/// <summary>Keeps a pool of copies for each template of the board, so that play takes copies instead of making them.</summary>
public sealed class ObjectsPool : Component
{
    readonly Dictionary<string, GameObjectPool> _pools = [];

    /// <summary>The one of this world, or null.</summary>
    public static ObjectsPool? Instance => Sole<ObjectsPool>.Instance;

    public IReadOnlyDictionary<string, GameObjectPool> Pools => _pools;

    /// <summary>The pool of a template, filled up; null when there is no such template.</summary>
    /// <param name="additional">Make so many more copies, instead of up to so many.</param>
    public GameObjectPool? Init(string path, int count = 0, bool additional = false)
    {
        if (TopUp(path, count, additional) is { } known) return known;
        return ResourceService.Instance.LoadGameObject(path) is { } template ? Add(path, template, count) : null;
    }

    /// <summary>The same without waiting for the template to be read.</summary>
    public IEnumerator InitAsync(string path, int count, bool additional = false)
    {
        if (TopUp(path, count, additional) is not null) yield break;
        var load = ResourceService.Instance.LoadGameObjectAsync(path);
        if (load is not null) yield return load;
        if (load?.Result is not { } template) VXDebug.LogErrorFormat("Load ObjectPool Load [{0}] Failed", path);
        else if (TopUp(path, count, additional) is null) Add(path, template, count);   // another load of the same template may have been quicker
    }

    /// <summary>An inactive copy of the template.</summary>
    public SceneObject? Get(string path) => Init(path)?.Get();

    public GameObjectPool? GetGameObjectPool(string path) => _pools.GetValueOrDefault(path);

    /// <summary>Returns a copy to the pool that made it.</summary>
    public static void Recycle(SceneObject? obj)
    {
        if (!obj.Alive()) return;
        if (GameObjectPool.Index.TryGetValue(obj, out var pool))
        {
            pool.Recycle(obj);
            return;
        }
        VXDebug.LogError("Recycle Failed.");
        obj.Destroy();
    }

    /// <summary>Destroys the copies that nobody has returned.</summary>
    public void RemoveLeakObjects()
    {
        foreach (var pool in _pools.Values) pool.RemoveLeakObjects();
    }

    /// <summary>Destroys one pool with its copies.</summary>
    public void Remove(string path)
    {
        if (_pools.Remove(path, out var pool)) pool.Clear();
    }

    public void Clear()
    {
        foreach (var pool in _pools.Values) pool.Clear();
        _pools.Clear();
    }

    protected override void OnCreate() => Sole<ObjectsPool>.Instance = this;

    protected override void OnDestroy() => Clear();

    GameObjectPool? TopUp(string path, int count, bool additional)
    {
        if (!_pools.TryGetValue(path, out var pool)) return null;
        if (additional) pool.Append(count);
        else pool.AppendTo(count);
        return pool;
    }

    GameObjectPool Add(string path, SceneObject template, int count)
    {
        template.ActiveSelf = true;
        return _pools[path] = new GameObjectPool(path, template, Transform, count);
    }
}
