using System.Text.RegularExpressions;

/// <summary>The minutes at which something happens, in the manner of cron: minute, hour, day, month, weekday from Sunday = 0, as in "*/15 9-17 * * 1-5".</summary>
/// <remarks>
/// A field is one number, a list "1,2,5", a range "9-17", or "*". A step takes the multiples of its number, wherever a range begins,
/// and leaves out the range's end: "0-30/10" are 0, 10 and 20. The day and the weekday must both fit.
/// </remarks>
public sealed partial class CronSchedule
{
    static readonly (int Start, int End)[] Fields = [(0, 60), (0, 24), (1, 32), (1, 13), (0, 7)];

    readonly List<int>[] values = [[], [], [], [], []];

    public CronSchedule(string expression)
    {
        var found = validationRegex().Matches(expression);
        if (found.Count < Fields.Length)
        {
            VXDebug.LogError($"\"{expression}\" is no schedule: it needs minute, hour, day, month and weekday. It never comes.");
            return;
        }
        for (var i = 0; i < Fields.Length; i++) values[i] = GenerateValues(found[i].Value, Fields[i].Start, Fields[i].End);
    }

    public List<int> minutes => values[0];
    public List<int> hours => values[1];
    public List<int> daysOfMonth => values[2];
    public List<int> months => values[3];
    public List<int> daysOfWeek => values[4];

    public static bool isValid(string expression) => validationRegex().IsMatch(expression);

    /// <param name="dateTime">By the player's clock.</param>
    public bool isTime(DateTime dateTime) =>
        minutes.Contains(dateTime.Minute) && hours.Contains(dateTime.Hour) && daysOfMonth.Contains(dateTime.Day)
        && months.Contains(dateTime.Month) && daysOfWeek.Contains((int)dateTime.DayOfWeek);

    static List<int> GenerateValues(string field, int start, int end)
    {
        if (Divided().Match(field) is { Success: true } every) return Steps(start, end, int.Parse(every.Groups[1].ValueSpan));
        if (Range().Match(field) is { Success: true } range)
        {
            var (from, to) = (int.Parse(range.Groups[1].ValueSpan), int.Parse(range.Groups[2].ValueSpan));
            return range.Groups[3].Success ? Steps(from, to, int.Parse(range.Groups[3].ValueSpan)) : Steps(from, to + 1, 1);
        }
        return field.Contains('*') ? Steps(start, end, 1) : [.. field.Split(',').Select(int.Parse)];
    }

    static List<int> Steps(int from, int end, int step)
    {
        var all = new List<int>();
        for (var value = from; value < end; value++)
            if (step > 0 && value % step == 0) all.Add(value);
        return all;
    }

    [GeneratedRegex(@"\*/(\d{1,4})")] private static partial Regex Divided();
    [GeneratedRegex(@"(\d{1,4})-(\d{1,4})(?:/(\d{1,4}))?")] private static partial Regex Range();
    [GeneratedRegex(@"\*/\d{1,4}|\d{1,4}-\d{1,4}(?:/\d{1,4})?|\*|(?:\d{1,4},)*\d{1,4}")] private static partial Regex validationRegex();
}
