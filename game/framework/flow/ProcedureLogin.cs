/*
 * Starts over at the login: the level manager's state is reset before the login scene is loaded.
 */
using System.Collections;

public sealed class ProcedureLogin : ProcedureBase
{
    public override string Name => LevelManager.LoginScene;
    public override string SceneName => "Login";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        LevelManager.Instance.ResetState();
        yield return Scenes.Load(SceneName);
    }
}
