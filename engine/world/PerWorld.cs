namespace Engine;

/// <summary>State of an engine part that begins anew with each world; made when first asked for.</summary>
public static class PerWorld<T> where T : class, new()
{
    static World? world;
    static T? part;

    public static T Current
    {
        get
        {
            if (world == World.Current) return part!;
            world = World.Current;
            return part = new T();
        }
    }
}
