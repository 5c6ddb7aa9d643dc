/*
 * Checks how TextLayout breaks, tags, aligns, shortens and fits text, and how it leads from an
 * index in the text to a point and back. Lay arranges a text in a given room, and Lines turns the
 * result back into source letters with a bar between lines. The cases for line breaks take their
 * width from a sample text, so they need no measures of the font.
 */
using System.Numerics;
using Engine.Text;
using Xunit;

namespace Tests.Engine.Ui;

public class TextLayoutTests
{
    static readonly TextStyle Style = new(Font.Body, 20);

    static TextLayout Lay(string text, TextStyle style, float width, float height = 1000)
    {
        var layout = new TextLayout();
        layout.Arrange(text, style, new Vector2(width, height));
        return layout;
    }

    static string Lines(string text, TextLayout layout)
    {
        var shown = new List<string>();
        // Tags leave no letters, so each letter is looked up by its index in the source. Spaces
        // and newlines at a line's end are cut before comparing.
        foreach (var line in layout.Lines)
            shown.Add(string.Concat(layout.Letters.Slice(line.First, line.Count).ToArray().Select(letter => text[letter.Index])).TrimEnd(' ', '\n'));
        return string.Join('|', shown);
    }

    [Theory]
    [InlineData("aaa bbb ccc", "aaa bbb ccc", "aaa bbb ccc")]
    [InlineData("aaa aaa aaa", "aaa aaa", "aaa aaa|aaa")]
    [InlineData("aaa bbb ccc", "aaa bb", "aaa|bbb|ccc")]
    [InlineData("Unlock at level 17", "Unlock at level", "Unlock|at level 17")]   // no word or number is left alone
    [InlineData("one two three four\nfive six seven 8", "five six seven", "one two|three four|five six|seven 8")]
    [InlineData("abcdefghijklmnopq\nUnlock at level 17", "Unlock at level", "abcdefghijklm|nopq|Unlock|at level 17")]
    [InlineData("abcdefgh ij", "abcdef", "abcdef|gh ij")]         // a word too long for any line breaks where it must
    [InlineData("Match a pair of boots", "Match a pair of", "Match a pair|of boots")]   // words that belong together stay so
    [InlineData("a\nb\n", "aaaa", "a|b|")]
    [InlineData("", "aaaa", "")]
    [InlineData("中文字，中文字", "中文字", "中文|字，|中文字")]    // no line begins with a comma
    [InlineData("1 < 2 <b>x</b> </b> <size=5", "1 < 2 <b>x</b> </b> <size=50", "1 < 2 x </b> <size=5")]
    public void Lines_break_at_the_width(string text, string asWideAs, string lines)
    {
        // The room is as wide as the sample on one unbroken line. In the width of "aaa bb" there
        // is no place for "bbb ccc", so each word gets its own line.
        var room = Lay(asWideAs, Style with { Wraps = false }, 0).Size.X;
        Assert.Equal(lines, Lines(text, Lay(text, Style, room)));
    }

    [Fact]
    public void Tags_change_letters_and_nest()
    {
        const string text = "a<size=40>b<b>c</b></size><color=#ff0000>d</color>";
        var letters = Lay(text, Style, 1000).Letters;
        Assert.Equal([20, 40, 40, 20], letters.ToArray().Select(letter => letter.Size));
        Assert.Equal('c', text[letters[2].Index]);
        // Both letters are of size 40, so the bold tag must make this one wider.
        Assert.True(letters[2].Advance > Lay("c", Style with { Size = 40 }, 1000).Letters[0].Advance);
    }

    [Theory]
    [InlineData(Align.UpperLeft, 0, 0)]
    [InlineData(Align.MiddleCenter, 0.5f, 0.5f)]
    [InlineData(Align.LowerRight, 1, 1)]
    public void Text_stands_where_it_is_aligned(Align align, float right, float down)
    {
        var layout = Lay("abc", Style with { Align = align }, 300, 200);
        // None, half or all of the free room goes before the first letter and above the first
        // line.
        Assert.Equal((300 - layout.Size.X) * right, layout.Letters[0].X, 0.01f);
        Assert.Equal((200 - layout.Size.Y) * down, layout.Lines[0].Top, 0.01f);
    }

    [Fact]
    public void What_does_not_fit_is_left_out_or_made_smaller()
    {
        const string text = "one two three four five six seven eight nine ten";
        var whole = Lay(text, Style, 100);
        // Two and a half lines of height: a third would stick out, so two remain.
        var room = new Vector2(100, whole.Lines[0].Height * 2.5f);
        Assert.Equal(2, Lay(text, Style with { Truncates = true }, room.X, room.Y).Lines.Length);

        var fitted = new TextLayout();
        fitted.Fit(text, Style, room, 4, 60);
        // The lower bound catches a size smaller than needed, and the last letter shows that the
        // end was not dropped.
        Assert.InRange(fitted.Size.Y, room.Y * 0.7f, room.Y + 0.1f);
        Assert.Equal(text[^1], text[fitted.Letters[^1].Index]);

        fitted.Fit("strawberry", Style, new Vector2(60, 500), 4, 60);
        Assert.Equal(1, fitted.Lines.Length);   // rather small than cut in two
    }

    [Fact]
    public void Places_in_the_text_and_points_belong_together()
    {
        const string text = "ab cd\nef";
        var layout = Lay(text, Style, 1000);
        // The last index stands behind the last letter, where a caret can be too.
        for (var index = 0; index <= text.Length; index++)
        {
            var (x, line) = layout.CaretAt(index);
            Assert.Equal(index, layout.IndexAt(new Vector2(x + 0.1f, layout.Lines[line].Top + 1)));
        }
    }
}
