namespace MatchCore;

public delegate void EventReceiver(long self, ReadOnlySpan<byte> message, long privData);

public delegate void StateReceiver(long self, int state, long privData);

/// <summary>The answers of the core's entry points.</summary>
public enum CoreResult
{
    Success = 0, ConfigurationNotFound = -101, InvalidParameter = -102, NotDecoded = -151, NotInitialised = -201, NotStarted = -202,
}

/// <summary>One simulation that the game has opened: it plays level after level, all of them driven by commands and ticks.</summary>
/// <remarks>Commands and ticks never overlap, the caller sees to that. Tick count and stability may be read from another thread at any time.</remarks>
sealed class Simulation(long handle)
{
    readonly Queue<Command> commands = new();
    readonly MatchRecord record = new();
    LevelPlay? play;
    byte[]? result;
    StartOrder? order;
    bool isInitialised, isStarted;
    long ticks;
    volatile bool isStable;

    public (EventReceiver? Receive, long PrivData) Events;
    public (StateReceiver? Receive, long PrivData) States;

    public long Ticks => Volatile.Read(ref ticks);

    public bool IsStable => isStable;

    public void Initialise()
    {
        play = null;
        result = null;
        order = null;
        isInitialised = true;
        isStarted = isStable = false;
        commands.Clear();
        record.Clear();
        Volatile.Write(ref ticks, 0);
    }

    public CoreResult Start()
    {
        if (!isInitialised) return CoreResult.NotInitialised;
        isStarted = true;
        return CoreResult.Success;
    }

    /// <summary>Result and record stay until the next initialisation: the end of the level reads them after the stop. The board and its story go.</summary>
    public void Stop()
    {
        if (isStarted && play != null) CoreLog.Write(CoreLogLevel.Info, $"level {order!.MapId} ends after {Ticks} ticks: {(play.IsWon ? $"won with {play.Coins} coins" : "not won")}");
        isStarted = isStable = false;
        (result, play) = (Result, null);
    }

    public CoreResult Send(ReadOnlySpan<byte> message)
    {
        if (!isStarted) return CoreResult.NotStarted;
        try
        {
            var command = Command.Read(message);
            commands.Enqueue(command);
            if (!command.OnlyAsks) isStable = false;
            return CoreResult.Success;
        }
        catch (InvalidDataException mistake)
        {
            CoreLog.Write(CoreLogLevel.Error, $"a command of {message.Length} bytes is no message: {mistake.Message}");
            return CoreResult.NotDecoded;
        }
    }

    public CoreResult Tick(int times)
    {
        if (!isStarted) return CoreResult.NotStarted;
        for (var left = times; left > 0; left--)
        {
            var now = Ticks + 1;
            Volatile.Write(ref ticks, now);
            while (commands.TryPeek(out var command) && command.SentAt < now) Do(commands.Dequeue(), now);
            play?.Advance(now, isSeen: left == 1);
            isStable = play is { IsStable: true, HasWaiting: false } && commands.Count == 0;
        }
        return CoreResult.Success;
    }

    void Do(in Command command, long now)
    {
        if (command.Kind != CommandKind.Start)
        {
            if (play == null) CoreLog.Write(CoreLogLevel.Warning, $"{command.Kind} comes before a level has begun");
            else play.Do(command, now);
            return;
        }
        if (play != null)
        {
            CoreLog.Write(CoreLogLevel.Warning, $"level {command.Order!.MapId} cannot start while level {order!.MapId} is played");
            return;
        }
        order = command.Order!;
        Begin(command, now);
    }

    void Begin(in Command command, long now)
    {
        var tables = NativeCore.Tables;
        if (tables == null || !tables.Maps.TryGetValue(order!.MapId, out var map))
        {
            CoreLog.Write(CoreLogLevel.Error, $"there is no map {order!.MapId}");
            return;
        }
        try
        {
            play = new LevelPlay(new Level(map, tables.Kinds, order, tables.Adaptation), tables.Timings, tables.Prices, record, SendEvent, SendState);
        }
        catch (LevelException mistake)
        {
            CoreLog.Write(CoreLogLevel.Error, mistake.Message);
            return;
        }
        CoreLog.Write(CoreLogLevel.Info, $"level {map.Id} begins with seed {order.Seed} on tables {tables.Fingerprint:x16}");
        record.Add(now - 1, command.Body);
        play.Begin(now);
    }

    void SendEvent(ReadOnlyMemory<byte> message) => Events.Receive?.Invoke(handle, message.Span, Events.PrivData);

    void SendState(LevelState state)
    {
        isStable = play is { IsStable: true };   // whoever hears of it may stop
        States.Receive?.Invoke(handle, (int)state, States.PrivData);
    }

    /// <summary>Null until there is a result. A level that is left before its end counts as lost.</summary>
    public byte[]? Result => play == null || isStarted && !play.HasResult ? result : MatchResult.ToBytes(order!, play.IsWon ? play.Coins : 0, play.IsWon);

    public byte[]? Record => order == null ? null : record.ToBytes(order.Seed, Ticks, Result);
}
