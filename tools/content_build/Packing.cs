using SkiaSharp;

namespace ContentBuild;

/// <summary>Puts pictures close together on as few pages as they need.</summary>
static class Packing
{
    /// <summary>Air around each picture: smaller copies of a page mix neighbouring pixels.</summary>
    public const int Margin = 4;
    const int LargestPage = 2048;

    public sealed record Page<T>(int Width, int Height, IReadOnlyList<(T Item, SKPointI Place)> Items);

    public static List<Page<T>> Pack<T>(IEnumerable<T> items, Func<T, (int Width, int Height)> measure)
    {
        var open = items.Select(item => (Item: item, Width: Cell(measure(item).Width), Height: Cell(measure(item).Height)))
            .OrderByDescending(static item => item.Height).ThenByDescending(static item => item.Width).ToList();
        var pages = new List<Page<T>>();
        while (open.Count > 0)
        {
            var area = open.Sum(static item => (double)item.Width * item.Height);
            var width = Math.Clamp(Cell((int)Math.Sqrt(area * 1.1)), open.Max(static item => item.Width), LargestPage);
            var skyline = new Skyline(width);
            var placed = new List<(T, SKPointI)>();
            open.RemoveAll(item =>
            {
                if (skyline.Place(item.Width, item.Height, LargestPage) is not { } corner) return false;
                placed.Add((item.Item, new SKPointI(corner.X + Margin, corner.Y + Margin)));
                return true;
            });
            pages.Add(new Page<T>(width, skyline.Height, placed));
        }
        return pages;
    }

    /// <summary>Room for a picture and its air, in steps that keep it sharp in smaller copies.</summary>
    static int Cell(int length) => (length + 2 * Margin + 7) / 8 * 8;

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
