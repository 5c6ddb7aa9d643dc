using Google.Protobuf;
using Protocol;
using Server.Design;

namespace Server.Players;

/// <summary>A player while a request is dealt with.</summary>
sealed class Turn(long id, Player player, DesignTables tables, DateTimeOffset now, long seen, Func<Player?> findNeighbour)
{
    const int MostAhead = 7;   // days

    int? when;

    public long Id => id;
    public Player Player { get; set; } = player;
    public DesignTables Tables => tables;

    /// <summary>Whether the player is to be kept as it is now.</summary>
    public bool Changed { get; set; }

    /// <summary>What the player hears after the answer, without having asked.</summary>
    public List<(MSGID Id, IMessage Message)> News { get; } = [];

    /// <summary>Somebody else on this server who has furnished their home, to be looked at only. Null if nobody is found.</summary>
    public Player? FindNeighbour() => findNeighbour();

    /// <summary>Unix seconds.</summary>
    public int Now => (int)now.ToUnixTimeSeconds();

    /// <summary>When it happened, in Unix seconds: what players did without a connection is told later.</summary>
    public int When { get => when ?? Now; set => when = value; }

    /// <summary>Seconds since the player was last here.</summary>
    public int Away => (int)Math.Clamp(Now - seen, 0, int.MaxValue);

    /// <summary>Days since 1970, by the clock on the wall.</summary>
    public int Today => DayOf(now);

    /// <summary>
    /// What comes once a day doesn't come again because the clock was set back: the player waits for the day after the last one. But
    /// a day that is weeks ahead was noted by a clock that was wrong, and nobody waits for it.
    /// </summary>
    public bool IsTooFar(int day) => day > Today + MostAhead;

    /// <summary>Unix seconds at which the next day begins.</summary>
    public int Tomorrow => (int)((Today + 1) * 86400L - (long)now.Offset.TotalSeconds);

    /// <summary>The day of a Unix time, counted like <see cref="Today"/>.</summary>
    public int DayOf(int time) => DayOf(DateTimeOffset.FromUnixTimeSeconds(time).ToOffset(now.Offset));

    public static int DayOf(DateTimeOffset time) => (int)((time.ToUnixTimeSeconds() + (long)time.Offset.TotalSeconds) / 86400);
}
