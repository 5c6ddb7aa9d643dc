using System.Numerics;
using Core;
using tbl;
using VX.Game;
using Xunit;

namespace Tests.Gardens;

/// <summary>Things and people of the garden that tasks, looks and the player's finger change.</summary>
public class ThingsTests : GameTest
{
    const int Egg = 7, Ready = 2;

    static void EnterGarden()
    {
        Person.Click("Play");
        WaitFor("Garden");
        Person.Wait(0.5f);
    }

    static SceneObject Near(float away) => new("Hidden") { Transform = { Position = AgentService.Instance.MainAgent!.GetWorldPosition() + new Vector3(away, 0, 0) } };

    /// <summary>Who has found it before plays its level at once; its story comes first for all others, and never locks the garden.</summary>
    [Fact]
    public void Something_hidden_can_be_found()
    {
        EnterGarden();
        TableEasterEggsUtility.Instance.Data[Egg] = new()
        {
            id = Egg, check_task = TaskService.INIT_TASK_ID, garden_id = "1", level = 90, pre_plot = 999, effect_rect = { 1, 1 }, effect_name = "", hint_effect_name = "0", hint_path = "",
        };
        var hidden = Near(3).Add<LogicObjectEasterEggs>();
        hidden.EasterEggsId = Egg;
        Person.Wait(0.2f);
        Assert.True(TaskExport.CurrentSelectedGardenShowEggTips());

        hidden.OnClick();
        Person.Wait(0.2f);
        Assert.True(PanelService.Instance!.CanClickFloor && WorldInputManager.Instance!.worldController.CanOperation);
        Assert.Equal(0, EasterEggs.Current.currentEasterId);

        Errors.Clear();   // there is no such scene
        DataSyncController.Instance.GetLogicData<EasterEggsClientData>().Data.InsideEasterEggsPort.SetEasterEggsInfo(Egg, 1);
        hidden.OnClick();
        Person.Wait(0.2f);
        Assert.Equal(Egg, EasterEggs.Current.currentEasterId);

        DataSyncController.Instance.GetLogicData<EasterEggsClientData>().Data.InsideEasterEggsPort.SetEasterEggsInfo(Egg, Ready);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.EasterLevelFail, new GameEventDefine.EasterLevelFailArgs { egg_id = Egg, is_success = true });
        Assert.False(hidden.Object.ActiveSelf);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_changes_clothes_stays_where_he_is()
    {
        EnterGarden();
        var before = NPCHolders.Instance.GetTarget("Tansy")!;
        var place = before.Transform.Position;
        var dressing = TaskObjectService.ReloadMainNpcSvn(true, 90);
        Person.WaitUntil("she is dressed", () => dressing.IsCompleted);
        var after = NPCHolders.Instance.GetTarget("Tansy")!;
        Assert.True(before.IsDestroyed && after == AgentService.Instance.MainAgent!.Object);
        Assert.True(Vector3.Distance(place, after.Transform.Position) < 0.2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Developers_stand_before_any_task()
    {
        Assert.False(TaskService.Instance.JumpTo(10012));
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, "<config><Development value=\"true\"/></config>");
        try
        {
            World.Renew();
            Begin();
            EnterGarden();
            TaskExport.GmStartTask(10012);
            Person.WaitUntil("its scene begins", static () => TaskService.Instance.IsStoryPlaying);
            var standing = TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>().Select(static placed => placed.Object.Name).ToList();
            Assert.Contains("Swing", standing);
            Assert.DoesNotContain("Swing_Old", standing);
            Assert.Contains("AppleTree_Old", standing);
            Assert.Equal([10012], TaskService.Instance.currentTasks);
            Assert.Empty(Errors);
        }
        finally
        {
            File.Delete(settings);
        }
    }
}
