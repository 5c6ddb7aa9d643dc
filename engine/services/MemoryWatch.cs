namespace Engine;

/// <summary>Tells of low memory when a garbage collection leaves the machine nearly full.</summary>
/// <remarks>Lives by its finalizer, which runs after a collection: no frame has to ask, and nothing is allocated meanwhile.</remarks>
sealed class MemoryWatch
{
    bool told;

    ~MemoryWatch()
    {
        if (Environment.HasShutdownStarted) return;
        var memory = GC.GetGCMemoryInfo();
        var low = memory.MemoryLoadBytes >= memory.HighMemoryLoadThresholdBytes;
        if (low && !told) World.Current.Tasks.Add(Device.TellLowMemory);
        told = low;
        GC.ReRegisterForFinalize(this);
    }

    public static void Start() => _ = new MemoryWatch();
}
