/// <summary>Why the server's data is to replace what this computer has. The values are sums of bits, whatever their names say.</summary>
public enum kUpdateDataReason { Clear = 0, Default = 1, SyncIdZeror = 2, ServerIsNewer = 3, ResetSync = 4, LastTask = 5, PlayerLost = 8 }

/// <summary>What the synchronisation knows of the player's folder.</summary>
public sealed class DataSyncMeta
{
    public string uuid = "";
    public long ticks = TimeUtil.Now.Ticks;
    public int level = GameHelper.GetStartLevelID();
    public bool forceOnline = true;
    public int updateData = (int)kUpdateDataReason.Default;
    public uint serverTime;
    public uint writeTime;
    public bool acceptedNewUserGift;
    public long syncId;   // the last number given out, should the queue's own file be lost
    public List<int> records = [];   // those that have been written: a file that is missing is lost
    public string player = "", account = "";   // whose folder this is, should the preferences be lost
    public byte[] agreed = [];   // the header of the last request that the server knows as well
}
