/*
 * Damages whole content at random, hands it to the code that reads it, and reports how often that
 * threw, how long the slowest read took and how much the largest allocated. Records, Queues and
 * Frames each build pairs of whole bytes and a reader; Harm picks a pair, has Damaged change a
 * copy, and measures the read. The three kinds run side by side, each with its own samples and
 * random numbers. Nothing is judged by a bar: a reader that never returns keeps Run waiting, and a
 * crash that can't be caught ends the process.
 */
using System.Collections;
using System.Diagnostics;
using Google.Protobuf;
using Protocol;

namespace Bench;

/// <summary>Has the game read damaged files and frames by the million, and tells how long the worst kept it. Whatever they hold, an exception is the most that may happen.</summary>
static class Damage
{
    const int Samples = 200;

    [Word("damage 1000000", Purpose.Fault, "damaged files and frames")]
    public static void Run(int count)
    {
        Task.WaitAll(
            Task.Run(() => Harm("records        ", count, Records())),
            Task.Run(() => Harm("queue files    ", count, Queues())),
            Task.Run(() => Harm("received frames", count, Frames())));
    }

    /// <param name="kinds">Whole content, and what reads it.</param>
    static void Harm(string what, int count, List<(byte[] Whole, Action<byte[]> Read)> kinds)
    {
        // Seeded with the count, so the same count picks and damages the samples in the same
        // order.
        var random = new Random(count);
        var (refused, slowest, largest) = (0, TimeSpan.Zero, 0L);
        for (var i = 0; i < count; i++)
        {
            var (whole, read) = kinds[random.Next(kinds.Count)];
            var content = Damaged(whole, random);
            // Taken after the damage is done, so only the read is measured. The bytes are those of
            // this thread, which keeps the other two tasks out of the number.
            var (start, before) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            try
            {
                read(content);
            }
            catch (Exception)
            {
                // An exception is an accepted outcome. Damage may also leave content readable, so
                // fewer are refused than were damaged.
                refused++;
            }
            largest = Math.Max(largest, GC.GetAllocatedBytesForCurrentThread() - before);
            var taken = Stopwatch.GetElapsedTime(start);
            if (taken > slowest) slowest = taken;
        }
        Console.WriteLine($"{what}  {count} damaged, {refused} refused, the slowest took {slowest.TotalMilliseconds:0} ms, the largest {largest / 1e6:0.0} MB");
    }

    public static byte[] Damaged(byte[] whole, Random random)
    {
        // One in four is cut to between 0 and Length - 1 bytes. The others are copied, because the
        // whole sample is used again.
        var content = random.Next(4) == 0 ? whole[..random.Next(whole.Length)] : [.. whole];
        // Runs one to five times, as a start of 0 still gives one change. Content of four bytes or
        // fewer gets none, since the changes need room for four bytes: with 10 bytes, at is 0 to 5
        // and a write ends at index 8 at the latest.
        for (var change = random.Next(5); change >= 0 && content.Length > 4; change--)
        {
            var at = random.Next(content.Length - 4);
            switch (random.Next(4))
            {
                case 0: BitConverter.TryWriteBytes(content.AsSpan(at), random.Next(3) switch { 0 => int.MaxValue, 1 => -1, _ => random.Next(100_000) }); break;
                case 1: content[at] ^= (byte)(1 << random.Next(8)); break;
                case 2: content.AsSpan(random.Next(content.Length - 4), 4).CopyTo(content.AsSpan(at)); break;
                default: content[at] = (byte)random.Next(256); break;
            }
        }
        return content;
    }

    static List<(byte[], Action<byte[]>)> Records()
    {
        var data = DataSyncConstructor.Init().Select(static record => record.GetType()).Select(static type =>
        {
            while (!type.IsGenericType || type.GetGenericTypeDefinition() != typeof(DataLogic<>)) type = type.BaseType!;
            // The type argument of DataLogic is the data that gets stored. The walk up the base
            // types relies on every record deriving from it.
            return type.GetGenericArguments()[0];
        });
        return [.. data.Append(typeof(DataSyncMeta)).Append(typeof(PlayerFiles.Journal)).SelectMany(static type =>
        {
            // A delegate instead of Invoke lets exceptions through unwrapped and keeps reflection
            // out of the measured time. Returning object this way works only if the data type is a
            // class.
            var read = typeof(DataSyncFileSystem).GetMethod(nameof(DataSyncFileSystem.FromBytes))!.MakeGenericMethod(type).CreateDelegate<Func<byte[], object>>();
            // Twenty samples for each type, with the seeds 0 to 19, so they are filled alike in
            // every run.
            return Enumerable.Range(0, Samples / 10).Select(seed => (DataSyncFileSystem.ToBytes(Filled(type, new Random(seed))), (Action<byte[]>)(content => read(content))));
        })];
    }

    /// <summary>An object of that class with something in each of its fields.</summary>
    static object Filled(Type type, Random random)
    {
        if (type == typeof(string)) return new string((char)random.Next(32, 9000), random.Next(20));
        if (type == typeof(byte[])) return new byte[random.Next(40)];
        if (type.IsPrimitive) return Convert.ChangeType(random.Next(2), type);
        var made = Activator.CreateInstance(type)!;
        for (var i = random.Next(4); i > 0 && made is IList list; i--) list.Add(Filled(type.GetGenericArguments()[0], random));
        // Equal keys overwrite each other, so there may be fewer entries than rounds: int keys are
        // only 0 or 1, which leaves two at most.
        for (var i = random.Next(4); i > 0 && made is IDictionary map; i--) map[Filled(type.GetGenericArguments()[0], random)] = Filled(type.GetGenericArguments()[1], random);
        if (made is ICollection) return made;
        // Only public fields that can be written are filled. Nothing limits the depth, so a class
        // must not contain itself through such fields.
        foreach (var field in type.GetFields().Where(static field => !field.IsStatic && !field.IsInitOnly)) field.SetValue(made, Filled(field.FieldType, random));
        return made;
    }

    /// <summary>The index, and with it the requests, of which one is damaged too.</summary>
    static List<(byte[], Action<byte[]>)> Queues()
    {
        var random = new Random(1);
        return [.. Enumerable.Range(1, Samples).Select(seed =>
        {
            var queue = new DataValidationQueue { syncId = 3 };
            for (var id = 1; id <= 3; id++) queue.Add(new() { id = id });
            var requests = Enumerable.Range(1, 3).Select(id => DataSyncFileSystem.ToBytes(new DataValidation
            {
                id = id, cmd = Attack.Any(NetProtobuffProtocalAdapter.CsMap, random, out var request), bytes = request.ToByteArray(),
            })).ToArray();
            return (DataSyncFileSystem.ToBytes(queue), (Action<byte[]>)(content =>
            {
                // The files are written anew before each read, with fresh damage to the third
                // request, so nothing carries over from the read before.
                for (var id = 1; id <= 3; id++) PlayerFiles.Current.Write(DataValidationQueue.PathOf(id), id == 3 ? Damaged(requests[id - 1], random) : requests[id - 1]);
                // Half of the reads get the whole index instead of the damaged one, so that the
                // damaged request is also met behind an index that is in order.
                DataSyncFileSystem.FromBytes<DataValidationQueue>(random.Next(2) == 0 ? content : DataSyncFileSystem.ToBytes(queue)).OnLoad();
            }));
        })];
    }

    static List<(byte[], Action<byte[]>)> Frames()
    {
        var random = new Random(2);
        // The arguments are evaluated from left to right, so Any has set answer before Frame takes
        // it.
        return [.. Enumerable.Range(0, Samples).Select(_ => (Visitor.Frame((MSGID)Attack.Any(NetProtobuffProtocalAdapter.ScMap, random, out var answer), answer), (Action<byte[]>)Receive))];
    }

    static void Receive(byte[] content)
    {
        // A new buffer each time, so the remains of a broken frame can't run into the next
        // content.
        var received = new CircularBuffer();
        received.Write(content);
        var parser = new PacketParser(received);
        while (parser.Parse()) NetProtocalHelper.Deserialize(parser.MemoryStream);
    }
}
