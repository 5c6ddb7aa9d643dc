/// <summary>The player's folder for scripts.</summary>
public static class DataSyncExport
{
    public static string GetDataRoot() => DataSyncController.LOCAL_DATA_ROOT;

    /// <summary>The player has also played elsewhere, and says what goes on: this computer's progress, or the server's. The rest ends.</summary>
    public static void ChooseProgress(bool isHere) => DataSyncController.Instance.ChooseProgress(isHere);

    /// <summary>The player has the gift for new players, and never gets another one.</summary>
    public static void AcceptNewUserGift() => DataSyncController.Instance.SetAcceptedNewUserGift(true);

    public static string DumpDataSyncData() => DataSyncController.Instance.Dump();
    public static string DumpResetDataReasons() => DataSyncController.Instance.DumpResetDataReasons();

    /// <summary>Loads the data of whoever played last, for a start without a connection.</summary>
    public static void DoBeforeLogin() => DataSyncController.Instance.DoBeforeLogin(0, PlayerFolder.FindAlone());
}
