/*
 * Plays through the coffee house garden as a player would: finishing the tasks that unlock it,
 * travelling there and back, and following a guest through a whole visit. The constructor enters
 * the first garden and waits until its opening scene is over, so each test starts from the same
 * quiet state. FinishStory has to come before travelling there, and Go or Come does the
 * travelling. The waits are needed because levels, scenes and guests take many frames.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Xunit;

namespace Tests.Gardens;

/// <summary>The coffee house, with its real guests.</summary>
public class CoffeeHouseTests : GameTest
{
    const int Garden = 101, Opens = 10012;   // the task that opens it

    static BusinessAiSystem Shop => BusinessAiSystem.Instance;

    public CoffeeHouseTests()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
    }

    static void FinishStory()
    {
        // Completes the tasks 10001 to 10012 in rising order, the last of them being the one that
        // unlocks the garden.
        for (var task = 10001; task <= Opens; task++) TaskService.Instance.SetTaskDataComplete(task, true);
    }

    /// <summary>
    /// Comes to the garden and also waits out any scene that plays on arrival. Tests about that
    /// scene itself use Come instead.
    /// </summary>
    static void Go(int garden)
    {
        Come(garden);
        Person.WaitUntil("what plays there first is over", HasSeenStory);
    }

    static void Come(int garden)
    {
        // The gardens share one scene, so the choice has to be made before the level loads.
        GardenService.Instance.MapPointGarden = garden;
        LevelManager.Instance.LoadLevel(LevelManager.GardenScene);
        // The garden's number alone is not enough: the switch must be over and the cover gone
        // before anything can be clicked.
        Person.WaitUntil("the other garden is there", () => !LevelManager.Instance.InSwitching && GardenService.Instance.CurrentSelectedGardenId == garden && !Person.Sees("Cover"));
        Person.Wait(0.2f);
    }

    [Fact]
    public void It_opens_with_its_task_and_is_found_on_the_map()
    {
        Assert.False(TaskService.Instance.IsGardenUnlocked(Garden));
        FinishStory();
        Assert.True(TaskService.Instance.IsGardenUnlocked(Garden));
        Assert.False(TaskService.Instance.IsGardenUnlocked(2));
        Go(Garden);
        Assert.True(Person.Sees("Gardens"));   // the way back
        Assert.Equal(0, TaskExport.LuaCurrentTasks(0).ArrayLength);   // one is only there to sit
        Person.WaitUntil("a guest is there", static () => Shop.CustomerList.Count > 0);
        Go(1);
        Assert.Empty(Shop.CustomerList);
    }

    [Fact]
    public void Whoever_comes_there_first_is_welcomed_once()
    {
        FinishStory();
        // Come returns while the welcome still plays; Go would have waited until it was over, and
        // there would be nothing to see.
        Come(Garden);
        Assert.True(GameCinematicExport.IsPlaying());
        Person.WaitUntil("the welcome is over", HasSeenStory);
        Go(1);
        Come(Garden);
        Assert.False(GameCinematicExport.IsPlaying());
    }

    [Fact]
    public void What_the_story_wants_next_is_told_there_too_and_leads_to_the_old_garden()
    {
        FinishStory();
        TaskService.Instance.UpdateTaskDay(2);   // else its present comes first
        PlayerController.Instance.AddStar(5, PlayerDataOpType.GM);
        Go(Garden);
        Person.Click("Wish");
        Person.Wait(1);
        Assert.Contains("Your work waits in the old garden.", Person.Reads());
        Person.Click("Bring back the bees");
        // The wish is clicked in the coffee house, but its task, 10014, plays in garden 1, so the
        // click also has to bring the player there.
        Person.WaitUntil("its scene plays there", static () => GardenService.Instance.CurrentSelectedGardenId == 1 && TaskService.Instance is { IsStoryPlaying: true, currentTaskId: Opens + 2 });
    }

    [Fact]
    public void A_guest_orders_sits_down_drinks_and_leaves_and_a_level_in_between_sends_all_away()
    {
        FinishStory();
        Go(Garden);
        Person.WaitUntil("a guest is there", static () => Shop.CustomerList.Count > 0);
        var guest = Shop.CustomerList[0];
        var states = guest.Object.GetBelow<Animator>()!;
        var (seen, seat, isMade) = (new List<string>(), Vector3.Zero, false);
        // The flag is only ever raised, so it still tells at the end that the assistant made
        // coffee at some moment.
        Scenes.FindObject("NPC/" + Shop.shopAssistantName)!.GetBelow<Animator>()!.Entered += layer => isMade |= layer.State.Name == "S_MakingCoffee02";
        states.Entered += layer =>
        {
            if (layer.Index != 0) return;
            seen.Add(layer.State.Name);
            // The place is kept now because the guest is gone by the time it is compared with the
            // stools.
            if (layer.State.Name == "A_Old_Chair_Drink") seat = guest.Transform.Position;
        };
        Person.Wait(2);
        guest.OnTapped();   // it answers, and goes on
        Person.WaitUntil("the guest sits", () => seen.Contains("A_Old_Chair_Drink"), 60);
        guest.OnTapped();   // it has a mouth full of coffee
        Person.WaitUntil("the guest has left", () => !guest.Alive(), 150);
        Assert.True(isMade);
        string[] visit = ["A_TakeTheCoffee", "WalkWithCup", "S_StandToSit", "A_Old_Chair_Drink", "Walk"];
        // Other states are left out, and so are the walks before the coffee. What remains must be
        // the five steps once each, with the last Walk being the way out.
        Assert.Equal(visit, seen.Where(visit.Contains).SkipWhile(static state => state == "Walk"));
        Assert.Contains(Scenes.FindAll<MeshRenderer>(), stool => stool.Object.Name == "Stool" && Vector3.Distance(stool.Transform.Position, seat) < 0.3f);

        // A copy, since the shop changes its list while these guests must still be checked after
        // the battle.
        var others = Shop.CustomerList.ToArray();
        Assert.NotEmpty(others);
        Assert.All(others, static other => Assert.Null(AgentService.Instance.GetAgent(other.Object.Name)));   // the story passes them by
        Run("require('level').play(1, {})");
        WaitFor("Battle");
        Person.Wait(15);
        // During the battle a guest may still exist as long as it is hidden; only after the return
        // must the old ones be gone.
        Assert.DoesNotContain(Shop.CustomerList, static guest => guest.Alive() && guest.Object.ActiveInHierarchy);
        LevelManager.Instance.LoadLevel(LevelManager.GardenScene);
        WaitFor("Garden");
        Assert.All(others, static other => Assert.False(other.Alive()));
        Person.WaitUntil("new guests come", static () => Shop.CustomerList.Count > 0);
    }
}
