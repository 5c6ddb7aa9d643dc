using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>A message of the core taken apart without knowing its type: its fields by number.</summary>
sealed class Message
{
    readonly List<(int Tag, long Number, byte[]? Bytes)> fields = [];

    public Message(ReadOnlySpan<byte> bytes)
    {
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag)) fields.Add(reader.Width == Width.Varint ? (tag, reader.Long(), null) : (tag, 0, reader.Bytes().ToArray()));
    }

    public static (EventKind Kind, Message Content) Event(ReadOnlySpan<byte> bytes)
    {
        var body = new Message(bytes)[2];
        var member = Assert.Single(body.fields);
        return ((EventKind)member.Tag, new Message(member.Bytes));
    }

    /// <summary>A message within the message; it must be there.</summary>
    public Message this[int tag] => new(fields.Single(field => field.Tag == tag).Bytes);

    /// <summary>A single number. The core writes all of them, also 0, because the game keeps what an event leaves out.</summary>
    public int Int(int tag) => (int)fields.Single(field => field.Tag == tag).Number;

    public List<int> Ints(int tag) => [.. fields.Where(field => field.Tag == tag).Select(field => (int)field.Number)];

    public List<Message> All(int tag) => [.. fields.Where(field => field.Tag == tag).Select(field => new Message(field.Bytes))];

    public IEnumerable<byte[]> Fields(int tag) => fields.Where(field => field.Tag == tag).Select(field => field.Bytes!);

    public (int X, int Y) Cell(int tag) => (this[tag].Int(1), this[tag].Int(2));
}
