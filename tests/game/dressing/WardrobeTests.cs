using Engine.Drawing;
using Tests.Login;
using Xunit;

namespace Tests.Dressing;

/// <summary>The player dresses their character, in the garden and at home.</summary>
public class WardrobeTests : LoginTest
{
    const int Tansy = 2004;

    static MakeUpBase Room => MakeUpService.Instance.MakeupBase!;

    void OpenInGarden()
    {
        BeginAndLogIn();
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        DataSyncController.Instance.GetLogicData<TaskServiceClientData>().LastFinishedTask = TaskService.INIT_TASK_ID;   // no scene plays on arrival
        Person.Click("Play");
        Until("the garden is the player's", GameTest.HasSeenStory);
        Pass(1);   // the buttons come to rest
        Person.Click("Dress");
        Until("the dressing room is open", static () => MakeUpService.Instance.MakeupBase.Alive() && Person.Sees("Sheet/Done"));
        Pass(0.6f);
    }

    /// <summary>Puts on something else of the first kind; tells what.</summary>
    static int Change()
    {
        var before = Room.GetClothingIds();
        Person.Click("Check shirt");
        Person.Wait(0.2f);
        return Room.GetClothingIds().Except(before).Single();
    }

    [Theory]
    [InlineData("Sheet/Done", true)]
    [InlineData("Sheet/Close", false)]
    public void What_is_tried_on_is_kept_only_when_the_player_says_so(string button, bool isKept)
    {
        OpenInGarden();
        var eye = Camera.Main;
        var shirt = Change();
        Person.Click(button);
        Until("the garden is back", static () => Person.Sees("Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
        Assert.Equal(isKept, MakeUpService.Instance.GetMakeUpData(Tansy).topBody == shirt);
        Assert.NotSame(eye, Camera.Main);
        Assert.NotNull(AgentService.Instance.MainAgent);
        Assert.True(AgentService.Instance.MainAgent!.Object.ActiveInHierarchy);
    }

    [Fact]
    public void Whoever_changes_clothes_leaves_nobody_behind()
    {
        OpenInGarden();
        Change();
        var people = Room.charactorPos.Children.Length;
        for (var i = 0; i < 20; i++)
        {
            Person.Click(i % 2 == 0 ? "Star shirt" : "Check shirt");
            Person.Wait(0.1f);
        }
        Assert.Equal(people, Room.charactorPos.Children.Length);
    }
}
