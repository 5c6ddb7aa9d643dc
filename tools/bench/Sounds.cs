/*
 * Lets bots play parts of the game while a Recording listens, and counts as faults what is too
 * loud, missing, doubled, silent or out of balance. Hear runs the parts in their order; each
 * brings the game to a place and hands the playing to Record, which prints a line of figures and
 * adds the events to the static collections. At the end Hear tells what these hold. Nothing resets
 * them or the count of faults, so a second Hear in the same process would go on from the first.
 */
using System.Numerics;
using Core;
using Engine;
using Engine.Drawing;
using Engine.Sound;
using QmCore.Data;
using tbl;
using Vxf;

namespace Bench;

/// <summary>Listens to gardens, scenes, levels and the home as players do, and tells what is too loud, missing or never heard.</summary>
static class Sounds
{
    public const string Argument = "sound";

    const float FullScale = 0.99f, LeastRoom = 10, MostApart = 2;   // the latter two in LU
    const float Visit = 25;   // seconds for a scene of somebody's day, with the way there
    /// <summary>
    /// How much is done in each part. The 60 edits at home, for instance, are half a second apart
    /// and so take at least 30 seconds.
    /// </summary>
    const int Levels = 10, Edits = 60, Pressed = 800, Swaps = 12, Reached = 40;

    const string TwoRainbows = """
        steps    5
        targets  red 90
        colours  red, yellow, blue, green

        board
        o o o o o o
        o o o o o o
        o o R R o o
        o o o o o o
        o o o o o o

        legend
        R  rainbow
        """;

    static readonly Dictionary<string, int> heard = [];
    /// <summary>
    /// Events that were asked for and not found, as each Recording reports them.
    /// </summary>
    static readonly HashSet<string> missing = [];
    /// <summary>
    /// What the engine knows, gathered again after each recording. Less what was heard, it gives
    /// the events that were never heard.
    /// </summary>
    static readonly HashSet<string> known = [];
    static readonly HashSet<string> silent = [];
    static readonly Dictionary<string, int> doubled = [];
    static int faults;

    /// <summary>All that is listened to. The last two need answers of the server.</summary>
    static readonly (string Name, Action Hear)[] parts = [("gardens", HearGardens), ("scenes", HearScenes), ("levels", HearLevels), ("boards", HearBoards), ("home", HearHome), ("panels", HearPanels)];

    /// <param name="only">One of the parts, or "hours"; without it all parts, and then every sound must have been heard.</param>
    /// <returns>The program's exit code: 0 when every bar is kept.</returns>
    public static int Hear(string? only = null)
    {
        // Set before the host is made and deleted at the end, so that a run starts from an empty
        // folder.
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-sound-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        Console.WriteLine("                                 Seconds  LUFS  largest sample (bar: below 1)");
        foreach (var (name, hear) in parts)
            if (only is null || only == name) hear();
        if (only == "hours") PlayForHours();

        Tell("Heard twice in one moment", doubled.Select(static heard => $"{heard.Key} {heard.Value} x"));
        Tell("Pressed without a sound", silent);
        Tell("Events that the game asks for and no bank has", missing);
        // This counts as a fault only after all parts, because a single part can't be expected to
        // reach every event.
        if (only is null) Tell("Events that were never heard", known.Except(heard.Keys));
        else Console.WriteLine($"Heard: {string.Join(", ", heard.OrderByDescending(static heard => heard.Value).Select(static heard => $"{heard.Value} {heard.Key}"))}");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Console.WriteLine($"{faults} faults");
        return faults == 0 ? 0 : 1;
    }

    static void HearGardens()
    {
        OwnServer.IsWanted = false;   // frames pass faster than it answers
        StoryBot.Begin(0);
        Record("Meadow", static () => Person.Wait(60));
        // Listens to the music that is playing, so it is called while the game is still where the
        // recording before left it.
        Balance();
        // The first garden is left out here because "Meadow" was recorded above; the tapped round
        // below takes all of them.
        foreach (var garden in TableGardenUtility.Instance.Data.Keys.Skip(1).ToArray())
        {
            StoryReader.FinishAllBefore(0);
            StoryReader.Go(garden);
            Record(TableGardenUtility.Instance.Get(garden)!.name, static () => Person.Wait(60));
        }
        foreach (var garden in TableGardenUtility.Instance.Data.Keys)
        {
            StoryReader.Go(garden);
            using var presses = new Presses();
            Record(TableGardenUtility.Instance.Get(garden)!.name + ", tapped", presses.TapAround);
            // Read inside the loop, since each garden has its own Presses, which is disposed at
            // the end of the round.
            silent.UnionWith(presses.Silent);
        }
    }

    static void HearScenes()
    {
        OwnServer.IsWanted = false;
        foreach (var (path, task) in StoryBot.Scenes())
        {
            // Outside the recording, so that the way to the scene isn't in its figures. A timeout
            // here isn't caught and ends the run, unlike one inside Record.
            StoryBot.ComeTo(path, task);
            Record(path, () =>
            {
                StoryBot.Play(path, task);
                // A scene with a visit gets a fixed time to be heard; the others last until they
                // are read to the end.
                if (StoryBot.VisitOf(path) > 0) Person.Wait(Visit);
                else StoryBot.ReadToTheEnd();
            });
        }
    }

    /// <returns>How many seconds it took.</returns>
    static float Record(string what, Action play)
    {
        using var recording = new Recording();
        try
        {
            play();
        }
        catch (TimeoutException stuck)
        {
            // Being stuck is one fault and not the end: what was heard until then is still counted
            // below, and the next recording follows.
            Console.WriteLine($"  {what}: {stuck.Message}");
            faults++;
        }
        foreach (var (name, count) in recording.Events) heard[name] = heard.GetValueOrDefault(name) + count;
        foreach (var (name, count) in recording.Doubled) doubled[name] = doubled.GetValueOrDefault(name) + count;
        missing.UnionWith(recording.Missing);
        known.UnionWith(SoundEngine.Current.Known);
        // The bar is reached at 0.99 itself, a little before full scale.
        var isTooLoud = recording.Peak >= FullScale;
        if (isTooLoud) faults++;
        Console.WriteLine($"  {what,-32}{recording.Seconds,6:0}{recording.Loudness(),8:0.0}{recording.Peak,7:0.00}{(isTooLoud ? "  too loud" : "")}");
        // PlayForHours adds up these seconds to know how long it has played.
        return recording.Seconds;
    }

    /// <summary>How the voices stand against the music, how much room it makes, and whether silence is silence.</summary>
    static void Balance()
    {
        var (sounds, engine) = (SoundEngineAudioService.Instance, SoundEngine.Current);
        // Takes the effects out of the mix, so that the loudness is that of the music. Recordings
        // are made here without Record, so their events and peaks don't enter the totals.
        engine.SetParameter("SFX", 0);
        using (var music = new Recording())
        {
            Person.Wait(4);
            sounds.Play("Win");
            Person.Wait(3);
            // The fanfare starts at second 4, and the first 0.3 seconds are left out while the
            // music goes down. From -20 LUFS before to -32 after is a room of 12 LU, which keeps
            // the bar of 10.
            var room = music.Loudness(0, 4) - music.Loudness(4.3f, 6);
            Judge($"music makes room for a fanfare by {room:0.0} LU (bar: {LeastRoom})", room >= LeastRoom);
            Person.Wait(5);

            // With effects and music both at 0 the voices are left to be measured.
            engine.SetParameter("Music", 0);
            using var voice = new Recording();
            // Thirty calls 0.09 seconds apart make about 2.7 seconds of talk, as one syllable
            // would be too short to measure.
            for (var i = 0; i < 30; i++)
            {
                sounds.Play("Talk_Tansy");
                Person.Wait(0.09f);
            }
            // The recording of the music still runs, but its first four seconds hold music alone.
            // Music at -20 and voices at -21.5 are 1.5 LU apart; louder voices give a negative
            // figure, so the bar is held against the absolute value.
            var apart = music.Loudness(0, 4) - voice.Loudness(0.2f);
            Judge($"voices are {apart:0.0} LU below the music (bar: {MostApart})", MathF.Abs(apart) <= MostApart);
        }
        engine.SetParameter("vo_fader", 0);
        Person.Wait(2);   // what is in the air fades
        using (var silence = new Recording())
        {
            sounds.Play("Click");
            Person.Wait(5);
            // Exactly 0 is asked for: even the faintest sample would mean that something gets past
            // the three volumes.
            Judge($"all volumes at 0: the largest sample is {silence.Peak} (bar: 0)", silence.Peak == 0);
        }
        // Later parts listen through the same engine and need full volumes.
        foreach (var bus in (string[])["SFX", "Music", "vo_fader"]) engine.SetParameter(bus, 100);
    }

    static void Judge(string what, bool isGood)
    {
        if (!isGood) faults++;
        Console.WriteLine($"  {what}{(isGood ? "" : "  MISSED")}");
    }

    static void HearLevels()
    {
        OwnServer.IsWanted = false;
        StoryBot.Begin(0);
        var road = NormalMapSequenceBaseUtility.Instance.Data.Keys.ToList();
        for (var i = 0; i < Levels; i++)
        {
            // Spreads the levels evenly over the road: with 100 of them these are at 5, 15 and so
            // on to 95. The road needs at least 51 levels, or the last index lies beyond its end.
            var number = road[i * road.Count / Levels + 5];
            PlayerController.Instance.CurrentLevel = NormalMapSequenceBaseUtility.Instance.Get(number)!.mapid;
            Record($"level {number}", () =>
            {
                _ = Road.Play(number);
                Person.Click("Signpost");   // where the next level opens
                Person.Wait(3);
                Road.ComeBack();
            });
        }
        // Two of each of the three tools, for Fumble to use.
        for (var tool = 100; tool <= 102; tool++) PlayerController.Instance.AddItemWithResult(tool, 2, PlayerDataOpType.GM);
        // The last level of the road is opened before the recording, which then holds just the
        // fumbling.
        Road.Run($"require('level').play({road[^1]}, {{}})");
        Road.WaitFor("Battle");
        Record("swaps that fail, and tools", Fumble);
    }

    /// <summary>Swaps anything, and uses each of the tools.</summary>
    static void Fumble()
    {
        // The fixed seed makes the same choices in each run, as long as the board behaves the
        // same.
        var (board, random) = (Boards.Current!, new Random(1));
        // Both cells are drawn before the drag. They seldom lie side by side, so most of these
        // swaps should fail.
        for (var i = 0; i < Swaps; i++) Person.Drag(Cell(), Cell(), 0.1f);
        foreach (var tool in (string[])["Prop1/Tile", "Prop2/Tile", "Prop3/Tile"])
        {
            Rest();
            Person.Click(tool);
            Person.Wait(0.5f);
            // A tool may want more than one place, and a click may do nothing, so it clicks until
            // the input is idle again, four times at most.
            for (var i = 0; i < 4 && QmInputManager.Instance!.Mode != QmInputManager.InputMode.Idle; i++)
            {
                Person.Click(Place());
                Person.Wait(0.3f);
            }
        }
        Rest();

        Vector2 Cell()
        {
            Rest();
            return Place();
        }
        Vector2 Place()
        {
            // Draws from 9 x 9 places until one has a cell. The board must have at least one, or
            // this never ends.
            while (true)
                if (board.GetLayoutBlock(new(random.Next(9), random.Next(9))) is { } cell) return Person.PlaceOf(cell.Object);
        }
        // A drag or a tool counts only on a board that is stable and takes input; a board that
        // isn't there yet counts as not at rest.
        static void Rest() => Person.WaitUntil("the board rests", static () => Boards.Current is { Context.IsStable: true } && QmInputManager.Instance is { EnableInput: true });
    }

    static void HearBoards()
    {
        StoryBot.Renew();
        var load = Scenes.Load("Board");
        // A loaded scene isn't enough: the level must also have reached the state in which it is
        // played.
        Person.WaitUntil("the board is there", () => load.IsDone && Boards.Current?.Context.State == (uint)coremsg.QmEnumLevelStateType.EN_ELST_GAME);
        Record("all kinds of pieces", static () =>
        {
            foreach (var level in LevelsWithNewKinds()) Cascades.Play(level);
        });
        Record("two rainbows", static () => Cascades.Play(AnyBoard.AddLevel(TwoRainbows)));
    }

    static int[] LevelsWithNewKinds()
    {
        // Hides the field of the same name; these are groups of pieces, not events.
        var known = new HashSet<string>();
        // Count looks at every piece, so all groups of a level are noted, where Any would stop at
        // the first new one. If levels hold A B, then B C, then A C, the first two are taken and
        // the third is not.
        return [.. NormalMapSequenceBaseUtility.Instance.Data.Values.Select(static row => row.mapid).Where(id => MapTableUtility.Instance.Get(id)!.Pieces.Count(piece => known.Add(GroupOf(piece))) > 0)];
    }

    /// <summary>
    /// The kind is the number before the first colon, 12 in "12:3". Pieces without a number or
    /// without a row share the group "".
    /// </summary>
    static string GroupOf(string piece) => int.TryParse(piece.Split(':')[0], out var kind) ? PieceTableUtility.Instance.Get(kind)?.ItemType ?? "" : "";

    /// <summary>What somebody hears who plays for two hours: levels at their own pace, the story as soon as there are stars, and some time in the garden.</summary>
    static void PlayForHours()
    {
        const float hours = 2, thinks = 3;
        OwnServer.IsWanted = false;
        StoryBot.Begin(0);
        var (random, passed) = (new Random(1), 0f);
        // Time is what the recordings lasted, not what the clock says. The last round is played to
        // its end and may go past two hours.
        while (passed < hours * 3600)
        {
            passed += Record($"level {GameLevelExport.GetReachedIndex()}", () => _ = Road.Play(GameLevelExport.GetReachedIndex(), thinks));
            var next = TableTaskUtility.Instance.Data.Values.FirstOrDefault(static task => TaskService.GetTaskStatus(task.id) != (int)kTaskStatus.Complete);
            // Without enough stars the story waits, and the next round earns more by another
            // level.
            if (next is not null && next.consume_star <= StoryBot.Stars) passed += Record(next.name, () =>
            {
                StoryBot.Play("", next.id);
                StoryBot.ReadToTheEnd();
                // Counts the task itself among those finished, so that the next round finds the
                // one after it.
                StoryReader.FinishAllBefore(next.id + 1);
            });
            passed += Record("in the garden", () =>
            {
                for (var i = 0; i < 5; i++)
                {
                    // Five taps four seconds apart, in the middle half of the width and the middle
                    // third of the height, away from the edges.
                    Person.Click(new Vector2(random.Next(Screen.Width / 4, Screen.Width * 3 / 4), random.Next(Screen.Height / 3, Screen.Height * 2 / 3)));
                    Person.Wait(4);
                }
            });
        }
        foreach (var (name, count) in heard.OrderByDescending(static heard => heard.Value)) Console.WriteLine($"{count,7}  {name}");
    }

    static void HearHome()
    {
        ComeWithServer();
        // Given before the home is entered, so that the player who furnishes it later has all
        // pieces.
        LuaGamePlayExport.AddAllFurniture();
        Homes.Enter();
        Record("Home", static () => Person.Wait(60));
        Homes.Await(HomeService.Instance.FreeEnterHome());
        Record("Home of somebody else", static () => Person.Wait(20));
        // Goes back outside the recordings, and has to be done before the edits, which are for the
        // player's own home.
        Homes.Await(BackHome());
        Record("Home, furnished", static () =>
        {
            var player = new HomePlayer(seed: 1);
            for (var i = 0; i < Edits; i++)
            {
                Homes.Await(player.Act());
                Person.Wait(0.5f);
            }
        });
    }

    static void HearPanels()
    {
        ComeWithServer();
        StoryReader.FinishAllBefore(0);
        LuaGamePlayExport.GmSetLevelByID(Reached);
        LuaGamePlayExport.AddMoney(10_000);
        for (var chest = 601; chest <= 603; chest++) LuaGamePlayExport.AddProp(chest, 1);
        // Two hearts less, along with the level, money and chests above, give the panels something
        // to offer.
        PlayerHeartService.Instance.GM_Add_Heart(-2);
        // Lives outside the recording because its count and its silent presses are told
        // afterwards.
        using var presses = new Presses();
        Record("panels", () =>
        {
            for (var i = 0; i < Pressed; i++) presses.Press();
        });
        Console.WriteLine($"  {presses.Count} things were pressed");
        if (Environment.GetEnvironmentVariable("DBG") != null) Console.WriteLine(presses.Dbg);
        silent.UnionWith(presses.Silent);
        Record("another player", static () =>
        {
            Road.Run("LoginModuleExport.Logout(true, true)");
            Person.Wait(3);
        });
    }

    /// <summary>
    /// Turns the way back into a task with a result for Homes.Await. The result is true whenever
    /// the call doesn't throw.
    /// </summary>
    static async Task<bool> BackHome()
    {
        await HomeService.Instance.BackHome();
        return true;
    }

    /// <summary>The server answers, and gives whatever is asked for.</summary>
    static void ComeWithServer()
    {
        // The server is wanted and the settings are written before Road.Come, so that the game
        // finds both when it starts.
        OwnServer.IsWanted = true;
        StoryBot.Renew();
        Platform.Instance.DataRoot = Folders.Persistent + "/data/";
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, "<Settings><Development value=\"true\"/></Settings>");
        Road.Come();
    }

    static void Tell(string what, IEnumerable<string> names)
    {
        // Runs the query once, so that the count and the printed names agree. Each name is a fault
        // of its own: three silent buttons add 3.
        string[] found = [.. names.Order()];
        faults += found.Length;
        Console.WriteLine($"{what}: {(found.Length == 0 ? "none" : string.Join(", ", found))}");
    }
}
