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
            yield return Load(showsProgress: true);
            hall.Keep();
        }
        hall.Show();
    }

    public override void ResetState() => hall.Forget();
}
