/*
 * Checks how content files are built and then found, loaded, released and built again. Each test
 * writes sources with Write, runs Build, which also opens the result, and then asks Assets for it
 * by address or reads the mistakes and warnings of the Builder. Builds of one test share the same
 * folders, so a later Build meets what an earlier one left, and the order of writes, builds and
 * loads is part of what is tested. Tests about memory also depend on which references are still
 * alive when the collector runs.
 */
using System.Runtime.CompilerServices;
using ContentBuild;
using Engine.Content;
using Xunit;

namespace Tests.Engine.Content;

public class AssetTests : ContentTest
{
    /// <summary>
    /// Each template carries its own path as its tag, so the tag tells which one was found.
    /// "Canvas" fits two templates, and the one in panels/items is expected. Only whole parts
    /// count, so "ems/Canvas" finds nothing, while case, a leading slash and an extension don't
    /// matter. The ".2" of "Mark.2" must not be taken for an extension.
    /// </summary>
    [Theory]
    [InlineData("Canvas", "panels/items/Canvas")]
    [InlineData("items/Canvas", "panels/items/Canvas")]
    [InlineData("PANELS/ITEMS/canvas.PREFAB", "panels/items/Canvas")]
    [InlineData("old/Canvas", "panels/much/older/old/Canvas")]
    [InlineData("/Canvas", "panels/items/Canvas")]
    [InlineData("ems/Canvas", null)]
    [InlineData("Canvas/items", null)]
    [InlineData("Mark.2", "Mark.2")]
    [InlineData("Mark.2.xml", "Mark.2")]
    public void An_address_is_any_trailing_part_of_the_path(string address, string? path)
    {
        foreach (var known in new[] { "panels/items/Canvas", "panels/much/older/old/Canvas", "Mark.2" })
            Write($"templates/{known}.xml", $"<Object tag='{known}'/>");
        // A script of the same name must not get in the way when a SceneObject is asked for.
        Write("lua/Canvas.lua", "");
        Build();
        Assert.Equal(path, Assets.Load<SceneObject>(address)?.Tag);
    }

    [Fact]
    public void The_type_tells_apart_what_shares_a_name()
    {
        Write("templates/Guide.xml", "<Object/>");
        Write("lua/Guide.lua", "-- script");
        Write("shaders/Guide.glsl", "shader");
        Write("lua/Other.lua", "");
        Build();
        // Without an extension, a request for any object gets the template; the extension picks
        // the script or the shader below. A name that exists only as another type gives null, as
        // "Other" does.
        Assert.IsType<SceneObject>(Assets.Load<object>("Guide"));
        Assert.Equal("-- script", Assets.Load<DataFile>("Guide.lua")!.Text);
        Assert.Equal("shader", Assets.Load<DataFile>("Guide.glsl")!.Text);
        Assert.Null(Assets.Load<SceneObject>("Other"));
    }

    [Fact]
    public async Task Batches_answer_by_position_and_labels_gather_a_folder()
    {
        Write("lua/a/One.lua", "return 1");
        Write("lua/Two.lua", "return 2");
        Write("texts/en.txt", "");
        Build();

        // The answer keeps the order of the request, with null in the place of "three", which
        // doesn't exist. Nothing is ready before a frame has passed.
        var batch = Assets.LoadAsync<DataFile>(["two", "three", "One"]);
        Assert.False(batch.IsDone);
        Step();
        Assert.Equal(["return 2", null, "return 1"], batch.Result!.Select(file => file?.Text));
        // The label takes in the subfolder too, but not the text file. The names are sorted
        // because the test counts on no order.
        Assert.Equal(["One", "Two"], (await Assets.LoadLabel<DataFile>("luaScript")).Select(file => file.Name).Order());
    }

    [Fact]
    public void Frames_go_on_while_files_are_read()
    {
        // Each of the first fifty uses a later template: T0 to T8 use T10, T9 to T18 use T20, and
        // T49 uses T60. As the number always grows, there is no circle, and a chain such as T0,
        // T10, T20, T30, T40, T50 makes one load wait for others.
        for (var i = 0; i < 50; i++) Write($"templates/T{i}.xml", $"<Object><Use template='T{(i + 1) / 10 * 10 + 10}'/></Object>");
        for (var i = 50; i <= 60; i++) Write($"templates/T{i}.xml", "<Object/>");
        Assert.Equal("", Mistakes(Build()));
        // The base class turned this on. With it off, the number of frames a load takes isn't
        // fixed, so the test steps until it is done, for twenty seconds at most.
        Assets.Steady = false;
        var load = Assets.LoadAsync<SceneObject>(Enumerable.Range(0, 61).Select(i => $"T{i}"));
        Assert.True(SpinWait.SpinUntil(() => { Step(); return load.IsDone; }, TimeSpan.FromSeconds(20)));
        Assert.All(load.Result!, Assert.NotNull);
        Assert.Equal(1, load.Progress);
    }

    [Fact]
    public void What_is_released_goes_when_nothing_holds_it()
    {
        Write("lua/Held.lua", "");
        Write("lua/Kept.lua", "");
        Write("lua/Gone.lua", "");
        Build();
        var held = Assets.Load<DataFile>("Held")!;
        Assets.Release(held);
        LoadTwice("Kept", releases: 1);
        LoadTwice("Gone", releases: 2);

        // Only "Gone" goes: it was released as often as it was loaded, and nothing refers to it.
        // "Kept" has one load left that was not released, and "Held" is still in a local that is
        // used below.
        Assert.Equal(1, Assets.UnloadUnused());
        Assert.Same(held, Assets.Load<DataFile>("Held"));

        // Not inlined, so that no reference to the asset lingers in the frame of the test and
        // keeps it alive.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static void LoadTwice(string address, int releases)
        {
            Assets.Load<DataFile>(address);
            var asset = Assets.Load<DataFile>(address)!;
            for (var i = 0; i < releases; i++) Assets.Release(asset);
        }
    }

    [Fact]
    public void What_a_scene_refers_to_is_read_again_before_the_scene_is_made_again()
    {
        Write("scenes/Room.xml", "<Scene><Use template='Chair'/></Scene>");
        Write("templates/Chair.xml", "<Object/>");
        Assert.Equal("", Mistakes(Build()));
        var scene = Assets.Load<SceneFile>("Room")!;
        // While everything is in memory, a second load is done at once, without a frame. That
        // makes the same question after the collection meaningful.
        Assert.True(Assets.LoadAsync<SceneFile>("Room").IsDone);
        Assets.LeaveOld();
        GC.Collect();
        Assert.False(Assets.LoadAsync<SceneFile>("Room").IsDone);
        // Holds the scene itself until here. The load above is then unfinished although the scene
        // file is alive, so it must be waiting for what the scene refers to.
        GC.KeepAlive(scene);
    }

    [Fact]
    public void What_was_loaded_stays_for_the_next_place_and_not_longer()
    {
        Write("lua/Old.lua", "");
        Build();
        var old = Load();
        // Each call leaves a place and collects, so the two lines are two moves: the asset
        // outlives the first and not the second. Loading it afterwards has to read it again.
        Assert.True(IsThereInTheNextPlace());
        Assert.False(IsThereInTheNextPlace());
        Assert.NotNull(Assets.Load<DataFile>("Old"));

        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Load() => new(Assets.Load<DataFile>("Old"));

        bool IsThereInTheNextPlace()
        {
            Assets.LeaveOld();
            GC.Collect();
            return old.IsAlive;
        }
    }

    [Fact]
    public void Only_what_has_changed_is_built_again()
    {
        // The first step makes one job for each script, and each also depends on common.txt. The
        // second puts all tables into a single job. Two scripts and one group make the three jobs
        // of the first build.
        Step[] steps =
        [
            new("lua/**.lua", static job => job.Write("script", job.Source.Path, job.Source.Relative, job.Source.Bytes)) { Reads = "lua/common.txt" },
            new("tables/*.txt", static job => job.Write("data", "tables/All", "all.bytes", job.Sources.SelectMany(static source => source.Bytes).ToArray())) { By = Grouping.All },
        ];
        // Each file contains its own path, which later shows whose bytes went into the joined
        // table.
        foreach (var file in new[] { "lua/a.lua", "lua/b.lua", "tables/x.txt", "tables/y.txt" }) Write(file, file);
        Assert.Equal(3, Build(steps).JobsDone);
        Assert.Equal(0, Build(steps).JobsDone);

        Write("lua/a.lua", "new");
        Assert.Equal(1, Build(steps).JobsDone);
        Assert.Equal("new", Assets.Load<DataFile>("a")!.Text);

        File.Delete(Path.Combine(Sources, "lua/a.lua"));
        File.Delete(Path.Combine(Sources, "tables/x.txt"));
        // The one job is the group, which lost a member. A deleted script needs no job, yet its
        // output and its address must be gone.
        Assert.Equal(1, Build(steps).JobsDone);
        Assert.Null(Assets.Load<DataFile>("a"));
        Assert.False(File.Exists(Path.Combine(Output, "lua/a.lua")));
        Assert.Equal("tables/y.txt", Assets.Load<DataFile>("All")!.Text);

        Write("lua/common.txt", "read by all scripts");
        // Only b.lua is left to depend on the common file, hence one job and not two.
        Assert.Equal(1, Build(steps).JobsDone);
    }

    [Fact]
    public void Several_steps_may_take_the_same_files()
    {
        // Both steps run the same code on the same file and differ only in the captured name. The
        // second build finds both done, so neither takes the other's record for its own.
        Step[] steps = [.. new[] { "first", "second" }.Select(static name => new Step("lua/*.lua", job => job.Write("data", name, name, job.Source.Bytes)))];
        Write("lua/a.lua", "a");
        Assert.Equal(2, Build(steps).JobsDone);
        Assert.Equal(0, Build(steps).JobsDone);
        Assert.Equal("a", Assets.Load<DataFile>("second")!.Text);
    }

    [Fact]
    public void A_mistake_shows_until_it_is_mended()
    {
        Write("templates/Bad.xml", "<Oject/>");
        Write("lua/Good.lua", "");
        Assert.StartsWith("templates/Bad.xml(1): <Oject> can't stand here.", Mistakes(Build()));
        // Nothing has changed since the last build, but a file with a mistake must not count as
        // done, or the mistake would vanish unmended.
        Assert.StartsWith("templates/Bad.xml(1): <Oject> can't stand here.", Mistakes(Build()));
        Write("templates/Bad.xml", "<Object/>");
        Write("lua/Bad.lua", "local a = 1\nlocal b = = 2");
        Assert.Equal("lua/Bad.lua(2): unexpected symbol near '='.", Mistakes(Build()));
        File.Delete(Path.Combine(Sources, "lua/Bad.lua"));
        Assert.Equal("", Mistakes(Build()));
        Assert.NotNull(Assets.Load<SceneObject>("Bad"));
    }

    /// <summary>
    /// The script is checked against the content written below: a panel "Shop" with "Sheet" and
    /// "Buy" in it, a sound "Click", and the script "Panel" itself. The number in brackets is the
    /// line in the script. Names in comments aren't checked, as the last row shows, and "Sheet/Buy"
    /// .. 1 passes because the name is only complete when the script runs.
    /// </summary>
    [Theory]
    [InlineData("local a = require \"panel\"\nlocal b = require(\"Penal\")", "(2): There is no script \"Penal\". Did you mean \"Panel\"?")]
    [InlineData("UIWindwExport.SetVisible(1, true)", "(1): The game has no UIWindwExport. Did you mean \"UIWindowExport\"?")]
    [InlineData("local function hide(panel)\n  UIWindowExport.SetVisibl(panel.id, false)\nend", "(2): UIWindowExport has no SetVisibl. Did you mean \"SetVisible\"?")]
    [InlineData("local panels = {}\nlocal Shop = panels.dialog {\n  stays = true, name = \"Shopp\" }", "(3): There is no panel \"Shopp\". Did you mean \"Shop\"?")]
    [InlineData("local panels = {}\nlocal Shop = panels.dialog { name = \"Shop\", sound = \"Clik\" }", "(2): There is no sound \"Clik\". Did you mean \"Click\"?")]
    [InlineData("return function()\n  SoundEngineAudioServiceExport.Play(\"Clik\")\nend", "(2): There is no sound \"Clik\". Did you mean \"Click\"?")]
    [InlineData("UIWindowExport.SetVisible(1, true)\nUIWindowExport.SetVisible(1)", "(2): UIWindowExport.SetVisible takes 2 values, and gets 1.")]
    [InlineData("local seeds = {}\nreturn function() return #seeds, sedes end", "(2): Nothing is called sedes. Did you mean \"seeds\"?")]
    [InlineData("local shop = {}\nfunction shop:choose() end\nshop:chose()", "(3): No script has a function chose. Did you mean \"choose\"?")]
    [InlineData("local panels = {}\nreturn panels.dialog {\n  clicks = { [\"Sheet/Buuy\"] = function() end } }", "(3): There is no element \"Buuy\". Did you mean \"Buy\"?")]
    [InlineData("local view = {}\nfunction view:text() end\nview:text(\"Sheet/Buy\" .. 1, 2)\nview:text(\"Shet/Buy\", 2)", "(4): There is no element \"Shet\". Did you mean \"Sheet\"?")]
    [InlineData("local view = {}\nfunction view:picture() end\nview:picture(\"Sheet\", \"coin\")", "(3): There is no sprite \"coin\".")]
    [InlineData("-- UIWindowExport.Gone()\nreturn UIToggleExport.GetInteractable(1), UIPanelServiceExport.INVALID_ID", null)]
    public void A_script_can_only_name_what_there_is(string script, string? mistake)
    {
        Write("templates/panels/Shop.xml", "<Object><Object name='Sheet'><Object name='Buy'/></Object></Object>");
        Write("sounds/banks/Common.xml", "<Bank><Event name=\"Click\" clips=\"\"/></Bank>");
        Write("lua/Panel.lua", script);
        Assert.Equal(mistake is null ? "" : "lua/Panel.lua" + mistake, Mistakes(Build()));
    }

    [Fact]
    public void Two_scripts_of_one_name_are_a_mistake()
    {
        Write("lua/base/Shop.lua", "");
        Write("lua/screens/shop.lua", "");
        // Names are compared without regard to case. The mistake concerns the file as a whole, so
        // its line is 0.
        Assert.Equal("lua/screens/shop.lua(0): There is another script shop: lua/base/Shop.lua. \"require\" goes by the name alone, so rename one.", Mistakes(Build()));
    }

    [Fact]
    public void A_file_that_nothing_reads_is_a_warning_in_every_build()
    {
        Write("templates/Right.xml", "<Object/>");
        Write("template/Wrong.xml", "<Object/>");
        Write("templates/README.md", "");
        // The second round has nothing new to build and must still warn. README.md lies in a
        // folder that is read and gives no warning.
        for (var i = 0; i < 2; i++) Assert.EndsWith("Wrong.xml", Assert.Single(Build().Warnings).File);
    }

    [Fact]
    public void A_short_name_with_two_meanings_is_a_warning_only_where_it_is_used()
    {
        Write("templates/a/Twin.xml", "<Object/>");
        Write("templates/b/Twin.xml", "<Object/>");
        Assert.Empty(Build().Warnings);
        Write("templates/User.xml", "<Object>\n<Use template='Twin'/>\n<Use template='b/Twin'/></Object>");
        var warning = Assert.Single(Build().Warnings);
        Assert.Equal((2, "\"Twin\" can mean \"templates/a/Twin\" or \"templates/b/Twin\"; the first counts. Write more of the path."), (warning.Line, warning.Message));
    }
}
