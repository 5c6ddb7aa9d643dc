namespace Engine;

/// <summary>Collects garbage in small portions. While places come, nearly all that is made stays, and a frame would have to wait until the collector has gone through all of it.</summary>
static class Sweeper
{
    const long Portion = 1_500_000;   // bytes, which take less than half a frame
    const int Youngest = 1;           // what has outlived that twice is left alone

    static long swept;

    /// <summary>Once a frame; most frames leave nothing.</summary>
    public static void Sweep()
    {
        if (GC.GetTotalAllocatedBytes() - swept < Portion) return;
        GC.Collect(Youngest, GCCollectionMode.Forced, blocking: true);
        swept = GC.GetTotalAllocatedBytes();
    }
}
