using System.Diagnostics;

namespace Engine.Content;

/// <summary>Assets on their way: files are read side by side on worker threads, then the assets are made without holding up a frame.</summary>
sealed class AssetLoad<T> : Operation<T>
{
    static readonly TimeSpan FrameShare = TimeSpan.FromMilliseconds(4);

    readonly AssetSlot?[] slots;
    readonly Func<object?[], T> answer;
    readonly object?[] assets;
    readonly List<Task> reading = [];
    readonly FrameTasks frames = World.Current.Tasks;
    int made;

    public AssetLoad(AssetSlot?[] slots, Func<object?[], T> answer)
    {
        (this.slots, this.answer) = (slots, answer);
        assets = new object?[slots.Length];
        foreach (var slot in slots) slot?.Begin(reading);
        if (reading.Count == 0) Make();
        else if (Assets.Steady) frames.Add(Make);
        else Task.WhenAll(reading).ContinueWith(_ => frames.Add(Make), TaskScheduler.Default);
    }

    public override float Progress =>
        IsDone ? 1 : (float)(reading.Count(static task => task.IsCompleted) + made) / (reading.Count + slots.Length);

    void Make()
    {
        var start = Stopwatch.GetTimestamp();
        while (made < slots.Length)
        {
            assets[made] = slots[made]?.Use();
            made++;
            if (made == slots.Length || Assets.Steady || Stopwatch.GetElapsedTime(start) < FrameShare) continue;
            frames.Add(Make);
            return;
        }
        Finish(answer(assets));
    }
}
