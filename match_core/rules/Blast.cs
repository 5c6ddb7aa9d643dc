namespace MatchCore;

/// <summary>The cells that a firing special reaches.</summary>
public enum Blast { None, Row, Column, Cross, BigCross, Area, BigArea, Neighbours, Colour, Everything }

static class Blasts
{
    /// <summary>What a rainbow does takes effect this many units of time after it was fired.</summary>
    public const int RainbowDelay = 8;

    /// <summary>The farthest distance at which a blast hits something. Its waves run outwards, one cell in a unit of time.</summary>
    public static int Reach(Blast blast, Layout layout, int centre)
    {
        var across = Math.Max(layout.X(centre), layout.Columns - 1 - layout.X(centre));
        var down = Math.Max(layout.Y(centre), layout.Rows - 1 - layout.Y(centre));
        return blast switch
        {
            Blast.Row => across,
            Blast.Column => down,
            Blast.Cross or Blast.BigCross => Math.Max(across, down),
            Blast.Area => 2,
            Blast.BigArea => 4,
            Blast.Colour or Blast.Everything => RainbowDelay,
            _ => 0,
        };
    }

    /// <summary>Fills in the cells at one distance in reading order, and tells their number. A rainbow's colour is the caller's to find.</summary>
    public static int Ring(Blast blast, Layout layout, int centre, int distance, Span<int> cells)
    {
        var (x, y) = (layout.X(centre), layout.Y(centre));
        var count = 0;
        switch (blast)
        {
            case Blast.Neighbours:
                Add(cells, x, y - 1);
                Add(cells, x - 1, y);
                Add(cells, x + 1, y);
                Add(cells, x, y + 1);
                break;
            case Blast.Everything:
                for (var cell = 0; distance == RainbowDelay && cell < layout.Count; cell++) cells[count++] = cell;
                break;
            case Blast.Row:
                Add(cells, x - distance, y);
                if (distance > 0) Add(cells, x + distance, y);
                break;
            case Blast.Column:
                Add(cells, x, y - distance);
                if (distance > 0) Add(cells, x, y + distance);
                break;
            case Blast.Cross:
                Add(cells, x, y - distance);
                if (distance == 0) break;
                Add(cells, x - distance, y);
                Add(cells, x + distance, y);
                Add(cells, x, y + distance);
                break;
            default:
                for (var dy = -distance; dy <= distance; dy++)
                {
                    for (var dx = -distance; dx <= distance; dx++)
                    {
                        if (Includes(blast, dx, dy, distance)) Add(cells, x + dx, y + dy);
                    }
                }
                break;
        }
        return count;

        void Add(Span<int> into, int column, int row)
        {
            if (layout.Cell(column, row) is var cell and not Layout.Nowhere) into[count++] = cell;
        }
    }

    static bool Includes(Blast blast, int dx, int dy, int distance)
    {
        (dx, dy) = (Math.Abs(dx), Math.Abs(dy));
        return blast == Blast.BigCross ? Math.Min(dx, dy) <= 1 && Math.Max(dx, dy) == distance : dx + dy == distance;
    }
}
