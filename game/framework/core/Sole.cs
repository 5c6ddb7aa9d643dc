/// <summary>The one component of its type that a scene has brought along; null before and after. It sets itself when it is created.</summary>
public static class Sole<T> where T : Component
{
    public static T? Instance
    {
        get => PerWorld<Place>.Current.Instance.OrNone();
        set => PerWorld<Place>.Current.Instance = value;
    }

    sealed class Place
    {
        public T? Instance;
    }
}
