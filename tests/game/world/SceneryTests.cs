/*
 * Checks three things of the scenes that have nothing to do with each other: which layers the
 * camera draws in and out of the house, in which order the pieces of a shattering thing vanish,
 * and how far the map may shrink and move. Each test builds its own objects, changes one state and
 * lets some steps pass where the effect needs them. The map test also needs the tables, since its
 * size is read from there.
 */
using Engine.Drawing;
using Engine.Physics;
using Tests.Engine;
using VX.Game;
using Xunit;

namespace Tests.Gardens;

/// <summary>Small things in the scenes of gardens and the home.</summary>
public class SceneryTests : WorldTest
{
    [Fact]
    public void The_upper_floor_gives_way_while_the_camera_is_in_the_house_unless_the_story_decides()
    {
        var eye = new SceneObject("Eye");
        var camera = eye.Add<Camera>();
        eye.Add<BoxCollider>();
        eye.Add<NewWorldCameraController>();
        eye.Add<WorldInputManager>();
        var house = new SceneObject("House");
        house.Add<BoxCollider>().IsTrigger = true;
        var rooms = house.Add<SceneMaskController>();
        // The house stands away from the eye at the origin, so the camera begins outside.
        house.Transform.Position = new(50, 0, 0);
        var (floor, within) = (1 << LayerUtil.RoomLevel2, 1 << LayerUtil.InRoomItem);
        // True if the layer inside the rooms is drawn and the upper floor isn't; either bit alone
        // isn't enough.
        bool IsWithin() => ((int)camera.Mask & (floor | within)) == within;

        Step(2);
        rooms.ResetSequencerState();
        Assert.False(IsWithin());
        eye.Transform.Position = house.Transform.Position;
        Step(2);
        Assert.True(IsWithin());
        // The story's word counts although the camera is still in the house, and taking it back
        // restores the view from within, both without a step.
        rooms.SetSequencerState(false);
        Assert.False(IsWithin());
        rooms.ResetSequencerState();
        Assert.True(IsWithin());
    }

    [Fact]
    public void A_thing_that_shatters_shows_its_pieces_until_each_has_gone()
    {
        var thing = new SceneObject("Thing");
        var pieces = Enumerable.Range(0, 3).Select(i =>
        {
            var piece = new SceneObject("Piece", new SceneObject("Group", thing.Transform).Transform).Add<MeshRenderer>();
            // The pieces lie 0, 2 and 4 from the root. At factor 0 the one at 4 is already off,
            // and at 0.6 the one at 2 is off as well.
            piece.Transform.Position = new(i * 2, 0, 0);
            return piece;
        }).ToList();
        var tool = thing.Add<FragmentEffectTool>();
        (tool.distanceRoot, tool.factor) = (thing.Transform, 0);
        Step();
        Assert.Equal([true, true, false], pieces.Select(static piece => piece.Object.ActiveSelf));   // the farthest goes first
        tool.factor = 0.6f;
        Step();
        Assert.Equal([true, false, false], pieces.Select(static piece => piece.Object.ActiveSelf));
    }

    [Fact]
    public void The_map_always_covers_the_screen()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        var layer = new SceneObject("Layer", rectangle: true);
        // The panel is inactive while the component is added, so both layers can be set before it
        // starts to run.
        var panel = new SceneObject("Map") { ActiveSelf = false };
        var map = panel.Add<MapHandle>();
        (map.ScaleLayer, map.MoveLayer) = (layer.Transform, layer.Rect);
        panel.ActiveSelf = true;
        var (width, height) = (Setting("map_width"), Setting("map_height"));
        // Thirty times is meant to reach the limit of the zoom, where the map still has to fill
        // the screen in both directions.
        for (var i = 0; i < 30; i++) map.Narrow();
        Assert.True(layer.Transform.LocalScale.X * width >= Screen.Width && layer.Transform.LocalScale.Y * height >= Screen.Height);

        map.AutoMoveMap(new(90000, 0));
        // This move takes its time over several steps, while MoveMapLayer further down acts at
        // once.
        Step(40);
        AssertIsAtTheEdge();

        for (var i = 0; i < 30; i++) map.Enlarge();
        map.ResetMap();
        map.MoveMapLayer(new(90000, 0));
        AssertIsAtTheEdge();   // of what is seen, not of the last zoom
        // A wider screen leaves less of the map to move over, so the layer has to be pulled back
        // without a new move.
        Screen.Resize(Screen.Width * 2, Screen.Height);
        Step(2);
        AssertIsAtTheEdge();

        // The map may move by half of what sticks out of the screen: one 3000 wide on a screen of
        // 1000 may move 1000. If nothing sticks out, it stays in the middle.
        void AssertIsAtTheEdge() => Assert.Equal(MathF.Max((layer.Transform.LocalScale.X * width - Screen.Width) / 2, 0), layer.Rect.AnchoredPosition.X, 0.5f);

        static float Setting(string name) => float.Parse(tbl.ConstTableUtility.Instance.Get(name)!.val);
    }
}
