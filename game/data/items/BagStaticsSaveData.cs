/// <summary>What the player has that is no balance.</summary>
public sealed class BagStaticsSaveData
{
    public List<Item> items = [];

    /// <summary>All that the player has of one item.</summary>
    public sealed class Item
    {
        public int id, count;
        public long uuid;
        public int type, inUse;   // of furniture and clothes: its kind, and how many stand in the home
        public uint StartTime, EndTime;   // both 0 when it is for good

        /// <summary>It does not end while a level uses it.</summary>
        public bool LockCountDown { get; set; }
    }
}
