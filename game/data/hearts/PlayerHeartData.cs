/// <summary>The player's hearts, in eight bytes.</summary>
public sealed class PlayerHeartData : IDataSerialize
{
    public int heart;
    public uint startRecoverTimestamp;   // since when the next heart grows; 0 when none does

    public void Deserialize(Stream file)
    {
        var reader = new BinaryReader(file);
        (heart, startRecoverTimestamp) = (reader.ReadInt32(), reader.ReadUInt32());
    }

    public void Serialize(Stream file)
    {
        var writer = new BinaryWriter(file);
        writer.Write(heart);
        writer.Write(startRecoverTimestamp);
    }
}

public sealed class PlayerHeartLogicData(kDataLogicTag tag) : DataLogic<PlayerHeartData>(tag);
