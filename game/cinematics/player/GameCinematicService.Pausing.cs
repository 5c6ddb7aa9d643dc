using tbl;

// How scenes wait, go on and jump, and where their characters come from.
public sealed partial class GameCinematicService
{
    public void Pause(int id) => Find(id)?.Pause();

    /// <summary>While the main scene waits, all others do.</summary>
    void OnSequencePaused(FSequence sequence)
    {
        if (sequence.ID != MainCinematicId) return;
        foreach (var other in mPlayingMap.Values.ToArray()) other.Pause();
    }

    /// <summary>Lets a scene go on, also one that an event holds; the main one takes along those that follow it.</summary>
    public void Resume(int id)
    {
        if (Find(id) is not { } sequence) return;
        DoResume(sequence);
        if (id != MainCinematicId) return;
        foreach (var following in mFollowingMainMap.ToArray()) DoResume(following);
    }

    static void DoResume(FSequence sequence)
    {
        sequence.PauseFollowingEvents(false);
        sequence.Play(sequence.CurrentFrame);
    }

    /// <summary>The same, but what an event holds goes on waiting.</summary>
    public void TryRecover(int id)
    {
        if (Find(id) is { IsPaused: true, pauseFollowingEvents: false } sequence) DoResume(sequence);
    }

    /// <summary>Takes a scene to a frame. It goes on from there unless an event on the way wants it to wait.</summary>
    public void SkipToFrame(int id, int targetFrame)
    {
        if (Find(id) is not { } sequence) return;
        sequence.PauseFollowingEvents(false);
        sequence.SetCurrentFrame(targetFrame);
        if (!sequence.pauseFollowingEvents && !sequence.IsStopped) sequence.Resume();
    }

    public void SkipToFrameEnd(int id) => SkipToFrame(id, Find(id)?.Length ?? 0);

    /// <summary>Characters of the scene have come or were replaced.</summary>
    public void ReAwake(int id) => Find(id)?.ReAwake();

    public async void LoadCinematicPrefabByID(int id)
    {
        if (PrefabOf(id, nameof(LoadCinematicPrefabByID)) is { } row && await NPCHolders.Instance.Load(row) is { } character) NPCHolders.Instance.OnNPCLoaded(character, row, kNPCState.Cinematic);
    }

    public static void DestoryCinematicPrefabByID(int id)
    {
        if (PrefabOf(id, nameof(DestoryCinematicPrefabByID)) is { } row) NPCHolders.Instance.Unload(NPCHolders.GetRealPrefabName(row), kNPCState.Cinematic);
    }

    static TableTaskPrefab? PrefabOf(int id, string asker)
    {
        var row = TableTaskPrefabUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError($"[GameCinematicService][{asker}]找不到Prefab资源 {id}");
        return row;
    }
}
