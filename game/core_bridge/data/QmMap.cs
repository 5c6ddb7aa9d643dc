using VX.Core.QmCore.Common;

namespace VX.Core.QmCore;

/// <summary>Numbers the cells of a board, row by row from the top left.</summary>
public class QmMap
{
    public static int GetIndex(int column, int row, int maxColumn) => column + row * maxColumn;
    public static QmVector2 GetPos(int index, int maxColumn) => QmVector2.Convert(index, maxColumn);
}
