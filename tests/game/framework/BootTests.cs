/*
 * Boots a small game from written content and checks what stands afterwards: the login, the
 * graphics tier, the settings and the objects that must outlive a change of scene. Fill writes the
 * scenes, tables and settings, then Boot adds the boot script, builds, loads the scene "Boot" and
 * plays 30 steps. Two further tests need no boot: one for the choice of the tier, one for the
 * layers of the time scale.
 */
using Core;
using Core.Base;
using Tests.Ui;
using Xunit;

namespace Tests.Framework;

public class BootTests : ScriptTest
{
    protected override void Fill()
    {
        Write("scenes/Boot.xml", "<Scene><Object><GPUInfos infosData=\"gpus\"/><UpdateMgr/><CameraManager/></Object></Scene>");
        Write("settings/gpus.txt", "a,Some Card,1\nb,Some Card 2,2");
        Write("settings/LiveUpdate/gameconfig.xml", "<Settings><Title value=\"Garden\"/><Empty value=\"\"/></Settings>");
        Write("scenes/Hall.xml", "<Scene><Object name=\"Portal\"><GamePortal/></Object><Object name=\"HallRoot\"/></Scene>");
        Write("scenes/Login.xml", "<Scene><Object name=\"LoginRoot\"/></Scene>");
        Write("levels/1.txt", "steps 9\ntargets red 9\ncolours red, yellow, blue, green\n\nboard" + string.Concat(Enumerable.Repeat("\no o o o o", 5)));
        Write("templates/x.xml", "<Object/>");
        Write("tables/ConstTable.txt", "id val\nheart_recover_duration 360\nheart_max_count 5\nheart_consume_per_match 1");
        // Each row repeats its id in the crash and collect columns and ends with a name. Splitting
        // "50001 red" gives the name red; "10002" has a single part, so its last part is the id
        // again and fills the ninth column.
        Write("tables/PieceTable.txt", "Id Layer PropMove PropDrop PropMatchCrash PropCrashId PropCollectId LowResource Name" + string.Concat(
            new[] { "10002", "10003", "50001 red", "50002 yellow", "50003 blue", "50004 green", "50101", "50102", "50103", "50104", "50106", "50107", "50109", "50110", "50111", "50112" }
                .Select(static kind => kind.Split(' ')).Select(static kind => $"\n{kind[0]} LayerPiece yes yes yes {kind[0]} {kind[0]} x {kind[^1]}")));
        Write("art/ui/red.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>");
        Write("tables/CollectItemBase.txt", "id ui_skin\n50001 red");
        Write(PanelTest.Canvas, PanelTest.CanvasText);
        Write("tables/TableGarden.txt", "id staticGardenRes\n1 Meadow");
        Write("scenes/Meadow.xml", "<Scene/>");
        Write("templates/CS_New.xml", "<Object/>");
    }

    /// <summary>
    /// The build must report no mistakes before the scene is loaded, otherwise a fault in the
    /// content would look like a fault in booting.
    /// </summary>
    void Boot(string booter = Recorder)
    {
        Fill();
        Write("lua/Booter.lua", booter);
        Assert.Equal("", Mistakes(Build()));
        _ = Scenes.Load("Boot");
        Step(30);
    }

    [Fact]
    public void The_program_boots_to_the_login()
    {
        // The name must be set before booting, when the tier is decided. It is only a part of the
        // row "Some Card 2", and that is enough for tier 2.
        Device.GraphicsName = "Card 2";
        Boot();
        Assert.Empty(Errors);
        Assert.Equal("Login", LevelManager.Instance.currentProcedureName());
        Assert.Empty(Scenes.FindAll<UpdateMgr>(inactiveToo: true));
        Assert.Equal("OnNotifyLoadProgress 40 false; OnNotifyLoadProgress 60 false; OnNotifyLoadProgress 70 false; "
            + "OnNotifyLoadProgress 90 false; OnNotifyLoadEnd; OnNotifyLoadProgress 100 false",
            string.Join("; ", Heard()!.Split("; ").Where(line => line.StartsWith("OnNotifyLoad"))));
        Assert.Equal((2, 2), (GPUInfos.GPU_LEVEL, Preferences.GetInt("GPU_LEVEL")));
        Assert.Equal("Garden", Run<string>("return GameConfigExport.GetString('Title')"));
        // A setting with an empty value reaches scripts as nil and not as an empty string.
        Assert.True(Run<bool>("return GameConfigExport.GetString('Empty') == nil"));

        var portal = GamePortal.Instance;
        LevelManager.Instance.LoadLevel("Garden");
        Step(20);
        Assert.Equal("Garden", LevelManager.Instance.currentProcedureName());
        // The portal and the script service must survive the change of scene as the same single
        // objects. Inactive ones are counted too, so a sleeping duplicate would fail the test.
        Assert.Same(portal, GamePortal.Instance);
        Assert.Single(Scenes.FindAll<GamePortal>(inactiveToo: true));
        Assert.Single(Scenes.FindAll<LuaService>(inactiveToo: true));
        // Called to drop what was recorded so far, so that the pause is the first thing heard
        // next.
        Heard();
        App.SetPause(true);
        App.SetPause(false);
        Assert.StartsWith("OnApplicationPause true", Heard());
    }

    [Fact]
    public void A_broken_boot_script_ends_the_program_which_says_so()
    {
        // The host is made before booting, and its Run is what reports the failure in the end: it
        // throws with the script's own message.
        using var host = new Host(new HostOptions(HostMode.None));
        Boot("error('broken')");
        Assert.StartsWith("Exception in GameStart.", Assert.Single(Errors));
        Assert.False(LevelManager.IsCreated);
        Assert.NotNull(GamePortal.Instance.UpdateFun);   // the player's
        var frames = 0;
        // Frames must go on after the failure: one call for each of the three steps.
        GamePortal.Instance.UpdateFun += _ => frames++;
        Step(3);
        Assert.Equal(3, frames);
        Assert.Contains("broken", Assert.Throws<CannotRunException>(host.Run).Message);
    }

    /// <summary>
    /// The table comes before the processor: "Card 2" gets 2 even at 1 megahertz. "Some Card" is
    /// also part of the row above its own, yet gets its own tier 1. An empty name matches no row.
    /// For other cards 2600 still gives 1 and 2601 gives 2.
    /// </summary>
    [Theory]
    [InlineData("Some Card", 5000, 1)]
    [InlineData("Card 2", 1, 2)]
    [InlineData("", 1, 0)]
    [InlineData("Other", 2300, 0)]
    [InlineData("Other", 2600, 1)]
    [InlineData("Other", 2601, 2)]
    public void The_tier_comes_from_the_table_or_the_processor(string card, int megahertz, int tier) =>
        Assert.Equal(tier, GPUInfos.Decide("x,Some Card 2,2\nx,Some Card,1".Split('\n'), card, megahertz));

    [Fact]
    public void Layers_of_time_multiply()
    {
        // 0.5 * 4 = 2. Layers 2 and -1 are ignored when set, and reading layer 5 gives 0.
        // ResetScale leaves the result at 2. A negative layer ends at 0 and a layer of 200 at 100,
        // so the scale stays between 0 and 100.
        TimeControl.SetScale(0, 0.5f);
        TimeControl.SetScale(1, 4);
        Assert.Equal(2, Time.Scale);
        TimeControl.SetScale(2, 9);
        TimeControl.SetScale(-1, 9);
        Assert.Equal((2, 0), (Time.Scale, TimeControl.GetScale(5)));
        TimeControl.ResetScale();
        Assert.Equal(2, Time.Scale);
        TimeControl.SetScale(0, -1);
        Assert.Equal(0, Time.Scale);
        TimeControl.SetScale(0, 200);
        Assert.Equal(100, Time.Scale);
    }
}
