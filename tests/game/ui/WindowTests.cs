/*
 * Checks the life of window ids: when elements get them, when they lead to an object, and what
 * becomes of them on cloning, removing and unloading. Having an id and being registered are two
 * things, as a Window component can carry an id that GetWindowObject does not resolve yet. Ids are
 * handed out in ascending order, so the expected numbers depend on the order of the calls before
 * them, and a new call in the middle of a test shifts the later ones.
 */
using Xunit;

namespace Tests.Ui;

public class WindowTests : PanelTest
{
    const uint None = Window.INVALID_ID;

    /// <summary>
    /// Counts how many ids from 1 to upTo lead to an object at the moment.
    /// </summary>
    static int Resolving(uint upTo) => Enumerable.Range(1, (int)upTo).Count(static id => PanelService.GetWindowObject((uint)id) is not null);

    [Fact]
    public void Ids_come_with_elements_and_resolve_once_registered()
    {
        var panel = Show("""
            <Rect anchor="fill">
              <Window/>
              <Rect name="A"><Window/><Rect name="B"><Window/></Rect></Rect>
              <Rect name="C" active="false"><Window/></Rect>
              <Rect name="D"><Window/></Rect>
              <Rect name="E"><Window/></Rect>
              <Rect name="Plain"/>
              <Rect name="Last"/>
            </Rect>
            """);
        // The template's six windows take the ids 1 to 6, the inactive C included, but after
        // loading just the panel's own id resolves.
        Assert.Equal((1u, 1), (Run<uint>("return panel"), Resolving(6)));
        Assert.Equal("1 2 3 4 5 6", string.Join(' ', panel.GetAllBelow<Window>(inactiveToo: true).Select(static window => window.Id).Order()));
        // An element without a Window gets one when a script first asks for it. Asking again by
        // index gives the same id 7 and no new one.
        Assert.Equal(7u, Run<uint>("return UIWindowExport.GetChildByName(panel, 'Plain')"));
        Assert.Equal(7u, Run<uint>("return UIWindowExport.GetChildAt(panel, 4)"));
        Assert.Equal(8u, Run<uint>("return UIWindowExport.Clone(7)"));
        // The copy goes to the same parent as its seventh and last child, hence index 6, and
        // belongs to the same panel.
        Assert.Equal((panel, 6), (PanelService.GetWindowObject(8)!.Transform.Parent!.Object, PanelService.GetWindowObject(8)!.Transform.SiblingIndex));
        Assert.Equal(1u, Panels.GetWindow(8)!.PanelId);
        // With the copy there are seven children, so index 7 is one past the end.
        Assert.Equal(None, Run<uint>("return UIWindowExport.GetChildAt(panel, 7)"));

        Assert.True(Run<bool>("return UIPanelServiceExport.UnloadPanel('Probe')"));
        // The ids are checked a frame after unloading, when the panel's objects are gone.
        Step();
        Assert.Equal(0, Resolving(8));
        // Ids are not handed out a second time: the panel loaded anew goes on with 9.
        Assert.Equal(9u, Run<uint>("return UIPanelServiceExport.LoadPanel('Probe', 'Probe', 10)"));
        Assert.False(Run<bool>("return UIPanelServiceExport.UnloadPanel('Other')"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_is_forgotten_and_registered_again_under_its_id()
    {
        var panel = Show("<Rect><Rect name=\"Child\" position=\"5, 6\"/></Rect>");
        var child = Run<uint>("child = UIWindowExport.GetChildByName(panel, 'Child') return child");
        var thing = PanelService.GetWindowObject(child)!;
        Run("UIWindowExport.Remove(child)");
        Assert.Null(PanelService.GetWindowObject(child));
        // Remove takes away the registration but leaves the object and its id, so adding it again
        // gives the old id with the new panel id 77.
        Assert.Equal(child, Panels.AddWindow(thing, 77));
        Assert.Equal(77u, Panels.GetWindow(child)!.PanelId);

        thing.ActiveSelf = false;   // it has an id also where it never woke
        var sleeping = Panels.AddWindow(new SceneObject("Sleeper", thing.Transform), 77);
        // An object that never woke must be forgotten as well when its parent is destroyed.
        panel.DestroyNow();
        Assert.Null(PanelService.GetWindowObject(sleeping));
        Assert.Equal(None, Run<uint>("return UIWindowExport.Clone(child)"));
        // The panel was destroyed without UnloadPanel, which must not keep it from being loaded
        // again.
        Assert.NotEqual(None, Run<uint>("return UIPanelServiceExport.LoadPanel('Probe', 'Probe', 10)"));
    }

    [Fact]
    public void Paths_find_windows()
    {
        // The panel takes id 1 and B takes id 2. Two children are called A, and just the second,
        // active one has a B.
        Show("<Rect><Window/><Rect name=\"A\" active=\"false\"/><Rect name=\"A\"><Rect name=\"B\"><Window/></Rect></Rect></Rect>");
        Assert.Equal(0u, Panels.GetWindowIDByPath("Canvas/PanelRoot/Probe/A/B"));   // the first A has none
        // Doubled slashes and the ending "(Clone)" make no difference to a path.
        Assert.Equal(1u, Panels.GetWindowIDByPath("Canvas/PanelRoot//Probe(Clone)"));
        // Unlike the lookup by a full path, this one starts at window 1 and gets past the first A
        // to the second.
        Assert.Equal(2u, PanelService.AutoGetWindowIDByPath(1, "A/B"));
        // The element found had no id and receives 3, but it is not registered by that, so 3 does
        // not resolve.
        Assert.Equal(3u, PanelService.AutoGetWindowIDByPath(1, "A"));
        Assert.Null(PanelService.GetWindowObject(3));
        Assert.Equal(0u, PanelService.AutoGetWindowIDByPath(1, "A/C"));
        new SceneObject("Alone(Clone)").Add<Window>();
        Assert.Equal(4u, Panels.GetWindowIDByPath("Alone"));
        Assert.Empty(Errors);
        // A path that leads nowhere gives 0 silently; an empty one gives 0 and is reported.
        Assert.Equal(0u, Panels.GetWindowIDByPath(""));
        Assert.Equal(["传进来了空的path"], Errors);
    }

    /// <summary>
    /// InsertChild puts the child right before the other one. Moving b before e is the tricky case:
    /// once b is taken out, e slips from index 4 to 3, so b belongs at 3; at 4 it would land behind
    /// e. A child put before itself stays, and without a second child ReaddChild moves it to the
    /// end.
    /// </summary>
    [Theory]
    [InlineData("b", "e", "acdbef")]
    [InlineData("e", "b", "aebcdf")]
    [InlineData("c", "c", "abcdef")]
    [InlineData("b", null, "acdefb")]
    public void Children_change_their_order(string child, string? before, string expected)
    {
        var panel = Show("<Rect><Rect name=\"a\"/><Rect name=\"b\"/><Rect name=\"c\"/><Rect name=\"d\"/><Rect name=\"e\"/><Rect name=\"f\"/></Rect>");
        Run($"""
            local function Child(name) return UIWindowExport.GetChildByName(panel, name) end
            {(before is null ? $"UIWindowExport.ReaddChild(panel, Child('{child}'))" : $"UIWindowExport.InsertChild(panel, Child('{child}'), Child('{before}'))")}
            """);
        Assert.Equal(expected, string.Concat(panel.Transform.Children.ToArray().Select(static at => at.Object.Name)));
    }

    [Fact]
    public void A_copy_below_another_window_stays_where_it_is_seen()
    {
        Show("<Rect><Rect name=\"Left\" position=\"-200, 0\"><Rect name=\"Coin\" position=\"10, 20\" scale=\"2\"/></Rect><Rect name=\"Right\" position=\"300, 50\"/></Rect>");
        Run("""
            coin, right = UIWindowExport.GetChildByName(panel, "Left/Coin"), UIWindowExport.GetChildByName(panel, "Right")
            copy = UIPanelServiceExport.CloneWindowAndAddNewParent(coin, right, panel)
            """);
        var (coin, copy) = (PanelService.GetWindowObject(Run<uint>("return coin"))!, PanelService.GetWindowObject(Run<uint>("return copy"))!);
        // The coin is seen at -200 + 10 = -190, 20. Below Right, at 300, 50, the copy needs the
        // local position -490, -30 to be seen there too.
        Assert.Equal(0, (coin.Transform.Position - copy.Transform.Position).Length(), 1e-4f);
        Assert.Equal(2, copy.Transform.LocalScale.X);
        Assert.Equal("Right", copy.Transform.Parent!.Object.Name);
        Assert.Equal(None, Run<uint>("return UIPanelServiceExport.CloneWindowAndAddNewParent(coin, 999, panel)"));
        // The failed call must not leave a stray copy next to the coin.
        Assert.Equal(1, coin.Transform.Parent!.ChildCount);
    }
}
