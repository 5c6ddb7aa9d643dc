/*
 * Checks the value helpers under the board: cell arithmetic, number lists, list clean-up and the
 * seeded random generator. The tests share no state with each other, and none of them starts a
 * level. Positions have x running right and y running down, both from zero.
 */
using Tests.Engine;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Enum;
using Xunit;

namespace Tests.Game.CoreBridge;

public sealed class BoardValueTests : WorldTest
{
    /// <summary>
    /// The longer axis decides and x wins a tie, so (3, 3) is Right while (1, -2) is Up.
    /// </summary>
    [Theory]
    [InlineData(2, 2, 2, 2, QmDirection.None)]
    [InlineData(0, 0, 3, 3, QmDirection.Right)]
    [InlineData(0, 0, -3, 3, QmDirection.Left)]
    [InlineData(0, 0, 0, 1, QmDirection.Down)]
    [InlineData(0, 0, 1, -2, QmDirection.Up)]
    public void A_step_has_one_main_direction(int x, int y, int toX, int toY, QmDirection expected)
    {
        var direction = QmVector2.GetDirection(new(x, y), new(toX, toY));
        Assert.Equal(expected, direction);
        Assert.Equal(expected, QmVector2.GetOppositeDirection(QmVector2.GetOppositeDirection(direction)));
    }

    [Fact]
    public void Cells_are_numbered_row_by_row()
    {
        // The index is y times the width plus x: 3 * 9 + 2 = 29.
        Assert.Equal(29, QmMap.GetIndex(2, 3, 9));
        Assert.Equal(new QmVector2(2, 3), QmMap.GetPos(29, 9));
        // In C#, -1 / 9 is 0 and -1 % 9 is -1, so a negative index gives a cell outside the board
        // instead of wrapping round.
        Assert.Equal(new QmVector2(-1, 0), QmMap.GetPos(-1, 9));
        Assert.True(new QmVector2(8, 8).In(new(9, 9)));
        Assert.False(new QmVector2(9, 0).In(new(9, 9)));
        Assert.False(QmVector2.Invalid.In(new(9, 9)));
    }

    /// <summary>
    /// An apostrophe or blanks beside a number are skipped; reading stops at the first entry that
    /// is empty, no number or too big for an int.
    /// </summary>
    [Theory]
    [InlineData("'3,4,,5", ',', "3,4")]
    [InlineData("1;'2;x;4", ';', "1,2")]
    [InlineData(" -1 ,+7", ',', "-1,7")]
    [InlineData("", ',', "")]
    [InlineData(null, ',', "")]
    [InlineData("99999999999", ',', "")]
    public void A_list_of_numbers_is_read_up_to_what_is_none(string? text, char separator, string expected) =>
        Assert.Equal(expected, QmAlgorithm.IntList2String(QmAlgorithm.String2IntList(text, separator)));

    [Fact]
    public void Lists_lose_what_is_gone_and_take_any_size()
    {
        var gone = new SceneObject("gone");
        gone.DestroyNow();
        List<SceneObject?> list = [new("kept"), null, gone];
        QmAlgorithm.RemoveNull(list);
        Assert.Equal(["kept"], list.Select(static thing => thing!.Name));

        List<int> numbers = [1, 2, 3];
        QmAlgorithm.Resize(numbers, 5, 9);
        Assert.Equal([1, 2, 3, 9, 9], numbers);
        QmAlgorithm.Resize(numbers, 1, 9);
        Assert.Equal([1], numbers);
    }

    [Fact]
    public void Random_numbers_are_those_of_the_published_generator()
    {
        var random = new QmRandom(5489);
        Assert.Equal(3499211612, random.Get());
        // One value is drawn above and 9998 here, so the next one is the 10000th.
        for (var i = 2; i < 10000; i++) random.Get();
        Assert.Equal(4123659995, random.Get());
        random.ResetSeed(5489);
        Assert.Equal(3499211612, random.Get());
    }

    [Fact]
    public void A_shuffle_draws_once_for_each_entry_but_the_last()
    {
        // Generators with one seed agree only after equally many draws, so comparing their next
        // values counts the draws: nine for ten entries, none for one.
        var (shuffled, counted) = (new QmRandom(7), new QmRandom(7));
        var order = new List<int> { 5 };
        shuffled.ReorderList(10, order);
        Assert.Equal(Enumerable.Range(0, 10), order.Order());
        for (var i = 0; i < 9; i++) counted.Get();
        Assert.Equal(counted.Get(), shuffled.Get());

        shuffled.ReorderList(1, order);
        Assert.Equal([0], order);
        Assert.Equal(counted.Get(), shuffled.Get());
    }
}
