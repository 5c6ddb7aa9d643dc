using System.Collections;
using System.Runtime.CompilerServices;
using Engine.Content;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Game;

/// <summary>A procedure that plays a level: its scene lies over the others and is kept, hidden, between two levels.</summary>
public abstract class ProcedureLevel : ProcedureBase
{
    readonly KeptScene board;

    public override bool CoversOthers => true;

    protected ProcedureLevel() => board = new KeptScene(SceneName);

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        if (!board.IsSetUp)
        {
            board.Unload();
            var tables = PrepareTables();
            while (!tables.IsCompleted) yield return null;
            yield return base.OnEnter(lastProcedure);
            board.Keep();
            if (!board.IsSetUp) VXDebug.LogError($"{SceneName} root objs is null");
            if (Scenes.FindObject(nameof(BattlePrefabContainer))?.Get<BattlePrefabContainer>() is { } container) yield return container.Load();
        }
        board.Show();
        if (BattleUILoader.Instance is { } panels) yield return panels.LoadInSteps();
        var coming = MapTableUtility.Instance.Get(LevelSurroundings.Current.Level) is { } map && Boards.Current is BoardController shown ? shown.BringScenery(map) : Task.CompletedTask;
        var preload = ResourceManager.Instance.StartPreload();
        while (!preload.IsCompleted || !coming.IsCompleted || NativeCoreImport.IsBeginning) yield return null;
    }

    /// <summary>What the board asks for in its first frames, read and made on other threads.</summary>
    static Task PrepareTables() => Assets.Steady ? Task.CompletedTask : Task.WhenAll(AnimationStateTableUtility.Instance.Prepare(), UIBundleBaseUtility.Instance.Prepare(), Task.Run(static () =>
    {
        foreach (var table in (Type[])[typeof(PieceKinds), typeof(PieceStates)]) RuntimeHelpers.RunClassConstructor(table.TypeHandle);
    }));

    /// <summary>The pools are filled while the screen is covered. Then the level that was asked for begins.</summary>
    public override IEnumerator OnEnded()
    {
        yield return ResourceManager.Instance.LoadingInSteps(LevelSurroundings.Current.Level);
        yield return base.OnEnded();
    }

    /// <summary>The level ends before its screen goes, which knows how far the targets are.</summary>
    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        if (nextProcedure.Name == LevelManager.LoginScene) GameControllerManager.Instance.ResetRunningType();
        else GameControllerManager.Instance.RequestEndGame(false);
        LuaService.Instance.FireEvent(LuaEventDefine.QUIT_BATTLE);
        BattleUILoader.Instance?.Unload();
        BattleUILoader.Instance?.DeactiveAllPanels();
        board.Hide();
        if (EngineMemoryInfo.IsLowMem) ResourceManager.Instance.ClearPool();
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

    /// <summary>Clips of the background step back behind the story. The tune, which is an event, is as loud as anywhere.</summary>
    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        AudioManager.Instance.BGM_AduioSource.Volume = 0.2f;
        return base.OnEnter(lastProcedure);
    }
}
