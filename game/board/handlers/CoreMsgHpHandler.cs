namespace VX.Game.CoreMsgcalHandler;

/// <summary>Shows the hit points of obstacles.</summary>
public static class CoreMsgHpHandler
{
    /// <summary>Gives the object the icon that its kind has for these points.</summary>
    public static void ChangeIcon(QMEntityController view, int hp) { }
}
