/*
 * Feeds made-up core messages to the handlers of a real board and checks the pieces, effects,
 * sounds and counters that result. Begin loads level 1, stops its simulation and replaces the map
 * by a small known one; Tell then sends a message through the test's own dispatcher, and Step
 * gives the view frames to show it. As nothing else drives the pieces, a test has to tell each
 * stage itself, in the order in which the core would. AssertAtRest checks the whole small board at
 * the end.
 */
using System.Numerics;
using coremsg;
using Engine.Sound;
using Lua;
using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Game.CoreMsgcalHandler;
using VX.Game.Effect;
using Xunit;
using static GameEventDefine;

namespace Tests.Game.Board;

/// <summary>The board shows events that the test makes up; its own simulation stands still.</summary>
public class PresenterTests : BoardTest
{
    /// <summary>
    /// Size is the edge of the small board, and Fall the number of frames that a piece takes to
    /// drop by one cell.
    /// </summary>
    const int Red = 50001, Size = 5, Fall = 8;

    readonly NativeCodeDispatcher core = new();

    /// <summary>Five by five pieces without a match. Cell (x, y) has object 5 y + x + 1.</summary>
    void Begin(params QmVector2[] reds)
    {
        Play(1);
        // Forgets what starting the level told the core, so that a later Commands shows only the
        // answers to the test's messages.
        Commands();
        Board.Context.Stop();
        // The handlers act on the real board but hang on the test's dispatcher, which is how Tell
        // reaches them.
        core.RegistHandlers(CoreMsgHandlers.For(Board));
        var init = new MsgInit { id = 1, map_size = Cell(Size, Size) };
        for (var i = 0; i < Size * Size; i++)
        {
            var pos = QmVector2.Convert(i, Size);
            // Other kinds run from 50002 to 50006. A step to the right changes the remainder by 1
            // and a step down by 2, so no two neighbours are alike and only the reds can form a
            // match.
            var kind = reds.Contains(pos) ? Red : Red + 1 + (pos.X + 2 * pos.Y) % 5;
            init.data_block.Add(new MsgDataBlock { position = Cell(pos.X, pos.Y), data_objects = { new MsgDataObject { object_id = (uint)i + 1, type_id = kind } } });
        }
        Tell(new() { evt_init = init });
        Step(60);
    }

    void Tell(MsgBody told) => core.DispatchProto(new CoreMsg { body = told });

    static VectorI2 Cell(int x, int y) => new() { x = x, y = y };

    static QMEntityController Piece(int id) => Board.GetEntity(id)!;

    [Fact]
    public void A_move_is_shown_from_the_swap_to_the_last_landing()
    {
        // Reds 12 and 13 lie in row 2, and red 9 lies above its end at (3, 1). Swapping 9 with 14
        // completes the row.
        Begin(new(1, 2), new(2, 2), new(3, 1));
        var target = BattleUIController.Instance!.Targets[0];
        // With one target left, filling it completes them all, which is why "all" is expected
        // below.
        BattleUIController.Instance.Targets.RemoveRange(1, BattleUIController.Instance.Targets.Count - 1);
        target.InitItem(3, Red);
        List<string> news = [];
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_CHANGED_EVENT, argument => news.Add("changed " + ((CollectChangedArg)argument!).EntityID));
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_REACHED, argument => news.Add("reached " + ((CollectReachedArg)argument!).CollectID));

        Tell(new() { evt_swap = new() { src_id = 9, trg_id = 14, src_pos = Cell(3, 1), trg_pos = Cell(3, 2), time = 15 } });
        Step(15);
        Tell(new() { evt_stop_swap = new() { src_id = 9, trg_id = 14, src_pos = Cell(3, 1), trg_pos = Cell(3, 2), time = 15 } });
        Tell(new() { evt_left_operates = new() { step = 9 } });
        var collect = new MsgCollect { collect_type = ECollectType.EN_COLT_ITEM };
        // Current counts 1, 2, 3 up to the target, one for each red. The collect message comes
        // before the crash that removes the same pieces.
        foreach (var (id, x) in (ReadOnlySpan<(uint, int)>)[(12, 1), (13, 2), (9, 3)])
            collect.data_block.Add(new() { object_id = id, resource_id = Red, collect_id = Red, position = Cell(x, 2), current = x, target = 3 });
        Tell(new() { evt_collect = collect });
        Tell(new() { evt_crash = new() { crash_type = QmEnumCrashType.EN_CT_THREE_H, center = Cell(2, 2), ids = { 12, 13, 9 }, time = 18 } });
        Step(10);

        (int Id, int X, int Y)[] falling = [(2, 1, 0), (7, 1, 1), (3, 2, 0), (8, 2, 1), (4, 3, 0), (14, 3, 1), (31, 1, -1), (32, 2, -1), (33, 3, -1)];
        foreach (var (id, x, y) in falling)
        {
            if (y < 0) Tell(new() { evt_create = new() { obj = new() { object_id = (uint)id, type_id = Red + x }, pos = Cell(x, y), time = 12 } });
            Tell(new() { evt_drop = new() { ids = { id }, posf = Cell(x * 10000, y * 10000), velocity = Cell(0, 500), drop_dir = -1 } });
        }
        for (var tick = 1; tick <= Fall; tick++)
        {
            foreach (var (id, x, y) in falling)
                Tell(new() { evt_sync_pos = new() { ids = { id }, posf = Cell(x * 10000, y * 10000 + tick * 10000 / Fall), velocity = Cell(0, 1000), drop_dir = -1 } });
            Step();
        }
        foreach (var (id, x, y) in falling) Tell(new() { evt_stop_drop = new() { ids = { id }, pos = Cell(x, y + 1), is_last = true, drop_dir = 2 } });
        Step(240);

        // Sorting makes the order of arrival irrelevant. It sorts text, so "changed 9" stands
        // after "changed 13".
        Assert.Equal(["changed 12", "changed 13", "changed 9", .. Enumerable.Repeat("reached " + Red, 3)], news.Order());
        Assert.Equal(3, target.count);
        // Three reds make a single request for their kind, followed by one for all targets.
        Assert.Equal(["collected 50001", "all"], Commands().Select(static told => told.piece_collect_req is { } one ? "collected " + one.collect_id : told.collect_all_req is not null ? "all" : "").Where(static told => told != ""));
        AssertAtRest();
    }

    [Fact]
    public void A_lost_level_counts_what_still_flies_to_its_target()
    {
        Begin();
        var targets = GameStaticManager.Instance.LastGameStatics.GameTargets;
        targets.Clear();
        targets.Add(new() { ID = Red, TargetCount = 3 });
        // The news comes out of order, 2 and then 1, and no arrival is reported. The result must
        // still hold the highest count, not the latest.
        foreach (var current in (int[])[2, 1]) GameEventManager.Instance.RaiseEvent(GAME_COLLECT_CHANGED_EVENT, new CollectChangedArg { CollectID = Red, Current = current, Target = 3 });
        var defeat = new Defeat();
        // Takes the place of the current surroundings, so that its Complete receives the result of
        // the level.
        LevelSurroundings.Current = defeat;
        Tell(new() { evt_result = new() });
        Assert.Equal(2, defeat.Collected);
    }

    sealed class Defeat : LevelSurroundings
    {
        public int Collected { get; private set; }

        /// <summary>
        /// Lua tables count from 1, so this is the first target.
        /// </summary>
        public override void Complete(LuaTable result) => Collected = result["Target"].Read<LuaTable>()[1].Read<LuaTable>()["Count"].Read<int>();
    }

    [Fact]
    public void Pieces_burst_in_any_order_and_each_sound_once()
    {
        Begin();
        var before = Mixer.Current.VoiceCount;
        Crash(QmEnumCrashSource.EN_CS_AUTO, 1, 2, 3, 4);
        // Each of the four pieces gets a different quarter as its AnimArg. Which one gets which is
        // left open, so the values are sorted before they are compared.
        Assert.Equal([0.25f, 0.5f, 0.75f, 1], Enumerable.Range(1, 4).Select(static id => Piece(id).AnimArg).Order());
        Assert.Equal(before, Mixer.Current.VoiceCount);   // a cascade has a tone of its own

        Crash(QmEnumCrashSource.EN_CS_OPERATE, 6, 7, 8);
        // Three pieces that the player's move bursts start one voice together, not one each.
        Assert.Equal(before + 1, Mixer.Current.VoiceCount);

        void Crash(QmEnumCrashSource source, params uint[] ids)
        {
            var crash = new MsgCrash { crash_type = QmEnumCrashType.EN_CT_THREE_H, crash_source = source, center = Cell(1, 0), time = 18 };
            crash.ids.AddRange(ids);
            Tell(new() { evt_crash = crash });
        }
    }

    [Theory]
    [InlineData(50011, "Box_Break")]
    [InlineData(40001, "Ice_Break")]
    [InlineData(60001, "Rope_Tear")]
    [InlineData(60003, "Jelly_Splash")]
    public void The_last_knock_breaks_an_obstacle_to_pieces(int kind, string effect)
    {
        Begin();
        var obstacle = Board.Map.AddItemById(new(2, 2), kind)!;
        var (id, sounds) = (obstacle.InstanceID, Mixer.Current.VoiceCount);
        // Hit points fall to 0 before the crash, which names the obstacle only as a neighbour. The
        // crash must find it used up and show it breaking.
        Tell(new() { evt_hp_sync = new() { id = (uint)id, hp = 0 } });
        Tell(new() { evt_crash = new() { crash_type = QmEnumCrashType.EN_CT_THREE_H, center = Cell(2, 1), neighbour_ids = { (uint)id }, time = 18 } });
        Step();
        Assert.Contains(effect + "(Clone)", Scenes.FindAll<EffectComponent>().Where(static shown => shown.IsRunning).Select(static shown => shown.Object.Name));
        Assert.Equal(sounds + 1, Mixer.Current.VoiceCount);
        Step(60);
        Assert.Null(Board.GetEntity(id));
    }

    [Fact]
    public void The_mark_of_a_way_into_the_board_outlasts_what_comes_past_and_goes_with_the_way()
    {
        Begin();
        var mark = Board.Map.AddItemById(new(2, 0), 20000)!;
        var id = mark.InstanceID;
        // Registering ties the mark to its cell. The piece created just above it, at (2, -1), then
        // sets the mark off for a frame, and only the explicit crash message removes it.
        Board.Map.DropInitializer.Register(new(2, 0), mark);
        Tell(new() { evt_create = new() { obj = new() { object_id = 31, type_id = Red }, pos = Cell(2, -1), time = 12 } });
        Assert.Equal(EEntityState.DropMarkChange, mark.CurrentState);
        Step();
        Assert.Equal(EEntityState.Idle, mark.CurrentState);
        Tell(new() { evt_drop_mark_change = new() { position = Cell(2, 0), type = QmEnumDropMarkChangeType.EN_DROP_MARK_CRASH } });
        Step();
        Assert.Null(Board.GetEntity(id));
    }

    /// <summary>It is counted on its cell, where it has a way of its own to go.</summary>
    [Theory]
    [InlineData(50351, "break")]
    [InlineData(50070, "gone")]
    [InlineData(60020, "full")]
    public void What_a_target_waits_for_is_seen_and_heard_to_end(int kind, string animation)
    {
        Begin();
        var obstacle = Board.Map.AddItemById(new(2, 2), kind)!;
        var (id, sounds) = ((uint)obstacle.InstanceID, Mixer.Current.VoiceCount);
        // Gives the obstacle somewhere to be collected to, since the level itself does not ask for
        // this kind.
        obstacle.CollectTarget = Boards.Screen!.StepDummy;
        // A kind that starts without hit points gets no message about them.
        if (obstacle.Hp > 0) Tell(new() { evt_hp_sync = new() { id = id, hp = 0 } });
        Tell(new() { evt_crash = new() { crash_type = QmEnumCrashType.EN_CT_THREE_H, center = Cell(2, 1), neighbour_ids = { id }, time = 18 } });
        Assert.Equal(animation, obstacle.Graphic!.Playing()!.Name);
        var isHeard = false;
        for (var i = 0; i < 70; i++)
        {
            // Voices also end, so the count is compared with the frame before and not with the
            // start. From 2 to 1 and back to 2 is a new sound, although the total never passes the
            // first number.
            isHeard |= Mixer.Current.VoiceCount > sounds;
            sounds = Mixer.Current.VoiceCount;
            Step();
        }
        Assert.Equal((true, true), (isHeard, obstacle.IsDisposed()));
    }

    /// <summary>The core tells of the point before it counts it.</summary>
    [Fact]
    public void Already_the_first_apple_of_a_basket_flies_to_its_target()
    {
        // A real level is needed for its basket, so Begin is left out and the handlers are
        // registered here.
        Play(36);
        var basket = Board.Map.GetPiece(new(2, 4))!;
        core.RegistHandlers(CoreMsgHandlers.For(Board));
        Tell(new() { evt_hp_sync = new() { id = (uint)basket.InstanceID, hp = 4 } });
        Step(180);
        // No collect message was sent: the change of hit points alone has to send the apple off.
        Assert.Equal(1, Boards.Screen!.Targets[0].count);
    }

    [Fact]
    public void A_blast_shakes_the_board_and_what_rests_beside_it()
    {
        Begin();
        List<int> shakes = [];
        GameEventManager.Instance.RegisterEvent(PLAY_SHAKE_EFFECT, argument => shakes.Add(((PlayShakeEffectArg)argument!).type));
        // Piece 18 lies at (2, 3), right below the bomb, and 19 at (3, 3) beside it. Both are
        // named in the hit, but 19 is falling, and the push must not interrupt that.
        var (bomb, beside, falling) = (Board.Map.AddItemById(new(2, 2), 50107)!, Piece(18), Piece(19));
        falling.ChangeState(EEntityState.Drop);
        Tell(new() { evt_hit = new() { crash_type = QmEnumCrashType.EN_CT_BOMB_H, center = Cell(2, 2), ids = { 18, 19 }, distance = 10 } });
        Tell(new() { evt_crash = new() { crash_type = QmEnumCrashType.EN_CT_BOMB_H, center = Cell(2, 2), ids = { (uint)bomb.InstanceID }, time = 18 } });
        // The hit and the crash belong to one blast, and the board shakes once for both.
        Assert.Equal([2], shakes);
        Step(3);
        Assert.True(beside.Skeleton!.LocalPosition.Y < -5);   // pushed away from it
        Assert.Equal(EEntityState.Drop, falling.CurrentState);
        Step(12);
        // After 15 frames in all the push is over, and the skeleton is exactly back in its place.
        Assert.Equal((EEntityState.Idle, default), (beside.CurrentState, beside.Skeleton.LocalPosition));
    }

    [Fact]
    public void What_an_item_can_be_used_on_never_gets_dark()
    {
        Begin();
        // Piece 13 lies at (2, 2), the only cell in the list, and piece 1 at (0, 0) outside it.
        var (bright, dark) = (Piece(13), Piece(1));
        Tell(new() { evt_pos_list = new() { pos_list = { Cell(2, 2) } } });
        Step(20);
        Assert.Equal((1, true), (bright.Graphic!.Color.R, dark.Graphic!.Color.R < 0.7f));
        Tell(new() { evt_remove_tool = new() });
        Step(5);
        // Five frames after the tool is gone, the dark piece is still on its way back, so the
        // light returns gradually.
        Assert.Equal((1, true), (bright.Graphic.Color.R, dark.Graphic.Color.R is > 0.7f and < 1));

        Board.OnOperateMap([], 0);
        Step(20);
        Assert.True(Board.BG0!.Alpha < 1);
        Board.DestroyLevel();
        // Destroying the level resets the background at once, without a further frame, or the next
        // level would begin with a dimmed one.
        Assert.Equal(1, Board.BG0.Alpha);
    }

    [Fact]
    public void Copies_of_a_plane_fly_to_several_targets_and_it_flies_to_one()
    {
        Begin();
        Tell(new() { evt_rocket = new() { id = 13, target = { Cell(0, 0), Cell(4, 0), Cell(2, 4) }, type = { 0, 0 } } });
        // Three targets make three copies, numbered downwards from -2, while piece 13 itself stays
        // idle and without a target.
        Assert.Equal([new(0, 0), new(4, 0), new(2, 4)], new[] { -2, -3, -4 }.Select(static id => Piece(id).TargetVec2));
        Assert.Equal((EEntityState.Idle, default), (Piece(13).CurrentState, Piece(13).TargetVec2));

        Tell(new() { evt_rocket = new() { id = 13, target = { Cell(4, 4) }, type = { 1 } } });
        Assert.Equal(new(4, 4), Piece(13).TargetVec2);
        // The plane aims half a cell above the position of its target cell.
        Assert.Equal(0.5f, (Piece(13).TargetPos.Y - Board.GetLayoutPosition(new(4, 4)).Y) / Board.Map.Grid.Step, 0.01f);
        // The flight to a single target has used the piece itself, so no fourth copy exists.
        Assert.Null(Board.GetEntity(-5));
    }

    [Fact]
    public void What_a_rainbow_spares_stops_glowing()
    {
        Begin();
        Tell(new() { evt_rainbow = new() { rainbow = 13, ids = { 1, 2 }, pos = Cell(2, 2) } });
        Step(36);
        Assert.Equal((EEntityState.RainbowCharge, EEntityState.RainbowCharge), (Piece(1).CurrentState, Piece(2).CurrentState));
        // The crash leaves out piece 1, which was charged along with piece 2. It has to return to
        // Idle by itself, without a message of its own.
        Tell(new() { evt_crash = new() { crash_type = QmEnumCrashType.EN_CT_RAINBOW, center = Cell(2, 2), ids = { 2, 13 }, time = 20 } });
        Step(60);
        Assert.Equal((EEntityState.Idle, null), (Piece(1).CurrentState, Board.GetEntity(2)));   // a rope held it
    }

    [Theory]
    [InlineData(15)]
    [InlineData(80)]
    public void A_shuffle_that_ends_early_or_late_leaves_each_piece_on_its_new_cell(int frames)
    {
        Begin();
        // The three pieces change places in a ring: 1 goes from (0, 0) to (4, 4), 25 from there to
        // (2, 2), and 13 from there to (0, 0). Type 1 begins the shuffle and type 2 ends it,
        // whether the movement is over or not.
        Tell(new() { evt_new_reload = new() { type = 1, ids = { 1, 25, 13 }, new_pos_list = { Cell(4, 4), Cell(2, 2), Cell(0, 0) } } });
        Step(frames);
        // No piece has id 99; it must be passed over without an error, which AssertAtRest looks
        // for.
        Tell(new() { evt_new_reload = new() { type = 2, ids = { 1, 25, 13, 99 } } });
        Step();
        Assert.Equal([new(4, 4), new(2, 2), new(0, 0)], new[] { 1, 25, 13 }.Select(static id => Piece(id).Pos));
        AssertAtRest();
    }

    [Fact]
    public void Play_waits_when_the_boosters_come()
    {
        Begin();
        var pauses = 0;
        GameEventManager.Instance.RegisterEvent(PAUSE_GAME, _ => pauses++);
        LevelSurroundings.Current.OutsideItemStepDelay = 2;
        // A message without added steps lowers the delay by one, and one that adds steps leaves it
        // at 1. At 0 input goes off and the game pauses; the fourth message finds 0 already and
        // must not pause again.
        foreach (var (added, left, isPlaying) in (ReadOnlySpan<(int, int, bool)>)[(0, 1, true), (5, 1, true), (0, 0, false), (0, 0, false)])
        {
            Tell(new() { evt_left_operates = new() { step = 7, max_step_add = added } });
            Assert.Equal((left, isPlaying), (LevelSurroundings.Current.OutsideItemStepDelay, Hand.EnableInput));
        }
        Assert.Equal(1, pauses);
    }

    void AssertAtRest()
    {
        for (var i = 0; i < Size * Size; i++)
        {
            var pos = QmVector2.Convert(i, Size);
            var piece = Assert.Single(Board.GetItemByPos(pos));
            // The cell stands on both sides only so that a failure names it.
            Assert.Equal((pos, EEntityState.Idle), (pos, piece.CurrentState));
            Assert.True(Vector3.Distance(piece.PositionV3, Board.GetLayoutPosition(pos)) < 0.01f, $"{piece.InstanceID} stands off {pos}.");
        }
        Assert.Empty(Errors);
    }
}
