/*
 * Plays the scene "Hall", which is loaded only while its KeptScene isn't set up and is otherwise
 * just shown again. Leaving hides it or lets it stand, depending on what comes next, and
 * ResetState makes the KeptScene forget it.
 */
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

    /// <summary>A level only hides the garden, for a quick return.</summary>
    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        // The home scene leaves the hall in view, and so does the garden itself.
        if (nextProcedure.Name is not (LevelManager.GardenScene or LevelManager.HomeScene)) hall.Show(false);
        yield return base.OnLeave(nextProcedure);
    }

    public override void ResetState() => hall.Forget();
}
