/*
 * Drives the game like a player, so that its sounds come up and can be measured. The Hear methods
 * and PlayForHours each bring the game to a starting point first, then mostly hand a stretch of
 * play to Record; only HearBeginning compares two measurements of its own through LoudnessOfPlace
 * and Judge. Gardens, scenes, levels and hours of play run with OwnServer switched off, while home
 * and panels go through ComeAsDeveloper, which switches it on. What was pressed without a sound is
 * gathered in the shared set silent. Preparation stays outside the recorded action, so loading and
 * waiting for it don't count as play.
 */
using System.Numerics;
using Core;
using Engine;
using Engine.Motion;
using QmCore.Data;
using tbl;

namespace Bench;

// What is played, so that all can be heard.
static partial class Sounds
{
    const float Visit = 25;   // seconds for a scene of somebody's day, with the way there
    const int Levels = 10, RandomBoards = 8, Swaps = 12, Edits = 60, Reached = 40, Pressed = 800;

    /// <summary>
    /// The two spaces that end the last line are needed: Join appends the special's name directly,
    /// so that the legend reads "2  rainbow". An editor that trims trailing spaces would glue name
    /// and sign together.
    /// </summary>
    const string TwoOfAKind = """
        steps    5
        targets  red 90
        colours  red, yellow, blue, green

        board
        o o o o o o
        o o o o o o
        o o 2 2 o o
        o o o o o o
        o o o o o o

        legend
        2  
        """;

    /// <summary>The title, and the board that comes after it for whoever is new.</summary>
    static void HearBeginning()
    {
        OwnServer.IsWanted = false;   // frames pass faster than it answers
        StoryBot.Renew();
        Road.BeginAtTitle();
        // Has to be gone before Play is clicked: whoever has no such entry counts as new and is
        // led to the guide scene awaited below.
        Preferences.Delete(GuideService.First_Guide);
        var title = LoudnessOfPlace();
        Person.Click("Play");
        Road.WaitFor(LevelManager.GuideScene);
        var board = LoudnessOfPlace();
        // Positive means that the board is louder: -20 at the title and -18 on the board give
        // +2.0. The bar holds in both directions.
        Judge($"the first board is {board - title:+0.0;-0.0} LU beside the title (bar: within {MostApart})", MathF.Abs(board - title) <= MostApart);
    }

    static float LoudnessOfPlace()
    {
        Person.Wait(4);   // its tune comes in
        using var recording = new Recording();
        Person.Wait(15);
        return recording.Loudness();
    }

    static void HearGardens()
    {
        OwnServer.IsWanted = false;
        StoryBot.Begin(0);
        Record("Meadow, new", static () => Person.Wait(60));
        Balance();
        StoryReader.ComeHome();
        foreach (var (id, garden) in TableGardenUtility.Instance.Data)
        {
            StoryReader.Go(id);
            foreach (var (time, hour) in new[] { ("by day", 10f), ("at night", 21) })
            {
                Day.Hour = hour;
                Record($"{garden.name} {time}", static () => Person.Wait(60));
            }
            Hush(garden.name);
            // One for each garden, disposed when the turn of the loop ends, so its silent things
            // are taken over before that.
            using var presses = new Presses();
            Record($"{garden.name}, tapped", presses.TapAround);
            silent.UnionWith(presses.Silent);
        }
    }

    static void HearScenes()
    {
        OwnServer.IsWanted = false;
        foreach (var (path, task) in StoryBot.Scenes())
        {
            StoryBot.ComeTo(path, task);
            // Only scenes with a visit above 0 start from home; they then get a fixed 25 seconds
            // below, while the others last until their text is read.
            if (StoryBot.VisitOf(path) > 0) StoryReader.ComeHome();   // not before everybody lives there
            Record(path, () =>
            {
                StoryBot.Play(path, task);
                if (StoryBot.VisitOf(path) > 0) Person.Wait(Visit);
                else StoryBot.ReadToTheEnd();
            });
        }
    }

    static void HearLevels()
    {
        OwnServer.IsWanted = false;
        StoryBot.Begin(0);
        var road = NormalMapSequenceBaseUtility.Instance.Data.Keys.ToList();
        for (var i = 0; i < Levels; i++)
        {
            // Spreads the levels evenly over the sequence, skipping the first five: with 200 rows
            // the places are 5, 25, 45 and so on to 185. It needs more than 50 rows, as the last
            // place would otherwise lie past the end.
            var number = road[i * road.Count / Levels + 5];
            // CurrentLevel takes the id of the map, but Road.Play the number in the sequence.
            PlayerController.Instance.CurrentLevel = NormalMapSequenceBaseUtility.Instance.Get(number)!.mapid;
            Record($"level {number}", () =>
            {
                _ = Road.Play(number);
                Person.Click("Ways/Signpost");   // where the next level opens
                Person.Wait(3);
                Road.ComeBack();
            });
        }
        for (var tool = 100; tool <= 102; tool++) PlayerController.Instance.AddItemWithResult(tool, 2, PlayerDataOpType.GM);
        Road.Run($"require('level').play({road[^1]}, {{}})");
        Road.WaitFor("Battle");
        Record("swaps that fail, and tools", Fumble);
        Hush("a level");
    }

    /// <summary>Swaps anything, and uses each of the tools.</summary>
    static void Fumble()
    {
        var random = new Random(1);
        for (var i = 0; i < Swaps; i++)
        {
            WaitForBoard();
            // The two cells are drawn independently, so they may be far apart or even the same,
            // which is how swaps come to fail.
            Person.Drag(Cell(), Cell(), 0.1f);
        }
        foreach (var tool in (string[])["Prop1/Tile", "Prop2/Tile", "Prop3/Tile"])
        {
            WaitForBoard();
            Person.Click(tool);
            Person.Wait(0.5f);
            // A tool that is done at once leaves the mode idle and gets no click. One that waits
            // for a target gets up to four random cells, as not every cell need suit it.
            for (var tries = 0; tries < 4 && QmInputManager.Instance!.Mode != QmInputManager.InputMode.Idle; tries++)
            {
                Person.Click(Cell());
                Person.Wait(0.3f);
            }
        }
        WaitForBoard();

        Vector2 Cell()
        {
            // Draws again until it hits a cell with a block, so it ends only if the 9 by 9 cells
            // hold at least one.
            while (true)
                if (Boards.Current!.GetLayoutBlock(new(random.Next(9), random.Next(9))) is { } cell) return Person.PlaceOf(cell.Object);
        }
    }

    static void WaitForBoard() => Person.WaitUntil("the board rests", static () => Boards.Current is { Context.IsStable: true } && QmInputManager.Instance is { EnableInput: true });

    /// <summary>Every kind of piece, in the level that brings it first, and what needs more luck than a bot has.</summary>
    static void HearPieces()
    {
        StoryBot.Renew();
        var load = Scenes.Load("Board");
        Person.WaitUntil("the board is there", () => load.IsDone && Boards.Current?.Context.State == (uint)coremsg.QmEnumLevelStateType.EN_ELST_GAME);
        var known = new HashSet<string>();
        Record("all kinds of pieces", () =>
        {
            // Count, not Any: every piece of a level has to enter the set. Any would stop at the
            // first new group, and a later level would be played again for a group already heard
            // here.
            foreach (var id in NormalMapSequenceBaseUtility.Instance.Data.Values.Select(static row => row.mapid))
                if (MapTableUtility.Instance.Get(id)!.Pieces.Count(piece => known.Add(GroupOf(piece))) > 0) Cascades.Play(id);
        });
        foreach (var special in (string[])["rainbow", "area bomb"]) Record($"{special} and {special}", () => Join(special));
        Record("boards with all kinds", static () =>
        {
            foreach (var id in AnyBoard.AddLevels(RandomBoards)) Cascades.Play(id);
        });
    }

    /// <summary>Swaps one special with another like it.</summary>
    static void Join(string special)
    {
        var board = MapIndividualController.Instance!;
        board.Play(AnyBoard.AddLevel(TwoOfAKind + special));
        Person.Wait(3);
        WaitForBoard();
        // Row 2, counted from 0, holds the two specials in columns 2 and 3. Their ids are read
        // only once the board rests.
        uint At(int x) => (uint)board.GetItemByPos(new(x, 2))[0].InstanceID;
        board.Context.SendCmd(new() { body = new() { swap_req = new() { id_src = At(2), id_dst = At(3) } } });
        Person.Wait(6);
    }

    /// <summary>
    /// Takes the number before the colon, so "12:3" is looked up as 12. Whatever is no number or
    /// has no row falls into one common group "", which counts as new just once.
    /// </summary>
    static string GroupOf(string piece) => int.TryParse(piece.Split(':')[0], out var kind) ? PieceTableUtility.Instance.Get(kind)?.ItemType ?? "" : "";

    static void HearHome()
    {
        ComeAsDeveloper();
        LuaGamePlayExport.AddAllFurniture();
        Road.GoHome();
        Record("Home", static () => Person.Wait(60));
        Hush("Home");
        Road.Await(HomeService.Instance.FreeEnterHome());
        Record("Home of somebody else", static () => Person.Wait(20));
        // Must be finished before the tapping: TapFurniture remembers the layout it finds as the
        // player's own and restores it at the end.
        Road.Await(BackHome());
        Record("Home, tapped", TapFurniture);
        Record("Home, furnished", static () =>
        {
            var player = new HomePlayer(seed: 1);
            for (var i = 0; i < Edits; i++)
            {
                Road.Await(player.Act());
                Person.Wait(0.5f);
            }
        });
    }

    /// <summary>One piece of each kind answers, in a home that the server never hears of.</summary>
    static void TapFurniture()
    {
        var own = HomeScene.Instance!.Layout;
        // Each id serves as index too, which keeps the indices distinct, and without a parent no
        // piece depends on another.
        Road.Await(Show(new() { Builds = { FreeBuildFurnitureUtility.Instance.Data.Keys.Select(static id => new Pb.BuildingInfo { Index = id, Itemid = id, ParentIndex = FurnitureInfo.None }) } }));
        foreach (var piece in HomeScene.Instance.GetFurnitureInfos().Values)
        {
            piece.Obj.Get<Furniture>()?.OnTapped();
            Person.Wait(0.5f);
        }
        Road.Await(Show(own));
    }

    /// <summary>
    /// Gives the task a result for Road.Await. True says only that the scene has been set up, not
    /// that every piece found its place.
    /// </summary>
    static async Task<bool> Show(Pb.GameGetBuildingInfoRsp layout)
    {
        await HomeScene.Instance!.InitScene(layout);
        return true;
    }

    static async Task<bool> BackHome()
    {
        await HomeService.Instance.BackHome();
        return true;
    }

    /// <summary>Whatever can be pressed, by a player who has something of all that panels can show.</summary>
    static void HearPanels()
    {
        ComeAsDeveloper();
        StoryReader.FinishAllBefore(0);
        LuaGamePlayExport.GmSetLevelByID(Reached);
        LuaGamePlayExport.AddMoney(10_000);
        for (var chest = 601; chest <= 603; chest++) LuaGamePlayExport.AddProp(chest, 1);
        for (var piece = 0; piece < 2; piece++) LuaGamePlayExport.AddAllFurniture();   // which can merge
        PlayerHeartService.Instance.GM_Add_Heart(-2);
        using var presses = new Presses();
        Record("panels", () =>
        {
            for (var i = 0; i < Pressed; i++) presses.Press();
        });
        Console.WriteLine($"    {presses.Count} things were pressed");
        silent.UnionWith(presses.Silent);
        Record("a chest and a signature", TakeTime);
        // Comes last, since everything before it needs a player who is logged in.
        Record("the player leaves", static () =>
        {
            Road.Run("LoginModuleExport.Logout(true, true)");
            Person.Wait(3);
        });
    }

    /// <summary>What those miss who press on at once.</summary>
    static void TakeTime()
    {
        Road.ComeBack();
        Road.Run("require('rewards').show({ { picture = 'coin' } }, nil, nil, 'chest_wood')");
        Person.Wait(3);
        Person.Click("Thanks");
        Person.Wait(1);
        Road.Run("require('signature'):open(2)");
        Person.Wait(1.5f);
        // Looked up only after the panel had time to open; the stroke is then drawn from there, 60
        // to the right.
        var paper = Person.PlaceOf("Paper");
        Person.Drag(paper, paper + new Vector2(60, 0), 0.5f);
        Person.Wait(4);
    }

    /// <summary>The server answers, and gives whatever is asked for.</summary>
    static void ComeAsDeveloper()
    {
        OwnServer.IsWanted = true;
        StoryBot.Renew();
        Platform.Instance.DataRoot = Folders.Persistent + "/data/";
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        // Writing a file doesn't create its folder. The settings must be there before Road.Come
        // brings the player in.
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, "<Settings><Development value=\"true\"/></Settings>");
        Road.Come();
    }

    static void PlayForHours()
    {
        const float seconds = 2 * 60 * 60;
        OwnServer.IsWanted = false;
        StoryBot.Begin(0);
        var passed = 0f;
        foreach (var (what, play) in UsualPlay.Turns())
        {
            // The time is checked after a whole turn, so the total may exceed two hours by part of
            // the last one: 7190 seconds and a turn of 60 end at 7250.
            passed += Record(what, play);
            if (passed >= seconds) return;
        }
    }
}
