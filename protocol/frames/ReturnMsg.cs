using Google.Protobuf;

namespace Protocol;

/// <summary>A message as it arrived. An <see cref="ErrorCode"/> of 0 is success.</summary>
/// <remarks>No record: those print all they hold, and messages hold secrets.</remarks>
public sealed class ReturnMsg(int msgId, int errorCode, IMessage? msgData)
{
    public int MsgId => msgId;
    public int ErrorCode => errorCode;

    /// <summary>Missing only where an answer was made up because nobody could be asked.</summary>
    public IMessage? MsgData => msgData;
}
