namespace QmCore.Data;

/// <summary>
/// The column names rows of another table by their keys: as a number, as a list, or as a text that may hold several, each with
/// more behind a colon. 0 and below, and no text, name none. The content build refuses names that lead nowhere.
/// </summary>
/// <remarks>On a member of a component it does the same for gardens, furniture and scenes of the story. On a constant of the game's code it keeps people from deleting the row that the code needs.</remarks>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field, AllowMultiple = true)]
public sealed class RowOfAttribute(Type row, char separator = ',') : Attribute
{
    public Type Row => row;

    /// <summary>What stands between the keys of a text.</summary>
    public char Separator => separator;

    /// <summary>Another column of the same row: only where that is <see cref="Is"/>, this one names such rows.</summary>
    public string? When { get; init; }

    public int Is { get; init; }

    public bool CountsFor(object row) => When is null || Convert.ToInt32(row.GetType().GetProperty(When)!.GetValue(row)) == Is;
}
