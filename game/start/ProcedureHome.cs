using System.Collections;

public sealed class ProcedureHome : ProcedureBase
{
    public override string Name => LevelManager.HomeScene;
    public override string SceneName => "Home";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure) => Load(showsProgress: true);
}
