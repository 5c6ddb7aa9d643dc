namespace Server.Design;

partial class TableStore
{
    /// <summary>The row of what is in the pack on a day of the week, from 0 for Monday.</summary>
    public int AwardOn(int weekday) => TimeLimitContent.Split(',', StringSplitOptions.RemoveEmptyEntries) is var days && weekday < days.Length ? int.Parse(days[weekday]) : AwardId;
}
