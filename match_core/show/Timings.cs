namespace MatchCore;

/// <summary>The numbers of the core's configuration records, by record and field number.</summary>
public sealed class ConfigRecords
{
    public static readonly string[] Names =
    [
        "AnimationConfig", "LogicConfig", "EffectConfig", "RainbowConfig", "ResultConfig", "DropConfig", "CollectConfig", "BombConfig", "CrashConfig",
        "ItemIdConfig", "ParterreConfig", "ToolIdConfig", "PoolIdConfig", "GameConstConfig", "TubeSkinConfig", "TubeArrowConfig", "ReloadConfig",
        "RocketConfig", "DragonflyConfig", "RailwaySkinConfig", "TrainConfig", "SteamSkinConfig",
    ];

    readonly Dictionary<(string Record, int Field), double> values = [];

    public void Read(string record, ReadOnlySpan<byte> bytes)
    {
        var reader = new WireReader(bytes);
        while (reader.Next(out var field))
        {
            if (reader.Width == Width.Varint) values[(record, field)] = reader.Int();
            else if (reader.Width == Width.Four) values[(record, field)] = reader.Float();
            else reader.Skip();
        }
    }

    /// <summary>A record or field that is missing, or holds 0, leaves the core's own value in force.</summary>
    public int Get(string record, int field, int otherwise) => (int)Get(record, field, (double)otherwise);

    /// <inheritdoc cref="Get(string, int, int)"/>
    public double Get(string record, int field, double otherwise) => values.GetValueOrDefault((record, field)) is not 0 and var value ? value : otherwise;
}

/// <summary>How long everything takes to look at, in ticks of 1/60 s. It decides which wave a move joins that is made before all rests, and no other rule.</summary>
public sealed class Timings(ConfigRecords records)
{
    public readonly int Swap = records.Get("LogicConfig", 3, 15);
    public readonly int Birth = records.Get("LogicConfig", 1, 12);
    public readonly int Hit = records.Get("LogicConfig", 5, 12);
    public readonly int HintInterval = records.Get("LogicConfig", 58, 6);

    public readonly int AfterLanding = records.Get("CrashConfig", 7, 4);      // until the next wave
    public readonly int CellFree = records.Get("CrashConfig", 8, 10);         // after its object went
    public readonly int CellFreeMerged = records.Get("CrashConfig", 11, 12);  // when the pieces flew into a special first
    public readonly int Crash = 18;

    public readonly int BlastCell = records.Get("BombConfig", 8, 8);
    public readonly int BlastCellLanded = 6;
    public readonly int Combining = records.Get("BombConfig", 17, 12);
    public readonly int AreaMerge = records.Get("BombConfig", 23, 30);
    public readonly int AreaWait = records.Get("BombConfig", 24, 20);

    public readonly int RainbowCrash = records.Get("RainbowConfig", 2, 20);
    public readonly int RainbowCharge = records.Get("RainbowConfig", 3, 30);
    public readonly int RainbowHit = records.Get("RainbowConfig", 4, 18);
    public readonly int TwoRainbows = records.Get("RainbowConfig", 6, 129);
    public readonly int RainbowWait = records.Get("RainbowConfig", 8, 12);
    public readonly int BeamInterval = records.Get("RainbowConfig", 9, 3);

    public readonly int ShuffleWait = records.Get("ReloadConfig", 1, 40);
    public readonly int ShuffleFlight = records.Get("ReloadConfig", 2, 40) + 12;   // and the frames between the steps of the flight
    public readonly int Exchange = records.Get("ReloadConfig", 25, 25) + records.Get("ReloadConfig", 26, 15) + 12;

    public readonly int Success = records.Get("ResultConfig", 1, 90);
    public readonly int SuccessResult = records.Get("ResultConfig", 2, 90);
    public readonly int Fail = records.Get("ResultConfig", 3, 30);
    public readonly int BonusFuse = records.Get("ResultConfig", 6, 12);
    public readonly int BonusTurn = records.Get("ResultConfig", 7, 10);
    public readonly int BonusBirth = records.Get("ResultConfig", 8, 30);

    // The game's own screens: the core only leaves them their time.
    public readonly int StreakGifts = records.Get("ResultConfig", 16, 0);
    public readonly int Joy = records.Get("ResultConfig", 17, 0);
    public readonly int RewardTurns = records.Get("ResultConfig", 18, 0);
    public readonly int Reward = records.Get("ResultConfig", 19, 0);

    public readonly int Belt = records.Get("CrashConfig", 35, 20);
    public readonly int Thrown = records.Get("CrashConfig", 22, 30);
    public const int Settling = 31;   // of what has flown to its cell, with the frame in which that ends
    public readonly int VacuumCell = records.Get("CrashConfig", 57, 10);
    public readonly int Fragment = records.Get("CrashConfig", 48, 12) * 2 + records.Get("CrashConfig", 49, 36);

    readonly int ballLength = records.Get("RocketConfig", 18, 4), ballTick = records.Get("RocketConfig", 19, 30);
    readonly int leastBall = records.Get("RocketConfig", 21, 20), mostBall = records.Get("RocketConfig", 22, 60);

    readonly int planeFlight = records.Get("LogicConfig", 11, 36);
    readonly int planeBaseLength = records.Get("RocketConfig", 16, 4);
    readonly int planeStartAndEnd = records.Get("RocketConfig", 15, 8) + records.Get("RocketConfig", 14, 4);

    readonly FallClock fall = new(records.Get("DropConfig", 3, 500), records.Get("DropConfig", 1, 90), records.Get("DropConfig", 5, 2600));

    public FallClock Fall => fall;

    /// <summary>The flight of a rubber ball, as the view counts it.</summary>
    internal int Ball(Layout layout, int from, int to)
    {
        var (dx, dy) = (layout.X(from) - layout.X(to), layout.Y(from) - layout.Y(to));
        return Math.Clamp(Math.Max((int)Math.Sqrt(dx * dx + dy * dy), ballLength) * ballTick / ballLength, leastBall, mostBall);
    }

    public int Flight(int dx, int dy) => planeStartAndEnd + Math.Max((int)Math.Sqrt(dx * dx + dy * dy), planeBaseLength) * planeFlight / planeBaseLength;
}

/// <summary>How far and how fast pieces fall: they speed up every tick until they reach their greatest speed.</summary>
public sealed class FallClock
{
    /// <summary>Distances are counted in ten-thousandths of a cell.</summary>
    public const int Cell = 10000;

    readonly int[] distances = new int[2048], speeds = new int[2048], landings = new int[500];

    public FallClock(int start, int growth, int most)
    {
        var (speed, round) = (Math.Max(start, 1), 0);
        for (var tick = 1; tick < distances.Length; tick++)
        {
            speed = Math.Min(speed + growth, most);
            (speeds[tick], distances[tick]) = (speed, distances[tick - 1] + speed);
            while (round + 1 < landings.Length && distances[tick] >= (round + 1) * Cell) landings[++round] = tick;
        }
    }

    public int Distance(int tick) => distances[Math.Clamp(tick, 0, distances.Length - 1)];
    public int Speed(int tick) => speeds[Math.Clamp(tick, 0, speeds.Length - 1)];

    /// <summary>The tick in which a round's pieces arrive.</summary>
    public int Landing(int round) => landings[Math.Min(round, landings.Length - 1)];
}
