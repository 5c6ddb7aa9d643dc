/// <summary>Copies of one template that are handed out and taken back, where creating and destroying them would cost too much.</summary>
/// <remarks>An idle object is inactive under <see cref="Parent"/>; one handed out lies under the scene's "curUsedRoot" until its user moves it.</remarks>
public sealed class GameObjectPool
{
    public const string DEFAULT_LAYER = "Default";

    readonly Queue<SceneObject> _queue = [];
    readonly HashSet<SceneObject> _set = [];
    readonly List<SceneObject> _pool = [];

    public GameObjectPool(string name, SceneObject template, Transform parent, int reserve = 0)
    {
        (Name, Object, Parent) = (name, template, parent);
        Append(reserve);
    }

    public readonly string Name;
    public readonly SceneObject Object;
    public readonly Transform Parent;

    /// <summary>The pool of every pooled object in the world.</summary>
    public static Dictionary<SceneObject, GameObjectPool> Index => PerWorld<Dictionary<SceneObject, GameObjectPool>>.Current;

    /// <summary>How many objects the pool has made and not destroyed.</summary>
    public int Count => _pool.Count;
    public int UsedCount => Count - _queue.Count;

    /// <summary>Hands out the object that has been idle longest, else a new one; it is still inactive.</summary>
    /// <param name="onCreate">Told the pool's name when a new one must be made.</param>
    public SceneObject Get(Action<string>? onCreate = null)
    {
        while (_queue.TryDequeue(out var idle))
        {
            _set.Remove(idle);
            if (!idle.Alive())   // its scene went while it was idle
            {
                _pool.Remove(idle);
                Index.Remove(idle);
                continue;
            }
            idle.Transform.SetParent(UsedRoot.Find(), keepWorld: false);
            return idle;
        }
        onCreate?.Invoke(Name);
        return Create();
    }

    public SceneObject Create()
    {
        var made = Object.Copy();
        _pool.Add(made);
        Index[made] = this;
        Reset(made, null);
        return made;
    }

    public void Recycle(SceneObject obj)
    {
        obj.Transform.ChangeLayersRecursively(DEFAULT_LAYER);
        Reset(obj, Parent);
        if (_set.Add(obj)) _queue.Enqueue(obj);
        else VXDebug.LogErrorFormat("Recycle Duplicated [{0}]!!!", Name);
    }

    static void Reset(SceneObject obj, Transform? parent)
    {
        obj.Transform.SetParent(parent, keepWorld: false);
        obj.ActiveSelf = false;
        obj.Transform.LocalPosition = default;
        obj.Transform.LocalRotation = System.Numerics.Quaternion.Identity;
        obj.Transform.LocalScale = System.Numerics.Vector3.One;
    }

    public void Append(int count)
    {
        for (var i = 0; i < count; i++) Recycle(Create());
    }

    public void AppendTo(int total) => Append(total - Count);

    public void Clear()
    {
        if (_queue.Count != Count) VXDebug.LogErrorFormat("Not All Objects Comeback to Pool : {0}", Name);
        _set.Clear();
        _queue.Clear();
        RemoveLeakObjects();
    }

    /// <summary>Destroys everything that is still handed out.</summary>
    public void RemoveLeakObjects() => _pool.RemoveAll(made =>
    {
        if (_set.Contains(made)) return false;
        if (made.Alive()) made.Destroy();
        Index.Remove(made);
        return true;
    });

    /// <summary>The place for what is in use; looked for again only when the last one is gone or hidden.</summary>
    sealed class UsedRoot
    {
        SceneObject? known;

        public static Transform? Find()
        {
            var root = PerWorld<UsedRoot>.Current;
            if (root.known is not { ActiveInHierarchy: true }) root.known = Scenes.FindObject("curUsedRoot");
            return root.known?.Transform;
        }
    }
}

/// <summary>Marks an object with the pool it belongs to.</summary>
public sealed class GameObjectPoolGuide : Component
{
    public GameObjectPool? Pool;
}
