/*
 * Plays visits and errands in the running game: visitors are loaded through RandomAgentService,
 * errands are triggered through ScheduledAIService. Find looks a visitor up by name in NPCHolders
 * and gives null when nobody is there, and the tests wait on that or check it. Other tests cover
 * which garden a saved position belongs to, and what happens when the scene changes while a
 * visitor is still loading.
 */
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>All who come by the clock, in the gardens as players know them.</summary>
public class VisitorTests : GameTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(101)]
    public void Visitors_do_what_they_came_for_and_go_and_neighbours_have_errands(int garden)
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // ToArray copies the ids first, so that completing a task may change the list without
        // breaking the loop.
        foreach (var task in TaskService.Instance.taskInfos.gardens[1].taskIds.ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        if (garden == 1) Gather();
        else
        {
            // The garden is chosen before the scene is loaded. The wait then asks for both the end
            // of the switch and the right garden.
            GardenService.Instance.MapPointGarden = garden;
            LevelManager.Instance.LoadLevel(LevelManager.GardenScene);
            Person.WaitUntil("the other garden is there", () => !LevelManager.Instance.InSwitching && GardenService.Instance.CurrentSelectedGardenId == garden);
        }
        foreach (var row in RandomNPCUtility.Instance.Data.Values.Where(row => row.garden == garden))
            foreach (var visitor in row.npc_pool)
            {
                _ = RandomAgentService.LoadRandomNpc(visitor);
                Person.WaitUntil($"{visitor.npc_name} is there", () => Find(visitor) is not null);
                var person = Find(visitor)!;
                // The distance is measured during the wait, because the person is gone when it
                // ends. The farthest point counts, not the last: who walks 8 away and returns to
                // the start still has 8.
                var (start, farthest) = (person.Transform.Position, 0f);
                Person.WaitUntil($"{visitor.npc_name} has gone", () =>
                {
                    if (person.Alive()) farthest = MathF.Max(farthest, System.Numerics.Vector3.Distance(start, person.Transform.Position));
                    return !person.Alive();
                }, 150);
                Assert.True(farthest > 5, $"{visitor.npc_name} only came {farthest} far into garden {garden}.");
            }
        foreach (var row in ScheduledAIUtility.Instance.Data.Values.Where(row => row.garden == garden))
        {
            ScheduledAIService.Instance.TriggerScheduledAI(row.id);
            Assert.Contains(row.ai_group, AgentService.Instance.GetAgent(row.npc)!.priorityAIGroups);
        }
    }

    [Fact]
    public void Errands_without_a_garden_are_done_in_every_garden()
    {
        EnterGarden();
        var person = AgentService.Instance.MainAgent!;
        // Garden 0 in the row stands for no particular garden, and group 7 must reach the person
        // all the same.
        ScheduledAIUtility.Instance.Data[0] = new() { id = 0, garden = 0, npc = person.npcName, ai_group = 7 };
        ScheduledAIService.Instance.TriggerScheduledAI(0);
        Assert.Contains(7, person.priorityAIGroups);
    }

    [Fact]
    public void A_place_belongs_to_the_garden_that_it_lies_in()
    {
        EnterGarden();
        var person = AgentService.Instance.MainAgent!;
        person.SetWorldPosition(new(1, 0, -3));
        GardenService.Instance.Select(2);   // the journey begins
        // The person is destroyed only after garden 2 is selected, so a position saved by then
        // must not be filed under the new garden.
        person.Object.DestroyNow();
        GardenService.Instance.Select(1);
        Assert.True(Preferences.Has("tansy_garden_1_agent_last_position_x"));
        Assert.False(Preferences.Has("tansy_garden_2_agent_last_position_x"));
    }

    [Fact]
    public async Task Nobody_comes_who_was_still_dressing_when_the_player_left()
    {
        EnterGarden();
        var visitor = RandomNPCUtility.Instance.Data.Values.First(static row => row.garden == 1).npc_pool[0];
        var coming = RandomAgentService.LoadRandomNpc(visitor);
        // Loading must still be under way here, or the change of scene below would come too late
        // to matter.
        Assert.False(coming.IsCompleted);
        Scenes.FindObject("NPC")!.DestroyNow();
        _ = new SceneObject("NPC");   // others live where the player is now
        Person.WaitUntil("the visitor is dressed", () => coming.IsCompleted);
        // The task has ended by now; awaiting it rethrows an exception that it may hold.
        await coming;
        Assert.Null(Find(visitor));
        Assert.Empty(Errors);
    }

    [Fact]
    public async Task Nobody_is_seen_before_they_are_where_they_come_from()
    {
        EnterGarden();
        var visitor = RandomNPCUtility.Instance.Data.Values.First(static row => row.garden == 1).npc_pool[0];
        var coming = RandomAgentService.LoadRandomNpc(visitor);
        Person.WaitUntil("the visitor is dressed", () =>
        {
            // This holds at each look during the wait: the object may not be in the scene before
            // the task is complete, nor be missing once it is.
            Assert.Equal(coming.IsCompleted, Scenes.FindObject(visitor.npc_name) is not null);
            return coming.IsCompleted;
        });
        await coming;
        Assert.Equal(visitor.init_point.x, Find(visitor)!.Transform.Position.X, 0.1f);
    }

    static SceneObject? Find(RandomNPCItem visitor) => NPCHolders.Instance.GetTarget(visitor.npc_name);
}
