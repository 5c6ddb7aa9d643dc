/*
 * Plays through the hidden things of the gardens as a player would: tap, story, level, second
 * story, gift. The helpers Skip, WinItsLevel, ComeBack and TakeGift each wait for their stage and
 * leave it, so they have to be called in the order in which the game reaches these stages.
 * Progress is checked twice, in EasterEggsService and in the requests that Told collects. Other
 * tests break off in the middle, by leaving, restarting or a story that fails, and check that the
 * garden can still be used.
 */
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
    /// <summary>
    /// Won and Found are the ids of the two stories. EasterEggsService.Won is something else, the
    /// state of an egg.
    /// </summary>
    const int Snail = 1, Level = 90001, Found = 30011, Won = 30012, Kennel = 10010;

    /// <summary>
    /// Looks the egg up each time, because the garden is loaded anew after a level and an object
    /// kept from before would be the old one.
    /// </summary>
    static LogicObjectEasterEggs Hidden => Scenes.FindObject("Egg Snail")!.Get<LogicObjectEasterEggs>()!;

    /// <summary>The garden obeys fingers.</summary>
    static bool IsFree => PanelService.Instance!.CanClickFloor && WorldInputManager.Instance!.worldController.CanOperation;

    /// <summary>How far the server has been told that the player is, step by step.</summary>
    string Told() => string.Join(' ', told.Take().OfType<GameEasterEggFinReq>().Select(static egg => $"{egg.Info.EasterId}:{egg.Info.State}"));

    /// <summary>
    /// The egg appears only after the task Kennel is done. Taking the messages at the end empties
    /// the list, so later checks see just what the test itself causes.
    /// </summary>
    void EnterWithKennel()
    {
        Enter();
        TaskService.Instance.SetTaskDataComplete(Kennel, true);
        Person.Wait(0.3f);
        told.Take();
    }

    static void Skip(int scene)
    {
        // Waits for this very story, so that Skip can't end another one that happens to play.
        Person.WaitUntil("its story plays", () => GameCinematicService.Instance.MainCinematicTableId == scene && Person.Sees("Skip"));
        Assert.False(IsFree);
        Person.Click("Skip");
        Person.WaitUntil("its story is over", static () => !GameCinematicExport.IsPlaying());
    }

    static void WinItsLevel()
    {
        Person.WaitUntil("its level is offered", static () => Person.Sees("Sheet/Play"));
        Person.Wait(0.5f);
        Person.Click("Sheet/Play");
        WaitFor("Battle");
        WaitForMove();
        // Makes sure that the egg's level was started and not the player's next one, which would
        // be won just as well.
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
        // Measures the height of Look relative to the egg, so it doesn't matter where the egg
        // lies. It counts as a leap above 0.1 within 150 frames.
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
    public void It_moves_only_while_the_main_character_is_near()
    {
        Enter();
        Assert.Null(Scenes.FindObject("Egg Snail/Look"));   // its task isn't done
        TaskService.Instance.SetTaskDataComplete(Kennel, true);
        var walker = AgentService.Instance.MainAgent!;
        // The second 9 checks that it also stops when the character walks away again.
        foreach (var (away, moves) in new[] { (9f, false), (2f, true), (9f, false) })
        {
            walker.Transform.Position = Hidden.Transform.Position + new Vector3(away, 0, 0);
            Person.Wait(0.1f);
            Assert.Equal(moves, Leaps());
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
        // Does the tasks of the gardens up to this one except the very last. SkipLast works on the
        // joined list: for garden 2 the whole of garden 1 is done and one task of garden 2 is
        // left.
        foreach (var task in TaskService.Instance.taskInfos.gardens.Where(one => one.Key <= garden).SelectMany(static one => one.Value.taskIds).SkipLast(1).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        GardenService.Instance.MapPointGarden = garden;
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Person.Wait(1);
        Assert.Equal(garden, GardenService.Instance.CurrentSelectedGardenId);
        Assert.True(Person.Sees("Ways/Levels"));
        var eye = global::Engine.Drawing.Camera.Main!;
        // Collects the eggs that are on the screen and have something of the interface over them.
        // Comparing text instead of a count lets a failure name the egg and its place.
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
            // Those who are brought by tasks of this garden that needn't be done when the egg
            // appears. An entry may carry more after a colon, as in 7:1,2,3, where 7 is the
            // person.
            var missing = tasks.Where(task => task.garden_id.ToString() == egg.garden_id && !done.Contains(task.id)).SelectMany(static task => task.task_npc_create.Split(';', StringSplitOptions.RemoveEmptyEntries))
                .Select(static who => "NPC/" + TableTaskPrefabUtility.Instance.Get(int.Parse(who.Split(':')[0]))!.instName);
            foreach (var scene in (int[])[egg.pre_plot, egg.last_plot])
            {
                var path = TableCinematicInfoUtility.Instance.Get(scene)!.sequence_name;
                var cast = ResourceService.Instance.GetResourceLoader(ResourceType.Cinematic)!.Load<SceneObject>(path)!.GetAllBelow<FTimeline>().Select(static part => part.Owner);
                // The path is on both sides so that a failure tells which story it is.
                Assert.Equal((path, ""), (path, string.Join(", ", cast.Intersect(missing))));
            }

            void Do(int task)
            {
                // Collects a task and what comes before it. A task already in the set ends the
                // recursion, so shared predecessors are visited once.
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
        // The second tap comes before the story has begun and must not start or report anything
        // more.
        Hidden.OnClick();
        Skip(Found);
        Assert.True(IsFree);
        WinItsLevel();

        ComeBack();
        Skip(Won);
        TakeGift();
        // Found is told as 1, won as 3 and completed as 2, so the numbers don't rise with the
        // progress.
        Assert.Equal("1:1 1:3 1:2", Told());
        Assert.Equal(nests + 1, Player.BagData.GetItemCountWithId(9126));
        Assert.True(IsFree && Scenes.FindObject("Egg Snail") is null);

        // An ordinary level afterwards must be level 1, not the egg's, and returning from it must
        // neither play a story nor tell the server anything.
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
        Skip(Found);
        WinItsLevel();
        // The world may be renewed only after the win is kept, else there would be nothing to go
        // on from.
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
        Skip(Found);
        Person.WaitUntil("its level is offered", static () => Person.Sees("Sheet/Play"));
        Person.Wait(0.5f);
        Person.Click("Sheet/Play");
        WaitFor("Battle");
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        // After leaving, the level to start is the player's own again. The next tap leads straight
        // to the egg's level, without the first story.
        Assert.Equal(Player.CurrentLevel, Player.StartGameLevel);
        Hidden.OnClick();
        WinItsLevel();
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
        // Changes the row that the game itself uses, so the right name has to be put back before
        // the second try.
        if (story == "is missing") TableCinematicInfoUtility.Instance.Get(Found)!.sequence_name = "cinematics/Nowhere";
        if (story == "has to wait for another") GameCinematicExport.PlayMainCinematic(0, "cinematics/LanternTulip", 0, false);
        Hidden.OnClick();
        Person.Wait(0.5f);
        GameCinematicExport.StopMainCinemaAndCurrTask();
        Person.Wait(0.5f);
        Assert.True(IsFree);
        // A story that wasn't seen to its end leaves the egg at 0, so it can be found again. The
        // single 1:1 below shows that the first try told the server nothing.
        Assert.Equal(0, EasterEggsService.Instance.GetLevelEasterEggs(Snail)!.type);

        TableCinematicInfoUtility.Instance.Get(Found)!.sequence_name = "cinematics/eggs/SnailFound";
        Hidden.OnClick();
        Skip(Found);
        Assert.Equal("1:1", Told());
    }

    [Fact]
    public void Who_has_found_all_of_a_garden_gets_its_present_once()
    {
        EnterWithKennel();
        foreach (var egg in EasterEggsService.Instance.GetEasterEggsByGarden(1)) EasterEggsService.Instance.AddEasterEggs(egg.id, EasterEggsService.Completed);
        var coins = Player.Money;
        Run("require('eggs'):open()");
        Person.Wait(0.6f);
        // Calls the button's handler directly, three times in a row, as a quick finger might. The
        // coins must rise by 300 once, with one request.
        for (var i = 0; i < 3; i++) Run("require('eggs').clicks['Sheet/Take'](require('eggs'))");
        TakeGift();
        Assert.Equal(coins + 300, Player.Money);
        Assert.Equal(1, Assert.Single(told.Take().OfType<GameFetchGardenEggReq>()).GardenId);
        Assert.False(TaskExport.CurrentSelectedGardenShowEggTips());
        Assert.Empty(Errors);
    }
}
