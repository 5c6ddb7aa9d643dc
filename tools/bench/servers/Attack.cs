using System.Diagnostics;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Pb;
using Protocol;

namespace Bench;

/// <summary>Sends senseless and damaged requests by the million, and tells whether an honest player notices.</summary>
static class Attack
{
    const int Attackers = 64;

    static readonly MSGID[] Requests = [.. NetProtobuffProtocalAdapter.CsMap.Keys.Concat([40009, 40011, 40013, 40015, 40029, 40031]).Where(static id => id > 40001).Select(static id => (MSGID)id)];

    [Word("server-attack 1000000", Purpose.Fault, "senseless requests")]
    public static void Run(int count)
    {
        using var server = new TriedServer();
        var (sent, cut) = (0, 0);
        var clock = Stopwatch.StartNew();
        var attackers = Enumerable.Range(0, Attackers).Select(i => Task.Run(() => Harm(i))).ToArray();
        var honest = Visitor.Enter(server.World, "honest").Result;
        var slowest = 0.0;
        for (var number = 1; !attackers.All(static attacker => attacker.IsCompleted); number++)
        {
            var start = Stopwatch.GetTimestamp();
            var answer = GameOfflineCommRsp.Parser.ParseFrom(honest.Ask(MSGID.CsGameContinueReq, new GameContinueReq { BaseInfo = new() { Syncid = number } }).Result.Span);
            if (answer.Syncid != number) throw new InvalidDataException($"An honest request was answered with {answer.Syncid} instead of {number}.");
            slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(100);
            if (number % 600 == 0) Console.WriteLine($"  {sent} sent, {server.Megabytes:0} MB");
        }
        Task.WaitAll(attackers);
        Console.WriteLine($"{sent} requests in {clock.Elapsed.TotalSeconds:0} s, hung up on {cut}; an honest player never waited longer than {slowest:0} ms; {server.Megabytes:0} MB");

        async Task Harm(int number)
        {
            var random = new Random(number);
            while (Volatile.Read(ref sent) < count)
            {
                using var attacker = await Visitor.Enter(server.World, $"attacker {number} {random.Next(100)}", house: number + 1);
                try
                {
                    for (var i = 1; Interlocked.Increment(ref sent) < count; i++) await attacker.Send(Damaged(random, i)).WaitAsync(TimeSpan.FromSeconds(20));
                }
                catch (IOException) { Interlocked.Increment(ref cut); }
            }
        }
    }

    static byte[] Damaged(Random random, int number)
    {
        var id = Requests[random.Next(Requests.Length)];
        var message = (NetProtobuffProtocalAdapter.CsMap.GetValueOrDefault((int)id) ?? NetProtobuffProtocalAdapter.ScMap[(int)id])();
        Fill(message, random);
        if (message is IOfflineRequest { BaseInfo: { } header }) header.Syncid = number;
        var frame = Visitor.Frame(id, message);
        const int start = NetProtocalHelper.PrefixSize + NetProtocalHelper.HeaderSize;
        if (random.Next(10) == 0 && frame.Length > start)
            for (var i = random.Next(1, 4); i > 0; i--) frame[random.Next(start, frame.Length)] = (byte)random.Next(256);
        return frame;
    }

    /// <returns>The number of the message.</returns>
    public static int Any(IReadOnlyDictionary<int, Func<IMessage>> messages, Random random, out IMessage message)
    {
        var (id, make) = messages.ElementAt(random.Next(messages.Count));
        Fill(message = make(), random);
        return id;
    }

    static void Fill(IMessage message, Random random)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder().Where(_ => random.Next(5) > 0))
        {
            var place = field.Accessor;
            if (field.IsMap) ((System.Collections.IDictionary)place.GetValue(message))[Value(field.MessageType.Fields[1], random)] = Value(field.MessageType.Fields[2], random);
            else if (field.IsRepeated) for (var i = random.Next(4); i > 0; i--) ((System.Collections.IList)place.GetValue(message)).Add(Value(field, random));
            else place.SetValue(message, Value(field, random));
        }
    }

    static object Value(FieldDescriptor field, Random random)
    {
        var number = random.Next(4) switch { 0 => random.Next(10), 1 => -random.Next(), 2 => int.MaxValue, _ => random.Next(200) };
        switch (field.FieldType)
        {
            case FieldType.String: return new string((char)random.Next(32, 9000), random.Next(30));
            case FieldType.Bool: return number > 5;
            case FieldType.Int64: return (long)number;
            case FieldType.UInt64: return (ulong)number;
            case FieldType.UInt32: return (uint)number;
            case FieldType.Int32: return number;
            default:
                var part = field.MessageType.Parser.ParseFrom([]);
                Fill(part, random);
                return part;
        }
    }
}
