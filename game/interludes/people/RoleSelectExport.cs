/// <summary>Who the player is in the story.</summary>
public static class RoleSelectExport
{
    static RoleStage Stage => RoleStage.Current;

    /// <summary>Dresses those whom the player can be.</summary>
    public static void initRole() => _ = Stage.initRole();

    public static int GetCountRole() => Stage.NpcInfos.Count;

    /// <inheritdoc cref="RoleStage.SetCameraForIndex"/>
    public static int SetCameraForIndex(int index) => Stage.SetCameraForIndex(index);

    public static void SetRoleForIndex(int index) => Stage.Show(index);

    /// <inheritdoc cref="RoleStage.Confirm"/>
    public static void ConfirmRealRoleId() => _ = Stage.Confirm();

    /// <summary>What people call the player who has not said a name yet. The server hears only names that players have chosen.</summary>
    public static void SuggestName(string name)
    {
        if (PlayerController.Instance.PlayerDataService is { HasName: false } player) player.PlayerName = name;
    }

    /// <returns>False for a name without letters, which changes nothing.</returns>
    public static bool ConfirmName(string name)
    {
        if (string.IsNullOrWhiteSpace(name)) return false;
        var player = PlayerController.Instance.PlayerDataService;
        player.PlayerName = name.Trim();
        player.SendOfflineDataForPlayerNameOrSelectRole();
        return true;
    }
}
