namespace Engine.Content;

/// <summary>Assets on their way: files are read side by side on worker threads, then the assets are made without holding up a frame.</summary>
sealed class AssetLoad<T> : Operation<T>
{
    readonly AssetSlot?[] slots;
    readonly Func<object?[], T> answer;
    readonly AssetSlot[] missing;   // first what others refer to
    readonly Task[] reading;
    readonly FrameTasks frames = World.Current.Tasks;
    int made;

    public AssetLoad(AssetSlot?[] slots, Func<object?[], T> answer)
    {
        (this.slots, this.answer) = (slots, answer);
        var begun = new List<AssetSlot>();
        foreach (var slot in slots) slot?.Begin(begun);
        missing = [.. begun.Distinct()];
        reading = Array.ConvertAll(missing, static Task (slot) => slot.Reading!);
        if (reading.Length == 0) Make();
        else if (Assets.Steady) frames.Add(Make);
        else Task.WhenAll(reading).ContinueWith(_ => frames.Add(Make), TaskScheduler.Default);
    }

    public override float Progress => IsDone ? 1 : (float)(reading.Count(static task => task.IsCompleted) + made) / (reading.Length * 2);

    /// <summary>One after the other, as long as the frame has time; who asked for them begins in a frame that has some left.</summary>
    void Make()
    {
        while (made < missing.Length)
        {
            missing[made++].Finish();
            if (Frames.HaveTime) continue;
            frames.Add(Make);
            return;
        }
        Finish(answer([.. slots.Select(slot => slot?.Asset is null && missing.Contains(slot) ? null : slot?.Use())]));   // what can't be read isn't tried again
    }
}
