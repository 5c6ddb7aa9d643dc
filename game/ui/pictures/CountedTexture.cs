using Engine.Drawing;

/// <summary>A picture that several elements show. It goes with the last of them.</summary>
public abstract class CountedTexture(Texture? texture)
{
    public Texture? Texture { get; private set; } = texture;

    /// <summary>How many show it.</summary>
    public int ReferenceCount { get; private set; }

    public void Retain() => ReferenceCount++;

    public void Release()
    {
        if (--ReferenceCount <= 0) Dispose();
    }

    public void Dispose()
    {
        Texture?.Destroy();
        Texture = null;
    }

    /// <summary>Lets go of the pictures that nobody shows.</summary>
    internal static void CheckCaches<T>(Dictionary<string, T> cache) where T : CountedTexture
    {
        foreach (var (source, picture) in cache)
        {
            if (picture.ReferenceCount > 0 && picture.Texture.Alive()) continue;
            picture.Dispose();
            cache.Remove(source);
        }
    }
}
