using System.Collections;

/// <summary>A procedure that plays a level: its scene lies over the others and is kept, hidden, between two levels.</summary>
public abstract class ProcedureLevel : ProcedureBase
{
    readonly KeptScene board;

    protected ProcedureLevel() => board = new KeptScene(SceneName);

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        if (!board.IsSetUp)
        {
            board.Unload();
            yield return base.OnEnter(lastProcedure);
            board.Keep();
            if (!board.IsSetUp) VXDebug.LogError($"{SceneName} root objs is null");
        }
        board.Show(true);
    }

    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        LuaService.Instance.FireEvent(LuaEventDefine.QUIT_BATTLE);
        board.Show(false);
        yield return base.OnLeave(nextProcedure);
        if (EngineMemoryInfo.NeedHalfCacheCount) board.Unload();
    }

    public override void ResetState() => board.Forget();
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
}
