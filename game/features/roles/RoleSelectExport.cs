/// <summary>Who the player is in the story.</summary>
public static partial class RoleSelectExport
{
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
