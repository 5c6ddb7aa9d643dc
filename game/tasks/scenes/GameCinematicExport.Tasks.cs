// What scripts do with the scene of a task.
public static partial class GameCinematicExport
{
    /// <summary>Leaves the main scene. Its task stays as it was, and may begin anew.</summary>
    public static void StopMainCinemaAndCurrTask() => Stop(GetCurSequenceID(), TaskService.Instance.currentTaskId, false);
}
