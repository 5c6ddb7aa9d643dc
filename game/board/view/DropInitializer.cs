using VX.Core.QmCore.Common;
/// <summary>Marks of ways into the board. No piece of this game is one: whoever makes such a mark registers it.</summary>
public sealed class DropInitializer
{
    readonly Dictionary<QmVector2, QMEntityController> marks = [];

    public void Register(QmVector2 pos, QMEntityController mark) => marks[pos] = mark;

    /// <summary>The way there is closed, and its mark goes.</summary>
    public void CrashDrop(QmVector2 pos)
    {
        if (!marks.Remove(pos, out var mark)) return;
        mark.dropMarkType = DropMarkType.Crash;
        mark.ChangeState(EEntityState.DropMarkChange, force: true);
    }

    /// <summary>Something comes in past the mark there.</summary>
    public void RollingDrop(QmVector2 pos, int createID)
    {
        if (!marks.TryGetValue(pos, out var mark) || mark.isDropping) return;
        mark.isDropping = true;
        mark.dropMarkType = DropMarkType.Rolling;
        mark.dropMarkId = createID;
        mark.ChangeState(EEntityState.DropMarkChange);
    }

    public void Release() => marks.Clear();
}
