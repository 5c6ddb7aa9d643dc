using QmCore.Data;
using QmNativeCore;
using tbl;
using static GameEventDefine;

/// <summary>Counts the targets of a level that show as complete. The core waits for the news that one does, and that all of them do.</summary>
sealed class FinishedTargets
{
    [RowOf(typeof(AudioEventBase))] const int FirstDoneAudio = 40127;
    const int DoneAudios = 3;

    readonly HashSet<int> finished = [];

    public void Clear() => finished.Clear();

    /// <returns>Whether that was the last of them, or the coins of a level of coins.</returns>
    public bool Add(int id, List<BattleTargetItemController> targets)
    {
        if (Boards.Current is not { } board) return false;
        if (Has(targets, id) && finished.Add(id))
        {
            QmRequest.PieceCollectComplete(board.Context, id);
            if (finished.Count <= DoneAudios) AudioManager.Instance.PlayAudio(FirstDoneAudio + finished.Count - 1);
        }
        if (finished.Count < targets.Count && id != BattleTargetItemController.Coin) return false;
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_DONE);
        QmRequest.CollectAll(board.Context);
        return true;
    }

    static bool Has(List<BattleTargetItemController> targets, int id)
    {
        foreach (var slot in targets)
            if (slot.collectID == id) return true;
        return false;
    }
}
