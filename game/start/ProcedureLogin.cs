using System.Collections;
using VX.Game;

public sealed class ProcedureLogin : ProcedureBase
{
    public override string Name => LevelManager.LoginScene;
    public override string SceneName => "Login";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        LevelManager.Instance.ResetState();
        GameControllerManager.Instance.ClearData();
        ResourceManager.Instance.Reset();
        yield return Load();
        _ = ResourceManager.Instance.StartPreload();   // goes on while the player logs in
        _ = GardenAhead.Prepare();
    }

    /// <summary>Newer content is not left to the scripts: it may be what mends them.</summary>
    public override IEnumerator OnEnded()
    {
        yield return base.OnEnded();
        LoginModuleExport.CheckUpdate();
        if (!ShowsSomething) FailedStart.Answer("Nothing can be pressed at the title.");
    }

    static bool ShowsSomething => PanelService.PanelRoot?.GetAllBelow<Panel>().Exists(static panel => panel.GetVisible()) == true;
}
