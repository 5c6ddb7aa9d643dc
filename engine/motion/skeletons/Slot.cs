namespace Engine.Motion;

/// <summary>A slot of one skeleton, as it looks now.</summary>
sealed class Slot(SlotData data, int index, Bone bone)
{
    Skin? skin;
    IReadOnlyDictionary<string, Look>? own;
    string asked = data.Look, shown = "";

    public Bone Bone { get; } = bone;
    public byte Glow { get; } = (byte)(data.Glow * 255);
    public Color Color { get; private set; } = data.Color;
    public Look? Look { get; private set; }

    /// <summary>Slots are drawn in this order; one moved by a whole place passes its neighbour.</summary>
    public float Depth { get; private set; } = index;

    public void Dress(Skin? skin, IReadOnlyDictionary<string, Look>? own)
    {
        (this.skin, this.own) = (skin, own);
        Look = Find(shown);
    }

    public void Rest() => (Color, Depth, asked) = (data.Color, index, data.Look);

    public void Follow(SlotCurves curves, float time)
    {
        if (curves.Color is { } color) Color = data.Color * color.ColorAt(time);
        if (curves.Order is { } order) Depth = index + order.At(time) * 1.001f;
        foreach (var (start, look) in curves.Looks)
            if (start <= time) asked = look;
    }

    /// <summary>Shows the look that was asked for last.</summary>
    public void Settle()
    {
        if (asked == shown) return;
        shown = asked;
        Look = Find(shown);
    }

    Look? Find(string name)
    {
        if (own is not null && own.TryGetValue(name, out var other)) return other;
        if (skin is not null && skin.Looks.TryGetValue((index, name), out other)) return other;
        foreach (var usual in data.Looks)
            if (usual.Name == name) return usual;
        return null;
    }
}
