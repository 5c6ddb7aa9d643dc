namespace Engine;

/// <summary>Collects garbage in small portions. While places come, nearly all that is made stays, and a frame would have to wait until the collector has gone through all of it.</summary>
static class Sweeper
{
    const long Portion = 1_500_000, LargePortion = 2 * Portion;   // bytes; the small one takes less than half a frame
    const int Youngest = 1;           // what has outlived that twice is left alone

    static readonly TimeSpan ShortFrame = TimeSpan.FromMilliseconds(7);

    static long swept;

    /// <summary>At the end of each frame; most leave nothing. One that has done much already leaves it to the next, unless there is too much.</summary>
    /// <param name="worked">How long the frame took without its wait for the screen.</param>
    public static void Sweep(TimeSpan worked)
    {
        var left = GC.GetTotalAllocatedBytes() - swept;
        if (left < Portion || left < LargePortion && worked > ShortFrame) return;
        GC.Collect(Youngest, GCCollectionMode.Forced, blocking: true, compacting: true);   // what stays moves into the gaps between older things
        swept = GC.GetTotalAllocatedBytes();
    }
}
