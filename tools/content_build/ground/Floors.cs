/*
 * Boils the fine heights of the columns down to the coarser cells of a NavMap. ToMap runs its
 * steps on shared arrays: Open gives cells a height and a kind, KeepAway closes those near edges,
 * Link joins open neighbours, and DropIslands closes groups that are too small or too high. Each
 * step builds on what was written before it, and after Open cells are only closed, so the order
 * matters.
 */
using System.Numerics;
using Engine.Navigation;

namespace ContentBuild;

/// <summary>Makes the cells of a map of what stands in the columns of a scene.</summary>
sealed class Floors
{
    const float LeastRoom = 4;   // square units; smaller places, such as the soil of a flower bed, are no ground to walk on

    readonly NavSurface surface;
    readonly Columns columns;
    readonly NavGrid grid;
    /// <summary>
    /// fine holds a height for each column, NaN where there is no floor; heights holds one for each
    /// cell.
    /// </summary>
    readonly float[] fine, heights;
    /// <summary>
    /// Bit n of a cell's links says that one can go from it in direction n of NavMap.Ways.
    /// </summary>
    readonly byte[] kinds, links;

    public Floors(NavSurface surface, Columns columns)
    {
        (this.surface, this.columns) = (surface, columns);
        var clearance = MathF.Max(surface.Clearance, surface.Cell);   // so that no edge lies between two open cells
        grid = new NavGrid(columns.Corner, surface.Cell, columns.Width / Columns.PerCell, columns.Depth / Columns.PerCell, clearance, surface.Headroom);
        fine = new float[columns.Width * columns.Depth];
        (heights, kinds, links) = (new float[grid.Count], new byte[grid.Count], new byte[grid.Count]);
    }

    public NavMap ToMap()
    {
        for (var z = 0; z < columns.Depth; z++)
            for (var x = 0; x < columns.Width; x++) fine[z * columns.Width + x] = columns.Floor(x, z);
        Open();
        KeepAway();
        Link();
        DropIslands();
        return new NavMap { Grid = grid, Heights = heights, Kinds = kinds, Links = links };
    }

    void Open()
    {
        for (var cell = 0; cell < grid.Count; cell++)
        {
            // A cell is judged by its middle column: with 4 columns per cell, cell 1 of the first
            // row reads x = 6, z = 2.
            var (x, z) = (cell % grid.Width * Columns.PerCell + Columns.PerCell / 2, cell / grid.Width * Columns.PerCell + Columns.PerCell / 2);
            var height = fine[z * columns.Width + x];
            heights[cell] = float.IsNaN(height) ? columns.Ground : height;
            kinds[cell] = float.IsNaN(height) ? NavMap.Closed : columns.Kind(x, z, height);
        }
    }

    /// <summary>Closes the cells around every edge: where the ground ends, or is higher or lower than a step.</summary>
    void KeepAway()
    {
        for (var z = 0; z < columns.Depth; z++)
            for (var x = 0; x < columns.Width; x++)
                if (IsEdge(x, z, x + 1, z) || IsEdge(x, z, x, z + 1)) CloseAround(columns.Place(x, z));
    }

    bool IsEdge(int x, int z, int besideX, int besideZ)
    {
        if (besideX >= columns.Width || besideZ >= columns.Depth) return false;
        var (one, other) = (fine[z * columns.Width + x], fine[besideZ * columns.Width + besideX]);
        // Two missing floors make no edge, since a comparison with NaN is false; a single missing
        // one does.
        return float.IsNaN(one) != float.IsNaN(other) || MathF.Abs(one - other) > surface.Step;
    }

    void CloseAround(Vector2 edge)
    {
        var at = (edge - grid.Corner) / grid.Cell;
        var reach = grid.Clearance / grid.Cell;
        // Counted in cells: with at.X = 3 and reach 1, x runs from 2 to 4, but only the middles
        // 2.5 and 3.5 can be nearer than 1.
        for (var z = (int)MathF.Max(at.Y - reach, 0); z <= Math.Min(at.Y + reach, grid.Depth - 1); z++)
            for (var x = (int)MathF.Max(at.X - reach, 0); x <= Math.Min(at.X + reach, grid.Width - 1); x++)
                if (Vector2.Distance(at, new Vector2(x + 0.5f, z + 0.5f)) < reach) kinds[grid.At(x, z)] = NavMap.Closed;
    }

    void Link()
    {
        for (var cell = 0; cell < grid.Count; cell++)
        {
            for (var way = 0; way < 8; way += 2)
                if (Leads(cell, way)) links[cell] |= (byte)(1 << way);
        }
        // A diagonal needs both ways round its corner: direction 7 takes 6 then 0, and 0 then 6.
        // So nobody cuts past a closed cell.
        for (var cell = 0; cell < grid.Count; cell++)
            for (var way = 1; way < 8; way += 2)
                if (LeadsRound(cell, way - 1, way + 1 & 7) && LeadsRound(cell, way + 1 & 7, way - 1)) links[cell] |= (byte)(1 << way);
    }

    bool Leads(int cell, int way)
    {
        var (x, z) = (cell % grid.Width + NavMap.Ways[way].X, cell / grid.Width + NavMap.Ways[way].Z);
        if (!grid.Has(x, z) || kinds[cell] == NavMap.Closed || kinds[grid.At(x, z)] == NavMap.Closed) return false;
        return MathF.Abs(heights[cell] - heights[grid.At(x, z)]) <= surface.Step;
    }

    /// <summary>
    /// The first test guards the second: Beside is asked only for a neighbour that lies on the
    /// grid.
    /// </summary>
    bool LeadsRound(int cell, int first, int then) => Leads(cell, first) && Leads(grid.Beside(cell, first), then);

    /// <summary>Closes what can't be reached from the ground, such as roofs, and places too small to walk in.</summary>
    void DropIslands()
    {
        var (seen, island) = (new bool[grid.Count], new List<int>());
        for (var start = 0; start < grid.Count; start++)
        {
            if (seen[start] || kinds[start] == NavMap.Closed) continue;
            island.Clear();
            island.Add(start);
            seen[start] = true;
            // The list is also the queue and grows while the loop runs. Straight links suffice, as
            // a diagonal exists only where straight ones lead round it.
            for (var i = 0; i < island.Count; i++)
            {
                for (var way = 0; way < 8; way += 2)
                {
                    if ((links[island[i]] >> way & 1) == 0 || seen[grid.Beside(island[i], way)]) continue;
                    seen[grid.Beside(island[i], way)] = true;
                    island.Add(grid.Beside(island[i], way));
                }
            }
            // A single low cell keeps a large enough island. With cells of 0.25 units, 64 of them
            // make 4 square units.
            if (island.Count * grid.Cell * grid.Cell >= LeastRoom && island.Exists(cell => heights[cell] <= columns.Ground + surface.Step)) continue;
            foreach (var cell in island) (kinds[cell], links[cell]) = (NavMap.Closed, 0);
        }
    }
}
