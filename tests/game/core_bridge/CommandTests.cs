/*
 * Tests the way into and out of the core: QmRequest turns calls into commands, and
 * NativeCodeDispatcher hands events to presenters. Tests of single commands use a recording
 * Context that is not started, and read the message through Sent. Adaptive, installed as
 * LevelSurroundings.Current, supplies the figures that requests ask for and notes the calls made
 * back to the game. The touch test runs a real level with Player instead and compares its commands
 * with the events that follow.
 */
using coremsg;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Game.CoreMsgcalHandler;
using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>What goes into the core, and where that which comes out goes.</summary>
public class CommandTests : BridgeTest
{
    readonly Context context = new() { CommandWriteFlag = true };
    readonly Adaptive game = new();

    public CommandTests() => LevelSurroundings.Current = game;

    public override void Dispose()
    {
        context.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// This is the newest command only, so it has to be read before another is sent; with none
    /// recorded the index throws.
    /// </summary>
    MsgBody Sent => context.localRecordMsgs.msgs[^1].body!;

    /// <summary>
    /// The expected values fit ten times the sum of the three setbacks, multiplied by the
    /// configured 2 if positive: 1.75 gives 17.5 and then 35, while -2 + 0.7 gives -13. The
    /// doubling has to come before the fraction is lost, or 35 could not result.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, 0, 0)]
    [InlineData(1, 0.5f, 1, 0.25f, 35)]    // doubled
    [InlineData(1, -2, 0.7f, 0, -13)]   // negative ones aren't
    public void Levels_adapt_to_what_went_wrong(int map, float gold, float failures, float timeAway, int expected)
    {
        QmTableConst.InitLoader(static _ => Codec.Encode(new QmConfigGameConstConfig { DynamicAddDiffImpactValue = 2 }));
        game.Hindrances = (gold, failures, timeAway);
        QmRequest.StartGame(context, map, 5, [1, 2], "id", null, true, 9);
        var start = Sent.start_req!;
        Assert.Equal((expected, 2, "id", true, 9), (start.dynamic_drop_H, start.init_tools.Count, start.battle_id, start.useB, start.bomb_probability));
        Assert.Equal((map, true, 5u), (context.CurrentLevelId, context.UsedB, context.localRecordMsgs.random_seed));
        Assert.Equal("start 1 for 2", game.Heard.Single());
    }

    /// <summary>
    /// For map 1, two of the three sections and six of the seven agonal values are sent. The other
    /// maps send empty lists for different reasons: map 2 has values but OpensDynamicDrop is false,
    /// and map 3 gets null from DynamicDrop.
    /// </summary>
    [Theory]
    [InlineData(1, "35 70", "1 29 57 58 100 110")]   // 0.35 isn't 34
    [InlineData(2, "", "")]   // not open
    [InlineData(3, "", "")]   // has none
    public void Drop_values_are_sent_in_hundredths(int map, string sections, string danger)
    {
        QmRequest.StartGame(context, map, 5, null, "", null, false, 0);
        var start = Sent.start_req!;
        Assert.Equal((sections, danger), (string.Join(' ', start.drop_sections), string.Join(' ', start.danger_stage_drops)));
        Assert.Equal(map == 1 ? 6 : 0, start.agonal_stage_drops.Count);
    }

    [Theory]
    [InlineData(1, false, false)]
    [InlineData(2, true, false)]
    [InlineData(3, true, true)]
    public void The_longer_the_streak_the_more_gifts(int streak, bool bomb, bool rainbow)
    {
        // The request reads the streak through WinStreak, so it has to be set first. The bomb
        // joins at 2 and the rainbow at 3.
        game.Streak = streak;
        QmRequest.UserRepeatWin(context);
        var gifts = Sent.repeatwin_item_req!;
        Assert.Equal((true, true, bomb, rainbow), (gifts.use_avion, gifts.use_rocket, gifts.use_bomb, gifts.use_rainbow));
    }

    [Fact]
    public void A_touch_drags_a_piece_and_a_hammer_breaks_one()
    {
        // Only Tick and Rest drive this player, because Play would make moves of its own.
        using var player = new Player(multithread: true).Begin();
        while (!player.IsResting) player.Context.Tick(false, 1);
        // Maps the id of each object to its cell as the level opened. That holds only until pieces
        // move, so both ends of the swap are looked up before the drag.
        var cells = player.Told(static body => body.evt_init)!.data_block
            .SelectMany(static block => block.data_objects.Select(thing => (thing.object_id, Cell: QmVector2.Convert(block.position!))))
            .ToDictionary(static found => found.object_id, static found => found.Cell);

        QmRequest.GetSwapList(player.Context);
        player.Rest();
        var move = player.Told(static body => body.evt_swap_list)!.data[0];
        var (from, to) = (cells[move.id_b], cells[move.id_a]);
        QmRequest.ButtonDown(player.Context, from.X, from.Y);
        // The two cells are neighbours, so what is not up, down or left must be right.
        QmRequest.ButtonMove(player.Context, to == from + QmVector2.Up ? QMEnumDirection.EN_DIRECTION_UP : to == from + QmVector2.Down ? QMEnumDirection.EN_DIRECTION_DOWN
            : to == from + QmVector2.Left ? QMEnumDirection.EN_DIRECTION_LEFT : QMEnumDirection.EN_DIRECTION_RIGHT);
        player.Rest();
        var swap = player.Told(static body => body.evt_swap)!;
        Assert.Equal((move.id_b, move.id_a), ((uint)swap.src_id, (uint)swap.trg_id));

        // Told returns the first match, so without clearing it could find a crash that the swap
        // caused.
        player.Heard.Clear();
        QmRequest.UseInsideItem(player.Context, (int)QmEnumInsideItemType.ItemType_Spot_Remove, new(0, 5), QmVector2.Zero);
        player.Rest();
        Assert.Equal((0, 5), player.Told(static body => body.evt_crash)!.center is { } center ? (center.x, center.y) : default);
        Assert.Equal("Use_Inside_Prop_1", game.Heard[^1]);
    }

    [Fact]
    public void Events_find_their_presenters()
    {
        var dispatcher = new NativeCodeDispatcher();
        Presenter first = new(), second = new(), third = new();
        dispatcher.RegistHandlers([(QmEnumProtocal.ProtoHpSync, first)]);
        // RegistHandlers replaces the presenter of an id that is already taken, while
        // RegistProtoHandle throws.
        dispatcher.RegistHandlers([(QmEnumProtocal.ProtoHpSync, second), (QmEnumProtocal.ProtoHpInit, third), (QmEnumProtocal.ProtoDelete, third), (QmEnumProtocal.ProtoExplodeComboAdd, third)]);
        Assert.Throws<ArgumentException>(() => dispatcher.RegistProtoHandle(QmEnumProtocal.ProtoHpSync, first));

        // An evt_replace is shown as ProtoDelete and wins over an evt_hp_init in the same body, so
        // third hears ProtoDelete twice. The evt_explode_combo_add doesn't reach the handler of
        // ProtoExplodeComboAdd. An event without a handler and an empty body pass without an
        // exception, and the two completions go to the game.
        foreach (var body in (MsgBody[])[
            new() { evt_hp_sync = new() }, new() { evt_hp_init = new() }, new() { evt_replace = new() }, new() { evt_explode_combo_add = new() },
            new() { evt_hp_init = new(), evt_replace = new() }, new() { evt_flash = new() }, new() { evt_outside_complete = new() }, new() { evt_repeatwin_complete = new() }, new()]) dispatcher.DispatchProto(new() { body = body });
        Assert.Empty(first.Shown);
        Assert.Equal([QmEnumProtocal.ProtoHpSync], second.Shown);
        Assert.Equal([QmEnumProtocal.ProtoHpInit, QmEnumProtocal.ProtoDelete, QmEnumProtocal.ProtoDelete], third.Shown);
        Assert.Equal(["boosters", "gifts"], game.Heard);

        dispatcher.UnregistHandlers();
        dispatcher.DispatchProto(new() { body = new() { evt_hp_sync = new() } });
        Assert.Single(second.Shown);
    }

    [Fact]
    public void No_event_is_dropped_because_it_has_no_name()
    {
        var (dispatcher, presenter) = (new NativeCodeDispatcher(), new Presenter());
        // ProtoUnkown gets the presenter too, so an event without an id of its own is still noted.
        dispatcher.RegistHandlers(Enum.GetValues<QmEnumProtocal>().Select(id => (id, (ICoreMsgHandler)presenter)));
        var events = typeof(MsgBody).GetProperties().Where(static member => member.Name.StartsWith("ev")).ToList();
        foreach (var member in events)
        {
            var body = new MsgBody();
            member.SetValue(body, Activator.CreateInstance(member.PropertyType));
            dispatcher.DispatchProto(new() { body = body });
        }
        // Shown[at] belongs to the event at the same place only if each dispatch adds exactly one
        // entry; a dropped event would shift the rest or run past the end. Events are found by
        // reflection, so a new one that maps to ProtoUnkown fails here until it is listed.
        Assert.Equal(["evt_explode_combo_add", "evt_outside_complete", "evt_repeatwin_complete"],
            events.Where((_, at) => presenter.Shown[at] == QmEnumProtocal.ProtoUnkown).Select(static member => member.Name));
    }

    sealed class Presenter : ICoreMsgHandler
    {
        public readonly List<QmEnumProtocal> Shown = [];
        public void Handle(QmEnumProtocal protoId, CoreMsg data) => Shown.Add(protoId);
    }

    /// <summary>A game that makes levels easier for those who need it.</summary>
    sealed class Adaptive : LevelSurroundings
    {
        public readonly List<string> Heard = [];
        /// <summary>
        /// The parts are gold, failures and time away, in the order that Setbacks returns them.
        /// </summary>
        public (float, float, float) Hindrances;
        public int Streak;

        public override int WinStreak => Streak;
        public override (float Gold, float Failures, float TimeAway) Setbacks(int mapId) => Hindrances;
        public override bool OpensDynamicDrop(int mapId) => mapId != 2;
        public override (List<float> Sections, List<float> Danger, List<float> Agonal)? DynamicDrop(int mapId) =>
            mapId == 3 ? null : ([0.35f, 0.7f, 1], [0.01f, 0.29f, 0.57f, 0.58f, 1, 1.1f], [1, 2, 3, 4, 5, 6, 7]);

        public override void OnStart(int mapId, int playerTag) => Heard.Add($"start {mapId} for {playerTag}");
        public override void OnBoostersPlaced() => Heard.Add("boosters");
        public override void OnGiftsPlaced() => Heard.Add("gifts");
        public override void Report(string what) => Heard.Add(what);
    }
}
