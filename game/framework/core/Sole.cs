/// <summary>The one component of its type that a scene or a panel has brought along; null before and after. It sets itself when it comes.</summary>
/// <remarks>The scene holds it. Known here only weakly, it goes with all that it knows once the scene is gone: with a home, that is several megabytes.</remarks>
public static class Sole<T> where T : Component
{
    public static T? Instance
    {
        get => PerWorld<Place>.Current.Known.TryGetTarget(out var instance) ? instance.OrNone() : null;
        set => PerWorld<Place>.Current.Known.SetTarget(value!);
    }

    sealed class Place
    {
        public readonly WeakReference<T> Known = new(null!);
    }
}
