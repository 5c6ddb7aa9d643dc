/// <summary>The short messages of login and settings. Each is a key of the catalogue.</summary>
public static class LoginPopups
{
    /// <param name="confirmEvent">What the player's yes raises.</param>
    public static void Show(string message, string confirmEvent = "") =>
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", message, new ButtonInfo(confirmEvent), new ButtonInfo("")));
}
