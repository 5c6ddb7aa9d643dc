/*
 * Encodes what happens in a match as numbered fields in one wire stream. An event goes through
 * Begin, which opens an outer field and the message inside it, then through chained field writers,
 * and ends with End, which closes both. The two handles are shared by the whole class, so one
 * event must be ended before another begins. Lists of unknown length are split into a begin, an
 * entry and an end call that the caller must keep in that order. Cells arrive as board indexes and
 * leave as x and y, converted with the layout.
 */
using static MatchCore.EventKind;

namespace MatchCore;

/// <summary>The events by their numbers in the messages; each has the name under which the game receives it.</summary>
public enum EventKind
{
    /// <summary>
    /// Begin uses the value itself as the field number. A name without a number takes the one
    /// before it plus 1: evt_swap is 213, evt_stop_swap 214, then evt_init_coin jumps to 217. A
    /// name put in between moves those behind it up to the next written number.
    /// </summary>
    evt_init = 201, evt_collect, evt_left_operates, evt_remove_tool, evt_unselect, evt_use_tool, evt_select, evt_button_down, evt_drop,
    evt_stop_drop, evt_sync_pos, evt_result, evt_swap, evt_stop_swap, evt_init_coin = 217, evt_coin, evt_rocket = 220,
    evt_explode = 222, evt_crash, evt_combo_add, evt_combo_finish, evt_explode_combo_finish = 227, evt_rainbow, evt_dual_rainbow, evt_select_fail = 231, evt_start_move, evt_stop_move,
    evt_swap_list, evt_swap_enable, evt_hit, evt_drop_hint_list, evt_outside_complete, evt_repeatwin_complete, evt_hp_sync = 241, evt_hp_init,
    evt_create = 251, evt_replace, evt_start_move_path = 254, evt_need_reload = 289, evt_simple_move = 291, evt_rubber_ball = 330, evt_obstacle_line,
    evt_switch_wallpaper = 333, evt_curtain_collect, evt_shrink, evt_wallhp_sync, eve_question_box_fly, evt_roulette_hp_sync, evt_conveyor_move,
    evt_new_reload = 341, evt_crash_info, evt_gold_level_success, evt_pipe_dir_sync, evt_puzzlefly_crash, evt_vacuums_collect = 347, evt_vacuums_move = 349, evt_create_piece_fly, evt_inside_exchange,
}

/// <summary>Writes the core's events as the game reads them, one message behind the other.</summary>
/// <remarks>
/// The game decodes into objects that it uses again: a field that is left out keeps the value of an earlier event.
/// So every single field is written, also those at 0, and both coordinates of every cell.
/// </remarks>
public sealed partial class EventWriter(Layout layout)
{
    public readonly WireWriter Wire = new(1 << 16);

    /// <summary>
    /// The handles of the open event, outer and inner. There is one pair only: a second Begin
    /// before End would overwrite them, and the first event could no longer be closed. Nested
    /// entries therefore keep their handle in a local.
    /// </summary>
    int body, message;

    /// <summary>
    /// Returns the writer so that fields can be chained on; the chain has to reach End, directly or
    /// through a later call such as EndCollect.
    /// </summary>
    EventWriter Begin(EventKind kind)
    {
        body = Wire.Open(2);
        message = Wire.Open((int)kind);
        return this;
    }

    void End()
    {
        // The reverse of Begin: the message lies inside the body, so it is closed first.
        Wire.Close(message);
        Wire.Close(body);
    }

    EventWriter Int(int tag, int value)
    {
        Wire.Int(tag, value);
        return this;
    }

    EventWriter Bool(int tag, bool value)
    {
        Wire.Bool(tag, value);
        return this;
    }

    EventWriter Text(int tag, string text)
    {
        Wire.Text(tag, text);
        return this;
    }

    /// <summary>
    /// Repeats the same tag once for each value, in the order given. An empty list writes nothing
    /// at all.
    /// </summary>
    EventWriter Ints(int tag, ReadOnlySpan<int> values)
    {
        foreach (var value in values) Wire.Int(tag, value);
        return this;
    }

    EventWriter Cell(int tag, int cell) => Point(tag, layout.X(cell), layout.Y(cell));

    EventWriter Cells(int tag, ReadOnlySpan<int> cells)
    {
        foreach (var cell in cells) Cell(tag, cell);
        return this;
    }

    /// <summary>
    /// Nested field with x as 1 and y as 2. It takes plain numbers, so it also serves for the size
    /// of the board, for speeds and for places between cells.
    /// </summary>
    EventWriter Point(int tag, int x, int y)
    {
        var open = Wire.Open(tag);
        Wire.Int(1, x);
        Wire.Int(2, y);
        Wire.Close(open);
        return this;
    }

    /// <summary>
    /// The kind is the id from the kind table or the map, not the index that the board keeps:
    /// callers look it up through level.Kinds first.
    /// </summary>
    EventWriter Object(int tag, int id, int kindId)
    {
        var open = Wire.Open(tag);
        Wire.Int(1, id);
        Wire.Int(2, kindId);
        Wire.Close(open);
        return this;
    }

    /// <summary>
    /// Tells the whole starting position in a single event: the size, then a block for each cell in
    /// index order, then the walls, then what the rules of special kinds add.
    /// </summary>
    public void Init(Position position)
    {
        var (level, board) = (position.Level, position.Board);
        Begin(evt_init).Int(1, level.Map.Id).Point(2, layout.Columns, layout.Rows);
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var block = Wire.Open(3);
            WriteObjects(level, board, cell);
            Cell(2, cell).Int(3, 0).Bool(11, layout.Arrival[cell]).Bool(12, layout.Departure[cell]).Bool(21, false);
            Wire.Close(block);
        }
        Text(4, level.Order.BattleId);
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (board.Walls[cell].Id == 0) continue;
            var wall = Wire.Open(7);
            WriteWall(board.Walls[cell]);
            Wire.Close(wall);
        }
        // The event is still open here, so what a rule describes lands inside evt_init. It may
        // write nested entries such as Links or Segment, but not Linked or Shrunk, which begin an
        // event of their own. Without used rules the pass over the board is spared.
        if (level.Rules.Used.Length > 0) Describe(level, board);
        End();
    }

    /// <summary>The objects of a cell from the ground up. A cell that does not exist has none, but is listed all the same.</summary>
    void WriteObjects(Level level, Board board, int cell)
    {
        var isTile = layout.Playable[cell] || layout.Hole[cell];
        if (!isTile) return;
        Object(1, StartBoard.TileId(cell), level.Map.Board[cell]);
        // Directions above 3 count as 3, so the kind lies at most 3 above FirstExit: 2 gives
        // FirstExit + 2, 5 gives FirstExit + 3.
        if (layout.Exits.Contains(cell)) Object(1, StartBoard.ExitId(layout, cell), PieceIds.FirstExit + Math.Min(level.Map.DropDirectionS.At(cell), 3));
        foreach (var layer in (ReadOnlySpan<Layer>)[Layer.Floor, Layer.Piece, Layer.Covering])
        {
            // A thing that covers several cells is found on each of them, but is listed only at
            // its root; otherwise its id would appear more than once.
            if (board.On(layer, cell) is { Exists: true } thing && board.Root(layer, cell) == cell) Object(1, thing.Id, level.Kinds[thing.Kind].Id);
        }
        if (board.Walls[cell].Id != 0) Object(1, board.Walls[cell].Id, PieceIds.Wall);
    }

    /// <summary>
    /// Left goes before up here, while WallPoints takes up before left. Both are plain numbers, so
    /// the compiler would not notice a mix-up.
    /// </summary>
    void WriteWall(Wall wall) => Int(1, wall.Id).Int(2, wall.Left).Int(3, wall.Up);

    /// <summary>
    /// Both numbers are narrowed to a byte, so they must lie between 0 and 255 to arrive unchanged.
    /// </summary>
    public void WallPoints(int id, int up, int left)
    {
        Begin(evt_wallhp_sync).WriteWall(new Wall { Id = id, Up = (byte)up, Left = (byte)left });
        End();
    }

    /// <summary>
    /// Leaves the event open for as many Collected calls as follow; EndCollect has to close it
    /// before any other event begins.
    /// </summary>
    public void BeginCollect(bool isPoints) => Begin(evt_collect).Int(1, isPoints ? 10 : 1);

    /// <param name="delay">Its flight begins 2 ticks later for each that this is above 1.</param>
    public void Collected(int id, int goalId, int cell, int current, int target, int delay)
    {
        // A local handle, because the handle of the surrounding collect event is still needed by
        // EndCollect. The goal is written twice, as 2 and as 4.
        var entry = Wire.Open(2);
        Int(1, id).Int(2, goalId).Cell(3, cell).Int(4, goalId).Int(5, current).Int(6, target).Int(7, delay);
        Wire.Close(entry);
    }

    public void EndCollect() => End();

    public void Steps(int left, int added, int reason) => Begin(evt_left_operates).Int(1, left).Int(2, added).Int(3, reason).End();
    public void RemoveTool() => Begin(evt_remove_tool).Int(1, 0).End();
    public void Unselect(int id, int cell) => Begin(evt_unselect).Int(1, id).Cell(2, cell).End();
    public void UseTool(int id) => Begin(evt_use_tool).Bool(1, false).Int(2, id).Int(3, 0).Int(4, id).End();
    public void Select(int id, int cell) => Begin(evt_select).Int(1, id).Cell(2, cell).End();
    public void SelectFail(int id, int cell) => Begin(evt_select_fail).Int(1, id).Cell(2, cell).End();
    public void ButtonDown(int id) => Begin(evt_button_down).Int(1, id).End();

    /// <summary>A falling piece: <c>evt_drop</c> starts, <c>evt_sync_pos</c> goes on. Position and speed are in ten-thousandths of a cell.</summary>
    public void Falling(EventKind kind, int id, int x, int y, int slide, int speed, int portalSide) =>
        Begin(kind).Int(1, id).Point(2, x / FallClock.Cell, y / FallClock.Cell).Point(3, x, y).Point(4, slide, speed).Bool(5, false).Int(6, portalSide).End();

    /// <summary>
    /// The place is given twice, as a cell and in the fine units of Falling: column 3 becomes 3 *
    /// FallClock.Cell. The speed is 0, as the piece now rests.
    /// </summary>
    public void Landed(int id, int cell, int direction) =>
        Begin(evt_stop_drop).Int(1, id).Cell(2, cell).Point(3, layout.X(cell) * FallClock.Cell, layout.Y(cell) * FallClock.Cell).Point(4, 0, 0).Bool(5, true).Int(6, direction).End();

    public void Result(bool isWon, bool isStuck) => Begin(evt_result).Bool(1, isWon).Bool(2, isStuck).End();

    /// <summary><c>evt_swap</c> starts a swap, <c>evt_swap_enable</c> refuses one.</summary>
    public void Swap(EventKind kind, int verdict, int id, int partner, int from, int to, int time) =>
        Begin(kind).Int(1, verdict).Int(2, partner).Int(3, id).Int(4, time).Cell(5, to).Cell(6, from).Bool(7, false).End();

    /// <summary>
    /// Has the same fields as Swap, with the partner before the piece and the target before the
    /// origin. Only an allowed swap is ended this way, so the verdict is fixed.
    /// </summary>
    public void Swapped(int id, int partner, int from, int to, int time, bool areRainbows) =>
        Begin(evt_stop_swap).Int(1, (int)Verdict.Allowed).Int(2, partner).Int(3, id).Int(4, time).Cell(5, to).Cell(6, from).Bool(7, areRainbows).End();

    public void FirstCoins(int coins) => Begin(evt_init_coin).Int(1, coins).End();
    /// <summary>
    /// The total already includes these coins. Director.WritePayments adds before it writes:
    /// starting from 20, payments of 5 and 3 are told with 25 and 28.
    /// </summary>
    public void Coins(int cell, int coins, int total) => Begin(evt_coin).Cell(1, cell).Int(2, 0).Int(3, coins).Int(4, total).End();

    /// <summary>Planes that aim at what covers four cells (1) fly to its middle.</summary>
    public void Planes(int id, ReadOnlySpan<int> targets, ReadOnlySpan<int> areWide) => Begin(evt_rocket).Int(1, id).Cells(2, targets).Ints(3, areWide).End();

    public void Explode(CrashType type, int cell, int id, int up, int down, int left, int right) =>
        Begin(evt_explode).Int(1, (int)type).Cell(2, cell).Int(3, id).Int(4, up).Int(5, down).Int(6, left).Int(7, right).End();

    /// <summary>
    /// Ids, beside and below are three separate lists, which Director.AddItem sorts by the item's
    /// value and layer. Any of them may be empty. The one time fills both 8 and 9.
    /// </summary>
    public void Crash(int type, int source, int cell, ReadOnlySpan<int> ids, ReadOnlySpan<int> beside, ReadOnlySpan<int> below, int time) =>
        Begin(evt_crash).Int(1, type).Int(2, source).Cell(3, cell).Ints(4, ids).Ints(5, beside).Ints(6, below).Int(8, time).Int(9, time).Int(10, 0).End();

    /// <summary>Pieces are pushed away from a cell. The distance is in hundredths; half a cell and more is too far to push anything.</summary>
    public void Hit(CrashType type, int cell, ReadOnlySpan<int> ids, int time, int distance) =>
        Begin(evt_hit).Int(1, (int)type).Int(2, 0).Cell(3, cell).Ints(4, ids).Int(8, time).Int(9, time).Int(10, distance).End();

    public void ComboAdd(int count) => Begin(evt_combo_add).Int(1, count).End();
    public void ComboFinish(int count) => Begin(evt_combo_finish).Int(1, count).End();

    public void Beams(int rainbow, ReadOnlySpan<int> ids, int cell) => Begin(evt_rainbow).Int(1, rainbow).Ints(2, ids).Cell(3, cell).End();
    public void TwoRainbows(int id, int partner, int cell, int time) => Begin(evt_dual_rainbow).Int(1, id).Int(2, partner).Int(3, time).Cell(4, cell).End();

    /// <summary>
    /// Lists swaps first and taps after them, and tells the best move by its place in that combined
    /// order, not by its number in the move list. For swap, tap, swap, tap with Best = 1 there are
    /// two swaps, so the tap gets 2 + 0 = 2; with Best = 2 the second swap gets 1. If no move is
    /// the best one, 0 is written.
    /// </summary>
    public void SwapList(Position position, MoveList moves)
    {
        var board = position.Board;
        var (pairs, taps, best) = (0, 0, 0);
        Begin(evt_swap_list);
        for (var number = 0; number < moves.Count; number++)
        {
            ref readonly var move = ref moves[number];
            if (move.IsTap) continue;
            // Taken before the count goes up, so that places start at 0.
            if (number == moves.Best) best = pairs;
            pairs++;
            var pair = Wire.Open(2);
            Int(1, board.Pieces[move.To].Id).Int(2, board.Pieces[move.From].Id);
            foreach (var cell in moves.Matched(move)) Int(3, board.Pieces[cell].Id);
            Wire.Close(pair);
        }
        // A second pass, since the place of a tap depends on the number of all swaps.
        for (var number = 0; number < moves.Count; number++)
        {
            if (!moves[number].IsTap) continue;
            if (number == moves.Best) best = pairs + taps;
            taps++;
            Int(3, board.Pieces[moves[number].From].Id);
        }
        // Written last, because it is known only after both passes.
        Int(1, best).End();
    }

    /// <summary>
    /// Opens a list as BeginCollect does: DropHint adds entries, and EndDropHints must follow
    /// before another event.
    /// </summary>
    public void BeginDropHints() => Begin(evt_drop_hint_list);

    public void DropHint(int id, int direction, int wait)
    {
        var entry = Wire.Open(1);
        Int(1, id).Int(2, direction).Int(3, wait);
        Wire.Close(entry);
    }

    public void EndDropHints() => End();

    /// <summary>
    /// Has no fields; the number of the message says it all.
    /// </summary>
    public void BoostersDone() => Begin(evt_outside_complete).End();
    public void StreakGiftsDone() => Begin(evt_repeatwin_complete).End();
    /// <summary>
    /// What a caller leaves out is still written, as false or 0, so that nothing from an earlier
    /// event remains.
    /// </summary>
    public void Points(int id, int points, bool fails = false, int cat = 0, int vines = 0) => Begin(evt_hp_sync).Int(1, id).Int(2, points).Bool(3, fails).Int(4, cat).Int(5, vines).End();

    /// <summary>The position may lie one cell outside the board.</summary>
    public void Create(int id, int kindId, int x, int y, int time, int how) => Begin(evt_create).Object(1, id, kindId).Point(2, x, y).Int(3, time).Int(4, how).Point(5, x, y).End();

    /// <summary>
    /// Names only the two ids. The kind of the new piece comes with a Create event, which
    /// Director.ShowTurned writes as well.
    /// </summary>
    public void Replace(int id, int newId, int cell) =>
        Begin(evt_replace).Int(1, id).Int(2, newId).Int(3, 0).Bool(4, false).Text(5, "").Int(6, 0).Bool(7, false).Cell(8, cell).End();

    public void NeedShuffle() => Begin(evt_need_reload).End();
    public void Merge(int id, int partner, int cell, int time) => Begin(evt_simple_move).Int(1, id).Cell(2, cell).Int(3, time).Bool(4, true).Int(5, partner).End();
    public void Papered(int id) => Begin(evt_switch_wallpaper).Int(1, id).Int(2, 1).End();

    /// <summary>
    /// The three lists run side by side: the same position in each belongs to one piece. Director
    /// sends the same lists twice, with phase 1 when the flight starts and phase 2 when it ends.
    /// </summary>
    public void Shuffle(int phase, ReadOnlySpan<int> ids, ReadOnlySpan<int> from, ReadOnlySpan<int> to) =>
        Begin(evt_new_reload).Ints(1, ids).Cells(2, from).Cells(3, to).Int(4, phase).End();

    /// <summary>
    /// The tally is indexed by kind. Ids go first and counts after them, both in rising order of
    /// kind and without zeros, so they pair up by position: { 0, 4, 0, 2 } gives the ids of kinds 1
    /// and 3, then 4 and 2.
    /// </summary>
    public void CrashInfo(KindTable kinds, ReadOnlySpan<int> tally)
    {
        Begin(evt_crash_info);
        for (short kind = 1; kind < tally.Length; kind++)
        {
            if (tally[kind] > 0) Int(1, kinds[kind].Id);
        }
        foreach (var count in tally)
        {
            if (count > 0) Int(2, count);
        }
        End();
    }

    /// <summary>
    /// Carries no time, unlike Swap; Director.ShowExchange adds the duration itself when it places
    /// the pieces.
    /// </summary>
    public void Exchange(int id, int partner, int from, int to) => Begin(evt_inside_exchange).Int(1, id).Int(2, partner).Cell(3, from).Cell(4, to).Bool(5, true).End();
}
