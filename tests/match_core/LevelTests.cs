using MatchCore;
using Xunit;

namespace Tests.Match;

public class LevelTests
{
    static string Folder
    {
        get
        {
            var folder = AppContext.BaseDirectory;
            while (!Directory.Exists(Path.Combine(folder, "content", "levels"))) folder = Path.GetDirectoryName(folder)!;
            return Path.Combine(folder, "content", "levels");
        }
    }

    [Fact]
    public void Every_level_can_be_won()
    {
        var reports = Directory.GetFiles(Folder, "*.txt").Select(file => LevelCheck.Play(LevelPicture.Load(file), StandardKinds.Table, "greedy", games: 40)).ToList();
        Assert.True(reports.Count >= 30);
        Assert.All(reports, report => Assert.Empty(report.Problems));
    }

    /// <summary>The bots play with kinds of the core's own; the game's must behave the same, or the levels are balanced for another game.</summary>
    [Fact]
    public void The_pieces_of_the_game_behave_as_those_of_the_bots()
    {
        var content = (string)AppContext.GetData("Tansy.Content")!;
        var kinds = KindTable.Read(File.ReadAllBytes(Path.Combine(content, "tables", "PieceTable.bytes")));
        Assert.True(kinds.Count > 20);
        for (short number = 1; number < kinds.Count; number++) Assert.Equal(StandardKinds.Table[StandardKinds.Table.Number(kinds[number].Id)], kinds[number]);
    }

    [Theory]
    [InlineData("targets box all\ncolours red\nboard\no o", "1.txt(4): the line 'steps' is missing")]
    [InlineData("steps 9\ncolours red\nboard\no o\no", "1.txt(5): this row has 1 cells, the first one 2")]
    [InlineData("steps 9\ncolours red\nboard\no x", "1.txt(4): the legend does not explain 'x'")]
    [InlineData("steps 9\ncolours red\nboard\no x\nlegend\nx  bix 2", "1.txt(4): 'bix 2' is no board object")]
    public void A_mistake_in_a_level_is_told_with_its_line(string text, string message) =>
        Assert.Equal(message, Assert.Throws<LevelException>(() => LevelPicture.Read("1.txt", text)).Message);
}
