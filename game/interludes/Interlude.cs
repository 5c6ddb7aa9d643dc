/// <summary>The story stops for something that the player does on a panel. Scripts show it, and let the scene go on.</summary>
public abstract class Interlude : FEvent
{
    protected static LuaService Scripts => LuaService.Instance;

    /// <summary>Nothing but the answer lets the scene go on, not even the player's return to the game.</summary>
    protected virtual bool IsGuarded => false;

    /// <summary>Opens the panel. False when there is nothing to show, and the scene goes on.</summary>
    protected abstract bool Ask();

    protected override void OnTrigger(float time)
    {
        if (TriggerOnSkip) Held.PauseFollowingEvents(true);   // whoever skips the scene is asked all the same
        else Held.Pause();
        GameCinematicExport.prevent_Recover |= IsGuarded;
        var isAsked = false;
        try
        {
            isAsked = Ask();
        }
        finally   // nobody could answer a question that has failed
        {
            if (!isAsked)
            {
                Free();
                Held.PauseFollowingEvents(false);
                Held.Resume();
            }
        }
    }

    protected override void OnFinish() => Free();
    protected override void OnStop() => Free();

    void Free()
    {
        if (IsGuarded) GameCinematicExport.prevent_Recover = false;
    }

    /// <summary>The row of the task whose scene plays.</summary>
    protected static tbl.TableTask? CurrentTask => tbl.TableTaskUtility.Instance.Get(TaskService.Instance.currentTaskId);
}
