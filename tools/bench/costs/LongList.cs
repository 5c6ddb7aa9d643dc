/*
 * Builds a scrolling list by hand, with a single row as the pattern for its items, and measures
 * what a frame of scrolling costs in time and memory. Make sets up camera, canvas, view and row;
 * Measure gives the list its number of rows and lets Scroll run many times before the one pass
 * that counts. Both figures are averages over the frames of that pass.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Ui;
using Vxf;

namespace Bench;

/// <summary>Scrolls through a list of 10,000 rows, each a picture and a text, whose changes the scripts hear.</summary>
static class LongList
{
    const int Rows = 10_000, Frames = 5_000, ItemsInView = 10;

    [Word("list", Purpose.Always, "what a long list costs")]
    public static void Measure()
    {
        World.Renew();
        ResourceService.Instance.Initialize();
        LuaService.Instance.Init();
        var list = Make();
        list.SetDataSource(Rows);
        // The pauses give the runtime's background compiler time to replace the first, slower
        // code.
        for (var i = 0; i < 20; i++)   // until it is compiled for good
        {
            Scroll(list, Frames);
            Thread.Sleep(50);
        }

        // Counts this thread alone; what other threads allocate meanwhile is left out.
        var before = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        Scroll(list, Frames);
        var taken = Stopwatch.GetElapsedTime(start).TotalMicroseconds / Frames;
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames;
        // The pattern row is itself a child of the content, hence one less.
        var live = list.ScrollRect!.Content!.ChildCount - 1;
        Console.WriteLine($"A list of {Rows} rows, scrolled by a row every second frame");
        Bars.Tell("items", live, bar: ItemsInView);
        Bars.Tell("a frame", taken, "µs");
        Bars.Tell("  allocates", allocated, "B", 0);
        World.Renew();
    }

    static void Scroll(EasyListView list, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // A row takes 110 and a gap of 10, so 60 is half a row: frame 2 stands at 120, one row
            // down. The remainder would keep longer runs 20 rows short of the end; with 5,000
            // frames the last place is 4,999 * 60 = 299,940.
            list.SetScrollValue(i % (Rows - 20) * 60, callScrollUpdate: false);   // as a finger does
            World.Current.Step(Time.FixedStep);
        }
    }

    /// <summary>
    /// The row hangs from the top edge and is as wide as the content less 20. Its height and the
    /// list's spacing make up the 120 that Scroll counts on.
    /// </summary>
    static EasyListView Make()
    {
        new SceneObject("Camera").Add<Camera>().Transform.Position = new Vector3(0, 0, -10);
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>().Object;
        var view = new SceneObject("View", canvas.Transform, rectangle: true);
        view.Rect.SizeDelta = new Vector2(500, 900);
        var content = new SceneObject("Content", view.Transform, rectangle: true);
        content.Rect.Stretch();
        var row = new SceneObject("Row", content.Transform, rectangle: true);
        (row.Rect.AnchorMin, row.Rect.AnchorMax, row.Rect.SizeDelta) = (new Vector2(0, 1), Vector2.One, new Vector2(-20, 110));
        row.Rect.AnchoredPosition = new Vector2(0, -65);
        row.Add<Image>();
        new SceneObject("Text", row.Transform, rectangle: true).Add<Text>().Content = "A row";

        view.Add<Window>();
        view.Add<ScrollView>().Content = content.Rect;
        var list = view.Add<EasyListView>();
        (list.DefaultItem, list.Spacing) = (row.Add<ListViewItem>(), new Vector2(0, 10));
        return list;
    }
}
