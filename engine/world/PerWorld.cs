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
        var asked = World.Current;
        world = null;
        part = new T();
        world = asked;   // last: other threads, such as those of the content build, may ask meanwhile
        World.Renewed += Drop;
        return part;
    }

    /// <summary>Without it, a world that is over would stay in memory until the part is asked for again.</summary>
    static void Drop()
    {
        World.Renewed -= Drop;
        if (world != World.Current) (world, part) = (null, null);
    }
}
