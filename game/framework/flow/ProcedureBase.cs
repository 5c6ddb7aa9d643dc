using System.Collections;

/// <summary>What the game is doing as a whole: logging in, walking in a garden, playing a level. Each has its scene.</summary>
public abstract class ProcedureBase
{
    public const string DefaultScene = "EmptyCamera";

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

    /// <summary>Brings the procedure's scene; the switch waits for it.</summary>
    public virtual IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        yield return Scenes.Load(SceneName, additive: true);
    }

    /// <summary>Runs between two procedures, when memory can be freed.</summary>
    public virtual IEnumerator OnEmpty()
    {
        yield return Wait.FrameEnd;
        if (EngineMemoryInfo.IsLowMem) yield return ResourceService.Instance.UnloadUnusedAssets();
        GC.Collect();
        yield return Wait.FrameEnd;
    }

    /// <summary>The scene stays; below a procedure that covers it, it is hidden.</summary>
    public virtual IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        if (SceneName == "") yield break;
        if (Scenes.Find(SceneName) is not { } scene) VXDebug.LogErrorFormat("SceneManager.UnloadSceneAsync sceneName[{0}] not loaded", SceneName);
        else if (nextProcedure.CoversOthers) KeptScene.Show(scene, false);
    }

    public virtual IEnumerator OnEnded()
    {
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_LEVEL_LOAD_END);
        notifySceneArg.SceneName = Name;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NOTIFY_SCENE_LOAD_END, notifySceneArg);
        yield break;
    }

    /// <summary>Forgets what was set up; the next entry begins anew.</summary>
    public virtual void ResetState() { }

    /// <summary>Loads the scene in place of all others and lets the rest of the progress follow it.</summary>
    protected IEnumerator LoadAlone()
    {
        var start = Progress;
        var load = Scenes.Load(SceneName);
        while (!load.IsDone)
        {
            Progress = start + (1 - start) * load.Progress;
            yield return null;
        }
    }
}

/// <summary>The game before its first procedure.</summary>
public sealed class ProcedureEmpty : ProcedureBase
{
    public override string Name => LevelManager.EmptyScene;
    public override string SceneName => "";
}
