using Xunit;

namespace Tests.Engine.Content;

public class TextTests : ContentTest
{
    [Fact]
    public void A_text_without_an_entry_shows_as_it_is()
    {
        Write("texts/en.txt", "# remark\n确定 = OK\nlong\\ntext = two\\nlines = more\n");
        Assert.Equal("", Mistakes(Build()));
        Assert.Equal(["OK", "two\nlines = more", "取消"], new[] { "确定", "long\ntext", "取消" }.Select(Texts.Of));

        Write("texts/en.txt", "a = 1\nb\n");
        Assert.Equal("texts/en.txt(2): A line is written as: key = text.", Mistakes(Build()));
        Write("texts/en.txt", "a = 1\na = 2\n");
        Assert.Equal("texts/en.txt(2): \"a\" has a text already, further up.", Mistakes(Build()));
    }
}
