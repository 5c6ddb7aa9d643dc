using System.Numerics;

namespace Engine.Navigation;

/// <summary>Finds the ways over a surface: A* from cell to cell, then straight wherever nothing and nobody stands between.</summary>
sealed class PathFinder(NavSurface surface)
{
    const int MostCells = 6000;   // in a frame, then whoever wants a path waits for the next one
    const float Diagonal = 1.4142135f, InHole = 8, InSomebody = 12;
    const float Margin = 0.05f;   // units between who walks and who stands

    readonly PriorityQueue<int, float> open = new();
    readonly List<int> trail = [];
    float[] costs = [];
    int[] before = [], searches = [], taken = [];   // the latter two hold the number of the search that has come there, or found somebody there
    int search, frame, cells, goalX, goalZ;

    NavMap Map => surface.Map!;

    /// <summary>Whether this frame has time left for another search.</summary>
    public bool HasTime => frame != Time.Frame || cells < MostCells;

    /// <summary>Fills in the corners of somebody's way to a place, or to the reachable one nearest to it.</summary>
    public PathStatus Find(NavAgent walker, Vector3 to, List<Vector3> corners)
    {
        var (from, areas) = (walker.Transform.Position, walker.Areas);
        if (frame != Time.Frame) (frame, cells) = (Time.Frame, 0);
        corners.Clear();
        if (!surface.Nearest(to, out var end, areas: areas)) return PathStatus.None;
        if (!surface.Holds(from))
        {
            if (!surface.Nearest(from, out from, areas: areas)) return PathStatus.None;
            corners.Add(from);   // whoever stands beside the surface steps onto it first
        }

        var isThere = IsClear(from, end, walker);
        if (!isThere)
        {
            var (start, goal) = (Map.Grid.At(from), Map.Grid.At(end));
            var reached = Search(start, goal, to, walker);
            isThere = reached == goal;
            if (!isThere) end = Middle(reached);
            Straighten(from, end, start, reached, walker, corners);
        }
        corners.Add(end);
        return isThere && IsSame(to, end) ? PathStatus.Complete : PathStatus.Partial;
    }

    /// <summary>Whether one can walk straight to a place, past nobody.</summary>
    public bool IsClear(Vector3 from, Vector3 to, NavAgent walker) => surface.IsStraight(from, to, walker.Areas) && !Avoidance.IsBlocked(from, to, walker);

    /// <summary>Whether who stands at one place has reached the other; ends are moved by a hair to lie clearly within a cell.</summary>
    bool IsSame(Vector3 to, Vector3 end) => Vector2.Distance(new Vector2(to.X, to.Z), new Vector2(end.X, end.Z)) < 0.1f * Map.Grid.Cell;

    /// <summary>Goes on until it comes to the goal, else to the cell nearest to what was wanted.</summary>
    int Search(int start, int goal, Vector3 wanted, NavAgent walker)
    {
        Begin(goal);
        foreach (var other in NavAgent.All)
            if (Avoidance.Stands(other, walker))
                for (var i = 0; i < Avoidance.SpotsOf(other); i++) Take(Avoidance.Spot(other, i), other.Radius + walker.Radius + Margin);
        var areas = walker.Areas;
        var aim = Map.Grid.InCells(wanted) - new Vector2(0.5f);
        var (nearest, least, width) = (start, float.MaxValue, Map.Grid.Width);
        Reach(start, start, 0, start % width, start / width);
        while (open.TryDequeue(out var cell, out var expected))
        {
            if (cell == goal) return goal;
            var (z, x) = Math.DivRem(cell, width);
            if (expected > costs[cell] + Ahead(x, z) + 1e-3f) continue;   // reached cheaper since
            cells++;
            var distance = Vector2.DistanceSquared(aim, new Vector2(x, z));
            if (distance < least && surface.IsFree(cell, areas)) (nearest, least) = (cell, distance);
            for (var way = 0; way < 8; way++)
            {
                if (!surface.Leads(cell, way, areas)) continue;
                var (stepX, stepZ) = NavMap.Ways[way];
                var next = cell + stepZ * width + stepX;
                var cost = costs[cell] + ((way & 1) == 0 ? 1 : Diagonal) * (!surface.IsFree(next, areas) ? InHole : taken[next] == search ? InSomebody : 1);
                if (searches[next] != search || cost < costs[next]) Reach(next, cell, cost, x + stepX, z + stepZ);
            }
        }
        return nearest;
    }

    void Begin(int goal)
    {
        if (costs.Length != Map.Grid.Count) (costs, before, searches, taken) = (new float[Map.Grid.Count], new int[Map.Grid.Count], new int[Map.Grid.Count], new int[Map.Grid.Count]);
        (goalX, goalZ) = (goal % Map.Grid.Width, goal / Map.Grid.Width);
        search++;
        open.Clear();
    }

    /// <summary>Somebody stands there. They may be squeezed past, or a bridge would be closed by whoever looks at the water.</summary>
    void Take(Vector3 place, float room)
    {
        var (at, reach) = (Map.Grid.InCells(place) - new Vector2(0.5f), room / Map.Grid.Cell);
        for (var z = (int)MathF.Ceiling(at.Y - reach); z <= at.Y + reach; z++)
            for (var x = (int)MathF.Ceiling(at.X - reach); x <= at.X + reach; x++)
                if (Map.Grid.Has(x, z) && Vector2.DistanceSquared(at, new Vector2(x, z)) < reach * reach) taken[Map.Grid.At(x, z)] = search;
    }

    void Reach(int cell, int from, float cost, int x, int z)
    {
        (costs[cell], before[cell], searches[cell]) = (cost, from, search);
        open.Enqueue(cell, cost + Ahead(x, z));
    }

    /// <summary>The cost from a cell to the goal if nothing stood between.</summary>
    float Ahead(int x, int z)
    {
        var (alongX, alongZ) = (Math.Abs(x - goalX), Math.Abs(z - goalZ));
        return Math.Max(alongX, alongZ) + (Diagonal - 1) * Math.Min(alongX, alongZ);
    }

    /// <summary>Keeps a corner only where the next but one can't be reached straight.</summary>
    void Straighten(Vector3 from, Vector3 end, int start, int reached, NavAgent walker, List<Vector3> corners)
    {
        trail.Clear();
        for (var cell = reached; cell != start; cell = before[cell]) trail.Add(cell);
        trail.Add(start);
        var last = from;
        for (var i = trail.Count - 1; i >= -1; i--)
        {
            var next = i < 0 ? end : Middle(trail[i]);
            if (!IsClear(from, next, walker) && last != from) corners.Add(from = last);
            last = next;
        }
    }

    Vector3 Middle(int cell)
    {
        var middle = Map.Grid.Middle(cell);
        return new Vector3(middle.X, Map.Heights[cell], middle.Y);
    }
}
