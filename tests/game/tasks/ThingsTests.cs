/*
 * Checks in a running garden how objects and characters react to taps, tasks, night and table
 * rows. A test enters the garden first, because the agents, the camera and the services it uses
 * belong to that world. It then places objects or changes rows, acts through a service or through
 * Person, and waits where the effect comes later. Errors collects what went wrong on the way, and
 * many tests end by asking that it is empty.
 */
using System.Numerics;
using Core;
using Engine.Drawing;
using tbl;
using VX.Game;
using Xunit;

namespace Tests.Gardens;

/// <summary>Things and people of the garden that tasks, looks and the player's finger change.</summary>
public class ThingsTests : GameTest
{
    const int Egg = 7, Ready = 2;

    /// <summary>
    /// The place is measured from the main agent, so this can only be called once the garden has
    /// been entered.
    /// </summary>
    static SceneObject Near(float away) => new("Hidden") { Transform = { Position = AgentService.Instance.MainAgent!.GetWorldPosition() + new Vector3(away, 0, 0) } };

    /// <summary>Who has found it before plays its level at once; its story comes first for all others, and never locks the garden.</summary>
    [Fact]
    public void Something_hidden_can_be_found()
    {
        EnterGarden();
        TableEasterEggsUtility.Instance.Data[Egg] = new()
        {
            id = Egg, check_task = TaskService.INIT_TASK_ID, garden_id = "1", level = 90001, pre_plot = 999, effect_rect = { 1, 1 }, effect_name = "", hint_effect_name = "0", hint_path = "",
        };
        var hidden = Near(3).Add<LogicObjectEasterEggs>();
        hidden.EasterEggsId = Egg;
        // Gives the new component time to start before the tip is asked for.
        Person.Wait(0.2f);
        Assert.True(TaskExport.CurrentSelectedGardenShowEggTips());

        // Nothing is stored for this egg yet, so the click leads to story 999 and not to the
        // level. Although that story can't be played, the floor and the world must still accept
        // input, and no egg may be marked as current.
        hidden.OnClick();
        Person.Wait(0.2f);
        Assert.True(PanelService.Instance!.CanClickFloor && WorldInputManager.Instance!.worldController.CanOperation);
        Assert.Equal(0, EasterEggsService.Instance.currentEasterId);

        // The final check is then only about the steps from here on.
        Errors.Clear();   // there is no such scene
        // With 1 stored for the egg, the same click skips the story and makes it the current egg.
        DataSyncController.Instance.GetLogicData<EasterEggsClientData>().Data.InsideEasterEggsPort.SetEasterEggsInfo(Egg, 1);
        hidden.OnClick();
        Person.Wait(0.2f);
        Assert.Equal(Egg, EasterEggsService.Instance.currentEasterId);

        DataSyncController.Instance.GetLogicData<EasterEggsClientData>().Data.InsideEasterEggsPort.SetEasterEggsInfo(Egg, Ready);
        // The outcome is carried by is_success and not by the name of the event: with true, and
        // Ready stored, the hidden object disappears.
        GameEventManager.Instance.RaiseEvent(GameEventDefine.EasterLevelFail, new GameEventDefine.EasterLevelFailArgs { egg_id = Egg, is_success = true });
        Assert.False(hidden.Object.ActiveSelf);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_a_night_the_garden_has_its_colours_of_the_day()
    {
        EnterGarden();
        var colours = Camera.Main!.Get<ColorGrading>()!;
        GardenService.Instance.Night.enable = true;
        // Follows without a wait, so switching off has to bring the colour grading back at once,
        // even if the night has only just begun.
        GardenService.Instance.Night.enable = false;
        Assert.True(colours.Enabled);
    }

    [Fact]
    public void Who_changes_clothes_stays_where_he_is()
    {
        EnterGarden();
        var before = NPCHolders.Instance.GetTarget("Tansy")!;
        // Copied now because changing clothes destroys this object and registers a new one under
        // the same name.
        var place = before.Transform.Position;
        var dressing = TaskObjectService.ReloadMainNpcSvn(true, 90);
        Person.WaitUntil("she is dressed", () => dressing.IsCompleted);
        var after = NPCHolders.Instance.GetTarget("Tansy")!;
        Assert.True(before.IsDestroyed && after == AgentService.Instance.MainAgent!.Object);
        // A small shift is allowed, as time goes on while the clothes are loading.
        Assert.True(Vector3.Distance(place, after.Transform.Position) < 0.2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Developers_stand_before_any_task()
    {
        // Without the development setting the jump is refused, which shows that the file written
        // below makes the difference.
        Assert.False(TaskService.Instance.JumpTo(10012));
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, "<config><Development value=\"true\"/></config>");
        try
        {
            // The setting is written before the world is made anew, so that the new world starts
            // with it.
            World.Renew();
            Begin();
            EnterGarden();
            TaskExport.GmStartTask(10012);
            Person.WaitUntil("its scene begins", static () => TaskService.Instance.IsStoryPlaying);
            // The garden must look as it does just before 10012: the swing has already been
            // replaced, while the old apple tree still stands.
            var standing = TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>().Select(static placed => placed.Object.Name).ToList();
            Assert.Contains("Swing", standing);
            Assert.DoesNotContain("Swing_Old", standing);
            Assert.Contains("AppleTree_Old", standing);
            Assert.Equal([10012], TaskService.Instance.currentTasks);
            Assert.Empty(Errors);
            // The refusal is raised by hand, and the jump has already taken place; only the notice
            // on the screen is awaited.
            GameEventManager.Instance.RaiseEvent(GameEventDefine.OnGMCmd, new GameEventDefine.OnGMCmdArgs { success = false });
            Person.WaitUntil("it is told that the server doesn't follow", static () => Person.Reads().Contains("GM任务"));
        }
        finally
        {
            // Runs after a failure too; a file left behind would start later worlds in development
            // mode.
            File.Delete(settings);
        }
    }

    [Fact]
    public void Decorations_change_with_a_tap_when_their_task_is_done()
    {
        EnterGarden();
        var row = TableTaskPrefabUtility.Instance.Get(3001)!;
        var place = new SceneObject("Place");
        var decorations = new SceneObject("ClickEffect", place.Transform);
        foreach (var name in (string[])["Red", "Blue"]) _ = new SceneObject(name, decorations.Transform);
        // Joins the names of all visible decorations, so two shown at once would read "RedBlue"
        // and fail.
        string Seen() => string.Concat(decorations.Transform.Children.ToArray().Where(static one => one.Object.ActiveSelf).Select(static one => one.Object.Name));
        void Tap()
        {
            // The first tap may have to add the part; later taps find the same one, so whatever it
            // remembers is kept between them.
            var part = place.GetOrAdd<LogicObject>();
            (part.prefabId, part.taskId) = (row.id, TaskService.INIT_TASK_ID);
            part.OnClick();
        }

        PrefabEffectClick.Init(place, row.id);
        Assert.Equal("", Seen());
        row.clickEffectTaskId = TaskService.INIT_TASK_ID;
        Tap();
        Assert.Equal("Red", Seen());
        // With two decorations, two more taps go round once and end at the first again.
        Tap();
        Tap();
        Assert.Equal("Red", Seen());
        // The row belongs to the shared table, so the change is taken back for whoever reads it
        // next.
        row.clickEffectTaskId = 0;
    }

    [Fact]
    public void Some_parts_are_only_there_by_night()
    {
        EnterGarden();
        var lights = new SceneObject("Lights");
        lights.Add<NodePrefabObjectNight>().skipSkin = true;
        Person.Wait(0.1f);
        Assert.False(lights.ActiveSelf);
        GardenService.Instance.Night.enable = true;
        Person.Wait(0.1f);
        Assert.True(lights.ActiveSelf);
        // The result tells whether the change was carried out. This one shows on the lights
        // without a wait, unlike setting Night.enable above.
        Assert.True(SettingExport.ChangeGardenNight(false));
        Assert.False(lights.ActiveSelf);
        Assert.False(SettingExport.ChangeGardenNight(true));   // it is day
        Assert.False(lights.ActiveSelf);
        Assert.Empty(Errors);
    }

    /// <summary>Who is only previewed is somebody else than the one who lives here.</summary>
    [Fact]
    public void People_work_in_the_garden_for_a_while()
    {
        const int basil = 2002;
        EnterGarden();
        // The true near the end asks for a preview: Basil appears under a name of his own, and
        // Tansy is moved to the Culling layer meanwhile.
        TaskObjectExport.LaborNPC(0, basil, 0, 1, 0, -1, true, "");
        Person.WaitUntil("somebody shows how it would be", static () => NPCHolders.Instance.GetTarget("preview_Basil") is not null);
        Assert.Equal(LayerUtil.Culling, NPCHolders.Instance.GetTarget("Tansy")!.Layer);
        TaskObjectExport.DestroyLaborNPC(0, basil, true, "");
        // Removing the preview is followed by this call before Tansy is expected back on the NPC
        // layer.
        TaskObjectExport.ShowAllNoneLaborNPCs();
        Assert.Null(NPCHolders.Instance.GetTarget("preview_Basil"));
        Assert.Equal(LayerUtil.NPC, NPCHolders.Instance.GetTarget("Tansy")!.Layer);

        // With false the resident Basil himself is put to work, so the head of his own states
        // changes to Labor and, after the removal, back to Garden.
        TaskObjectExport.LaborNPC(0, basil, 0, 1, 0, -1, false, "");
        Person.Wait(0.2f);
        Assert.Equal(kNPCState.Labor, NPCHolders.Instance.GetStates("Basil")!.head!.state);
        TaskObjectExport.DestroyLaborNPC(0, basil, false, "");
        Assert.Equal(kNPCState.Garden, NPCHolders.Instance.GetStates("Basil")!.head!.state);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_tap_on_the_supper_table_calls_who_is_hungry()
    {
        const int visit = 217;
        // Registered before the garden is entered, so that the last finished task is already set
        // when the event comes.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => TaskService.Instance.ClientData.LastFinishedTask = 10006);
        EnterGarden();
        AIGroupUtility.Instance.Get(visit)!.npc.Clear();   // who has a guest doesn't leave
        AgentService.Instance.MainAgent!.SetWorldPosition(new(-5.8f, 0, -0.6f));
        Person.Wait(2);
        // Worked out after the wait, when the agent has been moved, because a point on the screen
        // is only right for the camera's present view.
        var pot = global::Engine.Drawing.Camera.Main!.WorldToScreen(new(-7.2f, 0.9f, 0.85f));
        Person.Click(new Vector2(pot.X, pot.Y));
        Person.Wait(0.5f);
        Person.Click("Offer");
        // Bruno has to walk there, hence the longer limit of 40; anywhere within 0.8 of the spot
        // counts as being at the table.
        Person.WaitUntil("Bruno is at the table", static () => Vector3.Distance(AgentService.Instance.GetAgent("Bruno")!.GetWorldPosition(), new(-8, 0, -0.2f)) < 0.8f, 40);
        Assert.Empty(Errors);
    }

    [Fact]
    public void People_do_what_a_thing_is_good_for()
    {
        EnterGarden();
        // A group with task conditions might not be offered to a player who has done nothing yet,
        // and one without characters would have nobody to send.
        var group = AIGroupUtility.Instance.Data.Values.First(static group => group.npc.Count > 0 && group.task_conditions.Count == 0);
        OnClickAITableUtility.Instance.Data[Egg] = new() { id = Egg, aiGroups = { 999, group.id }, icon = { "heart", "star" } };
        var thing = Near(0);
        thing.Add<PrefabAnimationEngine>();
        var offers = thing.Add<LogicAnimation>();
        offers.OnClickAIId = Egg;
        Person.Wait(0.1f);
        offers.OnClick();
        Person.Wait(0.5f);
        Assert.Equal(offers, GardenService.Instance.currentSelectItem);
        Person.Click("Offer");
        Person.Wait(0.5f);
        // Taking the offer must both release the selected thing and remove the offers from the
        // screen.
        Assert.Null(GardenService.Instance.currentSelectItem);
        Assert.False(Person.Sees("Offer"));
        Assert.Empty(Errors);
    }
}
