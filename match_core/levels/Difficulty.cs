namespace MatchCore;

/// <summary>A level's place in the wave of the road, and how many of those who make the move that the hint shows win it there.</summary>
/// <param name="Name">What level files call it.</param>
/// <param name="Grade">What players see of it: 0 normal, 1 hard, 2 very hard.</param>
/// <param name="Least">The smallest share of games that are won.</param>
/// <param name="Most">The greatest one.</param>
/// <param name="IsGift">It need not reward those who think ahead.</param>
public sealed record Difficulty(string Name, int Grade, double Least, double Most, bool IsGift = false)
{
    public static readonly IReadOnlyList<Difficulty> All =
    [
        new("normal", 0, 0.70, 1),   // off the road
        new("lesson", 0, 0.86, 1, IsGift: true),
        new("exam", 0, 0.74, 0.90),
        new("small peak", 0, 0.65, 0.82),
        new("rest", 0, 0.88, 0.98),
        new("feast", 0, 0.88, 1, IsGift: true),
        new("hard", 1, 0.50, 0.78),
        new("very hard", 2, 0.36, 0.56),
    ];

    public static Difficulty? Named(string name) => All.FirstOrDefault(each => each.Name == name);

    /// <summary>What the designer of a level file meant; the tables of the game only have the grade.</summary>
    public static Difficulty Of(string file)
    {
        const string sign = "difficulty ";
        var line = File.ReadLines(file).FirstOrDefault(static line => line.StartsWith(sign));
        return line is null ? All[0] : Named(line[sign.Length..].Trim()) ?? All[0];
    }
}
