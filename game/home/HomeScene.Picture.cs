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

    /// <summary>Tells of places for a piece how much would be hidden there, of itself and of all others together: 1 is as much as a whole piece; and how near others are, in square units that both have around them. It is that of the window shape in which it is more. Covered is what fans outside hide of it, and the signs above the picture.</summary>
    /// <param name="carrier">What it would stand on; none for the floor.</param>
    /// <param name="self">The piece, if it stands in the home already.</param>
    /// <param name="planned">Where others will stand, with all that they carry.</param>
    Func<Footprint, (float Hidden, float Near, float Covered)> Overlap(FreeBuildFurniture row, FurnitureInfo? carrier = null, FurnitureInfo? self = null, IReadOnlyDictionary<FurnitureInfo, Footprint>? planned = null)
    {
        const float far = 8;   // units: nothing reaches so far in the picture
        var (known, width, others) = (new Dictionary<Footprint, (float, float, float)>(), ParseSize(row.furnitureSize).X, new List<(Outline Outline, Footprint Cells, Vector3 Spot)>());
        foreach (var piece in furnitureInfos.Values)
        {
            if (piece == carrier || piece == self || piece.Is(kFurnitureTypeFlag.Carpet) || RowOf(piece.itemId) is not { } kind) continue;
            var below = furnitureInfos.GetValueOrDefault(piece.ParentIndex);
            if (below is not null && below == self) continue;   // it comes along
            var (cells, degree, spot) = (piece.Footprint, piece.Degree, SpotOn(below, piece.Footprint));
            if (planned?.TryGetValue(below ?? piece, out var place) is true)
            {
                var before = (below ?? piece).Footprint;
                (cells, spot) = (below is null ? place : cells with { X = cells.X + place.X - before.X, Y = cells.Y + place.Y - before.Y }, spot + GetLocalPos(place) - GetLocalPos(before));
                if (below is null) degree = place.Width == piece.Size.X ? 0 : 1;
            }
            if (OutlineOf(kind, degree) is { } outline) others.Add((outline, cells, spot));
        }
        var (shape, fans, isUnderSigns) = (ShapeOf(row), Scenes.FindAll<HomeFan>().Select(static fan => HomeService.Figure(fan.Transform.Position)).Distinct().ToList(), HomeInputManager.Instance?.worldController.UnderSigns);
        return place => known.TryGetValue(place, out var hidden) ? hidden : known[place] = Weigh(place);

        (float, float, float) Weigh(Footprint place)
        {
            if (OutlineOf(row, place.Width == width ? 0 : 1) is not { } own) return default;
            var (spot, inWide, inNarrow) = (SpotOn(carrier, place), Vector2.Zero, Vector2.Zero);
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
            return (most.X, most.Y, Covered(Bounds.Around(spot + shape.Y / 2 * Vector3.UnitY, shape)));
        }

        float Covered(in Bounds thing)
        {
            var hidden = 0f;
            foreach (var fan in fans) hidden += HiddenPart(thing, fan);
            for (var i = 0; i < SeenPoints && isUnderSigns is not null; i++)
                if (isUnderSigns(SeenPoint(thing, i))) hidden += 1f / SeenPoints;
            return hidden;
        }
    }
}
