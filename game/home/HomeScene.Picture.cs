using System.Numerics;
using tbl;

// How pieces hide each other in the picture that the player sees.
public sealed partial class HomeScene
{
    readonly Dictionary<(string Look, int Degree), Outline?> outlines = [];

    Outline? OutlineOf(FreeBuildFurniture row, int degree)
    {
        var kind = (row.furnitureAddress, degree);
        if (!outlines.TryGetValue(kind, out var known)) outlines[kind] = known = LookOf(row) is { } look ? new(look, degree) : null;
        return known;
    }

    /// <summary>Tells of places for a piece how much would be hidden there, of itself and of all others together: 1 is as much as a whole piece; and how near others are, in square units that both have around them. It is that of the window shape in which it is more.</summary>
    Func<Footprint, (float Hidden, float Near)> Overlap(FreeBuildFurniture row)
    {
        const float far = 8;   // units: nothing reaches so far in the picture
        var (known, width, others) = (new Dictionary<Footprint, (float, float)>(), ParseSize(row.furnitureSize).X, new List<(Outline Outline, Footprint Cells, Vector3 Spot)>());
        foreach (var piece in furnitureInfos.Values)
            if (!piece.Is(kFurnitureTypeFlag.Carpet) && RowOf(piece.itemId) is { } kind && OutlineOf(kind, piece.Degree) is { } outline)
                others.Add((outline, piece.Footprint, SpotOn(furnitureInfos.GetValueOrDefault(piece.ParentIndex), piece.Footprint)));
        return place => known.TryGetValue(place, out var hidden) ? hidden : known[place] = Weigh(place);

        (float, float) Weigh(Footprint place)
        {
            if (OutlineOf(row, place.Width == width ? 0 : 1) is not { } own) return default;
            var (spot, inWide, inNarrow) = (GetWorldPos(place), Vector2.Zero, Vector2.Zero);
            var (wide, narrow) = (spot - Transform.Position - Wide, spot - (Transform.Position with { X = GetWorldPos(RoomOf(place)).X }) - Narrow);
            foreach (var (outline, cells, at) in others)
            {
                var apart = at - spot;
                if (MathF.Abs(apart.X) > far || MathF.Abs(apart.Z) > far) continue;
                inWide += Hidden(wide);
                inNarrow += Hidden(narrow);

                Vector2 Hidden(Vector3 look) => new(IsBefore(look) ? Outline.HiddenPart(own, outline, apart, look) : Outline.HiddenPart(outline, own, -apart, look), Outline.Nearness(own, outline, apart, look));

                bool IsBefore(Vector3 look) => cells.Y + cells.Depth <= place.Y || cells.Y < place.Y + place.Depth && MathF.Abs(look.X + apart.X) < MathF.Abs(look.X);   // of two side by side it is the one nearer to the middle of the picture
            }
            var most = Vector2.Max(inWide, inNarrow);
            return (most.X, most.Y);
        }
    }
}
