using SkiaSharp;

namespace ContentBuild;

/// <summary>Puts pictures close together on as few pages as they need.</summary>
static class Packing
{
    /// <summary>Air around each picture: smaller copies of a page mix neighbouring pixels.</summary>
    public const int Margin = 4;
    public const int LargestPage = 2048;

    /// <summary>How wide pages are tried, beside the side of a square without a gap; the smallest is taken, as all of it lies in players' memory.</summary>
    static readonly double[] Shapes = [.. Enumerable.Range(0, 25).Select(static step => 0.8 + step * 0.03)];

    public sealed record Page<T>(int Width, int Height, IReadOnlyList<(T Item, SKPointI Place)> Items);

    /// <param name="largest">How wide and high a page gets at most.</param>
    public static List<Page<T>> Pack<T>(IEnumerable<T> items, Func<T, (int Width, int Height)> measure, int largest = LargestPage)
    {
        var open = items.Select(item => new Cell<T>(item, Room(measure(item).Width), Room(measure(item).Height)))
            .OrderByDescending(static cell => cell.Height).ThenByDescending(static cell => cell.Width).ToList();
        var pages = new List<Page<T>>();
        while (open.Count > 0)
        {
            var (side, widest) = (Math.Sqrt(open.Sum(static cell => (double)cell.Width * cell.Height)), open.Max(static cell => cell.Width));
            var tries = Shapes.Select(shape => Math.Clamp(Room((int)(side * shape)), widest, largest)).Distinct().Select(width => Fill(open, width, largest));
            var best = tries.MinBy(static page => (page.Left.Count, page.Page.Width * page.Page.Height));
            pages.Add(best.Page);
            open = best.Left;
        }
        return pages;
    }

    static (Page<T> Page, List<Cell<T>> Left) Fill<T>(List<Cell<T>> cells, int width, int largest)
    {
        var (skyline, placed, left) = (new Skyline(width), new List<(T, SKPointI)>(), new List<Cell<T>>());
        foreach (var cell in cells)
        {
            if (skyline.Place(cell.Width, cell.Height, largest) is { } corner) placed.Add((cell.Item, new SKPointI(corner.X + Margin, corner.Y + Margin)));
            else left.Add(cell);
        }
        return (new Page<T>(width, skyline.Height, placed), left);
    }

    /// <summary>Room for a picture and its air, in steps that keep it sharp in smaller copies.</summary>
    static int Room(int length) => (length + 2 * Margin + 7) / 8 * 8;

    readonly record struct Cell<T>(T Item, int Width, int Height);

    /// <summary>How high a page is filled, column by column; each picture goes where it lies lowest.</summary>
    sealed class Skyline(int width)
    {
        const int Column = 8;
        readonly int[] tops = new int[width / Column];

        public int Height => tops.Max();

        public SKPointI? Place(int itemWidth, int itemHeight, int limit)
        {
            var span = itemWidth / Column;
            var (best, low) = (-1, limit - itemHeight + 1);
            for (var left = 0; left + span <= tops.Length; left++)
            {
                var top = tops.AsSpan(left, span).ToArray().Max();
                if (top < low) (best, low) = (left, top);
            }
            if (best < 0) return null;
            tops.AsSpan(best, span).Fill(low + itemHeight);
            return new SKPointI(best * Column, low);
        }
    }
}
