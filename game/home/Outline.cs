using System.Numerics;
using Engine.Drawing;

/// <summary>What is seen of a piece of furniture from afar, as dots on an upright pane through its middle: two of them tell how much one piece hides of the other.</summary>
/// <param name="degree">By how many quarters it is turned.</param>
sealed class Outline(Furniture thing, int degree)
{
    const int Fine = 8;   // dots in a unit
    const int Rows = 72, Columns = 64, Ground = 18;   // and the row at the height of the floor
    const int Ways = 16, Finer = 8;   // from the left to the right and from low to high, of which so many make half a right angle

    const int Margin = 5;   // dots around a piece that look like its own

    readonly Picture?[] pictures = new Picture?[Ways * Ways], surroundings = new Picture?[Ways * Ways];

    readonly record struct Picture(ulong[] Rows, int Dots);

    /// <summary>How much of a piece another one hides that stands before it, from 0 to 1.</summary>
    /// <param name="apart">The way from the piece to the other.</param>
    /// <param name="look">The way from the eye.</param>
    public static float HiddenPart(Outline thing, Outline before, Vector3 apart, Vector3 look) =>
        Common(thing, before, apart, look, static (piece, way) => piece.From(way)) / (float)thing.From(WayOf(look)).Dots;

    /// <summary>How near two pieces are to each other in the picture: the part of their surroundings that they share, in square units.</summary>
    /// <param name="apart">The way from one to the other.</param>
    /// <param name="look">The way from the eye.</param>
    public static float Nearness(Outline one, Outline other, Vector3 apart, Vector3 look) =>
        Common(one, other, apart, look, static (piece, way) => piece.Around(way)) / (float)(Fine * Fine);

    /// <summary>Counts the dots that two pictures have in common.</summary>
    static int Common(Outline one, Outline other, Vector3 apart, Vector3 look, Func<Outline, int, Picture> picture)
    {
        var (aside, steep) = (look.X / look.Z, -look.Y / look.Z);
        var (x, y) = ((int)MathF.Round((apart.X - apart.Z * aside) * Fine), (int)MathF.Round((apart.Y + apart.Z * steep) * Fine));
        if (Math.Abs(x) >= Columns || Math.Abs(y) >= Rows) return 0;
        var (way, common) = (WayOf(look), 0);
        var (seen, before) = (picture(one, way).Rows, picture(other, way).Rows);
        for (var row = Math.Max(0, y); row < Math.Min(Rows, Rows + y); row++)
            common += BitOperations.PopCount(seen[row] & (x < 0 ? before[row - y] >> -x : before[row - y] << x));
        return common;
    }

    static int WayOf(Vector3 look) =>
        Math.Clamp((int)MathF.Round(look.X / look.Z * Finer) + Ways / 2, 0, Ways - 1) * Ways + Math.Clamp((int)MathF.Round(-look.Y / look.Z * Finer), 0, Ways - 1);

    Picture From(int way) => pictures[way] ??= Draw((way / Ways - Ways / 2) / (float)Finer, way % Ways / (float)Finer);

    Picture Around(int way)
    {
        if (surroundings[way] is { } known) return known;
        var (own, rows) = (From(way).Rows, new ulong[Rows]);
        for (var row = 0; row < Rows; row++)
        {
            var broad = own[row];
            for (var i = 1; i <= Margin; i++) broad |= own[row] << i | own[row] >> i;
            for (var i = Math.Max(0, row - Margin); i <= Math.Min(Rows - 1, row + Margin); i++) rows[i] |= broad;
        }
        return (surroundings[way] = new(rows, rows.Sum(BitOperations.PopCount))).Value;
    }

    Picture Draw(float aside, float steep)
    {
        var rows = new ulong[Rows];
        var turn = Matrix4x4.CreateScale(Furniture.Larger * Fine) * Matrix4x4.CreateFromQuaternion(Turns.Euler(new Vector3(0, degree * 90, 0)));
        Matrix4x4.Invert(thing.Transform.WorldMatrix, out var fromWorld);
        foreach (var part in thing.Look.Object.GetAllBelow<MeshRenderer>())
        {
            if (part.Mesh is not { } mesh) continue;
            var place = part.Transform.WorldMatrix * fromWorld * turn;
            var (indices, seen) = (mesh.Indices, Array.ConvertAll(mesh.Vertices, corner => Vector3.Transform(corner.Position, place) is var at ? new Vector2(at.X - at.Z * aside + Columns / 2, at.Y + at.Z * steep + Ground) : default));
            for (var i = 0; i + 2 < indices.Length; i += 3) Fill(rows, seen[indices[i]], seen[indices[i + 1]], seen[indices[i + 2]]);
        }
        return new(rows, Math.Max(1, rows.Sum(BitOperations.PopCount)));
    }

    /// <summary>Fills a triangle, row by row.</summary>
    static void Fill(ulong[] rows, Vector2 a, Vector2 b, Vector2 c)
    {
        var (lowest, highest) = (MathF.Min(a.Y, MathF.Min(b.Y, c.Y)), MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
        for (var row = Math.Max(0, (int)MathF.Ceiling(lowest)); row < Rows && row <= highest; row++)
        {
            var (left, right) = ((float)Columns, -1f);
            Cross(a, b);
            Cross(b, c);
            Cross(c, a);
            for (var x = Math.Max(0, (int)MathF.Ceiling(left)); x < Columns && x <= right; x++) rows[row] |= 1ul << x;

            void Cross(Vector2 from, Vector2 to)
            {
                if (from.Y == to.Y || (row - from.Y) * (row - to.Y) > 0) return;
                var x = from.X + (to.X - from.X) * (row - from.Y) / (to.Y - from.Y);
                (left, right) = (MathF.Min(left, x), MathF.Max(right, x));
            }
        }
    }
}
