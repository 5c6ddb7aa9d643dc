using tbl;

/// <summary>The scenes of the story for scripts. What is done with the main one while there is none has no effect.</summary>
public static partial class GameCinematicExport
{
    public const int INVALID_ID = GameCinematicService.INVALID_ID;

    static GameCinematicExport() => World.Renewed += static () => prevent_Recover = GoalSkip = false;

    static GameCinematicService Service => GameCinematicService.Instance;

    /// <summary>A panel of the story is open: nothing but its answer lets the story go on.</summary>
    public static bool prevent_Recover { get; set; }

    /// <summary>The main character is to be at the end of its walk at once.</summary>
    public static bool GoalSkip { get; set; }

    /// <param name="cinematicPurpose">2 a task, 3 a garden's first task, 4 an activity, 5 a character's day.</param>
    /// <param name="replay">Not used; the scripts have always given one.</param>
    /// <returns>The scene's number, or -1 when it can't be played now.</returns>
    public static int PlayMainCinematic(int cinematicTableId, string sequencePath, int cinematicPurpose, bool replay) =>
        Service.Play(cinematicTableId, sequencePath, true, (kCinematic)cinematicPurpose);

    public static bool PreloadAsset(string sequencePath) => Service.PreloadAsset(sequencePath);
    public static void UnloadAllAssets() { }

    public static void Pause(int sequenceID) => Service.Pause(sequenceID);
    public static void Resume(int sequenceID) => Service.Resume(sequenceID);
    public static void ResumeMain() => Service.Resume(Service.MainCinematicId);

    /// <summary>Lets a scene go on that nothing holds.</summary>
    public static void TryRecover(int sequenceId)
    {
        if (!prevent_Recover) Service.TryRecover(sequenceId);
    }

    public static void ReAwake() => Service.ReAwake(Service.MainCinematicId);

    public static void SkipToFrame(int sequenceID, int targetFrame) => Service.SkipToFrame(sequenceID, targetFrame);
    public static void SkipMainToFrame(int frame) => Service.SkipToFrame(Service.MainCinematicId, frame);
    public static void SkipMainToFrameEnd() => Service.SkipToFrameEnd(Service.MainCinematicId);

    public static void Stop(int sequenceID, int taskid, bool complete) => Service.StopSequence(sequenceID, taskid);

    /// <summary>Leaves the main scene. Its task stays as it was, and may begin anew.</summary>
    public static void StopMainCinemaAndCurrTask() => Stop(GetCurSequenceID(), WorldSurroundings.Current.CurrentTask, false);

    /// <summary>Whether the scene of a task is over, or has never begun.</summary>
    public static bool TaskCinematicIsStopped(int taskId) =>
        TableTaskUtility.Instance.Get(taskId) is { } task && !(IsPlaying() && Service.MainCinematicTableId == task.cinematic);

    /// <summary>The number of the main scene, or -1.</summary>
    public static int GetCurSequenceID() => Service.MainCinematicId;
    public static bool IsPlaying() => Service.IsPlayingMainSequence();

    public static void SetGoalSkip() => GoalSkip = true;

    /// <param name="id">A row of TableTaskPrefab.</param>
    public static void LoadCinematicPrefabByID(int id) => Service.LoadCinematicPrefabByID(id);
    public static void DestroyCinematicPrefabByID(int id) => GameCinematicService.DestoryCinematicPrefabByID(id);

    /// <summary>Puts the player's name in the place of every "{Name}".</summary>
    public static string ReplacePlayerName(string str) => PlayerController.Instance.PlayerDataService.ReplacePlayerName(str);
}
