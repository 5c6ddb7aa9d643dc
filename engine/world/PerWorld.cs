namespace Engine;

/// <summary>State of an engine part that begins anew with each world; made when first asked for.</summary>
public static class PerWorld<T> where T : class, new()
{
    static World? world;
    static T? part;

    public static T Current => world == World.Current ? part! : Make();

    /// <summary>One that can't be made fails for everyone who asks, instead of leaving them what was there before.</summary>
    static T Make()
    {
        (world, part) = (World.Current, null);
        try
        {
            return part = new T();
        }
        catch
        {
            world = null;
            throw;
        }
    }
}
