using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

namespace Engine.Ui;

/// <summary>Many pictures as one graphic, such as a wood or a bed of flowers. They share a texture, and stand on their pivots; those farther up stand behind the others.</summary>
public sealed class Collage : Graphic
{
    const float Near = 14;      // so far beside a picture a finger still means it
    const float Leap = 60;      // so small pictures are seen to hop, too
    static readonly Curve Hopping = Curve.Parse("0: 0 InOutSine; 0.1: -0.3 InOutSine; 0.3: 0.3 InOutSine; 0.5: -0.2 InOutSine; 0.68: 0.14 InOutSine; 0.84: -0.06 InOutSine; 1: 0");   // by how much it is higher than usual, by seconds

    readonly List<Item> items = [];
    readonly Dictionary<Vector2, double> hops = [];     // when what stands at a place hopped last
    bool isHopping;

    /// <summary>What stands at the <see cref="Points"/>, in turn.</summary>
    [Authored] public List<Sprite> Sprites { get; set => Change(ref field, value); } = [];

    /// <summary>Seen from the pivot of the rectangle.</summary>
    [Authored] public List<Vector2> Points { get; set => Change(ref field, value); } = [];

    /// <summary>A factor on the size of each.</summary>
    [Authored] public Spread Scale { get; set => Change(ref field, value); } = 1;

    /// <summary>How much pictures stretch when they hop: 1 is what stands, and what lies flat gives way less.</summary>
    [Authored] public float Spring { get; set; } = 1;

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
        hops.Clear();
        Refill();
    }

    /// <summary>Lets the picture hop that is meant by a point of the rectangle's coordinates; null where there is none.</summary>
    public Sprite? Hop(Vector2 point)
    {
        var nearest = All().OrderBy(item => item.Away(point)).FirstOrDefault();
        if (nearest.Sprite is null || nearest.Away(point) >= 1) return null;
        hops[nearest.Place] = Time.Now;
        Refill();
        return nearest.Sprite;
    }

    protected override void Fill(Shape shape)
    {
        isHopping = false;
        foreach (var item in All().OrderByDescending(static item => item.Place.Y))
        {
            var since = hops.TryGetValue(item.Place, out var hopped) ? (float)(Time.Now - hopped) : Hopping.End;
            isHopping |= since < Hopping.End;
            var (corner, size) = item.Area(Spring * Hopping.At(since));
            shape.AddQuad(corner, corner + size, item.Sprite.UvMin, item.Sprite.UvMax);
        }
    }

    IEnumerable<Item> All()
    {
        var random = new Random(Points.Count);
        return items.Concat(Points.Select((place, i) => new Item(Sprites[i % Sprites.Count], place, float.Lerp(Scale.Min, Scale.Max, random.NextSingle()))));
    }

    readonly record struct Item(Sprite Sprite, Vector2 Place, float Scale)
    {
        /// <summary>The lower left corner and the size. What is lower than usual is wider, by no more than its shorter side allows, and what is higher leaves the ground.</summary>
        public (Vector2 Corner, Vector2 Size) Area(float stretch = 0)
        {
            var size = Sprite.Size * Scale;
            var shorter = MathF.Min(size.X, size.Y);
            size += new Vector2(-shorter, size.Y) * stretch;
            return (Place - size * Sprite.Pivot + new Vector2(0, (shorter / 2 + Leap) * MathF.Max(stretch, 0)), size);
        }

        /// <summary>How far a point is from the middle: 1 at the edge of an oval, as the corners of pictures are mostly empty.</summary>
        public float Away(Vector2 point)
        {
            var (corner, size) = Area();
            return ((point - corner - size / 2) / (size / 2 + new Vector2(Near))).Length();
        }
    }
}
