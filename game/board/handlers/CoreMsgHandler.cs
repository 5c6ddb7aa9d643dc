using coremsg;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Takes one kind of event out of its message and lets it be shown on a board.</summary>
/// <param name="record">The event within the message; null when it has another.</param>
public sealed class CoreMsgHandler<T>(IMapController controller, Func<MsgBody, T?> record, Action<T, IMapController> show) : ICoreMsgHandler
    where T : class
{
    public void Handle(QmEnumProtocal protoId, CoreMsg data)
    {
        if (data.body is { } body && record(body) is { } found) show(found, controller);
    }
}
