/*
 * Checks that each star won towards a task makes one more marked place in the garden show its
 * mended look, and that a level of fame does the same for places kept under task 0. The first two
 * tests raise stars or fame in the running garden and read the places back through Mended. The
 * last one plays nothing: it loads the garden scenes and compares their places with the task table
 * and the texts.
 */
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>Stars that are won for a task mend something in the garden before it begins.</summary>
public class MendingTests : GameTest
{
    /// <summary>
    /// Joins the stars of the task's places whose New child is active, in ascending order: places
    /// for stars 2 and 1 give "12", and none gives an empty text.
    /// </summary>
    static string Mended(int task) => string.Concat(Scenes.FindAll<MendedPlace>().Where(place => place.Task == task && place.Transform.Find("New")!.Object.ActiveSelf).Select(static place => place.Star).Order());

    [Fact]
    public void Each_star_mends_something_before_the_players_eyes_and_for_good()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        var before = TaskService.Instance.taskInfos.gardens[1].taskIds.Where(static id => id < 10016).ToArray();
        foreach (var task in before) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        Run("require('tasks').prepare()");
        // Places of a finished task are mended at once; those of the next task still wait, though
        // two stars are there.
        Assert.Equal(("123", ""), (Mended(10007), Mended(10016)));

        Person.WaitUntil("the first star mends something", static () => Mended(10016) == "1", 20);
        Person.WaitUntil("the second one does", static () => Mended(10016) == "12", 5);
        Person.WaitUntil("the player hears of it", static () => Person.Reads().Contains(Texts.Of("Mended_10016_2")), 1);

        Run("require('tasks').prepare()");
        Assert.Equal("12", Mended(10016));
        PlayerController.Instance.AddStar(5, PlayerDataOpType.GM);   // more than the task costs
        Run("require('tasks').prepare()");
        Run("require('events').raise('EggWanted', 3)");
        Person.Wait(2.5f);
        Assert.Equal("12", Mended(10016));   // the player looks where a hint leads
        Person.WaitUntil("all others do", static () => Mended(10016) == "1234", 20);
        Person.Wait(3);
        Assert.DoesNotContain(Person.Reads(), static text => text.StartsWith("Mended_"));

        // Takes back the 2 and 5 given above. What they have mended must stay.
        PlayerController.Instance.AddStar(-7, PlayerDataOpType.GM);   // they were spent on another one
        Run("require('tasks').prepare()");
        Assert.Equal(("1234", ""), (Mended(10016), Mended(10017)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_of_fame_brings_something_to_the_garden()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Run("require('mending').celebrate(15)");
        Person.WaitUntil("the latest comes before the player's eyes, and all before it", static () => Mended(0) == "1415", 20);
        Person.WaitUntil("the player hears of it", static () => Person.Reads().Contains(Texts.Of("Famed_15")), 1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_wins_a_star_hears_what_it_mends()
    {
        const int room = 36;   // letters over a won level
        var places = new List<(int, int)>();
        foreach (var garden in (string[])["Meadow", "Lake"])
        {
            Scenes.Load("gardens/" + garden);
            Person.Wait(0.2f);
            places.AddRange(Scenes.FindAll<MendedPlace>().Select(static place => (place.Task, place.Star)));
        }

        Assert.DoesNotContain(places, static place => place.Item1 == 0 && Texts.Of($"Famed_{place.Item2}").StartsWith("Famed_"));
        places.RemoveAll(static place => place.Item1 == 0);
        // A task that costs n stars needs places for stars 1 to n - 1: a cost of 5 gives 1 to 4, a
        // cost of 1 gives none. Both sides are sorted, so a lacking or doubled place shows.
        var stars = TableTaskUtility.Instance.Data.Values.SelectMany(static task => Enumerable.Range(1, Math.Max(task.consume_star - 1, 0)).Select(star => (task.id, star)));
        Assert.Equal(stars.Order(), places.Order());
        // The first sentence must end at index 36 or before; a text without an end mark gives -1
        // and fails too.
        Assert.DoesNotContain(places, static place => Texts.Of($"Mended_{place.Item1}_{place.Item2}").IndexOfAny(['!', '.', '?']) is < 0 or > room);
    }
}
