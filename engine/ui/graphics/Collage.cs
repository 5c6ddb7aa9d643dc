using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

namespace Engine.Ui;

/// <summary>Many pictures as one graphic, such as a wood or a bed of flowers. They share a texture, and stand on their pivots; those farther up stand behind the others.</summary>
public sealed class Collage : Graphic
{
    static readonly Curve Hopping = Curve.Parse("0: 1 InOutSine; 0.1: 0.8 InOutSine; 0.26: 1.16 InOutSine; 0.42: 0.94 InOutSine; 0.56: 1");   // heights by seconds

    readonly List<Item> items = [];
    bool isHopping;

    /// <summary>What stands at the <see cref="Points"/>, in turn.</summary>
    [Authored] public List<Sprite> Sprites { get; set => Change(ref field, value); } = [];

    /// <summary>Seen from the pivot of the rectangle.</summary>
    [Authored] public List<Vector2> Points { get; set => Change(ref field, value); } = [];

    /// <summary>A factor on the size of each.</summary>
    [Authored] public Spread Scale { get; set => Change(ref field, value); } = 1;

    protected override bool IsOutdated => isHopping;

    protected override Texture? Surface => Color.A <= 0 ? null : Shared;

    Texture? Shared => (items.Count > 0 ? items[0].Sprite : Sprites.FirstOrDefault())?.Texture;

    /// <summary>Adds a picture to those that the template gave.</summary>
    public void Add(Sprite sprite, Vector2 place, float scale)
    {
        if (Shared is { } shared && sprite.Texture != shared) Log.Error($"{this} can't show {sprite.Name}: it lies on another texture than {shared.Name}.");
        else items.Add(new Item(sprite, place, scale));
        Refill();
    }

    /// <summary>Takes away what was added.</summary>
    public void Clear()
    {
        items.Clear();
        Refill();
    }

    /// <summary>Lets the nearest of the added pictures hop that is seen at a point of the rectangle's coordinates; null where there is none.</summary>
    public Sprite? Hop(Vector2 point)
    {
        var nearest = -1;
        for (var i = 0; i < items.Count; i++)
            if (items[i].IsAt(point) && (nearest < 0 || items[i].Place.Y <= items[nearest].Place.Y)) nearest = i;
        if (nearest < 0) return null;
        items[nearest] = items[nearest] with { Hopped = Time.Now };
        Refill();
        return items[nearest].Sprite;
    }

    protected override void Fill(Shape shape)
    {
        isHopping = false;
        var random = new Random(Points.Count);
        var all = items.Concat(Points.Select((place, i) => new Item(Sprites[i % Sprites.Count], place, float.Lerp(Scale.Min, Scale.Max, random.NextSingle()))));
        foreach (var item in all.OrderByDescending(static item => item.Place.Y))
        {
            var since = (float)(Time.Now - item.Hopped);
            isHopping |= since < Hopping.End;
            var (corner, size) = item.Area(Hopping.At(since));
            shape.AddQuad(corner, corner + size, item.Sprite.UvMin, item.Sprite.UvMax);
        }
    }

    readonly record struct Item(Sprite Sprite, Vector2 Place, float Scale, double Hopped = double.NegativeInfinity)
    {
        /// <summary>The lower left corner and the size. What is lower than usual is wider, by no more than its shorter side allows.</summary>
        public (Vector2 Corner, Vector2 Size) Area(float height = 1)
        {
            var size = Sprite.Size * Scale;
            size += new Vector2(MathF.Min(size.X, size.Y) * (1 - height), size.Y * (height - 1));
            return (Place - size * Sprite.Pivot, size);
        }

        /// <summary>The corners of pictures are mostly empty.</summary>
        public bool IsAt(Vector2 point)
        {
            var (corner, size) = Area();
            return ((point - corner) / size - new Vector2(0.5f)).Length() < 0.5f;
        }
    }
}
