/*
 * Plays the garden and checks how its agents behave: how they answer taps, talk, work, idle, make
 * room and come back from levels. The constructor clicks Play and waits for the garden, so a test
 * starts there. Several tests empty an agent's subgoals first, so that the goal or popup they add
 * isn't mixed with the usual day. Work does this for watering, with rows that it puts into the AI
 * tables.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>People of the garden at work.</summary>
public class PeopleTests : GameTest
{
    const int Watering = 900;   // a group of its own, in which Basil waters flowers where he is
    const int Basil = 2002;
    const int Answer = -2;   // a type of groups

    /// <summary>
    /// Found by name at each use rather than kept, so that after a visit to a level the tests ask
    /// the Agent that the garden has then.
    /// </summary>
    static Agent Worker => AgentService.Instance.GetAgent("Basil")!;
    static string Does => Worker.Get<Animator>()!.Layers[0].State.Name;

    public PeopleTests()
    {
        Person.Click("Play");
        WaitFor("Garden");
    }

    static void Work()
    {
        // The rows refer to each other by the same id: behaviour 900 names unit 900, and that
        // names animation 900 with the state Water. They must be in place before the goal is
        // added, because the goal's group carries only ids.
        AIAnimationUtility.Instance.Data[Watering] = new() { id = Watering, state_name = "Water", condition_name = "Water", loop_type = 1, play_times = 2 };
        AIUnitUtility.Instance.Data[Watering] = new() { id = Watering, animation_ids = { Watering } };
        AIBehaviourUtility.Instance.Data[Watering] = new() { id = Watering, unit = Watering };
        Worker.Brain.RemoveAllSubgoals();
        Worker.Brain.AddGoalFinishGroup(new AIGroup { id = Watering, behaviour = $"{Watering}-{Watering}" });
        Person.WaitUntil("Basil waters the flowers", static () => Does == "Water");
    }

    [Fact]
    public void A_tap_on_somebodys_hat_is_a_greeting()
    {
        var tansy = AgentService.Instance.MainAgent!;
        Person.Wait(0.5f);
        tansy.Brain.RemoveAllSubgoals();
        // The point lies 1.2 above the agent's own origin. It is turned into screen coordinates
        // because the click is given in those.
        var hat = Camera.Main!.WorldToScreen(tansy.Transform.ToWorld(new(0, 1.2f, 0)));
        Person.Click(new Vector2(hat.X, hat.Y));
        Assert.Equal(Answer, AIGroupUtility.Instance.Get(tansy.GetCurrentAIGroup())?.type);
    }

    [Fact]
    public void Nobody_says_anything_again_before_all_else_has_been_said_and_then_all_comes_anew()
    {
        var all = Enumerable.Range(1, 20).Select(static number => $"Tulip {number}.").ToList();
        var unit = new AIUnit { id = Watering, random_popup_text_json = System.Text.Json.JsonSerializer.Serialize(all) };
        Worker.Brain.RemoveAllSubgoals();
        // The Lua side keeps the last announced text in the global said, and Heard hands it back
        // to C#.
        Run("require('events').on('PopChatScript', function(_, _, _, _, _, text) said = text end) function Heard() return said end");
        for (var round = 0; round < 2; round++)
        {
            var heard = new List<string>();
            foreach (var _ in all)
            {
                Worker.Get<PopupChat>()!.HidePopup();
                Worker.Get<PopupChat>()!.ShowPopup(unit);
                heard.Add(LuaService.Instance.Call(LuaService.Instance.Global("Heard")).Run<string>()!);
            }
            // Sorted, the lines must match one to one: 20 popups with one line twice would lack
            // another. Their order within a round is free, and the second round must again bring
            // all 20.
            Assert.Equal(all.Order(), heard.Order());
        }
    }

    [Fact]
    public void Messages_hang_above_all_that_people_say()
    {
        Worker.Get<PopupChat>()!.ShowPopup(new AIUnit { id = Watering, random_popup_text_json = "[\"Mind the tulips.\"]" });
        Run("require('popups').toast('Bruno puts in the panes.\\nReady in 10 minutes!')");
        Person.Wait(0.5f);
        var note = Scenes.FindAll<Image>().First(static image => image.Object is { Name: "Note", ActiveInHierarchy: true }).Rect;
        Assert.InRange(note.Size.Y - note.AnchoredPosition.Y, 0, Scenes.FindAll<PopChatTextController>().First().keptFree);
    }

    [Fact]
    public void While_a_task_waits_its_words_join_those_of_everybody_whose_business_it_is()
    {
        const int bench = 10003;
        // The unit has no words of its own, so what he says can only come from the row of the task
        // in task_ids.
        var unit = new AIUnit { id = Watering, random_popup_text_json = "[]", task_ids = { bench } };
        AITaskPopupUtility.Instance.Data[bench] = new() { task_id = bench, popup_text_json = "[\"My knee wants a bench.\"]" };
        Worker.Brain.RemoveAllSubgoals();
        Worker.Get<PopupChat>()!.HidePopup();
        Worker.Get<PopupChat>()!.ShowPopup(unit);
        Person.WaitUntil("he says it", static () => Person.Reads().Contains("My knee wants a bench."), 3);
    }

    [Fact]
    public void Who_is_called_away_from_work_goes_on_with_the_day()
    {
        var done = 0;
        // Only the end of group 900 counts, as other groups may end meanwhile. The handler is
        // registered before the work begins, so that no end is missed.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnAIGroupCompleted, args => done += ((GameEventDefine.AIGroupCompletedEventArgs)args!).aiGroupId == Watering ? 1 : 0);
        Work();
        Person.Wait(0.5f);
        var can = Worker.Transform.Find("TOOLS_Can")!.Object;
        Assert.True(can.ActiveInHierarchy);

        // The walk breaks in on the watering. That group must still be reported as completed
        // afterwards, and the can must be hidden again.
        Worker.MoveInAiSequence(Worker.GetWorldPosition() + new Vector3(1, 0, 0), "Walk");
        Person.WaitUntil("he has come back from his walk and is done", () => done > 0);
        Person.Wait(0.3f);
        Assert.False(can.ActiveInHierarchy);
    }

    [Fact]
    public void Who_has_worked_long_enough_puts_the_tool_away()
    {
        Work();
        Worker.Brain.AddSubgoal(new GoalIdleAction(Worker, 5, null));
        Person.WaitUntil("he has a rest", static () => Worker.Brain.FindCurrentGoal() is GoalIdleAction);
        Person.Wait(1);
        Assert.StartsWith("Idle", Does);
        Assert.False(Worker.Transform.Find("TOOLS_Can")!.Object.ActiveInHierarchy);
    }

    [Fact]
    public void Who_stands_about_shows_the_player_a_face()
    {
        Worker.Brain.RemoveAllSubgoals();
        Worker.Brain.AddSubgoal(new GoalIdleAction(Worker, 5, null));
        Worker.SetDirection(Vector3.UnitZ);   // to the woods
        var gaze = Worker.Get<FakeIKController>()!;
        // While there is something to look at he must keep facing the woods, so Z is still about 1
        // after the wait. With the target gone he turns, and for directions of length 1 a dot
        // product above 0.7 allows about 45 degrees to either side of the camera.
        gaze.lookTarget = Worker.Transform.Find("TOOLS_Can");
        Person.Wait(1);
        Assert.Equal(1, Worker.GetDirection().Z, 0.01f);
        gaze.lookTarget = null;
        Person.Wait(2);
        Assert.True(Vector3.Dot(Worker.GetDirection(), AgentDirection.GetDirection(AgentDirectionType.Camera)) > 0.7f, $"{Worker.GetDirection()}");
    }

    [Fact]
    public void Whoever_makes_room_on_arrival_goes_where_nobody_is()
    {
        Gather();
        NPCHolders.Instance.OnLoaded();
        var (main, others) = (AgentService.Instance.MainAgent!, AgentService.Instance.Agents.Where(static agent => agent != AgentService.Instance.MainAgent).ToList());
        var (first, last) = (others[0], others[^1]);
        // The first agent is put on the main one and has to give way. The place it finds is then
        // taken by the last agent and the first is put back, so the next OnLoaded must find
        // another place, 1 to 9 away from the taken one.
        first.SetWorldPosition(main.GetWorldPosition());
        NPCHolders.Instance.OnLoaded();
        last.SetWorldPosition(first.GetWorldPosition());   // the nearest free place
        first.SetWorldPosition(main.GetWorldPosition());
        NPCHolders.Instance.OnLoaded();
        Assert.InRange(Vector3.Distance(last.GetWorldPosition(), first.GetWorldPosition()), 1, 9);
    }

    [Fact]
    public void Who_stands_in_a_narrow_place_keeps_nobody_from_passing()
    {
        var (walker, behind) = (AgentService.Instance.MainAgent!, new Vector3(-6, 0, -6.5f));
        AgentService.Instance.EnableUpdate = false;
        walker.EnableUpdate = true;
        Worker.Brain.RemoveAllSubgoals();
        Worker.SetWorldPosition(new(-3.09f, 0, -7));   // between the flowers and the shore
        walker.SetWorldPosition(new(-2.66f, 0, -6.43f));
        walker.MoveInClickFloor(behind, "Walk");
        // This wait also ends when the walk is given up halfway, so only the distance below tells
        // whether the walker got through.
        Person.WaitUntil("the walk is over", () => walker.Brain.GetFirstGoal() is not GoalMoveToPosition);
        Assert.True(Vector3.Distance(walker.GetWorldPosition(), behind) < 0.1f, $"{walker.GetWorldPosition()}");
    }

    [Fact]
    public void Work_that_is_done_while_the_player_is_away_ends_for_who_does_it()
    {
        const int fence = 10005;
        // An absent Bruno counts as not working, so the wait below also covers his coming.
        static int Work() => AgentService.Instance.GetAgent("Bruno")?.LaborAIGroup ?? 0;
        KnowAll();
        LuaService.Instance.FireEvent("UpdateTimeTaskView", fence);
        Person.WaitUntil("he works", static () => Work() != 0);
        EnterLevel();
        WaitForMove();
        // The task runs out while the level is open, so the garden has to take it into account on
        // the return.
        LuaService.Instance.FireEvent("OnTimeTaskRunOver", fence);
        Press(Key.Escape);
        WaitFor("Garden");
        Assert.Equal(0, Work());
    }

    [Fact]
    public void After_a_level_workers_are_where_they_work()
    {
        var place = new Vector3(3, 0, -7);
        TaskObjectService.LaborNPC(Basil, 0, place, preview: false);
        // Agents are kept from updating, so that the position set by hand stands in for the walk
        // there.
        AgentService.Instance.EnableUpdate = false;
        Worker.SetWorldPosition(place);   // he has gone there
        KnowAll();
        EnterLevel();
        WaitForMove();
        Press(Key.Escape);
        WaitFor("Garden");
        Assert.True(Vector3.Distance(Worker.GetWorldPosition(), place) < 1.5f, $"{Worker.GetWorldPosition()}");
        Assert.Empty(Errors);
    }
}
