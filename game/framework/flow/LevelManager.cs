using System.Collections;
using Engine.Content;

/// <summary>Switches the game between its procedures, one at a time and in the order asked for.</summary>
public sealed class LevelManager : Singleton<LevelManager>
{
    public const string
        LoginScene = "Login", GardenScene = "Garden", BattleScene = "Battle", GuideScene = "Guide", HomeScene = "Home",
        EmptyScene = "Empty", InitScene = "Init";

    const float Settling = 4;   // seconds in which people and things still come

    readonly OrderedDictionary<string, ProcedureBase> stateMap = [];
    readonly List<ProcedureBase> pendingQueue = [];
    ProcedureBase currentProcedure = new ProcedureEmpty();
    bool inSwitching;

    /// <summary>Makes the procedure known, in place of another one of its name.</summary>
    public void Register(ProcedureBase procedure) => stateMap[procedure.Name] = procedure;

    /// <summary>Asks for a switch; it begins now, or after those that were asked for before.</summary>
    public void LoadLevel(string LevelName)
    {
        var mustWait = inSwitching || pendingQueue.Count > 0;
        if (!stateMap.TryGetValue(LevelName, out var next))
        {
            VXDebug.LogErrorFormat("LevelManager LoadLevel[{0}] FatalError Not Registed!", LevelName);
            if (!mustWait) ProcedureBase.TellEnd();   // the loading screen has come already
        }
        else if (mustWait) pendingQueue.Add(next);
        else StartRoutine(Loading(next));
    }

    public bool IsInBattle() => currentProcedure.Name == BattleScene;
    public bool IsInGarden() => currentProcedure.Name == GardenScene;
    public bool IsInHome() => currentProcedure.Name == HomeScene;
    public string currentProcedureName() => currentProcedure.Name;

    public bool InSwitching => inSwitching;
    public bool InBattleSwitching => inSwitching && IsInBattle();
    public bool InLoginSwitching => inSwitching && currentProcedure.Name is LoginScene or EmptyScene;

    /// <summary>Every procedure begins anew.</summary>
    public void ResetState()
    {
        foreach (var procedure in stateMap.Values) procedure.ResetState();
    }

    /// <summary>The next battle sets its scene up anew.</summary>
    public void ResetBattleFirest() => stateMap[BattleScene].ResetState();

    protected override void OnUpdate()
    {
        if (inSwitching || pendingQueue.Count == 0) return;
        var next = pendingQueue[0];
        pendingQueue.RemoveAt(0);
        StartRoutine(Loading(next));
    }

    /// <summary>Until the new procedure has entered, the old one is the current one.</summary>
    IEnumerator Loading(ProcedureBase next)
    {
        inSwitching = Time.IsHurried = true;
        var last = currentProcedure;
        var arrived = false;
        try
        {
            ProcedureBase.Progress = 0.4f;
            yield return Wait.FrameEnd;

            yield return last.OnLeave(next);
            ProcedureBase.Progress = 0.6f;
            yield return last.OnEmpty();
            ProcedureBase.Progress = 0.7f;
            yield return next.OnEnter(last);
            ProcedureBase.Progress = 0.9f;

            currentProcedure = next;
            yield return next.OnEnded();
            arrived = true;
            if (next.Name != LoginScene) ContentUpdates.Trust();
        }
        finally
        {
            if (!arrived) ReturnToLogin(last, next);
            EndSwitch(arrived);
        }
    }

    /// <summary>After a failed switch neither procedure is whole: the game goes on from the login, then with what else was asked for.</summary>
    void ReturnToLogin(ProcedureBase last, ProcedureBase failed)
    {
        VXDebug.LogError($"[LevelManager][Loading]the switch from {last.Name} to {failed.Name} failed");
        ContentUpdates.Blame($"Nobody can enter \"{failed.Name}\".");
        if (last is ProcedureEmpty && failed.Name == LoginScene)
        {
            currentProcedure = failed;   // there is nowhere else to go, and the way into the game is open all the same
            return;
        }
        currentProcedure = new ProcedureEmpty();   // the one that could not be left must not fail the next switch as well
        pendingQueue.Insert(0, stateMap[LoginScene]);
    }

    /// <summary>Pictures of places that are gone would stay for ever. Now the new place holds all that was got ready for it, and what its making has left can go, too.</summary>
    static IEnumerator LeaveFormerPlace()
    {
        Assets.LeaveOld();
        yield return Wait.Seconds(Settling);
        _ = Task.Run(static () => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false));   // whoever asks waits for its beginning
        yield return Wait.Seconds(3);   // what it finds unused leaves the card, and pictures out of sight come smaller
        FreedMemory.GiveBackAll();
    }

    /// <summary>The loading screen goes away after a failure too, and a script that fails on it blocks no later switch.</summary>
    void EndSwitch(bool arrived)
    {
        try
        {
            if (!arrived && pendingQueue.Count == 0) ProcedureBase.TellEnd();
            ProcedureBase.Progress = 1;
        }
        finally
        {
            inSwitching = Time.IsHurried = false;
            StartRoutine(LeaveFormerPlace());
        }
    }
}
