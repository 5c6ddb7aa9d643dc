using System.Numerics;
using Engine.Drawing;
using Engine.Effects;

namespace Engine.Ui;

/// <summary>Many pictures as one graphic, such as a wood or a bed of flowers. They share a texture, and stand on their pivots; those farther up stand behind the others.</summary>
public sealed class Collage : Graphic
{
    readonly List<Item> items = [];

    /// <summary>What stands at the <see cref="Points"/>, in turn.</summary>
    [Authored] public List<Sprite> Sprites { get; set => Change(ref field, value); } = [];

    /// <summary>Seen from the pivot of the rectangle.</summary>
    [Authored] public List<Vector2> Points { get; set => Change(ref field, value); } = [];

    /// <summary>A factor on the size of each.</summary>
    [Authored] public Spread Scale { get; set => Change(ref field, value); } = 1;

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

    protected override void Fill(Shape shape)
    {
        foreach (var (sprite, place, scale) in All().OrderByDescending(static item => item.Place.Y))
        {
            var size = sprite.Size * scale;
            var corner = place - size * sprite.Pivot;
            shape.AddQuad(corner, corner + size, sprite.UvMin, sprite.UvMax);
        }
    }

    IEnumerable<Item> All()
    {
        var random = new Random(Points.Count);
        return items.Concat(Points.Select((place, i) => new Item(Sprites[i % Sprites.Count], place, float.Lerp(Scale.Min, Scale.Max, random.NextSingle()))));
    }

    readonly record struct Item(Sprite Sprite, Vector2 Place, float Scale);
}
