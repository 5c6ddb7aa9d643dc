// Who only plays levels is reminded that there is a garden.
public sealed partial class TaskService
{
    const int Many = 2;

    int lastLevelContinueSucc;   // the place of the level on the road from which is counted

    static int Reached => GameHelper.GetMapIndexByID(PlayerController.Instance.CurrentLevel);

    /// <summary>Counts won levels from here.</summary>
    public void ForgetWonLevels() => lastLevelContinueSucc = Reached;

    public void OnEnterGardenFromLevel()
    {
        if (Reached - lastLevelContinueSucc > Many) LuaService.Instance.FireEvent("OnLevelContinousSuccess");
    }
}
