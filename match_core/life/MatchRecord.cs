using System.Globalization;

namespace MatchCore;

/// <summary>Takes down the commands that a play has answered, each with the tick in which it acted. Playing them again on the same tables gives the same play: with other timings other moves may join.</summary>
public sealed class MatchRecord
{
    readonly WireWriter commands = new(4096), whole = new(4096);

    public void Clear() => commands.Clear();

    /// <summary>The command as it came, apart from its head.</summary>
    public void Add(long tick, ReadOnlySpan<byte> body)
    {
        var message = Open(tick);
        commands.Message(2, body);
        commands.Close(message);
    }

    /// <summary>A touch, written down as the move that it made.</summary>
    public void AddMove(long tick, int x, int y, int direction)
    {
        var message = Open(tick);
        var body = commands.Open(2);
        var move = commands.Open((int)CommandKind.Move);
        commands.Int(1, x);
        commands.Int(2, y);
        commands.Int(3, direction);
        commands.Close(move);
        commands.Close(body);
        commands.Close(message);
    }

    public void AddTap(long tick, int id)
    {
        var message = Open(tick);
        var body = commands.Open(2);
        var trigger = commands.Open((int)CommandKind.Trigger);
        commands.Int(1, id);
        commands.Close(trigger);
        commands.Close(body);
        commands.Close(message);
    }

    int Open(long tick)
    {
        var message = commands.Open(1);
        var head = commands.Open(1);
        commands.Long(1, tick);
        commands.Close(head);
        return message;
    }

    /// <summary>The record up to now, ready to be stored.</summary>
    public byte[] ToBytes(uint seed, long lastTick, ReadOnlySpan<byte> result)
    {
        whole.Clear();
        whole.Message(2, result);
        whole.Long(3, seed);
        whole.Long(4, lastTick);
        return [.. commands.Bytes, .. whole.Bytes];
    }
}

/// <summary>The outcome of a play as the game reads it at the level's end.</summary>
public static class MatchResult
{
    const int GuidLength = 36;

    /// <summary>The sender appends the time of the start to the battle id, so the core needs no clock.</summary>
    static long StartTime(string battleId) =>
        battleId.Length > GuidLength && long.TryParse(battleId.AsSpan(GuidLength), NumberStyles.None, CultureInfo.InvariantCulture, out var time) ? time : 0;

    public static byte[] ToBytes(StartOrder order, int coins, bool isWon)
    {
        var result = new WireWriter(64);
        result.Long(1, StartTime(order.BattleId));
        result.Int(2, order.MapId);
        result.Int(3, coins);
        result.Bool(4, isWon);
        return result.Bytes.ToArray();
    }
}
