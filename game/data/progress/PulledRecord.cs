using Google.Protobuf;
using Protocol;

/// <summary>A record that the server's data replaces at a login that takes it.</summary>
public abstract class PulledRecord<TData, TReply> : DataLogic<TData> where TData : class, new() where TReply : class, IMessage
{
    readonly LoginPull<TReply> pull;

    /// <inheritdoc cref="LoginPull{TReply}(MSGID, IMessage, Action{TReply}, string, bool, bool)"/>
    protected PulledRecord(kDataLogicTag tag, MSGID cmd, IMessage request, string caller, bool isAwaited = true) : base(tag) =>
        pull = new(cmd, request, TakeOver, caller, isAwaited);

    public override void Pull() => pull.Start();

    /// <summary>Asks for the server's data outside a login.</summary>
    public void Request() => pull.Request();

    void TakeOver(TReply reply)
    {
        var old = Data;
        Reset();
        Take(reply, old);
        Save();
    }

    /// <summary>Fills the fresh data.</summary>
    /// <param name="old">What was there before, for what the server does not keep.</param>
    protected abstract void Take(TReply reply, TData old);
}
