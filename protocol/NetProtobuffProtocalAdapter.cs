using Google.Protobuf;
using Pb;

namespace Protocol;

/// <summary>Which message an id stands for: the one that has the id's name, without Cs or Sc. An entry makes an empty one.</summary>
public static class NetProtobuffProtocalAdapter
{
    /// <summary>What the game sends. The offline queue reads its stored requests back with it.</summary>
    public static readonly IReadOnlyDictionary<int, Func<IMessage>> CsMap = NamedWith("Cs");

    /// <summary>What the game receives, and six requests that have always stood here.</summary>
    public static readonly IReadOnlyDictionary<int, Func<IMessage>> ScMap = NamedWith("Sc");

    static Dictionary<int, Func<IMessage>> NamedWith(string direction) => Enum.GetValues<MSGID>()
        .Where(id => $"{id}".StartsWith(direction) && !$"{id}".Contains("BattlePass"))   // those have names, and nobody has ever spoken them
        .ToDictionary(static id => (int)id, MakerOf);

    static Func<IMessage> MakerOf(MSGID id)
    {
        var name = $"{id}"[2..];
        var message = typeof(GameLogonReq).Assembly.GetType($"{typeof(GameLogonReq).Namespace}.{name}")   // the library's own descriptions of all messages take megabytes
            ?? throw new InvalidOperationException($"MSGID.{id} stands for a message {name}, which the schemas don't have. Give both the same name.");
        return () => (IMessage)Activator.CreateInstance(message)!;
    }
}
