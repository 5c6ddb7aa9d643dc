using QmCore.Data;
using VX.Core.QmCore.Common;

namespace VX.Core.QmCore;

/// <summary>Numbers the cells of a board, row by row from the top left.</summary>
public class QmMap
{
    public static int GetIndex(int column, int row, int maxColumn) => column + row * maxColumn;

    /// <summary>What a list with a text for each cell of a level has for this one; nothing for a cell off the board.</summary>
    public static string EntryAt(QmMapInfo map, List<string> entries, QmVector2 cell) =>
        cell.In(new QmVector2(map.Column, map.Row)) && GetIndex(cell.X, cell.Y, map.Column) is var index && index < entries.Count ? entries[index] : "";

    public static QmVector2 GetPos(int index, int maxColumn) => QmVector2.Convert(index, maxColumn);
}
