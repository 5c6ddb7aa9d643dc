using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture on the graphics card: red, green, blue and alpha, a byte each, with the alpha multiplied in.</summary>
/// <remarks>Pixels are written from the top left, as image files hold them. Texture coordinates count from 0, 0 at the lower left.</remarks>
public class Texture : Living
{
    /// <summary>One white pixel, for plain colour.</summary>
    public static readonly Texture White = new(1, 1, "White");

    /// <summary>What a texture shows that is destroyed, or not read yet.</summary>
    internal static readonly Texture Clear = new(1, 1, "Clear");

    public Texture(int width, int height, string name = "Texture")
    {
        Name = name;
        Width = Math.Max(width, 1);
        Height = Math.Max(height, 1);
        Columns = Columns.AllOf(this);
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Hard pixels instead of smooth ones (no filtering).</summary>
    public bool Crisp { get; init; }

    /// <summary>Coordinates beyond the edge start over (wrap) instead of holding the last pixel (clamp).</summary>
    public bool Repeats { get; init; }

    /// <summary>All of it is white, and only its alpha tells shapes: so it takes a quarter of the memory.</summary>
    public bool IsWhite { get; init; }

    /// <summary>Lies on people and things in the world, where cameras come close.</summary>
    public bool IsOfWorld { get; init; }

    /// <summary>A large picture that covers the window, whatever shape that has, so that some of it lies beyond the edges.</summary>
    public bool IsScenery { get; init; }

    /// <summary>Reads the picture once more, on any thread; it may come halved as often as is said. Only where it can be had again, some of it may leave the card: see <see cref="RestingPictures"/>.</summary>
    internal Func<int, TextureWrite>? Source
    {
        get;
        init
        {
            field = value;
            RestingPictures.Add(this);
        }
    }

    /// <summary>How many of the finest copies are not on the card (its mipmaps begin with the next one).</summary>
    internal int LeftOut;

    /// <summary>The last picture of the window that showed it (<see cref="RestingPictures.Pictures"/>); a later one where it is to stay whole until then.</summary>
    internal int Seen;

    /// <summary>What of it is on the card, and what was seen lately.</summary>
    internal Columns Columns, InSight;

    /// <summary>The picture of the window that last showed more of it than those before.</summary>
    internal int InSightSince;

    /// <summary>Some of what is left out would be seen.</summary>
    internal bool IsResting;

    /// <summary>What was written and is not on the graphics card yet.</summary>
    internal readonly Queue<TextureWrite> Pending = [];

    /// <summary>Changes with all that is written or drawn to it.</summary>
    internal int Version;

    internal CardTexture? OnCard;

    /// <summary>There is nothing of it yet.</summary>
    internal bool IsOutline => OnCard is null && Pending.Count == 0;

    /// <summary>Replaces a part of the picture; x and y count from its top left.</summary>
    /// <remarks>A picture written in one piece also looks good when it is shown much smaller; one filled bit by bit doesn't.</remarks>
    public unsafe void Write(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (x < 0 || y < 0 || x + width > Width || y + height > Height || pixels.Length < width * height * 4)
            throw new ArgumentException($"{width} x {height} pixels ({pixels.Length} bytes) at {x}, {y} don't fit into the texture \"{Name}\" of {Width} x {Height}.");
        if (Card.IsMissing) return;
        var block = new PixelBlock(width * height * 4);
        fixed (byte* from = pixels) SKSwizzle.SwapRedBlue(block.Start, (nint)from, width * height);
        block.Flip(width * 4);
        Write(new TextureWrite(x, Height - y - height, width, height, block));
    }

    internal void Write(TextureWrite write)
    {
        if (!Crisp && write.IsWhole(this)) Write(write.WithSmallerCopies());
        else Write([write]);
    }

    /// <summary>The picture as a whole with its smaller copies, or a part of it.</summary>
    internal void Write(ReadOnlySpan<TextureWrite> copies)
    {
        if (IsDestroyed) return;
        Version++;
        if (copies[0].IsWhole(this)) Forget();
        if (OnCard is null) LeftOut = copies[0].Halvings;
        foreach (var copy in copies) Pending.Enqueue(copy);
    }

    /// <summary>Gets what another texture has on the card.</summary>
    internal void Take(Texture other)
    {
        Forget();
        OnCard?.Release();
        (OnCard, LeftOut, other.OnCard) = (other.OnCard, other.LeftOut, null);
        Version++;
    }

    /// <summary>Does without copies that are not on the card yet.</summary>
    internal void LeaveOut(int finest)
    {
        while (LeftOut < finest && Pending.Count > 1 && Pending.Peek().Halvings == LeftOut)
        {
            Pending.Dequeue().Pixels.Dispose();
            LeftOut++;
        }
    }

    void Forget()
    {
        while (Pending.TryDequeue(out var write)) write.Pixels.Dispose();
        RowsOnCard = 0;
    }

    /// <summary>Rows of the first of them that are there already.</summary>
    internal int RowsOnCard;

    /// <summary>Brings the picture onto the graphics card, a part in each call, so that no frame is held up.</summary>
    /// <returns>Whether there is more to bring.</returns>
    internal bool Prepare()
    {
        Seen = RestingPictures.Pictures + RestingPictures.Waiting;   // for its first look
        return Card.Current?.Textures.Advance(this) ?? false;
    }

    /// <summary>What is on it now; empty pixels where there is no graphics card. It holds up the frame.</summary>
    public virtual Pixels Read()
    {
        var copy = new RenderTexture(Width, Height);
        copy.Paint(this);
        var pixels = copy.Read();
        copy.Destroy();
        return pixels;
    }

    /// <summary>Frees its place on the graphics card at once. It also goes when nothing refers to the texture any more.</summary>
    public virtual void Destroy()
    {
        IsDestroyed = true;
        Forget();
        OnCard?.Release();
        OnCard = null;
    }
}
