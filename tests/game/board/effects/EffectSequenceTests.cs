/*
 * Runs line blasts, rainbow beams, drop hints and piece bursts tick by tick and checks which
 * effect objects are in use and on which cells. The constructor builds the services, canvas, pool
 * and board anew for each test, since xUnit makes an instance per test. Piece supplies entities
 * without a played level, and Shown turns running effect objects into distances in cells, which
 * the tests compare with the expected path.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using Tests.Engine;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Core.QmNativeImport.ProtoPool;
using VX.Game.Effect;
using Xunit;

namespace Tests.Game.Ui.Effects;

/// <summary>Effects that run over the board, on an empty one of 9 x 9 cells with the game's own tables.</summary>
public class EffectSequenceTests : WorldTest
{
    readonly IMapController board;

    /// <summary>
    /// The order matters: tables and native core come before the board, and the pool object before
    /// Grid.Init, which is handed ObjectsPool.Instance.
    /// </summary>
    public EffectSequenceTests()
    {
        ResourceService.Instance.Initialize();
        QmProtoPoolService.Instance.Init();
        NativeCoreImport.Init();
        new SceneObject("Camera").Add<Camera>().HalfHeight = 8.28f;
        var canvas = new SceneObject("Canvas", rectangle: true);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>().Mode = ScaleMatch.Expand;
        new SceneObject("Pools").Add<ObjectsPool>();
        _ = new SceneObject("curUsedRoot");
        board = Assets.Load<SceneObject>("BoardRoots")!.Copy(canvas.Transform).Add<VXMapController>();
        board.GetUtility().Grid.Init(new QmVector2(9, 9), MapControllerUtility.BlockPrefab, ObjectsPool.Instance);
        Step();
    }

    /// <summary>Where the objects of a template are that are in use, in cells from a cell.</summary>
    (float Right, float Down)[] Shown(string template, QmVector2 from)
    {
        // Copies are found by the template's name plus "(Clone)", and IsRunning leaves out those
        // that are not in use.
        var shown = new List<EffectComponent>();
        foreach (var component in Scenes.FindAll<EffectComponent>())
            if (component.Object.Name == template + "(Clone)" && component.IsRunning) shown.Add(component);
        var origin = board.GetLayoutPosition(from);
        // Dividing by the grid step gives cells, and Y is turned round because it grows upwards in
        // the scene: two cells right and three up gives (2, -3).
        return [.. shown.Select(component => (component.Transform.Position - origin) / board.GetUtility().Grid.Step).Select(static way => (way.X, -way.Y))];
    }

    QMEntityController Piece(int x, int y, int kind = 50001)
    {
        var piece = new QMEntityController { Controller = board, Pos = new QmVector2(x, y) };
        // The id is unique on a board nine cells wide: (6,2) gives 1000 + 18 + 6 = 1024.
        piece.Init(1000 + y * 9 + x, PieceTableUtility.Instance.Get(kind), new SceneObject($"Piece {x} {y}"), 0);
        piece.PositionV3 = board.GetLayoutPosition(piece.Pos);
        return piece;
    }

    [Theory]
    [InlineData(RocketEffect.EffectDir.right, false, 25, 3, 0)]
    [InlineData(RocketEffect.EffectDir.up, true, 19, 0, -3)]
    public void A_line_blast_flies_its_cells_and_bursts_on_the_last(RocketEffect.EffectDir direction, bool isRocketBomb, int ticks, float right, float down)
    {
        var start = new QmVector2(4, 4);
        var rocket = EffectItem.Play(new EffectParams(1161, board.GetLayoutBlock(start)!.Object, 100, board));
        rocket.EffectComp!.Get<RocketEffect>()!.init(direction, 3, start, isRocketBomb);
        // Stopping one tick short pins the moment of the burst: nothing after 24 ticks, one hit on
        // the 25th.
        Step(ticks - 1);
        Assert.Empty(Shown("Rocket_Hit", start));
        Step();
        var hit = Assert.Single(Shown("Rocket_Hit", start));
        Assert.Equal((right, down), (MathF.Round(hit.Right, 3), MathF.Round(hit.Down, 3)));
        Step(31);
        Assert.False(rocket.EffectComp!.Object.ActiveSelf);
        // Time for rocket and burst to fade, after which no effect pool may have an object in use.
        Step(170);
        Assert.All(ObjectsPool.Instance!.Pools.Values.Where(static pool => pool.Name.Contains("effect")), static pool => Assert.Equal(0, pool.UsedCount));
    }

    [Fact]
    public void A_rainbow_sends_its_beams_one_after_another()
    {
        (QmConfig.Instance.RainbowConfig.ChargeTime, QmConfig.Instance.RainbowConfig.FlyInterval) = (30, 6);
        (QmConfig.Instance.RainbowConfig.HitTime, QmConfig.Instance.RainbowConfig.CrashWaitTime) = (12, 20);
        var start = new QmVector2(2, 2);
        var line = RainbowLineEntity.Begin(board.GetLayoutBlock(start)!, [Piece(6, 2), Piece(2, 6), Piece(7, 7)], board, null);
        board.GetUtility().AddRainbowline(line);
        int[] beams = new int[60];
        for (var tick = 0; tick < beams.Length; tick++)
        {
            Step();
            beams[tick] = Shown("Rainbow_Line", start).Length;
            // The first beam leaves at about tick 30 and flies for 12, so at 42 it is on its piece
            // at (6,2), four cells right of the start.
            if (tick == 42) Assert.Contains((4f, 0f), Shown("Rainbow_Line", start).Select(static at => (MathF.Round(at.Right, 3), MathF.Round(at.Down, 3))));
        }
        // With a charge of 30 and an interval of 6, beams start near 30, 36 and 42. The samples
        // lie just after each start, and 28 lies before the first.
        Assert.Equal([0, 1, 2, 3], new[] { 28, 31, 37, 43 }.Select(tick => beams[tick]));
        Step(60);
        Assert.Empty(Shown("Rainbow_Line", start));
    }

    [Fact]
    public void Drop_hints_point_the_way_on_cells_that_have_one()
    {
        var start = new QmVector2(3, 3);
        // The second piece waits 12 ticks, so its hint is missing at 6 and there at 16. The third
        // has the first one's direction and no wait but shows nothing, because its kind has no way
        // to point.
        var hint = new DropHintEntity([Piece(3, 3), Piece(3, 4), Piece(3, 5, kind: 10004)], [0, 12, 0], [3, 2, 3], maxTime: 1, board);
        board.GetUtility().AddDropHint(hint);
        Step(6);
        Assert.Single(Shown("Way_Left", start));
        Assert.Empty(Shown("Way_Right", start));
        Step(10);
        Assert.Single(Shown("Way_Right", start));
        Step(90);
        Assert.Empty(Shown("Way_Right", start));
    }

    [Fact]
    public void A_piece_bursts_once_and_its_burst_outlives_it()
    {
        var piece = Piece(3, 3);
        piece.CrashType = coremsg.QmEnumCrashType.EN_CT_THREE_H;
        piece.Event!.PlayDieEffect();
        // The second call must add nothing, and the piece is recycled before any time passes, so
        // the burst has to live on without it.
        piece.Event.PlayDieEffect();
        piece.Recycle();
        Step(10);
        Assert.Equal((0f, 0f), Assert.Single(Shown("Burst_Red", new QmVector2(3, 3))));
        Assert.Empty(Shown("Burst_Blue", default));
    }

    public override void Dispose()
    {
        // The constructor fills static services that outlive this instance, so the world is
        // renewed before the base class cleans up.
        World.Renew();
        base.Dispose();
    }
}
