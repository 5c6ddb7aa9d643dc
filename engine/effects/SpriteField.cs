using System.Numerics;
using Engine.Drawing;

namespace Engine.Effects;

/// <summary>Many pictures strewn over an area, such as flowers and grass: upright ones turn to the eye (billboards), others lie on the ground.</summary>
public sealed class SpriteField : Renderer, IColored
{
    readonly List<Item> items = [];
    Vector3 sortedFor;

    [Authored(Required = true)] public List<Sprite> Sprites { get; set; } = [];

    /// <summary>Where they stand, to the right and ahead of the object; without any they are strewn evenly.</summary>
    [Authored] public List<Vector2> Points { get; set; } = [];

    /// <summary>How many are strewn over which width and depth.</summary>
    [Authored] public int Count { get; set; } = 10;
    [Authored] public Vector2 Area { get; set; } = Vector2.One;

    /// <summary>The area is an ellipse.</summary>
    [Authored] public bool IsRound { get; set; }

    /// <summary>Another number strews them another way.</summary>
    [Authored] public int Seed { get; set; }

    /// <summary>A factor on the size of each.</summary>
    [Authored] public Spread Scale { get; set; } = 1;
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public bool IsLying { get; set; }
    [Authored] public Material Material { get; set; } = Material.Flat;

    /// <summary>A part of the world in which none of them is seen.</summary>
    public Bounds? Clearing { get; set; }

    /// <summary>Where each stands in the world, and how wide and high it is.</summary>
    public IEnumerable<(Vector3 Foot, Vector2 Size)> Standing
    {
        get
        {
            if (items.Count == 0) Strew();
            var placement = Transform.WorldMatrix;
            var size = new Vector3(placement.M21, placement.M22, placement.M23).Length();
            return items.Select(item => (Vector3.Transform(item.Place, placement), item.Sprite.WorldSize * item.Scale * size));
        }
    }

    /// <summary>Strews them anew after a change of what stands above.</summary>
    public void Strew()
    {
        items.Clear();
        var random = new Random(Seed);
        var wanted = Points.Count > 0 ? Points.Count : Count;
        for (var i = 0; items.Count < wanted; i++)
        {
            if (Place(i, random) is not { } place) continue;
            var scale = float.Lerp(Scale.Min, Scale.Max, random.NextSingle());
            items.Add(new Item(new Vector3(place.X, 0, place.Y), Sprites[random.Next(Sprites.Count)], scale, random.Next(2) == 0, 0));
        }
        sortedFor = Vector3.Zero;
    }

    /// <summary>A row of points that keep away from each other however many there are (a low-discrepancy sequence), with a little disorder.</summary>
    Vector2? Place(int i, Random random)
    {
        if (Points.Count > 0) return Points[i];
        const float across = 0.7548777f, ahead = 0.5698403f;
        var place = new Vector2((0.5f + (i + Seed * 7) * across) % 1 * 2 - 1, (0.5f + (i + Seed * 7) * ahead) % 1 * 2 - 1);
        place += new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * (0.6f / MathF.Sqrt(Count));
        return IsRound && place.Length() > 1 ? null : place * Area / 2;
    }

    internal override int Likeness => Material.Likeness;

    protected internal override void Draw(DrawList list)
    {
        if (Sprites.Count == 0 || Color.A <= 0) return;
        if (items.Count == 0) Strew();
        var placement = Transform.WorldMatrix;
        var reach = new Vector3(Area.X / 2 + 1, 2, Area.Y / 2 + 1);   // of what stands at the edge
        if (Points.Count == 0 && !list.Sees(-reach, reach, placement)) return;

        var eye = list.Camera.Transform;
        Sort(eye.Forward, placement);
        var (right, up) = IsLying ? (Transform.Right, Transform.Forward) : (eye.Right, eye.Up);
        var size = new Vector3(placement.M21, placement.M22, placement.M23).Length();
        var color = Color.Pack();
        foreach (var item in items)
        {
            var sprite = item.Sprite;
            if (!sprite.Alive()) continue;
            var (width, height) = (sprite.WorldSize.X * item.Scale * size, sprite.WorldSize.Y * item.Scale * size);
            var foot = Vector3.Transform(item.Place, placement);
            if (Clearing?.Contains(foot) == true) continue;
            var corner = foot - right * (width * sprite.Pivot.X) - up * (height * sprite.Pivot.Y);
            var (left, end) = item.Flipped ? (sprite.UvMax.X, sprite.UvMin.X) : (sprite.UvMin.X, sprite.UvMax.X);
            var quad = list.AddQuads(sprite.Texture, 1, Material);
            quad[0] = new Vertex(corner, new Vector2(left, sprite.UvMin.Y), color);
            quad[1] = new Vertex(corner + up * height, new Vector2(left, sprite.UvMax.Y), color) { Extra = new Vector2(height, 0) };
            quad[2] = new Vertex(corner + up * height + right * width, new Vector2(end, sprite.UvMax.Y), color) { Extra = new Vector2(height, 0) };
            quad[3] = new Vertex(corner + right * width, new Vector2(end, sprite.UvMin.Y), color);
        }
    }

    /// <summary>What is farther comes first; that only changes when the eye turns.</summary>
    void Sort(Vector3 forward, in Matrix4x4 placement)
    {
        if (Vector3.DistanceSquared(forward, sortedFor) < 1e-4f) return;
        sortedFor = forward;
        for (var i = 0; i < items.Count; i++)
            items[i] = items[i] with { Distance = Vector3.Dot(Vector3.TransformNormal(items[i].Place, placement), forward) };
        items.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
    }

    readonly record struct Item(Vector3 Place, Sprite Sprite, float Scale, bool Flipped, float Distance);
}
