using System.Collections;
using tbl;
using static GardenService;

/// <summary>The player is in a garden. Coming from a level he finds it as he left it; else it is made anew.</summary>
public sealed class ProcedureGarden : ProcedureBase
{
    const int ShopGarden = 101;

    bool hasEntered;

    public override string Name => LevelManager.GardenScene;
    public override string SceneName => "Hall";

    static GardenService Gardens => GardenService.Instance;

    public override IEnumerator OnEnter(ProcedureBase lastProcedure)
    {
        var isNew = !hasEntered || IsPlace(lastProcedure);
        if (!hasEntered && lastProcedure != this) yield return Load(showsProgress: true);
        hasEntered = true;
        GardenArrival.DecideEnterhall(lastProcedure.Name);
        GardenAhead.Expect(Gardens.MaxUnlockedGardenId);
        if (Gardens.gardenEnterHall is { type: kGardenEnterHall.PlayFirstTaskCinematic, gardenId: var garden } && TaskService.Instance.taskInfos.gardens.TryGetValue(garden, out var story))
            TaskService.Instance.StartTask(story.FirstTaskId, immediatelyPlay: false);
        var option = isNew ? kOption.Instance : kOption.SetActive;
        yield return Gardens.Load(new GardenLoadInfo(Gardens.currentOwnerId, Gardens.gardenEnterHall.gardenId, isNew, option, option, option));
        if (isNew) Gardens.SetGardenIn(kGardenIn.MySelf);
        OpenShop();
    }

    /// <summary>The coffee shop has guests as soon as the story has opened it.</summary>
    static void OpenShop()
    {
        var isOpen = Gardens.CurrentSelectedGardenId == ShopGarden
            && int.TryParse(ConstTableUtility.Instance.Get("BusinessAiSystemOpenTaskId")?.val, out var opening) && TaskService.GetTaskStatus(opening) == (int)kTaskStatus.Complete;
        if (isOpen) BusinessAiSystem.Instance.Init();
        else BusinessAiSystem.Close();   // another player may have left it open
    }

    /// <summary>Below a level the garden only hides.</summary>
    public override IEnumerator OnLeave(ProcedureBase nextProcedure)
    {
        var isLeft = !nextProcedure.CoversOthers;
        if (IsPlace(nextProcedure)) Gardens.SetGardenIn(kGardenIn.None);
        var option = isLeft ? kOption.Instance : kOption.SetActive;
        return Gardens.Unload(new GardenUnloadInfo(option, option, option));
    }

    public override void ResetState() => hasEntered = false;

    static bool IsPlace(ProcedureBase procedure) => procedure.Name is LevelManager.GardenScene or LevelManager.HomeScene;
}
