using System.Collections;
using Engine.Content;
using Engine.Sound;

/// <summary>What the game is doing as a whole: logging in, walking in a garden, playing a level. Each has its scene.</summary>
public abstract class ProcedureBase
{
    public const string DefaultScene = "EmptyCamera";

    /// <summary>Bytes that lie unused between what lives. They grow with every place, and only a collection for which all waits closes them: a few times an hour, behind the loading screen, for about 30 ms.</summary>
    const long MostHoles = 10_000_000;

    static readonly GameEventDefine.NotifySceneLoadArg notifySceneArg = new();
    static float _progress;

    public abstract string Name { get; }
    public virtual string SceneName => DefaultScene;

    /// <summary>Its scene joins the one before it, which is hidden meanwhile.</summary>
    public virtual bool CoversOthers => false;

    /// <summary>How far the switch under way is, from 0 to 1; the scripts' loading screen hears of every change.</summary>
    public static float Progress
    {
        get => _progress;
        set
        {
            _progress = value;
            SetProgress(value, isGarden: false);
        }
    }

    public static void SetProgress(float progress, bool isGarden) => LuaService.Instance.FireEvent(
        isGarden ? LuaEventDefine.GAME_GARDEN_LOAD_PROGRESS : LuaEventDefine.GAME_LEVEL_LOAD_PROGRESS, (int)(progress * 100f), isGarden);

    /// <summary>The switch is over, wherever it has led: the loading screen may go.</summary>
    public static void TellEnd() => LuaService.Instance.FireEvent(LuaEventDefine.GAME_LEVEL_LOAD_END);

    /// <summary>Brings the procedure's scene; the switch waits for it.</summary>
    public virtual IEnumerator OnEnter(ProcedureBase lastProcedure) => Load(additive: true);

    /// <summary>Runs between two procedures, when memory can be freed.</summary>
    public virtual IEnumerator OnEmpty()
    {
        yield return Wait.FrameEnd;
        if (EngineMemoryInfo.IsLowMem) yield return ResourceService.Instance.UnloadUnusedAssets();
        Speakers.AreFarAhead = GC.GetGCMemoryInfo().FragmentedBytes > MostHoles;
        yield return Wait.FrameEnd;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: Speakers.AreFarAhead, compacting: Speakers.AreFarAhead);   // else the way goes on meanwhile
        Speakers.AreFarAhead = false;
    }

    /// <summary>The scene stays; below a procedure that covers it, it is hidden.</summary>
    public virtual IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        if (SceneName == "") yield break;
        if (Scenes.Find(SceneName) is not { } scene) VXDebug.LogErrorFormat("SceneManager.UnloadSceneAsync sceneName[{0}] not loaded", SceneName);
        else if (nextProcedure.CoversOthers) scene.Hide();
    }

    /// <summary>Tells scripts and game that the player is there. One that fails on it does not take him back.</summary>
    public virtual IEnumerator OnEnded()
    {
        var listeners = TellEnd;
        listeners += TellGame;
        listeners.Tell();
        yield break;
    }

    void TellGame()
    {
        notifySceneArg.SceneName = Name;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NOTIFY_SCENE_LOAD_END, notifySceneArg);
    }

    /// <summary>Forgets what was set up; the next entry begins anew.</summary>
    public virtual void ResetState() { }

    /// <summary>Loads the scene, unless additive in place of all others. Without it nobody can be in the procedure, so the switch fails.</summary>
    /// <param name="showsProgress">The rest of the progress follows the scene.</param>
    protected IEnumerator Load(bool additive = false, bool showsProgress = false)
    {
        var pictures = Assets.Prepare<SceneFile>(SceneName);   // large ones would hold up the first frame
        while (!pictures.IsCompleted) yield return null;
        var start = Progress;
        var load = Scenes.Load(SceneName, additive);
        while (!load.IsDone)
        {
            if (showsProgress) Progress = start + (1 - start) * load.Progress;
            yield return null;
        }
        if (load.Result is null) throw new InvalidOperationException($"Nobody can enter \"{Name}\" without its scene \"{SceneName}\".");
    }
}

/// <summary>The game before its first procedure.</summary>
public sealed class ProcedureEmpty : ProcedureBase
{
    public override string Name => LevelManager.EmptyScene;
    public override string SceneName => "";
}
