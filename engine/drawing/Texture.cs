namespace Engine.Drawing;

/// <summary>A picture on the graphics card, four bytes a pixel with the alpha multiplied in, first row at the top.</summary>
public class Texture : Living
{
    public Texture(int width, int height, string name = "Texture")
    {
        Name = name;
        Width = width;
        Height = height;
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Hard pixels instead of smooth ones.</summary>
    public bool Crisp { get; init; }

    /// <summary>Coordinates beyond the edge start over instead of holding the last pixel.</summary>
    public bool Repeats { get; init; }

    /// <summary>What was written and is not on the graphics card yet.</summary>
    internal readonly Queue<TextureWrite> Pending = [];

    /// <summary>Replaces a part of the picture; x and y count from its top left.</summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> pixels) =>
        Pending.Enqueue(new TextureWrite(x, y, width, height, pixels.ToArray()));
}

readonly record struct TextureWrite(int X, int Y, int Width, int Height, byte[] Pixels);
