/*
 * Enters by loading the scene before HomeService loads, and leaves the other way round:
 * HomeService unloads before the base's own leaving.
 */
using System.Collections;

/// <summary>The player is at home, or visits somebody from there.</summary>
public sealed class ProcedureHome : ProcedureBase
{
    public override string Name => LevelManager.HomeScene;
    public override string SceneName => "Home";

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        // Runs at the enumerator's first step, not when OnEnter is called.
        ReportExport.Report("FreeBuildEnter", "");
        yield return Load(showsProgress: true);
        yield return HomeService.Instance.Load();
    }

    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        yield return HomeService.Instance.Unload();
        yield return base.OnLeave(nextProcedure);
    }
}
