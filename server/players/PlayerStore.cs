using Google.Protobuf;
using Server.Design;

namespace Server.Players;

/// <summary>Keeps the players' progress.</summary>
sealed class PlayerStore(Database data, DesignTables tables, TimeProvider clock)
{
    /// <summary>More than any player needs; keeps a broken game from filling the disk.</summary>
    const int LargestPlayer = 64 * 1024;

    const string ByToken = "SELECT id, seen, state FROM players WHERE token = $0";

    /// <summary>A new player's number. Within a transaction only.</summary>
    public long Add()
    {
        var now = clock.GetLocalNow();
        var beginner = Player.Beginner(tables, Turn.DayOf(now));
        return (long)data.Row("INSERT INTO players (seen, state) VALUES ($0, $1) RETURNING id", now.ToUnixTimeSeconds(), beginner.ToByteArray())![0];
    }

    /// <summary>
    /// Hands over the player whom the token lets in. What the work changes is on the disk when this is done; if anything fails,
    /// nothing has changed. False for a token that is worth nothing any more.
    /// </summary>
    public Task<bool> Serve(byte[] token, Action<Turn> work) => data.Transact(() =>
    {
        if (TurnOf(data.Row(ByToken, token)) is not { } turn) return false;
        work(turn);
        if (!turn.Changed) return true;
        var changed = turn.Player.ToByteArray();
        if (changed.Length > LargestPlayer) throw new InvalidDataException($"Player {turn.Id} would take {changed.Length} bytes.");
        data.Run("UPDATE players SET seen = $1, state = $2 WHERE id = $0", turn.Id, turn.Now, changed);
        return true;
    });

    /// <summary>The player whom the token lets in, to be looked at only. Null for a token that is worth nothing any more.</summary>
    public Turn? Look(byte[] token) => TurnOf(data.Look(ByToken, token));

    Turn? TurnOf(object[]? row)
    {
        if (row is not [long id, long seen, byte[] state]) return null;
        return new(id, Read(state), tables, clock.GetLocalNow(), seen, () => FindNeighbour(id));
    }

    Player Read(byte[] state)
    {
        var player = Player.Parser.ParseFrom(state);
        player.MoveIn(tables);
        return player;
    }

    /// <summary>The first who has furnished of a few players, from a random one on: where there are no more than these, they always find each other.</summary>
    Player? FindNeighbour(long asker)
    {
        const int few = 8;
        const string next = "SELECT id, state FROM players WHERE id > $0 AND id <> $1 ORDER BY id LIMIT 1";
        var place = Random.Shared.NextInt64((long)data.Look("SELECT max(id) FROM players")![0]);
        for (var i = 0; i < few && (data.Look(next, place, asker) ?? data.Look(next, 0L, asker)) is [long id, byte[] state]; i++)
        {
            if (Read(state) is var neighbour && neighbour.HasFurnished(tables)) return neighbour;
            place = id;
        }
        return null;
    }

    /// <summary>Notes that the player was here until now.</summary>
    public Task Leave(byte[] token) =>
        data.Transact(() => data.Run("UPDATE players SET seen = $1 WHERE token = $0", token, clock.GetUtcNow().ToUnixTimeSeconds()));
}
