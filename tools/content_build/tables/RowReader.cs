/*
 * Parses a table file into objects by reflection and keeps the line of each value, so that later
 * checks can still point at it. Read has Outline turn indentation into entries, then builds one
 * record or a list of rows; Fill hands each value to Set, or to SetRows, which calls Rows again
 * for nested ones. Set and SetRows note in the shared dictionary where a column was written, and
 * Key and Check rely on that, so a row must be filled before either runs. Mistakes found while
 * reading are thrown, which ends the reading at the first one.
 */
using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using Engine.Content;
using QmCore.Data;

namespace ContentBuild;

/// <summary>Where the columns of rows have been written, and under which name.</summary>
interface IWritten
{
    ContentException Error(object row, string column, string message);
    string NameOf(string column) => column;
}

/// <summary>Turns the lines of a table file into rows, and remembers where everything stood.</summary>
sealed class RowReader(Source source) : IWritten
{
    /// <summary>
    /// An empty column name holds the line on which the row itself begins.
    /// </summary>
    readonly Dictionary<(object Row, string Column), int> lines = [];

    /// <summary>A mistake at a column of a row, or at the row when it says nothing of that column.</summary>
    public ContentException Error(object row, string column, string message) => source.Error(Line(row, column), message);

    /// <summary>
    /// Falls back from the column to the row's own line, and to 0 for a record of the core's
    /// configuration, which has no first line.
    /// </summary>
    int Line(object row, string column) => lines.GetValueOrDefault((row, column), lines.GetValueOrDefault((row, "")));

    public List<object> Read(TableKind kind)
    {
        var outline = Outline.Read(source.Text);
        if (kind.Table is null) return [Record(kind.Row, outline)];
        if (outline.Count == 0) return [];
        // The first entry is the heading. Rows may be indented below it or stand level with it, so
        // both groups are joined in the order of the file.
        return Rows(kind.Row, outline[0].Text, outline[0].Line, outline[0].Below.Concat(outline.Skip(1)), keyed: true);
    }

    object Record(Type type, List<Entry> outline)
    {
        var record = Activator.CreateInstance(type)!;
        Fill(record, outline);
        Check(record);
        return record;
    }

    /// <summary>Rows under a heading that names the columns of their first line. A row called * speaks for those below it.</summary>
    List<object> Rows(Type type, string heading, int line, IEnumerable<Entry> entries, bool keyed)
    {
        var columns = Words(heading).Select(name => Member(type, name, line)).ToList();
        if (columns.Count == 0) throw source.Error(line, "The heading names no columns.");
        var rows = new List<object>();
        var taken = new Dictionary<object, int>();
        // Each further * line replaces the one before it as a whole; the two are not merged.
        Entry? common = null;
        foreach (var entry in entries)
        {
            if (entry.Split().Word == "*")
            {
                common = entry;
                continue;
            }
            var row = Activator.CreateInstance(type)!;
            // Columns of text that nobody writes are thus empty, not null.
            foreach (var text in TableKind.Members(type).Where(static member => member.PropertyType == typeof(string))) text.SetValue(row, "");
            // The common values go in first so that the row's own overwrite them. Those that
            // remain keep the line of the * entry, and mistakes in them point there.
            if (common is not null) Fill(row, columns, common);
            Fill(row, columns, entry);
            // This must stand before Key and Check, whose errors about missing columns use the
            // row's line.
            lines[(row, "")] = entry.Line;
            // Only the rows of a table need unique keys; nested rows may repeat theirs.
            if (keyed && Key(row) is var key && !taken.TryAdd(key, entry.Line)) throw source.Error(entry.Line, $"{key} is already the row of line {taken[key]}. Each key stands for one row.");
            Check(row);
            rows.Add(row);
        }
        return rows;
    }

    /// <summary>
    /// Asks whether the key was written, not what it is: an unwritten number would be 0 and look
    /// like a real key.
    /// </summary>
    object Key(object row)
    {
        var key = TableKind.Members(row.GetType())[0];
        return lines.ContainsKey((row, key.Name)) ? key.GetValue(row)! : throw Error(row, "", $"{key.Name} is missing, by which the row is found.");
    }

    /// <summary>The values of a row's first line, and its further lines.</summary>
    void Fill(object row, List<PropertyInfo> columns, Entry entry)
    {
        // With the columns "id type name", the line "7 - Big red ball" sets id to 7, leaves type
        // as it was and takes "Big red ball" as the name. A line that ends early leaves the
        // remaining columns untouched. The * in the first place is a marker and is not stored.
        var rest = entry.Text;
        for (var i = 0; rest.Length > 0; i++)
        {
            var end = i == columns.Count - 1 ? -1 : rest.IndexOf(' ');   // the last column may hold blanks
            var value = end < 0 ? rest : rest[..end];
            rest = end < 0 ? "" : rest[end..].TrimStart();
            if (value != "-" && (i > 0 || value != "*")) Set(row, columns[i], value, entry.Line);
        }
        // The lines below come last, so they replace what the first line says of the same column.
        Fill(row, entry.Below);
    }

    void Fill(object row, List<Entry> entries)
    {
        // Counts only the lines of this one block; a column from the row's first line may be told
        // again here.
        var told = new HashSet<PropertyInfo>();
        foreach (var entry in entries)
        {
            var (name, value) = entry.Split();
            // A colon at the end of the name means nested rows, and the rest of the line is then
            // their heading.
            var inner = name.EndsWith(':');
            var column = Member(row.GetType(), inner ? name[..^1] : name, entry.Line);
            if (!told.Add(column)) throw source.Error(entry.Line, $"{column.Name} stands here twice.");
            if (inner) SetRows(row, column, value, entry);
            else if (entry.Below.Count == 0) Set(row, column, value, entry.Line);
            else throw source.Error(entry.Below[0].Line, $"Nothing can stand below {name}. Rows of its own need a heading: \"{name}: column column\".");
        }
    }

    /// <summary>A column that is a row itself, or a list of them.</summary>
    void SetRows(object row, PropertyInfo column, string heading, Entry entry)
    {
        lines[(row, column.Name)] = entry.Line;
        // A list must already exist in the new row, since a null value is taken for a column that
        // holds a single row.
        if (column.GetValue(row) is not IList list)
        {
            var inner = Rows(column.PropertyType, heading, entry.Line, entry.Below, keyed: false);
            if (inner.Count != 1) throw source.Error(entry.Line, $"{column.Name} needs one line below it.");
            column.SetValue(row, inner[0]);
            return;
        }
        // Nested rows replace those that a * line has put here instead of adding to them.
        list.Clear();
        foreach (var inner in Rows(column.PropertyType.GetGenericArguments()[0], heading, entry.Line, entry.Below, keyed: false)) list.Add(inner);
    }

    void Set(object row, PropertyInfo column, string value, int line)
    {
        lines[(row, column.Name)] = line;
        if (column.PropertyType == typeof(QmProperty)) column.SetValue(row, Trait(column, value, line));
        else if (column.GetValue(row) is IList list)
        {
            list.Clear();
            var type = column.PropertyType.GetGenericArguments()[0];
            // Texts are parted by commas alone, so "red ball, kite" is two items; for other types
            // blanks part them too, and "1 2,3" is three.
            foreach (var item in type == typeof(string) ? value.Split(',', StringSplitOptions.TrimEntries) : Words(value)) list.Add(Value(type, column, item, line));
        }
        else column.SetValue(row, Value(column.PropertyType, column, value, line));
    }

    object Value(Type type, PropertyInfo column, string value, int line)
    {
        // Parsing failures of whatever kind become one error that names the line, the column and
        // what was expected.
        try
        {
            if (type == typeof(bool)) return value switch { "yes" => true, "no" => false, _ => throw new FormatException() };
            if (type.IsEnum && !Enum.IsDefined(type, value)) throw new FormatException();   // numbers say nothing to the reader
            return QmTableConst.GetValue(type, value) ?? throw source.Error(line, $"{column.Name} has rows of its own. Write \"{column.Name}: column column\" and a line for each below.");
        }
        catch (Exception mistake) when (mistake is FormatException or OverflowException or ArgumentException)
        {
            // A close match is offered alone; the full list of names follows only when there is
            // none.
            if (type.IsEnum && Guess.Of(value, Enum.GetNames(type)) is { Length: > 0 } guess) throw source.Error(line, $"{column.Name} can't be \"{value}\".{guess}");   // some have hundreds of names
            var expected = type == typeof(bool) ? "yes or no" : type.IsEnum ? $"one of {string.Join(", ", Enum.GetNames(type))}" : type == typeof(float) ? "a number" : "a whole number";
            throw source.Error(line, $"{column.Name} is \"{value}\" and must be {expected}.");
        }
    }

    /// <summary>A trait of a piece: its kind follows from the column, the place of its value from how the value is written.</summary>
    QmProperty Trait(PropertyInfo column, string value, int line)
    {
        // The column alone decides the type, so "yes" in a numeric trait is a mistake and does not
        // turn it into a yes-or-no one.
        var trait = PieceTraits.For(column.Name);
        switch (trait.Type)
        {
            case QmProperty.ValueType.Bool: trait.BoolValue = (bool)Value(typeof(bool), column, value, line); break;
            case QmProperty.ValueType.Int: trait.IntValue = (int)Value(typeof(int), column, value, line); break;
            case QmProperty.ValueType.Crash: trait.CrashTypeValue = (QmProperty.QmEnumCrashProp)Value(typeof(QmProperty.QmEnumCrashProp), column, value, line); break;
            default: trait.RocketTypeValue = (QmProperty.EnumRocketTypeProp)Value(typeof(QmProperty.EnumRocketTypeProp), column, value, line); break;
        }
        return trait;
    }

    /// <summary>What the columns' own attributes ask for.</summary>
    void Check(object row)
    {
        foreach (var column in TableKind.Members(row.GetType()))
        {
            // Required means written: a "-" does not count, while a value taken from a * line
            // does.
            if (column.IsDefined(typeof(RequiredAttribute)) && !lines.ContainsKey((row, column.Name)))
                throw Error(row, "", $"{column.Name} is missing.");
            var (range, asset) = (column.GetCustomAttribute<RangeAttribute>(), column.GetCustomAttribute<AssetAttribute>());
            if (range is null && asset is null) continue;
            // Lists are checked item by item. Unwritten columns are checked as well, so a default
            // of 0 fails a range from 1 to 5, and the error then points at the row.
            foreach (var value in column.GetValue(row) is IList list ? list : new[] { column.GetValue(row) })
            {
                if (range?.IsValid(value) == false) throw Error(row, column.Name, $"{column.Name} is {value} and must {Limits(range)}.");
                if (asset is not null && value is string { Length: > 0 } path) source.Refer(asset.Type, asset.Before + path, Line(row, column.Name), nameSuffices: !asset.ByPath);
            }
        }
    }

    static string Limits(RangeAttribute range) => range is NotNegativeAttribute ? "not be below 0" : $"lie between {range.Minimum} and {range.Maximum}";

    /// <summary>
    /// Names must match exactly, including case; a near miss is answered with a guess.
    /// </summary>
    PropertyInfo Member(Type type, string name, int line) =>
        TableKind.Members(type).FirstOrDefault(member => member.Name == name)
        ?? throw source.Error(line, $"There is no column {name}.{Guess.Of(name, TableKind.Members(type).Select(static member => member.Name))}");

    /// <summary>
    /// Empty parts are dropped, so "1, 2" gives two words and an empty heading gives none, which
    /// Rows rejects.
    /// </summary>
    static string[] Words(string text) => text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
}
