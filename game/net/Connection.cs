/// <summary>Whether the player can reach the servers at all. Every answer is of this moment.</summary>
public static class Connection
{
    static Connection() => World.Renewed += static () => (IsOnlineMode, PlayerId) = (true, 0);

    /// <summary>The game is played with a server; nothing in the game itself changes it.</summary>
    public static bool IsOnlineMode { get; set; } = true;

    /// <summary>As whom the server knows the player; 0 before the first login. Set by the login.</summary>
    public static ulong PlayerId { get; set; }

    /// <summary>A server on this computer can be reached without a network.</summary>
    public static bool IsNetworkReachability => NetConfig.Instance.IsServerHere || Network.Reach != Reach.None;

    public static bool WhetherConnected => !IsOnlineMode || IsNetworkReachability;

    public static bool WhetherPlayerConnected => IsOnlineMode && IsNetworkReachability;
}
