/*
 * Plays tasks of the garden and checks what the player is left with: which objects stand, how they
 * look, who is there, what was paid and what outlasts a restart. A typical test sets earlier
 * progress, gives stars, starts a task and gets through its scene with SeeScene, which answers
 * whatever is asked, or with SkipScene, which presses Escape. It then compares Standing, Around or
 * People with what was there before. World.Renew followed by a new start plays the end of the
 * program, so that only what was stored can come back.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Navigation;
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>Tasks change the garden, as a player sees it.</summary>
public class RestoringTests : GameTest
{
    /// <summary>The objects of the tasks that can be seen.</summary>
    static string Standing() => string.Join(' ', TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>()
        .Where(static placed => placed.Transform.Find("Look") is not { Object.ActiveInHierarchy: false }).Select(static placed => placed.Object.Name).Order());

    /// <summary>The player reads what is said, and takes the first look of what comes in several.</summary>
    /// <param name="last">With this before the eyes they stop; without it, at the end.</param>
    static void SeeScene(string last = "")
    {
        const int patience = 200;   // answers, far more than any scene asks for
        // A scene may need a moment to start. Without this wait the loop would take one that has
        // not begun for one that is over.
        Person.WaitUntil("a scene begins", static () => TaskService.Instance.IsStoryPlaying);
        for (var i = 0; i < patience && TaskService.Instance.IsStoryPlaying; i++)
        {
            // True when the scene is paused and also when there is none, since null doesn't match
            // the inner pattern; the next line tells the two apart.
            Person.WaitUntil("the scene waits or is over", static () => Scene is not { IsPaused: false });
            if (Scene is null) break;
            Person.Wait(0.5f);
            // Checked before anything is clicked, so the scene is left waiting with the wanted
            // thing still open for the caller.
            if (last != "" && Person.Sees(last)) return;
            // The first name in the list that can be seen is clicked, so the order decides when
            // several are visible. If none is, the round only waits and the loop tries again.
            if (Array.Find(["Answer", "Pass", "Cooking(Clone)/Sheet/Close", "Ok", "Take", "Sheet/Go", "Touch"], Person.Sees) is { } answer) Person.Click(answer);   // what the player is asked to do can be passed over after a while
            Person.Wait(0.1f);
        }
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(1);
        Person.ClickAway("Thanks");   // for a present
        Person.Wait(0.3f);
    }

    /// <summary>What is seen of the places around a task that it mends.</summary>
    static string Around(int task) => string.Join(' ', Scenes.FindAll<MendedPlace>().FindAll(place => place.Task == task).ConvertAll(static place => place.Transform.Find("New")!.Object.ActiveSelf ? "New" : "Old"));

    /// <summary>
    /// Presses Escape once and does not wait for the end. A skipped scene can still stop at a
    /// choice or present something, so the caller has to wait for what it expects.
    /// </summary>
    static void SkipScene()
    {
        Person.WaitUntil("a scene begins", static () => TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);   // before anything is asked
        Press(Key.Escape);
    }

    /// <summary>
    /// Null when no main scene can be found, which SeeScene takes as the end.
    /// </summary>
    static FSequence? Scene => GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId);

    /// <summary>
    /// Sorted, so that comparisons don't depend on the order in which the agents are kept.
    /// </summary>
    static IEnumerable<string> People() => AgentService.Instance.Agents.Select(static agent => agent.npcName).Order();

    [Fact]
    public void Nobody_comes_back_before_a_new_bench_or_hidden_by_it_however_many_stand_around_it()
    {
        EnterGarden();
        var (basil, bench, place) = (AgentService.Instance.GetAgent("Basil")!, new Vector3(3.75f, 0, 1.85f), Vector3.Zero);
        // Notes where Basil stands at the very moment the scene finishes. SeeScene returns later
        // than that, when he may have walked on.
        GameCinematicService.Instance.SceneFinished += _ => place = basil.GetWorldPosition();
        // Inside the forbidden area before the bench, which spans X from 1.75 to 5.75 and Z from
        // -0.75 to 1.85. If nobody moved him, the check below would fail.
        basil.SetWorldPosition(new(4.4f, 0, 0.2f));
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10003, true);
        SeeScene();
        Assert.False(MathF.Abs(place.X - bench.X) < 2 && place.Z < bench.Z && place.Z > bench.Z - 2.6f, $"Basil stands at {place}.");

        var tansy = AgentService.Instance.MainAgent!;
        // Behind the bench this time, 2.4 away. The check after the return covers 2.6 on both
        // sides, so she has to be moved as well.
        tansy.SetWorldPosition(bench + new Vector3(0, 0, 2.4f));
        NPCHolders.Instance.OnLoaded();   // as after a level
        place = tansy.GetWorldPosition();
        Assert.False(MathF.Abs(place.X - bench.X) < 2 && MathF.Abs(place.Z - bench.Z) < 2.6f, $"Tansy stands at {place}.");
    }

    [Fact]
    public void A_star_brings_a_part_of_the_garden_back_and_who_is_met_there_stays()
    {
        EnterGarden();
        Assert.Equal(["Basil", "Bramble", "Mallow", "Tansy"], People());
        var before = Standing();
        // Standing joins the names with spaces, so the space at the end makes sure that the name
        // stops there.
        Assert.Contains("Bench_Old ", before);
        Person.Click("Tasks");
        Person.Wait(0.5f);
        Person.Click("Build a bench");
        Assert.Equal(0, TaskService.Instance.currentTaskId);   // there is no star yet

        Person.Wait(3);
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        Person.Click("Build a bench");
        SeeScene();
        // Standing is sorted, so building the expected list by replacing a name works only as long
        // as the new name sorts into the same place as the old one.
        var restored = before.Replace("Bench_Old", "Bench");
        Assert.Equal((restored, 1), (Standing(), PlayerController.Instance.Star));

        Person.Wait(0.1f);
        World.Renew();
        Begin();
        EnterGarden();
        Assert.Equal((restored, 1), (Standing(), PlayerController.Instance.Star));
        // Willow was not among the people at the start. She was met in the scene and has to be
        // there after the restart too.
        Assert.Equal(["Basil", "Bramble", "Mallow", "Tansy", "Willow"], People());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_first_task_that_players_do_themselves_brings_a_present_once()
    {
        EnterGarden();
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        var before = PlayerController.Instance.Money;
        TaskService.Instance.StartTask(10002, true);
        SkipScene();
        Person.WaitUntil("the present is there", static () => Person.Reads().Contains("Welcome home!"));
        // Reports the end of the same scene a second time. The money must still have grown by 200
        // and not by 400.
        TaskExport.OnTaskCinematicFinished(10002);
        Assert.Equal(before + 200, PlayerController.Instance.Money);
        Assert.Empty(Errors);
    }

    /// <summary>Nothing is paid or changed until the scene is over.</summary>
    [Fact]
    public void Who_leaves_a_scene_can_see_it_again()
    {
        EnterGarden();
        var before = Standing();
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10004, true);
        Person.Wait(1.4f);
        // The scene is only partly played, yet it already shows the changed garden. Nothing of
        // this is stored, which the return through the login proves: the old brook stands again
        // and both stars are there.
        Assert.DoesNotContain("Brook_Old", Standing());
        Assert.Equal("New", Around(10004));
        Run("require('loading').go('Login')");
        WaitFor("Login");
        EnterGarden();
        Assert.Equal((before, 2, false), (Standing(), PlayerController.Instance.Star, TaskService.Instance.IsStoryPlaying));
        Assert.Equal("Old", Around(10004));
        TaskService.Instance.StartTask(10004, true);
        SeeScene();
        Assert.Equal("New", Around(10004));
        Assert.Equal((before.Replace("Brook_Old", "Brook"), 0), (Standing(), PlayerController.Instance.Star));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_a_scene_that_has_told_all_keeps_what_it_has_brought()
    {
        EnterGarden();
        var before = Standing();
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10004, true);
        // The spaces on both sides keep Brook_Old from being taken for the new brook.
        Person.WaitUntil("the brook is there", static () => Standing().Contains(" Brook "));
        // From this point the scene counts as told. Leaving it now keeps the brook and spends the
        // stars, whereas a scene left before this point changes nothing.
        TaskService.Instance.OnStoryTold(Scene!);
        Play(1);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Assert.Equal((before.Replace("Brook_Old", "Brook"), "New", 0), (Standing(), Around(10004), PlayerController.Instance.Star));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Work_that_ends_while_a_win_is_shown_can_be_looked_at_from_there()
    {
        EnterGarden();
        for (var earlier = 10001; earlier < 10005; earlier++) TaskService.Instance.SetTaskDataComplete(earlier, true);
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10005, true);
        SeeScene();
        Run("require('won'):open { number = 1, isFirst = true, Coins = 0, Stars = 0, Fans = 0, gifts = {} }");
        Person.Wait(1);
        // While the work is still going on, the panel must not offer the way to the garden; it
        // appears once the remaining time is 0.
        Assert.False(Person.Sees("Ways/Garden"));
        TaskService.Instance.taskInfos.tasks[10005].SetRemaining(0);
        Person.Wait(1);
        Person.Click("Ways/Garden");
        // The end of the work may show itself as something to take or as a scene, so either will
        // do once the win is gone from the screen.
        Person.WaitUntil("it is looked at", static () => !Person.Sees("Ways/Next") && (Person.Sees("Take") || Scene is not null), 5);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_clock_runs_where_work_takes_its_time()
    {
        EnterGarden();
        PlayerController.Instance.AddMoney(20, PlayerDataOpType.GM);
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10005, true);
        SeeScene();
        var fence = TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>().Find(static placed => placed.Object.Name == "Fence")!;
        var clock = fence.Object.GetBelow<TimeTaskCollider>()!;
        Assert.True(fence.Transform.Find("Work")!.Object.ActiveSelf);
        Person.WaitUntil("Bruno is at work", static () => NPCHolders.Instance.GetStates("Bruno")?.head is { state: kNPCState.Labor });

        var (eye, work) = (Camera.Main!, clock.Transform.Parent!.Position);
        // Moves the place of work to the left edge of the picture. The depth comes from its old
        // screen position, as a screen point alone doesn't say how far away it is.
        clock.Transform.Parent.Position = eye.ScreenToWorld(new(1, Screen.Height / 2, eye.WorldToScreen(work).Z));
        Step();
        // The clock has to step aside from its place, to between 14 and 40 percent of the width,
        // or the buttons at the edge would cover it.
        Assert.InRange(eye.WorldToScreen(clock.Transform.Position).X, Screen.Width * 0.14f, Screen.Width * 0.4f);   // beside the buttons at the edge
        clock.Transform.Parent.Position = work;

        // Finishing the last 60 costs all the money the player has, so both balances are 0 after
        // the click on Buy.
        TaskService.Instance.taskInfos.tasks[10005].SetRemaining(60);
        Person.Wait(0.1f);
        clock.OnClick();
        Person.Wait(0.5f);
        Person.Click("Buy");
        Person.Wait(0.5f);
        Assert.Equal((0, 0), (PlayerController.Instance.Money, PlayerController.Instance.Star));
        Person.Click("Take");
        Person.Wait(0.5f);
        Assert.True(clock.IsDestroyed && fence.Transform.Find("New")!.Object.ActiveSelf);
        SeeScene();   // of how it ended
        Person.WaitUntil("Bruno has celebrated, and does what he likes", static () => NPCHolders.Instance.GetStates("Bruno")?.head is { state: kNPCState.Garden }, 30);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_holds_an_object_chooses_how_it_looks()
    {
        TaskProgressOf(10004);
        EnterGarden();
        var bed = TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>().Find(static placed => placed.Object.Name == "Brook")!;
        // Lists each look that is active, so two looks shown at once would fail the comparisons
        // just as a wrong one would.
        string Shown() => string.Join(' ', ((string[])["Mixed", "Tulips", "Lavender"]).Where(look => bed.Transform.Find("Look/" + look)!.Object.ActiveSelf));
        Assert.Equal("Mixed", Shown());
        var touched = bed.Object.GetBelow<LogicObject>()!;
        touched.OnLongPress();
        Person.Wait(0.5f);
        Person.Click("Violet haze");
        Assert.Equal("Lavender", Shown());
        // A click on a look only tries it on. Escape brings the former look back; it takes the
        // click on Take further down to store a choice.
        Press(Key.Escape);
        Assert.Equal("Mixed", Shown());

        touched.OnLongPress();
        Person.Wait(0.5f);
        Person.Click("All tulips");
        Person.Click("Take");
        Person.Wait(0.5f);
        Assert.Equal(("Tulips", 102), (Shown(), TaskService.Instance.SkinOf(3009)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_scene_waits_at_its_end_until_the_player_has_chosen_a_look()
    {
        const int task = 10010, kennel = 3050, barrel = 151;
        EnterGarden();
        // Exactly the price is given, so the star count tells whether the task has been paid: the
        // full price while the choice is open, 0 after it.
        var price = TaskService.Instance.taskInfos.tasks[task].table.consume_star;
        PlayerController.Instance.AddStar(price, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(task, true);
        // Skipping leads only as far as the choice of a look, which can't be passed over this way.
        SkipScene();
        Person.WaitUntil("the looks are there", static () => Person.Sees("Take"));
        Person.Wait(0.5f);
        Assert.Equal(price, PlayerController.Instance.Star);

        Person.Click("A barrel");
        Person.Click("Take");
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);
        Assert.Equal((barrel, 0), (TaskService.Instance.SkinOf(kennel), PlayerController.Instance.Star));
        Assert.Empty(Errors);
    }

    /// <summary>Each leaves the garden to the player, and the next one open.</summary>
    [Fact]
    public void The_story_of_the_first_garden_plays_in_order()
    {
        EnterGarden();
        // Goes through the garden's own list after its first task. Each task must already be open
        // when its turn comes, so a break in the chain shows at the task where it happens.
        foreach (var id in TaskService.Instance.taskInfos.gardens[1].taskIds.Skip(1))
        {
            var task = TaskService.Instance.taskInfos.tasks[id];
            Assert.Contains(id, TaskService.Instance.currentTasks);
            PlayerController.Instance.AddStar(task.table.consume_star, PlayerDataOpType.GM);
            TaskService.Instance.StartTask(id, true);
            SeeScene();
            if (task.IsTimeTask)
            {
                task.SetRemaining(0);
                // Finished work is either complete at once or waits for the player to confirm it.
                Person.WaitUntil("the work is done", () => task.IsComplete || task.statusTimeTask == kTimeTaskStatus.Confirm);
                Person.WaitUntil("the player hears of it", static () => Person.Reads().Contains("The work is done. Come and see!"), 2);
                Person.Wait(4);
                Assert.Contains("The work is done. Come and see!", Person.Reads());   // whoever looked away still finds it
                Person.Click("Wish");   // and sees it at once
                // Only some tasks have a scene for the end of the work; for the others SeeScene
                // would wait for one that never begins.
                if (task.table.finish_cinematic > 0) SeeScene();
                Person.Wait(0.5f);
            }
            // The id stands on both sides only so that a failure names the task.
            Assert.Equal((id, true, 0, true), (id, task.IsComplete, PlayerController.Instance.Star, Person.Sees("Levels")));
        }
        Assert.Empty(Errors);
    }

    /// <summary>Whether somebody who stands before the house finds a way over the brook to the far meadow, and not another one.</summary>
    static bool CanCross()
    {
        // Every corner of the way has to lie within 2 of the bridge, so between X -0.9 and 3.1. A
        // complete way with a corner outside would be a detour and fails.
        const float bridge = 1.1f, width = 2;
        var walker = new SceneObject("Walker").Add<NavAgent>();
        walker.Warp(new(bridge, 0, 0));
        walker.GoTo(new(bridge, 0, -7));
        Person.WaitUntil("the way is found", () => !walker.IsPathPending);
        foreach (var corner in walker.Path) Assert.InRange(corner.X, bridge - width, bridge + width);
        // Read before the walker is destroyed, as the answer comes from its agent.
        var isComplete = walker.Status == PathStatus.Complete;
        walker.Object.DestroyNow();
        return isComplete;
    }

    [Fact]
    public void The_far_meadow_opens_with_the_bridge()
    {
        TaskProgressOf(10006);
        EnterGarden();
        // Checked before the task too; otherwise a brook that was never closed would pass the
        // test.
        Assert.False(CanCross());
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10007, true);
        SkipScene();
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(1);
        Assert.True(CanCross());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Clouds_part_over_a_new_corner()
    {
        EnterGarden();
        // Changes the table row in memory, so that a later task lies in another region and
        // finishing 10002 has a new corner to present.
        TableTaskUtility.Instance.Get(10004)!.region = 2;
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10002, true);
        SkipScene();
        Person.WaitUntil("there is something new", static () => Person.Reads().Contains("A new corner opens!"));
        Person.WaitUntil("it can be seen", static () => !Person.Sees("Ribbon"));
        Person.Wait(0.5f);
        Assert.True(Person.Sees("Levels"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_day_ends_with_its_last_task()
    {
        TaskProgressOf(10003);
        EnterGarden();
        // Day 1 keeps no task above 10003. As the progress below has 10001 and 10003 done, 10002
        // is the last one of the day.
        TableTaskDayUtility.Instance.Get(1)!.TaskIds.RemoveAll(static task => task > 10003);
        TaskService.Instance.ClientData.Data.taskProgress = new() { tasks = [10002], completedTasks = [10001, 10003], curDayCompleteTasks = [10001, 10003], garden = 1 };
        // The progress was replaced as a whole, so the state of the tasks has to be worked out
        // anew before one is started.
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(10002, true);
        SkipScene();
        Person.WaitUntil("the neighbours have a present", static () => Person.Reads().Contains("Welcome home!"));
        Person.Wait(2);
        // The presents come one at a time: the new day has to wait until the player has closed
        // this one.
        Assert.DoesNotContain("Chapter 2", Person.Reads());
        Person.Click("Thanks");
        Person.WaitUntil("the sun rises", static () => Person.Reads().Contains("Chapter 2"));
        Assert.Equal(2, TaskService.Instance.ClientData.Data.taskProgress.day);
        Person.Wait(1);
        Assert.False(Person.Sees("Thanks"));   // nothing opens behind the sun
        Press(Key.Escape);
        // The second press must not swallow the present of the old day, which is expected next.
        Press(Key.Escape);   // in a hurry
        Person.WaitUntil("the old day leaves a present", static () => Person.Reads().Contains("For all your work!"));
        Assert.DoesNotContain("Chapter 2", Person.Reads());
        Assert.Equal(1, PlayerController.Instance.GetItemCountByUUID(9129));
        Assert.Empty(Errors);
    }

    /// <summary>The scene goes on for a moment, behind the sun or the map.</summary>
    [Theory]
    [InlineData("Chapter 3")]
    [InlineData("The coffee house")]
    public void A_task_is_kept_when_the_player_quits_while_its_scene_presents(string news)
    {
        const int task = 10012;
        TaskProgressOf(10010);
        EnterGarden();
        // Opens 10012 directly, although only the tasks up to 10010 are set as done.
        TaskService.Instance.ClientData.Data.taskProgress.tasks = [task];
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(5, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(task, true);
        // Skipping goes straight on to the new chapter. For the coffee house the scene is played
        // until its Go button shows, and is left there without a click.
        if (news == "Chapter 3") SkipScene(); else SeeScene("Sheet/Go");
        Person.WaitUntil("something new is presented", () => Person.Reads().Contains(news));
        Assert.True(TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);

        // The program ends while the scene still counts as playing. The task must nevertheless be
        // complete afterwards and its price gone from the 5 stars.
        World.Renew();
        _ = Scenes.Load("Boot");
        WaitFor("Login");
        EnterGarden();
        Assert.Equal((kTaskStatus.Complete, 5 - TableTaskUtility.Instance.Get(task)!.consume_star), ((kTaskStatus)TaskService.GetTaskStatus(task), PlayerController.Instance.Star));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_wish_waits_until_the_player_has_seen_a_new_day_begin()
    {
        int[] done = [10001, 10002, 10003, 10004, 10005, 10006];
        TaskProgressOf(10006);
        EnterGarden();
        // Each spread makes a list of its own, so a change to one of the two doesn't reach the
        // other.
        TaskService.Instance.ClientData.Data.taskProgress = new() { tasks = [10007], completedTasks = [.. done], curDayCompleteTasks = [.. done], garden = 1 };
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(4, PlayerDataOpType.GM);
        Run("require('tasks'):follow(true)");
        Person.WaitUntil("the sun rises", static () => Person.Reads().Contains("Chapter 2"));
        Person.WaitUntil("the old day leaves a present", static () => Person.Reads().Contains("For all your work!"));
        // Neither the sunrise nor the open present may be interrupted: the wish begins only when
        // the present has been closed, and then without another click.
        Assert.False(TaskService.Instance.IsStoryPlaying);

        Person.ClickAway("Thanks");
        Person.WaitUntil("the wish begins by itself", static () => TaskService.Instance.IsStoryPlaying);
        Assert.Empty(Errors);
    }

    const int Bench = 3007, AppleTree = 3054, Hives = 3058;

    /// <summary>At the end of the task's scene the player chooses one of three objects.</summary>
    static void OfferChoice(int task)
    {
        TableTaskSkinUtility.Instance.Data[task] = new() { id = task, skin1 = Bench, name1 = "One", icon1 = "star", skin2 = AppleTree, name2 = "Two", icon2 = "coin", skin3 = Hives, name3 = "Three", icon3 = "heart" };
        const int scene = 1;
        TableCinematicInfoUtility.Instance.Data[scene] = new() { id = scene, sequence_name = "samples/Choice" };
        // Changes the loaded asset itself, so it has to happen before the scene starts. The search
        // includes inactive objects, since the choice may be switched off until its turn.
        Assets.Load<SceneObject>("cinematics/samples/Choice")!.GetBelow<FTaskObjectSelectSkin>(inactiveToo: true)!.taskID = task;
        // The row gets no object of its own, so that only the chosen one appears, and its scene is
        // replaced by the sample with the choice.
        var row = TableTaskUtility.Instance.Get(task)!;
        (row.new_obj_1, row.cinematic) = (0, scene);
    }

    [Fact]
    public void One_of_three_objects_is_chosen_and_can_be_exchanged()
    {
        const int task = 10003;
        EnterGarden();
        OfferChoice(task);
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(task, true);
        SkipScene();
        Choose("Two");
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);
        Assert.Contains(" AppleTree", Standing());
        Assert.DoesNotContain("Bench", Standing());

        var placed = TaskObjectService.Instance!.GetTableTaskPrefabById(AppleTree)!;
        // A long press on the chosen object opens the same three again, and the exchange is stored
        // under the task.
        placed.Object.GetBelow<LogicObject>()!.OnLongPress();
        Choose("One");
        Assert.Contains("Bench ", Standing());
        Assert.DoesNotContain("AppleTree ", Standing());
        Assert.Equal(Bench, TaskService.Instance.getTaskItemConfigSelect(task));
        Assert.Empty(Errors);
    }

    /// <summary>The program dies while the player chooses one of three, and while somebody works on what was there before.</summary>
    [Fact]
    public void The_garden_stands_as_it_was_whenever_the_program_dies()
    {
        const int choice = 10003, work = 10002;
        void Enter()
        {
            // Repeated at each start, so that the choice and the long work are in the tables
            // before the garden is entered.
            OfferChoice(choice);
            TableTaskUtility.Instance.Get(work)!.task_time = 600;
            EnterGarden();
        }
        void DieAndReturn()
        {
            Person.Wait(0.1f);
            World.Renew();
            Begin();
            Enter();
        }

        Enter();
        var before = Standing();
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(choice, true);
        SkipScene();
        Person.WaitUntil("there is a choice", static () => Person.Sees("Take"));
        DieAndReturn();
        // The program ended during the choice, so nothing is chosen or paid: the garden is as
        // before and both stars are left.
        Assert.Equal((before, 2), (Standing(), PlayerController.Instance.Star));

        TaskService.Instance.StartTask(choice, true);
        SkipScene();
        Choose("Two");
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);
        TaskService.Instance.StartTask(work, true);
        SkipScene();
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(1);
        var after = Standing();
        Assert.Contains(" AppleTree", after);
        DieAndReturn();
        // After the second restart the chosen tree still stands, both stars are spent, one for
        // each task, and the work goes on.
        Assert.Equal((after, 0, kTimeTaskStatus.Running), (Standing(), PlayerController.Instance.Star, TaskService.Instance.taskInfos.tasks[work].statusTimeTask));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The first click only selects, and Take confirms. It serves the choice at the end of a scene
    /// as well as the one after a long press.
    /// </summary>
    static void Choose(string name)
    {
        Person.WaitUntil("there is a choice", static () => Person.Sees("Take"));
        Person.Wait(0.5f);
        Person.Click(name);
        Person.Click("Take");
        Person.Wait(0.5f);
    }

    /// <summary>The player has done this task and all before it.</summary>
    static void TaskProgressOf(int task) => GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, _ => TaskService.Instance.ClientData.LastFinishedTask = task);

    /// <summary>New players come from the first battle, and the garden welcomes them with a scene.</summary>
    [Fact]
    public void The_first_scene_plays_once()
    {
        World.Renew();
        // Set before Boot is loaded, so that the start finds the first guide finished and leads to
        // the login.
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        WaitFor("Login");
        EnterGarden();
        Assert.True(TaskService.Instance.IsStoryPlaying);
        SeeScene();
        // With the welcome over, exactly these two tasks are open, in this order.
        Assert.Equal([10002, 10003], TaskService.Instance.currentTasks);
        Assert.Contains(" LetterBox ", Standing());
        Assert.True(Person.Sees("Levels"));
        Assert.Empty(Errors);
    }
}
