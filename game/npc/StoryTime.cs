using tbl;

/// <summary>Some things hold only from the end of one task to the end of another.</summary>
public static class StoryTime
{
    /// <summary>Whether it is one of these times; without any it always is.</summary>
    public static bool IsNow(IReadOnlyList<ITaskTime> times)
    {
        for (var i = 0; i < times.Count; i++)
            if ((times[i].start_task == 0 || IsDone(times[i].start_task)) && (times[i].end_task == 0 || !IsDone(times[i].end_task))) return true;
        return times.Count == 0;
    }

    static bool IsDone(int task) => WorldSurroundings.Current.IsTaskComplete(task);
}
