using System.Numerics;
using ContentBuild;
using Engine;
using Engine.Content;
using MatchCore;
using QmCore.Data;
using QmNativeCore;
using QmNativeCore.Data;
using VX.Core.QmCore.Common;
using VX.Game;
using Log = Engine.Log;

namespace Bench;

/// <summary>Lets a bot play random boards with all kinds on them, with moves and items, as a player would see them, and looks for what must never be seen.</summary>
static class AnyBoard
{
    const int FirstId = 900_000, LongestLevel = 60 * 60 * 10, MostPurchases = 2;
    const uint Failed = (uint)coremsg.QmEnumLevelStateType.EN_ELST_FAILED;
    const int Rush = 600, Pause = 120;   // frames for which somebody swipes about, and then looks for a move that is allowed
    const int Settled = 60, LongestFlight = 400;   // frames: a little extra may still play, and collected pieces fly, when the core rests

    static readonly Dictionary<(int Id, int Binding), int> flying = [];   // since which frame

    static MapIndividualController Board => MapIndividualController.Instance!;

    [Word("any-board 300", Purpose.Fault, "random boards with all kinds on them")]
    public static void Play(int count)
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        SilentCard.Use();
        World.Renew();
        Assets.Steady = true;
        var load = Scenes.Load("Board");
        while (!load.IsDone || Board.Context.State != (uint)coremsg.QmEnumLevelStateType.EN_ELST_GAME) Step();

        var faults = new List<(int Level, string What)>();
        var level = 0;
        Log.Written += Note;
        var levels = AddLevels(count);
        foreach (var next in levels)
        {
            level = next;
            Play(level, what => faults.Add((level, what)));
        }
        Log.Written -= Note;
        Console.WriteLine($"{levels.Count} boards with all kinds played to their end: {faults.Count} faults");
        foreach (var same in faults.GroupBy(static fault => fault.What).OrderByDescending(static same => same.Count()).Take(20))
            Console.WriteLine($"  {same.Count()} x, first on board {same.First().Level - FirstId}: {same.Key}");
        Bars.Keep(faults.Count == 0);

        void Note(LogLevel kind, string text)
        {
            if (kind == LogLevel.Error) faults.Add((level, text.Split('\n')[0]));
        }
    }

    static void Step() => World.Current.Step(Time.FixedStep);

    /// <summary>Puts random boards into the tables of game and core. Kinds that have no picture yet stay away.</summary>
    public static List<int> AddLevels(int count)
    {
        var kinds = Kinds;
        return AddLevels(kinds, Enumerable.Range(1, count).Select(number => RandomBoard.Build(new Random(number), number, id => kinds.Number(id) > 0)));
    }

    /// <summary>The same for a level that is written as those of the road are.</summary>
    public static int AddLevel(string picture) => AddLevels(Kinds, [LevelPicture.Read("1.txt", picture, Kinds)])[0];

    static KindTable Kinds => KindTable.Read(QmTableConst.ReadFile("PieceTable"));

    static List<int> AddLevels(KindTable kinds, IEnumerable<MapRow> maps)
    {
        var (table, levels) = (new QmMapTable(), new List<int>());
        foreach (var (number, map) in maps.Index())
        {
            map.Id = FirstId + number + 1;
            try
            {
                StartBoard.Build(new Level(map, kinds, new StartOrder(map.Id, 1)));
            }
            catch (LevelException)
            {
                continue;   // a board without a move
            }
            var row = LevelRows.Of(map, kinds);
            table.Data.Add(row);
            MapTableUtility.Instance.Data[row.Id] = row;
            levels.Add(row.Id);
        }
        var read = Configure.OnReadFile!;
        Configure.OnReadFile = (string name, out byte[]? data) =>
        {
            var result = read(name, out data);
            if (name == "MapTable") data = Wire.Codec.Encode(table);
            return result;
        };
        Configure.ReloadAll();
        return levels;
    }

    /// <summary>A whole game: with boosters, items, bought steps and the bonus.</summary>
    static void Play(int level, Action<string> report)
    {
        flying.Clear();
        Board.RandomSeed = 1;
        Board.Play(level);
        using var bot = new BoardPlayer(Board);
        var (frame, quiet, purchases, luck) = (0, 0, 0, new Random(level));
        var isRestless = luck.Next(2) == 0;
        if (luck.Next(3) == 0) QmRequest.UseOutsideItem(Board.Context, use_avion: true, use_bomb: luck.Next(2) == 0, use_rainbow: luck.Next(2) == 0);
        for (; frame < LongestLevel && (!bot.IsOver || purchases++ < MostPurchases && BuySteps()); frame++)
        {
            quiet = Board.Context.IsStable ? quiet + 1 : 0;
            if (quiet == Settled) Look(frame, report);
            if (quiet == Settled && luck.Next(4) == 0) UseItem(luck);
            else if (quiet is 0 or > Settled) bot.Act();
            if (isRestless && quiet == 0 && frame % (Rush + Pause) < Rush) Swipe(luck);
            Step();
        }
        if (!bot.IsOver) report("The level never ends.");
        Board.DestroyLevel();
        foreach (var pool in ResourceManager.Instance.Pools.Pools.Values)
            if (pool.UsedCount > 0) report($"{pool.Name} has not got back all its copies.");
    }

    /// <summary>False when the level was won, or there is nothing left to move.</summary>
    static bool BuySteps()
    {
        if (Board.Context.State != Failed) return false;
        Board.Context.SendCmd(new() { body = new() { add_step_req = new() } });
        for (var frame = 0; frame < Settled && Board.Context.State == Failed; frame++) Step();
        return Board.Context.State != Failed;
    }

    /// <summary>Anywhere, while others still fall.</summary>
    static void Swipe(Random luck)
    {
        var size = Board.Map.Grid.Size;
        QmRequest.ButtonDown(Board.Context, luck.Next(size.X), luck.Next(size.Y));
        QmRequest.ButtonMove(Board.Context, (coremsg.QMEnumDirection)luck.Next(1, 5));
    }

    static void UseItem(Random luck)
    {
        var size = Board.Map.Grid.Size;
        QmVector2 Any() => new(luck.Next(size.X), luck.Next(size.Y));
        if (luck.Next(8) == 0) QmRequest.ManualReload(Board.Context);
        else QmRequest.UseInsideItem(Board.Context, luck.Next(1, 4), Any(), Any());
    }

    static void Look(int frame, Action<string> report)
    {
        var taken = new Dictionary<QmVector2, int>();
        foreach (var piece in Board.Map.Entities)
        {
            if (piece.EnumLayer != QmPieceInfo.QmEnumLayer.LayerPiece) continue;
            if (piece is { IsCrashCollect: true, CurrentState: EEntityState.Collect }) continue;   // cameras stay, ready for the next photo
            if (piece.CurrentState is EEntityState.Collect or EEntityState.CurtainCollect or EEntityState.VacuumsCollect or EEntityState.Rocket or EEntityState.Crash)
            {
                if (!flying.TryAdd((piece.InstanceID, piece.Binding), frame) && frame - flying[(piece.InstanceID, piece.Binding)] > LongestFlight) report($"{piece.EntityID} never arrives.");
                continue;
            }
            flying.Remove((piece.InstanceID, piece.Binding));   // phonographs stay, and send off more than once
            var isAtRest = piece.CurrentState is EEntityState.Idle or EEntityState.Hint or EEntityState.Hp or EEntityState.AppearAni or EEntityState.Block;
            if (!isAtRest) report($"{piece.EntityID} stays in {piece.CurrentState}.");
            if (!taken.TryAdd(piece.Pos, piece.EntityID)) report($"{piece.EntityID} lies on {taken[piece.Pos]}.");
            var away = piece.PositionV3 - Board.GetLayoutPosition(piece.Pos);
            if (new Vector2(away.X, away.Y).Length() > 0.02f) report($"{piece.EntityID} stands beside its cell.");
        }
    }
}
