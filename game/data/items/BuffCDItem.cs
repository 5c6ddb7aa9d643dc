/// <summary>Something that helps the player for a while.</summary>
public sealed class BuffCDItem
{
    /// <summary>The type that keeps levels from taking hearts.</summary>
    public const int EndlessHearts = 1;

    public int buffType, buffID;
    public uint buffStartTime, buffEndTime;   // on the server's clock
    public int timeType = 1, addType = 1, itemId, param;
    public Dictionary<int, int> additional = [];   // the values are the levels in which it acts, if it is bound to some
}
