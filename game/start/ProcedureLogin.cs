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
}
