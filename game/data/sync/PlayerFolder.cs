/// <summary>Where each player's data lies on this computer.</summary>
/// <remarks>
/// A folder has the number that the server gave the player. A server that has lost its data numbers everybody anew, so the
/// preferences know whose folder it is: an account finds its own again, and nobody opens another's.
/// </remarks>
public static class PlayerFolder
{
    const string Users = "dataSave/", LastPlayerKey = "LastPlayer", PlayerKey = "PlayerOf ", AccountKey = "AccountOf ";

    static PlayerFolder() => World.Renewed += static () => Account = static () => Device.UniqueId;

    /// <summary>Who played here last; before the first login that is the computer itself.</summary>
    public static string LastPlayer
    {
        get => Preferences.GetString(LastPlayerKey, Device.UniqueId);
        set => Preferences.SetString(LastPlayerKey, value);
    }

    /// <summary>Tells who is about to play: an account, or this computer. Set by the login.</summary>
    public static Func<string> Account { get; set; } = static () => Device.UniqueId;

    /// <summary>Everything that this computer keeps of all players. Links lead elsewhere, and are left alone.</summary>
    public static string[] AllFiles() => Directory.Exists(Folders.Persistent + "/" + Users)
        ? Directory.GetFiles(Folders.Persistent + "/" + Users, "*", new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint }) : [];

    /// <summary>Whose folder the account opens: that of its player, who is here already or comes with this login.</summary>
    /// <param name="number">What the server calls the player now.</param>
    public static string Find(string number)
    {
        var player = Preferences.GetString(PlayerKey + Account());
        if (player == "") Keep(player = Preferences.Has(AccountKey + number) ? Account() : number);
        return player;
    }

    /// <summary>The same without a server. What nobody has taken yet is still open to whoever it was.</summary>
    public static string FindAlone() => Preferences.Has(PlayerKey + Account()) || Preferences.Has(AccountKey + LastPlayer) ? Find(LastPlayer) : LastPlayer;

    /// <summary>From now on the player's folder belongs to the account.</summary>
    public static void Keep(string player) => Keep(player, Account());

    static void Keep(string player, string account)
    {
        Preferences.SetString(PlayerKey + account, player);
        Preferences.SetString(AccountKey + player, account);
    }

    /// <summary>The account to which the player's folder belongs; empty while it is anybody's.</summary>
    public static string OwnerOf(string player) => Preferences.GetString(AccountKey + player);

    /// <summary>What the account's player is called; empty for one who has not said it.</summary>
    public static string NameOf(string account) =>
        DataSyncFileSystem.Read<PlayerStaticsSaveData>($"{Of(Preferences.GetString(PlayerKey + account))}{kDataLogicTag.PlayerStatics}.dat").playername;

    /// <summary>Should the preferences be lost, the folders tell whose they are.</summary>
    /// <returns>The accounts in the order in which they came, and the one that played last.</returns>
    public static (string[] All, string Last)? Recover()
    {
        if (Preferences.Has(LastPlayerKey) || !Directory.Exists(Folders.Persistent + "/" + Users)) return null;
        var players = Directory.GetDirectories(Folders.Persistent + "/" + Users).Select(static folder => DataSyncFileSystem.Read<DataSyncMeta>($"{folder}/{DataSyncController.MetaFile}"))
            .Where(static meta => meta.account != "").OrderBy(static meta => meta.player.Length).ThenBy(static meta => meta.player).ToList();
        if (players.OrderBy(static meta => meta.writeTime).LastOrDefault() is not { } last) return null;   // of two in one second the newer player
        players.ForEach(static meta => Keep(meta.player, meta.account));
        (LastPlayer, Device.UniqueId) = (last.player, last.uuid);
        return ([.. players.Select(static meta => meta.account)], last.account);
    }

    /// <summary>With the slash at its end.</summary>
    public static string Of(string openid) => $"{Folders.Persistent}/{Users}{(openid == "" ? "" : FolderName(openid) + "/")}";

    /// <summary>Whether there is a folder of anybody whose id ends so.</summary>
    public static bool IsAny(string ending) =>
        Directory.Exists(Folders.Persistent + "/" + Users) && Directory.EnumerateDirectories(Folders.Persistent + "/" + Users, "*" + FolderName(ending)).Any();

    /// <summary>Whether a server that knows so many of the player's requests can be the one for which this folder has made them.</summary>
    public static bool Fits(string player, long known) =>
        DataSyncFileSystem.Read<DataValidationQueue>(Of(player) + DataSyncController.QueueFile) is var queue && known > 0 && known >= queue.confirmedId && known <= queue.syncId;

    /// <summary>An id may hold anything: whatever could mean something in a path is written as a number.</summary>
    static string FolderName(string openid) => string.Concat(openid.Select(static letter => char.IsAsciiLetterOrDigit(letter) ? letter.ToString() : $"-{(int)letter:x}-"));

    /// <summary>What was played on this computer before anyone had an account becomes a new player's, unless the computer has a player itself.</summary>
    public static void GiveDevicesTo(string openid)
    {
        if (Preferences.GetString(PlayerKey + Device.UniqueId, openid) != openid) return;
        var (own, devices) = (Of(openid), Of(Device.UniqueId));
        if (!Directory.Exists(own) && Directory.Exists(devices) && PlayerFiles.Current.Save()) SafeFile.Patiently(() => Directory.Move(devices, own));
    }

    /// <summary>Keeps what is about to be thrown away, for whoever wants to look into it.</summary>
    public static void KeepCopy(string folder)
    {
        try
        {
            var copy = Directory.CreateDirectory(folder.TrimEnd('/') + ".broken").FullName;
            foreach (var file in Directory.GetFiles(folder)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)), overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            VXDebug.LogError($"[PlayerFolder]{folder} can't be copied: {failure.Message}");
        }
    }
}
