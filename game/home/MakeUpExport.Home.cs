public static partial class MakeUpExport
{
    /// <summary>Closes the room of a player who has dressed as they please.</summary>
    public static void OutMakeupFree()
    {
        HomeService.Instance.CloseFreeMakeup();   // it still needs the room
        Service.OutMakeUp();
    }
}
