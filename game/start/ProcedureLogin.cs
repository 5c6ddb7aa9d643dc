using System.Collections;
using VX.Game;

public sealed class ProcedureLogin : ProcedureBase
{
    public override string Name => LevelManager.LoginScene;
    public override string SceneName => "Login";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        if (GameClient.Instance.IsSomebodyElse)
        {
            Preferences.DeleteAll(IsOfPlayer);
            Time.IsHurried = false;   // the cover is drawn, and stays until the title is there
            yield return null;
            App.BeginAnew();
            yield return null;
        }
        NPCHolders.Instance.Clear(NPCHolders.kClearNPC.All_LogOut);   // a garden may still wait below a level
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

    /// <summary>Where people and cameras were when the last player left. All other preferences are the computer's.</summary>
    static bool IsOfPlayer(string key) => key.Contains("_last_position_") || key.Contains("_look_at_transform_") || key.StartsWith("Garden_");
}
