using System.Reflection;
using coremsg;
using VX.Game.CoreMsgcalHandler;

namespace QmNativeCore;

/// <summary>Brings each core event to its presenter. Every board has one.</summary>
public sealed class NativeCodeDispatcher
{
    static readonly (QmEnumProtocal Id, Func<MsgBody, object?> Record)[] Events =
    [
        .. from member in typeof(MsgBody).GetProperties()
           let declared = member.GetCustomAttribute<EventAttribute>()
           where declared is not null
           orderby member.MetadataToken   // as they are written
           let record = typeof(Func<,>).MakeGenericType(typeof(MsgBody), member.PropertyType)
           select (declared.Id, (Func<MsgBody, object?>)member.GetMethod!.CreateDelegate(record)),
    ];

    readonly Dictionary<QmEnumProtocal, ICoreMsgHandler> handlers = [];

    /// <summary>Puts these presenters in the place of all others.</summary>
    public void RegistHandlers(IEnumerable<(QmEnumProtocal Id, ICoreMsgHandler Handler)> presenters)
    {
        UnregistHandlers();
        foreach (var (id, handler) in presenters) RegistProtoHandle(id, handler);
    }

    public void RegistProtoHandle(QmEnumProtocal id, ICoreMsgHandler handler) => handlers.Add(id, handler);

    public void UnregistHandlers() => handlers.Clear();

    /// <summary>An event that nobody presents is dropped.</summary>
    public void DispatchProto(CoreMsg msg)
    {
        if (msg.body is not { } body) return;
        var id = IdOf(body);
        if (handlers.TryGetValue(id, out var handler)) handler.Handle(id, msg);
        else if (body.evt_outside_complete is not null) LevelSurroundings.Current.OnBoostersPlaced();
        else if (body.evt_repeatwin_complete is not null) LevelSurroundings.Current.OnGiftsPlaced();
    }

    static QmEnumProtocal IdOf(MsgBody body)
    {
        foreach (var (id, record) in Events)
            if (record(body) is not null) return id;
        return QmEnumProtocal.ProtoUnkown;
    }

    /// <summary>Takes the event with this id out of a message; null when it has another.</summary>
    public static Func<MsgBody, T?> Record<T>(QmEnumProtocal id) where T : class => (Func<MsgBody, T?>)Array.Find(Events, known => known.Id == id).Record;
}
