namespace Vxf;

/// <summary>A service with a scene object of its own: made when first asked for, it outlives every scene until the program ends.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    /// <summary>The one service. Once the program ends none is made any more: what runs then gets the one that was there.</summary>
    public static T Instance
    {
        get
        {
            var state = PerWorld<State>.Current;
            if (!state.Instance.Alive() && !state.IsQuiting) new SceneObject($"(Singleton) {typeof(T).Name}").Add<T>();
            return state.Instance ?? throw new InvalidOperationException($"{typeof(T).Name} is first asked for while the program ends. Ask IsCreated before.");
        }
    }

    public static bool IsCreated => PerWorld<State>.Current.Instance.Alive();

    /// <summary>The service has heard that the program ends; from then on none is made.</summary>
    public static bool IsQuiting => PerWorld<State>.Current.IsQuiting;

    protected virtual void OnInit() { }
    protected virtual void OnRelease() { }
    protected virtual void OnQuitApp() { }

    protected sealed override void OnCreate()
    {
        var state = PerWorld<State>.Current;
        if (state.Instance.Alive())
        {
            Object.DestroyNow();   // scenes that bring a service along may be loaded again
            return;
        }
        Object.Keep();
        state.Instance = (T)this;
        OnInit();
    }

    protected sealed override void OnQuit()
    {
        if (!IsTheOne) return;
        OnQuitApp();
        PerWorld<State>.Current.IsQuiting = true;
    }

    protected sealed override void OnDestroy()
    {
        if (!IsTheOne) return;
        OnRelease();
        if (!IsQuiting) PerWorld<State>.Current.Instance = null;
    }

    bool IsTheOne => PerWorld<State>.Current.Instance == this;

    sealed class State
    {
        public T? Instance;
        public bool IsQuiting;
    }
}

/// <summary>A service that is a plain object: made when first asked for and kept for the whole run.</summary>
public abstract class TSingleton<T> where T : TSingleton<T>, new()
{
    public static T Instance => PerWorld<Place>.Current.Instance;

    sealed class Place
    {
        public readonly T Instance = LuaReplaceable.New<T>();
    }
}
