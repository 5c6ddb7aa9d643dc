using Google.Protobuf;

/// <summary>A request that waits for the server.</summary>
public sealed class DataValidation
{
    public long id;
    public int cmd;
    public uint time;               // on the server's clock
    public uint client_real_time;   // on this computer's clock
    public byte[]? bytes;

    /// <summary>The request itself; the file has its bytes.</summary>
    public IMessage? data { get; internal set; }
}
