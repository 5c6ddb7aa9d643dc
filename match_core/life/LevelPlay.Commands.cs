/*
 * Decides when a command acts, and carries out those that direct the level, use items or ask
 * something. Do runs a command at once or, if it needs a resting board, puts it in the waiting
 * queue, which ComeToRest works off through DoWhatWaited. Act hands moves to Move and touches to
 * Touch. What changes the board keeps one order: PrepareShow clears the last trace, the resolver
 * works out the change, and Show or ShowAndJudge puts it on the timeline and keeps the board busy.
 */
namespace MatchCore;

/// <summary>The commands of a running level.</summary>
public sealed partial class LevelPlay
{
    static readonly int[] PlaneBooster = [PieceIds.Plane, PieceIds.Plane];
    static readonly int[] BombBooster = [PieceIds.Column, PieceIds.Area];
    static readonly int[] RainbowBooster = [PieceIds.Rainbow];

    readonly Queue<Command> waiting = new();   // until the board rests; in a lost level, until there are steps again

    public bool HasWaiting => WaitsForRest || moving.Count > 0;

    /// <summary>
    /// A lost level counts as not waiting, so AddSteps gets through Do although items are queued.
    /// Those act after the bought steps have been shown, when ComeToRest has set the state back to
    /// Playing.
    /// </summary>
    bool WaitsForRest => waiting.Count > 0 && State != LevelState.Failed;

    /// <summary>The player may make a move.</summary>
    bool IsOpen => State == LevelState.Playing && outcome == Outcome.Playing;

    public void Do(in Command command, long tick)
    {
        now = tick;
        // A command that needs rest also queues on a resting board if others wait already, which
        // keeps their order, or while the outcome is Waiting.
        if (!NeedsRest(command) || !isBusy && !WaitsForRest && outcome != Outcome.Waiting) Act(command);
        else if (!IsWon) waiting.Enqueue(command);   // afterwards there is no rest in which it could act
    }

    /// <summary>What is paid for waits until the board rests.</summary>
    static bool NeedsRest(in Command command) => command.Kind
        is CommandKind.UseItem or CommandKind.Boosters or CommandKind.StreakGifts or CommandKind.ForceWin or CommandKind.AddSteps or CommandKind.ManualReload;

    /// <summary>
    /// An act that makes the board busy ends the loop, and the next one follows at the next rest;
    /// one that does nothing lets the next act at once.
    /// </summary>
    void DoWhatWaited()
    {
        while (!isBusy && WaitsForRest && outcome != Outcome.Waiting) Act(waiting.Dequeue());
    }

    void Act(in Command command)
    {
        switch (command.Kind)
        {
            case CommandKind.Move: Drag(Press(layout.Cell(command.A, command.B)), command.C); break;
            case CommandKind.Swap: Move(command.A, command.B); break;
            case CommandKind.Trigger: Move(command.A); break;
            case CommandKind.UseItem: UseItem(command); break;
            case CommandKind.GetSwapList: TellMoves(); break;
            case CommandKind.GetDropHints: TellDropHints(); break;
            case CommandKind.UseTool: UseTool(command.A); break;
            default:
                // Touch also gets directing commands that come at the wrong time. It has no case
                // for them, so they do nothing and are not recorded.
                if (IsTimely(command)) Direct(command);
                else Touch(command);
                break;
        }
    }

    /// <summary>What directs the level is only heard in some of its states.</summary>
    bool IsTimely(in Command command) => command.Kind switch
    {
        CommandKind.LoadFinished => State == LevelState.Waiting,
        CommandKind.CollectAll => State == LevelState.Playing && (position.IsComplete || outcome == Outcome.Won),
        CommandKind.PieceCollected => outcome == Outcome.Waiting && resolver.IsAnythingFull(command.A),
        CommandKind.ForceWin => State is LevelState.Waiting or LevelState.Playing && !IsWon,
        CommandKind.JumpSuccess => State is LevelState.Playing or LevelState.Won or LevelState.BonusSpecials or LevelState.Counting,
        CommandKind.Boosters or CommandKind.StreakGifts => State is LevelState.Waiting or LevelState.Playing,
        CommandKind.AddSteps => State is LevelState.Failed or LevelState.Playing,
        CommandKind.ManualReload => IsOpen,
        _ => false,
    };

    void Direct(in Command command)
    {
        Record(command);
        switch (command.Kind)
        {
            // Boosters given before may still be shown: then Playing is told now as not stable,
            // and again as stable when the board rests.
            case CommandKind.LoadFinished: ChangeState(LevelState.Playing, isStable: !isBusy); break;
            // Only a flag: Advance looks at it once endsBy is set, so a count that comes before
            // the board rests is not lost.
            case CommandKind.CollectAll: hasViewCounted = true; break;
            case CommandKind.PieceCollected: arrived.Add(command.A); break;
            case CommandKind.ForceWin: OpenWin(); break;
            case CommandKind.JumpSuccess:
                // The win has to be opened first, as SkipBonus tells the Coins that OpenWin works
                // out.
                if (State == LevelState.Playing) OpenWin();
                SkipBonus();
                break;
            case CommandKind.Boosters:
                Give([.. command.A != 0 ? PlaneBooster : [], .. command.B != 0 ? BombBooster : [], .. command.C != 0 ? RainbowBooster : []], isStreak: false);
                break;
            case CommandKind.StreakGifts:
                Give([.. Gift(command.A, PieceIds.Plane), .. Gift(command.B, PieceIds.Row), .. Gift(command.C, PieceIds.Area), .. Gift(command.D, PieceIds.Rainbow)], isStreak: true);
                break;
            case CommandKind.AddSteps: AddSteps(); break;
            case CommandKind.ManualReload: Shuffle(); break;
        }
    }

    /// <summary>
    /// A kind that is recorded here needs its place in Command.IsRecorded, else Read leaves its
    /// Body null.
    /// </summary>
    void Record(in Command command) => record.Add(now - 1, command.Body);

    static int[] Gift(int isWanted, int kindId) => isWanted != 0 ? [kindId] : [];

    void Give(int[] kindIds, bool isStreak)
    {
        PrepareShow();
        resolver.Give(kindIds, isStreak ? CreateType.WinStreak : CreateType.Booster);
        owesReport = true;   // it may have kept the board busy while play began
        var end = Show(now);
        // With now at 100, a show until 130 and StreakGifts at 60 the board stays busy until 160;
        // without any gift, until 130.
        if (isStreak && kindIds.Length > 0) end = Math.Max(end, now + timings.StreakGifts);
        var done = timeline.At(end, Slot.Finish);
        if (isStreak) done.StreakGiftsDone();
        else done.BoostersDone();
        director.Hold(end);
        StayBusy(end);
    }

    void AddSteps()
    {
        resolver.AddSteps(BoughtSteps);
        HasResult = false;
        answers.Steps(position.Steps, BoughtSteps, 2);
        Answer();
        PrepareShow();
        ShowAndJudge(isMove: false);
    }

    /// <summary>The item has left the player's stock before the command came, so it is never refused.</summary>
    void UseItem(in Command command)
    {
        // Kept until there are steps again. In any other state but Playing the item is dropped by
        // the next line.
        if (State == LevelState.Failed) waiting.Enqueue(command);
        if (State != LevelState.Playing) return;
        PrepareShow();
        if (!resolver.Use((Item)command.A, layout.Cell(command.B, command.C), layout.Cell(command.D, command.E))) return;
        // Recorded only when Use has returned true, whereas Direct records its commands before
        // they act.
        Record(command);
        ShowAndJudge(isMove: true);
    }

    void Shuffle()
    {
        PrepareShow();
        if (resolver.Reshuffle()) ShowAndJudge(isMove: false);
    }

    void UseTool(int tool)
    {
        answers.UseTool(tool);
        Answer();
        answers.RemoveTool();
        Answer();
    }

    /// <summary>While the board moves there is nothing to hint at, and the list is empty.</summary>
    void TellMoves()
    {
        if (IsOpen && !isBusy) moves.Find(position);
        else moves.Clear();
        answers.SwapList(position, moves);
        Answer();
    }

    /// <summary>For each drop item the cells of its way down to the exit, one after the other.</summary>
    void TellDropHints()
    {
        answers.BeginDropHints();
        for (var cell = 0; cell < layout.Count && State == LevelState.Playing && !isBusy; cell++)
        {
            if (position.Board.Piece(cell).Id != PieceIds.DropItem) continue;
            var wait = 0;
            // Follows Drain from cell to cell; the count of steps ends the walk should the drains
            // form a circle. With a HintInterval of 5 the waits are 0, 5, 10 and so on, from 0
            // again for each drop item. The exit itself is still hinted.
            for (int below = cell, steps = 0; below != Layout.Nowhere && steps < layout.Count; below = layout.Drain[below], steps++)
            {
                answers.DropHint(StartBoard.TileId(below), level.Map.DropDirectionS.At(below), wait);
                wait += timings.HintInterval;
                if (layout.Exits.Contains(below)) break;
            }
        }
        answers.EndDropHints();
        Answer();
    }

    int CellOf(int id)
    {
        // Id 0 stands for no piece and gives Nowhere at once; MakeMoves relies on this for the
        // missing partner of a tap.
        for (var cell = 0; id != 0 && cell < layout.Count; cell++)
        {
            if (position.Board.Pieces[cell].Id == id) return cell;
        }
        return Layout.Nowhere;
    }
}
