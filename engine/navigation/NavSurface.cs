using System.Numerics;

namespace Engine.Navigation;

/// <summary>The ground of a scene on which agents walk (a navigation mesh). The content build works out where, from all that stands there.</summary>
public sealed class NavSurface : Component
{
    NavMap? map;
    byte[] links = [], holes = [];

    /// <summary>The surface on which agents walk: the one that was switched on last.</summary>
    public static NavSurface? Current => PerWorld<List<NavSurface>>.Current is [.., { Map: not null } last] ? last : null;

    /// <summary>What the build has made of the scene. It has the scene's own address.</summary>
    [Authored(Required = true)]
    public NavMap? Map
    {
        get => map;
        set
        {
            map = value;
            links = [.. value?.Links ?? []];
            holes = new byte[links.Length];
            Paths = new PathFinder(this);
            Version++;
        }
    }

    /// <summary>How far the plain ground reaches along x and z, around the object and at its height.</summary>
    [Authored(Required = true)] public Vector2 Size { get; set; }

    /// <summary>The width of the squares in which the ground is divided.</summary>
    [Authored] public float Cell { get; set; } = 0.25f;

    /// <summary>How far the middle of whoever walks stays away from things.</summary>
    [Authored] public float Clearance { get; set; } = 0.35f;

    /// <summary>What hangs higher above the ground can be walked under.</summary>
    [Authored] public float Headroom { get; set; } = 2;

    /// <summary>The highest step that can be taken; from cell to cell slopes rise no more than that either.</summary>
    [Authored] public float Step { get; set; } = 0.3f;

    /// <summary>The layers of the shapes that stand in the way or can be walked on. What has an agent or an obstacle of its own never counts.</summary>
    [Authored] public LayerMask Mask { get; set; } = -1;

    /// <summary>Changes with every hole that is cut or filled.</summary>
    internal int Version { get; private set; }

    internal PathFinder Paths { get; private set; } = null!;

    /// <summary>The walkable place nearest to a point, no farther away than the reach.</summary>
    /// <param name="areas">The kinds of ground that count, a bit for each <see cref="NavArea.Number"/>.</param>
    public bool Nearest(Vector3 point, out Vector3 place, float reach = float.MaxValue, int areas = -1)
    {
        place = point;
        if (Map is not { Grid: var grid }) return false;
        var at = Vector2.Clamp(grid.InCells(point), new Vector2(-1e6f), new Vector2(1e6f));
        var (x, z) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var (best, found) = (reach / grid.Cell, -1);

        // Rings around the point, from the first that touches the grid to the last that can hold something nearer.
        var first = Math.Max(Math.Max(-x, x - grid.Width + 1), Math.Max(Math.Max(-z, z - grid.Depth + 1), 0));
        var last = Math.Max(Math.Max(x, grid.Width - x), Math.Max(z, grid.Depth - z));
        for (var ring = first; ring <= last && ring - 1 <= best; ring++)
        {
            for (var row = Math.Max(z - ring, 0); row <= Math.Min(z + ring, grid.Depth - 1); row++)
            {
                var isWhole = Math.Abs(row - z) == ring;
                for (var column = x - ring; column <= x + ring; column += isWhole || ring == 0 ? 1 : 2 * ring)
                {
                    if (!grid.Has(column, row) || !IsFree(grid.At(column, row), areas)) continue;
                    var distance = Vector2.Distance(at, Within(at, column, row));
                    if (distance > best || (distance == best && found >= 0)) continue;
                    (best, found) = (distance, grid.At(column, row));
                }
            }
        }
        if (found < 0) return false;
        var flat = grid.Corner + Within(at, found % grid.Width, found / grid.Width) * grid.Cell;
        place = OnGround(new Vector3(flat.X, point.Y, flat.Y));
        return true;
    }

    /// <summary>The point of a cell nearest to another, all counted in cells; clearly within, so that rounding can't move it out.</summary>
    static Vector2 Within(Vector2 at, int x, int z) => Vector2.Clamp(at, new Vector2(x + 0.01f, z + 0.01f), new Vector2(x + 0.99f, z + 0.99f));

    /// <summary>Whether one can walk from one place straight to the other.</summary>
    public bool IsStraight(Vector3 from, Vector3 to, int areas = -1)
    {
        if (Map is not { Grid: var grid }) return false;
        var (cell, end) = (grid.At(from), grid.At(to));
        if (cell < 0 || end < 0 || Map.Kinds[cell] == NavMap.Closed) return false;

        // From cell to cell, each time over the side that the line crosses next.
        var (start, way) = (grid.InCells(from), grid.InCells(to) - grid.InCells(from));
        var (x, z) = ((int)start.X, (int)start.Y);
        var (stepsX, stepsZ) = (end % grid.Width - x, end / grid.Width - z);
        var (signX, signZ) = (Math.Sign(stepsX), Math.Sign(stepsZ));
        var nextX = (x + (signX > 0 ? 1 : 0) - start.X) / way.X;
        var nextZ = (z + (signZ > 0 ? 1 : 0) - start.Y) / way.Y;
        for (var (leftX, leftZ) = (Math.Abs(stepsX), Math.Abs(stepsZ)); leftX + leftZ > 0;)
        {
            var alongX = leftZ == 0 || (leftX > 0 && nextX < nextZ);
            if (!Leads(cell, alongX ? (signX > 0 ? 0 : 4) : signZ > 0 ? 2 : 6, areas)) return false;
            if (alongX)
            {
                (cell, leftX) = (cell + signX, leftX - 1);
                nextX += signX / way.X;
            }
            else
            {
                (cell, leftZ) = (cell + signZ * grid.Width, leftZ - 1);
                nextZ += signZ / way.Y;
            }
        }
        return true;
    }

    /// <summary>The point at the height of the ground, which runs evenly from cell to cell.</summary>
    public Vector3 OnGround(Vector3 point)
    {
        if (Map is not { Grid: var grid }) return point;
        var own = grid.At(point);
        if (own < 0 || Map.Kinds[own] == NavMap.Closed) return point;
        var at = grid.InCells(point) - new Vector2(0.5f);
        var (x, z) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y));
        var (right, up) = (at.X - x, at.Y - z);
        return point with
        {
            Y = float.Lerp(float.Lerp(HeightBeside(own, x, z), HeightBeside(own, x + 1, z), right), float.Lerp(HeightBeside(own, x, z + 1), HeightBeside(own, x + 1, z + 1), right), up),
        };
    }

    /// <summary>The height of a cell, or of the own one where nobody can go there from it.</summary>
    float HeightBeside(int own, int x, int z)
    {
        var (grid, heights) = (Map!.Grid, Map.Heights);
        if (!grid.Has(x, z)) return heights[own];
        var way = Array.IndexOf(NavMap.Ways, (x - own % grid.Width, z - own / grid.Width));
        return way >= 0 && (Map.Links[own] >> way & 1) != 0 ? heights[grid.At(x, z)] : heights[own];
    }

    /// <summary>Whether the place lies on the surface, be it in a hole.</summary>
    internal bool Holds(Vector3 place) => Map!.Grid.At(place) is >= 0 and var cell && Map.Kinds[cell] != NavMap.Closed;

    /// <summary>Whether one may stand there: on one of these kinds of ground and in no hole.</summary>
    internal bool IsFree(int cell, int areas) => holes[cell] == 0 && IsAmong(areas, cell);

    /// <summary>Whether one can go on from a cell that way. Whoever stands in a hole, or on ground that is not for them, can leave it.</summary>
    internal bool Leads(int cell, int way, int areas)
    {
        if ((links[cell] >> way & 1) == 0) return false;
        if (areas == -1 || !IsAmong(areas, cell)) return true;
        return IsBeside(way) && ((way & 1) == 0 || (IsBeside(way - 1) && IsBeside(way + 1 & 7)));

        bool IsBeside(int way) => IsAmong(areas, Map!.Grid.Beside(cell, way));
    }

    bool IsAmong(int areas, int cell) => Map!.Kinds[cell] is not NavMap.Closed and var kind && (areas >> kind & 1) != 0;

    /// <summary>Cuts a hole, or fills it again.</summary>
    internal void Cut(in Footprint hole, bool fill = false)
    {
        if (Map is not { Grid: var grid }) return;
        var reach = new Vector2(hole.Reach + grid.Clearance);
        var (from, to) = ((hole.Center - reach - grid.Corner) / grid.Cell, (hole.Center + reach - grid.Corner) / grid.Cell);
        var (left, right) = ((int)Math.Clamp(from.X, 0, grid.Width), (int)Math.Clamp(to.X + 1, 0, grid.Width));
        var (near, far) = ((int)Math.Clamp(from.Y, 0, grid.Depth), (int)Math.Clamp(to.Y + 1, 0, grid.Depth));
        for (var z = near; z < far; z++)
            for (var x = left; x < right; x++)
                if (grid.At(x, z) is var cell && hole.Covers(grid.Middle(cell), Map.Heights[cell], grid)) holes[cell] += (byte)(fill ? -1 : 1);
        for (var z = Math.Max(near - 1, 0); z < Math.Min(far + 1, grid.Depth); z++)
            for (var x = Math.Max(left - 1, 0); x < Math.Min(right + 1, grid.Width); x++) Relink(grid.At(x, z));
        Version++;
    }

    /// <summary>No way leads into a hole from outside, and none past its corner.</summary>
    void Relink(int cell)
    {
        var (grid, open) = (Map!.Grid, Map.Links[cell]);
        for (var way = 0; way < 8 && holes[cell] == 0; way++)
        {
            if ((Map.Links[cell] >> way & 1) == 0 || holes[grid.Beside(cell, way)] == 0) continue;
            open &= (byte)~(1 << way);
            if ((way & 1) == 0) open &= (byte)~(1 << way + 1 | 1 << (way + 7 & 7));
        }
        links[cell] = open;
    }

    internal override void Enlist() => PerWorld<List<NavSurface>>.Current.Add(this);

    internal override void Delist() => PerWorld<List<NavSurface>>.Current.Remove(this);
}
