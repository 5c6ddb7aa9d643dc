// What happens when the player arrives in a garden.
public sealed partial class GardenService
{
    /// <summary>Chooses the garden and what happens there, by the procedure that the player comes from.</summary>
    public void DecideEnterhall(string lastProcedureName)
    {
        if (lastProcedureName is LevelManager.LoginScene or LevelManager.GuideScene) Select(MaxUnlockedGardenId);
        SetGardenEnterHall(kGardenEnterHall.EnterHall, CurrentSelectedGardenId);
    }
}
