using System.Collections;
using VX.Game;

/// <summary>A procedure that plays a level: its scene lies over the others and is kept, hidden, between two levels.</summary>
public abstract class ProcedureLevel : ProcedureBase
{
    readonly KeptScene board;
    bool _loaded;

    public override bool CoversOthers => true;

    protected ProcedureLevel() => board = new KeptScene(SceneName);

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        if (!board.IsSetUp)
        {
            board.Unload();
            yield return base.OnEnter(lastProcedure);
            board.Keep();
            if (!board.IsSetUp) VXDebug.LogError($"{SceneName} root objs is null");
            if (Scenes.FindObject(nameof(BattlePrefabContainer))?.Get<BattlePrefabContainer>() is { } container) yield return container.Load();
        }
        board.Show();
        var preload = ResourceManager.Instance.StartPreload();
        while (!preload.IsCompleted) yield return null;
    }

    /// <summary>The pools are filled once; later levels find the pieces that every level needs.</summary>
    public override IEnumerator OnEnded()
    {
        if (!_loaded) ResourceManager.Instance.Loading(0);
        _loaded = true;
        return base.OnEnded();
    }

    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        VXMapController.Instance?.DestroyLevel();
        LuaService.Instance.FireEvent(LuaEventDefine.QUIT_BATTLE);
        board.Hide();
        if (EngineMemoryInfo.IsLowMem)
        {
            ResourceManager.Instance.ClearPool();
            _loaded = false;
        }
        ResourceManager.Instance.ClearMapResource();
        ResourceManager.Instance.ClearConstMapResource();
        yield return base.OnLeave(nextProcedure);
        if (EngineMemoryInfo.NeedHalfCacheCount) board.Unload();
    }

    /// <summary>Pieces that went down with panels they had flown to are given up.</summary>
    public override IEnumerator OnEmpty()
    {
        ObjectsPool.Instance?.RemoveLeakObjects();
        yield return base.OnEmpty();
    }

    public override void ResetState()
    {
        board.Forget();
        _loaded = false;
    }
}

public sealed class ProcedureBattle : ProcedureLevel
{
    public override string Name => LevelManager.BattleScene;
    public override string SceneName => "Game";
}

/// <summary>The tutorial that every player begins with.</summary>
public sealed class ProcedureGuide : ProcedureLevel
{
    public override string Name => LevelManager.GuideScene;
    public override string SceneName => "Guide";

    /// <summary>The music steps back behind the story.</summary>
    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        AudioManager.Instance.BGM_AduioSource.Volume = 0.2f;
        return base.OnEnter(lastProcedure);
    }
}
