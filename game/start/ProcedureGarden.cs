using System.Collections;

public sealed class ProcedureGarden : ProcedureBase
{
    readonly KeptScene hall;

    public ProcedureGarden() => hall = new KeptScene(SceneName);

    public override string Name => LevelManager.GardenScene;
    public override string SceneName => "Hall";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        if (!hall.IsSetUp)
        {
            yield return LoadAlone();
            hall.Keep();
        }
        hall.Show(true);
    }

    public override void ResetState() => hall.Forget();
}
