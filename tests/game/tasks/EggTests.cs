using System.Numerics;
using Pb;
using QmNativeCore;
using tbl;
using Tests.Game.Level;
using Xunit;

namespace Tests.Gardens;

/// <summary>What is hidden in the gardens, from the first tap to the gift.</summary>
public class EggTests : LevelTest
{
    const int Snail = 1, Level = 90001, Found = 30011, Won = 30012, Kennel = 10010;

    static LogicObjectEasterEggs Hidden => Scenes.FindObject("Egg Snail")!.Get<LogicObjectEasterEggs>()!;

    /// <summary>The garden obeys fingers.</summary>
    static bool IsFree => PanelService.Instance!.CanClickFloor && WorldInputManager.Instance!.worldController.CanOperation;

    /// <summary>How far the server has been told that the player is, step by step.</summary>
    string Told() => string.Join(' ', told.Take().OfType<GameEasterEggFinReq>().Select(static egg => $"{egg.Info.EasterId}:{egg.Info.State}"));

    void EnterWithKennel()
    {
        Enter();
        TaskService.Instance.SetTaskDataComplete(Kennel, true);
        Person.Wait(0.3f);
        told.Take();
    }

    static void Skip(int scene)
    {
        Person.WaitUntil("its story plays", () => GameCinematicService.Instance.MainCinematicTableId == scene && Person.Sees("Skip"));
        Assert.False(IsFree);
        Person.Click("Skip");
        Person.WaitUntil("its story is over", static () => !GameCinematicExport.IsPlaying());
    }

    /// <summary>Whoever sees or skips the scene of a find hears what it was, and can play its level.</summary>
    static void SkipFound()
    {
        Skip(Found);
        Person.WaitUntil("it is told what was found", static () => Person.Reads().Contains("The snail with the lantern"));
        Person.Wait(0.6f);
    }

    /// <param name="play">The button for that, which begins it at once.</param>
    static void WinItsLevel(string play = "Sheet/Take")
    {
        Person.WaitUntil("its level is offered", () => Person.Sees(play));
        Person.Wait(0.5f);
        Person.Click(play);
        WaitFor("Battle");
        WaitForMove();
        Assert.Equal(Level, VXMapController.Instance!.Map.MapInfo!.Id);
        QmRequest.Win(Core, 0);
    }

    /// <summary>Without a click: the celebration ends, and the garden comes.</summary>
    static void ComeBack()
    {
        Person.WaitUntil("the celebration is over", static () => LevelManager.Instance.currentProcedureName() == "Garden", 90);
        WaitFor("Garden");
    }

    static void TakeGift()
    {
        Person.WaitUntil("the gift is there", static () => Person.Sees("Thanks"));
        Person.Wait(2);
        Person.Click("Thanks");
        Person.Wait(0.5f);
    }

    /// <summary>Whether it hints at itself within some seconds.</summary>
    bool Leaps()
    {
        var look = Hidden.Transform.Find("Look")!;
        var highest = 0f;
        for (var frame = 0; frame < 150; frame++)
        {
            Step();
            highest = MathF.Max(highest, look.LocalPosition.Y);
        }
        return highest > 0.1f;
    }

    [Fact]
    public void One_tap_finds_one_thing()
    {
        EnterWithKennel();
        var near = Scenes.FindAll<LogicObjectEasterEggs>().Where(static egg => egg.CanBeFound).ToList();
        Assert.True(near.Count > 1);
        foreach (var egg in near) egg.OnClick();
        Assert.Single(near, static egg => egg.IsTapped);
    }

    [Fact]
    public void Another_tap_counts_as_soon_as_the_player_has_read_who_had_lost_the_first_thing()
    {
        EnterWithKennel();
        Scenes.FindObject("Lost Cheese car")!.Get<LogicObjectEasterEggs>()!.OnClick();
        Person.Wait(0.2f);
        Hidden.OnClick();
        Person.WaitUntil("the owner has the first one again", static () => Person.Sees("Sheet/Take"));
        Person.Wait(0.6f);
        Person.Click("Sheet/Take");
        Skip(Found);
    }

    [Fact]
    public void It_moves_only_while_the_main_character_is_near()
    {
        Enter();
        Assert.Null(Scenes.FindObject("Egg Snail/Look"));   // its task isn't done
        TaskService.Instance.SetTaskDataComplete(Kennel, true);
        var walker = AgentService.Instance.MainAgent!;
        foreach (var (away, moves) in new[] { (9f, false), (2f, true), (9f, false) })
        {
            walker.Transform.Position = Hidden.Transform.Position + new Vector3(away, 0, 0);
            Person.Wait(0.1f);
            Assert.Equal(moves, Leaps());
        }
    }

    [Fact]
    public void Who_has_searched_in_vain_and_taps_near_it_is_told_so_and_it_moves_however_far_the_main_character_is()
    {
        EnterWithKennel();
        static bool Hears(string word) => Person.Reads().Exists(text => text.StartsWith(word));
        var (walker, place) = (AgentService.Instance.MainAgent!, Hidden.Transform.Position);
        walker.SetWorldPosition(place + new Vector3(9, 0, 0));
        Person.Wait(0.2f);
        foreach (var (away, isHelping, isTold) in new[] { (3f, false, false), (7f, true, false), (3f, true, true) })
        {
            EasterEggsService.Instance.IsHelping = isHelping;
            WorldSurroundings.Current.OnGroundTapped(place + new Vector3(away, 0, 0));
            Person.Wait(1.5f);
            Assert.Equal(isTold, Hears("Warm"));
            Assert.Equal(isTold, Leaps());
        }
    }

    /// <summary>A tap there would press the button.</summary>
    [Theory]
    [InlineData(1, 1280, 720)]
    [InlineData(1, 540, 960)]
    [InlineData(2, 1280, 720)]
    [InlineData(2, 540, 960)]
    public void Nothing_is_hidden_behind_buttons_where_the_player_arrives(int garden, int width, int height)
    {
        global::Engine.Drawing.Screen.Resize(width, height);
        Enter();
        foreach (var task in TaskService.Instance.taskInfos.gardens.Where(one => one.Key <= garden).SelectMany(static one => one.Value.taskIds).SkipLast(1).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        GardenService.Instance.MapPointGarden = garden;
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Person.Wait(1);
        Assert.Equal(garden, GardenService.Instance.CurrentSelectedGardenId);
        Assert.True(Person.Sees("Ways/Levels"));
        var eye = global::Engine.Drawing.Camera.Main!;
        Assert.Equal("", string.Join(", ",
            from egg in Scenes.FindAll<LogicObjectEasterEggs>()
            let seen = eye.WorldToScreen(egg.Middle)
            where seen.X > 0 && seen.X < width && seen.Y > 0 && seen.Y < height && Person.Under(seen.AsVector2()) is { } cover
            select $"{egg.Object.Name} at {seen.X:0}:{height - seen.Y:0}"));
    }

    [Fact]
    public void Who_has_won_and_comes_by_the_map_sees_the_end()
    {
        EnterWithKennel();
        EasterEggsService.Instance.AddEasterEggs(Snail, EasterEggsService.Won);
        GardenService.Instance.MapPointGarden = 1;
        Run("require('loading').go('Garden')");
        Skip(Won);
        TakeGift();
        Assert.Equal(EasterEggsService.Completed, EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type);
    }

    /// <summary>Otherwise their lines would come from nowhere.</summary>
    [Fact]
    public void Something_hidden_is_found_only_after_all_who_talk_about_it_have_come()
    {
        Enter();
        var tasks = TaskService.Instance.taskInfos.gardens.Values.SelectMany(static garden => garden.taskIds).Select(static id => TableTaskUtility.Instance.Get(id)!).ToArray();
        foreach (var egg in TableEasterEggsUtility.Instance.Data.Values.Where(static egg => egg.level > 0))
        {
            var done = new HashSet<int>();
            Do(egg.check_task);
            var missing = tasks.Where(task => task.garden_id.ToString() == egg.garden_id && !done.Contains(task.id)).SelectMany(static task => task.task_npc_create.Split(';', StringSplitOptions.RemoveEmptyEntries))
                .Select(static who => "NPC/" + TableTaskPrefabUtility.Instance.Get(int.Parse(who.Split(':')[0]))!.instName);
            foreach (var scene in (int[])[egg.pre_plot, egg.last_plot])
            {
                var path = TableCinematicInfoUtility.Instance.Get(scene)!.sequence_name;
                var cast = ResourceService.Instance.GetResourceLoader(ResourceType.Cinematic)!.Load<SceneObject>(path)!.GetAllBelow<FTimeline>().Select(static part => part.Owner);
                Assert.Equal((path, ""), (path, string.Join(", ", cast.Intersect(missing))));
            }

            void Do(int task)
            {
                if (done.Add(task))
                    foreach (var earlier in TableTaskUtility.Instance.Get(task)!.prev_task.Split(';', StringSplitOptions.RemoveEmptyEntries)) Do(int.Parse(earlier));
            }
        }
    }

    [Fact]
    public void Who_finds_something_plays_its_level_sees_the_end_and_gets_a_gift_once()
    {
        EnterWithKennel();
        var nests = Player.BagData.GetItemCountWithId(9126);
        Hidden.OnClick();
        Hidden.OnClick();
        SkipFound();
        Assert.True(IsFree);
        WinItsLevel();

        ComeBack();
        Skip(Won);
        TakeGift();
        Assert.Equal("1:1 1:3 1:2", Told());
        Assert.Equal(nests + 1, Player.BagData.GetItemCountWithId(9126));
        Assert.True(IsFree && Scenes.FindObject("Egg Snail") is null);

        Run("require('start'):open(GameLevelExport.GetReachedIndex())");
        Person.Wait(0.5f);
        Person.Click("Sheet/Play");
        WaitFor("Battle");
        WaitForMove();
        Assert.Equal(1, VXMapController.Instance!.Map.MapInfo!.Id);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Person.Wait(1);
        Assert.False(GameCinematicExport.IsPlaying());
        Assert.Equal("", Told());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_closes_the_game_after_the_win_gets_the_end_and_the_gift_by_themselves_another_day()
    {
        EnterWithKennel();
        Hidden.OnClick();
        SkipFound();
        WinItsLevel();
        Person.WaitUntil("the win is kept", static () => EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type == EasterEggsService.Won, 60);

        World.Renew();
        Begin();
        Enter();
        Skip(Won);
        TakeGift();
        Assert.Equal(EasterEggsService.Completed, EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type);
        Assert.Equal("1:2", Told());
    }

    /// <summary>A lost level leads back to what was found, and a tap there to the level.</summary>
    [Fact]
    public void Who_leaves_the_level_can_try_again()
    {
        EnterWithKennel();
        Hidden.OnClick();
        SkipFound();
        Person.Click("Sheet/Take");
        WaitFor("Battle");
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Assert.Equal(Player.CurrentLevel, Player.StartGameLevel);
        Hidden.OnClick();
        WinItsLevel("Sheet/Play");
        ComeBack();
        Skip(Won);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("is missing")]
    [InlineData("is stopped")]
    [InlineData("has to wait for another")]
    public void Whatever_becomes_of_its_story_the_garden_obeys_again(string story)
    {
        EnterWithKennel();
        if (story == "is missing") TableCinematicInfoUtility.Instance.Get(Found)!.sequence_name = "cinematics/Nowhere";
        if (story == "has to wait for another") GameCinematicExport.PlayMainCinematic(0, "cinematics/LanternTulip", 0, false);
        Hidden.OnClick();
        Person.Wait(0.5f);
        GameCinematicExport.StopMainCinemaAndCurrTask();
        Person.Wait(0.5f);
        Assert.True(IsFree);
        Assert.Equal(0, EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type);

        TableCinematicInfoUtility.Instance.Get(Found)!.sequence_name = "cinematics/eggs/SnailFound";
        Hidden.OnClick();
        Skip(Found);
        Assert.Equal("1:1", Told());
    }

    [Fact]
    public void Nobody_finds_it_through_who_stands_before_it_but_they_go_aside()
    {
        EnterWithKennel();
        var place = Hidden.Middle with { Y = 0 };
        AgentService.Instance.MainAgent!.SetWorldPosition(place + new Vector3(1.5f, 0, 0));
        Person.Wait(2);
        var basil = AgentService.Instance.GetAgent("Basil")!;
        basil.EnableUpdate = false;   // he has nothing else to do
        basil.SetWorldPosition(place - new Vector3(0, 0, 0.6f));
        Person.Wait(1);
        Tap();
        Assert.False(Hidden.IsTapped);
        basil.EnableUpdate = true;
        Person.Wait(8);   // he answers first
        Tap();
        Assert.True(Hidden.IsTapped);

        static void Tap()
        {
            var seen = global::Engine.Drawing.Camera.Main!.WorldToScreen(Hidden.Middle);
            Person.Click(new Vector2(seen.X, seen.Y));
        }
    }

    /// <summary>The ground that is seen there is farther away.</summary>
    [Fact]
    public void A_finger_right_above_it_finds_it()
    {
        const float above = 0.95f;   // units
        EnterWithKennel();
        Person.Wait(2);
        var car = Scenes.FindObject("Lost Cheese car")!.Get<LogicObjectEasterEggs>()!;
        var eye = global::Engine.Drawing.Camera.Main!;
        var (seen, right) = (eye.WorldToScreen(car.Middle), eye.WorldToScreen(car.Middle + eye.Transform.Right * above));
        Person.Click(new Vector2(seen.X, seen.Y + right.X - seen.X));
        Assert.True(car.IsTapped);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.3f)]
    public void A_tap_finds_what_was_there_before_the_camera_moved_on(float reaction)
    {
        EnterWithKennel();
        AgentService.Instance.MainAgent!.SetWorldPosition(Hidden.Middle with { Y = 0 } + new Vector3(2, 0, 0));
        Person.Wait(2);
        var seen = global::Engine.Drawing.Camera.Main!.WorldToScreen(Hidden.Middle);
        var before = new Vector2(seen.X, seen.Y);
        WorldInputManager.Instance!.worldController.Show(Bounds.Around(Hidden.Middle + new Vector3(6, 0, 4), new Vector3(2)), 5);
        Person.WaitUntil("it is somewhere else", () => PrefabPhysics.Raycast(global::Engine.Drawing.Camera.Main!.Ray(before))?.gameObject != Hidden.Object);
        Person.Wait(reaction);
        Person.Click(before);
        Assert.True(Hidden.IsTapped);
    }

    [Fact]
    public void Who_was_shown_something_goes_on_looking_there()
    {
        EnterWithKennel();
        AgentService.Instance.MainAgent!.SetWorldPosition(Hidden.Middle with { Y = 0 } + new Vector3(Hidden.Middle.X > 0 ? -12 : 12, 0, 0));
        Person.Wait(3);
        Assert.False(IsInTheMiddle());
        var beside = Hidden.Middle with { Y = 0 } + Vector3.UnitX;
        Hidden.Face(3);
        Person.Wait(2);
        Assert.True(WorldSurroundings.Current.IsMissedAt(beside));   // nobody walks there and takes the camera along
        Person.Wait(6);
        Assert.True(IsInTheMiddle());
        Assert.False(WorldSurroundings.Current.IsMissedAt(beside));

        static bool IsInTheMiddle() => global::Engine.Drawing.Camera.Main!.WorldToView(Hidden.Middle) is { X: > 0.2f and < 0.8f };
    }

    [Fact]
    public void The_camera_comes_to_what_the_player_asks_for_wherever_the_pointer_is_and_then_stays_still()
    {
        EnterWithKennel();
        AgentService.Instance.MainAgent!.SetWorldPosition(Hidden.Middle with { Y = 0 } + new Vector3(Hidden.Middle.X > 0 ? -12 : 12, 0, 0));
        Person.Wait(3);
        var seconds = TaskExport.HintAtEgg(Hidden.EasterEggsId);
        Person.Wait(0.3f);
        Person.Wait(2.2f);
        var eye = global::Engine.Drawing.Camera.Main!.Transform;
        var shown = eye.Position;
        Person.Wait(seconds - 3);
        Assert.Equal(shown, eye.Position, static (a, b) => Vector3.Distance(a, b) < 0.1f);
    }

    [Fact]
    public void Who_gives_back_something_small_gets_a_gift_once_and_others_come_the_next_day()
    {
        EnterWithKennel();
        static string Out() => string.Join(' ', EasterEggsService.Instance.SmallOnesOf(1));
        Assert.Equal("8 9 10", Out());
        var (car, coins) = (Scenes.FindObject("Lost Cheese car")!.Get<LogicObjectEasterEggs>()!, PlayerController.Instance.Money);
        car.OnClick();
        car.OnClick();
        Person.WaitUntil("its owner has it again", static () => Person.Sees("Sheet/Take"));
        Person.Wait(0.6f);
        Assert.Contains("+60", Person.Reads());
        Person.Click("Sheet/Take");
        Person.Wait(1);
        Assert.False(Person.Sees("Thanks"));
        Assert.Equal(coins + 60, PlayerController.Instance.Money);
        Assert.Equal("8:2", Told());
        Assert.False(car.CanBeFound);
        Assert.Equal("8 9 10", Out());
        PlayerNotesExport.Set("Eggs_Returned", "2020-02-02 8");
        Assert.Equal("9 10 11", Out());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_third_small_thing_that_is_given_back_brings_a_present()
    {
        const int tours = 9183;
        EnterWithKennel();
        foreach (var other in (int[])[11, 12]) EasterEggsService.Instance.AddEasterEggs(other, EasterEggsService.Completed);
        Scenes.FindObject("Lost Cheese car")!.Get<LogicObjectEasterEggs>()!.OnClick();
        Person.WaitUntil("its owner has it again", static () => Person.Sees("Sheet/Take"));
        Person.Wait(0.6f);
        Person.Click("Sheet/Take");
        Person.WaitUntil("the present is there", static () => Person.Reads().Contains("Duck tours"));
        Assert.Equal(1, Player.BagData.GetItemCountWithId(tours));
        Assert.Empty(Errors);
    }

    /// <summary>Golden chests used to bring some of them.</summary>
    [Fact]
    public void What_five_finds_promise_gives_way_to_something_else_when_the_player_has_it()
    {
        const int tours = 9183, itsRow = 34031, map = 9185;
        EnterWithKennel();
        foreach (var other in (int[])[11, 12]) EasterEggsService.Instance.AddEasterEggs(other, EasterEggsService.Completed);
        Run("require('eggs'):open()");
        Person.Wait(0.6f);
        Assert.Contains("Find 3, get: Duck tours!", Person.Reads());
        Run("require('eggs'):close()");
        LuaRewardExport.ReqLevelReward(itsRow, new(), needSend: true);
        Scenes.FindObject("Lost Cheese car")!.Get<LogicObjectEasterEggs>()!.OnClick();
        Person.WaitUntil("its owner has it again", static () => Person.Sees("Sheet/Take"));
        Person.Wait(0.6f);
        Person.Click("Sheet/Take");
        Person.WaitUntil("the present is there", static () => Person.Reads().Contains("Middle of the world"));
        Assert.Equal((1, 1), (Player.BagData.GetItemCountWithId(tours), Player.BagData.GetItemCountWithId(map)));
        Assert.Empty(Errors);
    }

    /// <summary>Or a chest would bring today what the player collects for.</summary>
    [Fact]
    public void What_hidden_things_lead_to_comes_from_nowhere_else()
    {
        const int first = 34031, last = 34037;
        Enter();
        var groups = TableRewardGroupUtility.Instance.Data.Values.ToLookup(static group => group.id is >= first and <= last, static group => group.ItemIds);
        var pieces = groups[true].SelectMany(static items => items).ToArray();
        Assert.Equal(last - first + 1, pieces.Length);
        Assert.Empty(pieces.Intersect(groups[false].SelectMany(static items => items)));
        Assert.Empty(pieces.Intersect(TreasureChestDropSubListUtility.Instance.Data.Values.Select(static thing => thing.itemId)));   // the server's chests
        Assert.Empty(pieces.Intersect(FreeBuildFurnitureUtility.Instance.Data.Values.Select(static piece => piece.nextLevelId)));
    }

    [Fact]
    public void Who_has_the_piece_that_a_secret_brings_gets_a_chest()
    {
        const int gifts = 34001, nest = 9126, chest = 603;
        EnterWithKennel();
        LuaRewardExport.ReqLevelReward(gifts, new(), needSend: true);
        LuaService.Instance.FireEvent("EasterEggsOpenReward", Snail, gifts);
        TakeGift();
        Assert.Equal((1, 1), (Player.BagData.GetItemCountWithId(nest), Player.BagData.GetItemCountWithId(chest)));
        Assert.Equal(EasterEggsService.Completed, EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_found_all_of_a_garden_gets_its_present_once()
    {
        EnterWithKennel();
        foreach (var egg in EasterEggsService.Instance.GetEasterEggsByGarden(1)) EasterEggsService.Instance.AddEasterEggs(egg.id, EasterEggsService.Completed);
        var coins = Player.Money;
        Run("require('eggs'):open()");
        Person.Wait(0.6f);
        for (var i = 0; i < 3; i++) Run("require('eggs').clicks['Sheet/Secrets/Take'](require('eggs'))");
        TakeGift();
        Assert.Equal(coins + 300, Player.Money);
        Assert.Equal(1, Assert.Single(told.Take().OfType<GameFetchGardenEggReq>()).GardenId);
        Assert.False(TaskExport.CurrentSelectedGardenShowEggTips());
        Assert.Empty(Errors);
    }
}
