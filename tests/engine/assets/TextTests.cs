/*
 * Checks the file of texts: how lines are read, which ones stop the build, and which keys in
 * templates and Lua have no entry. Each build reads what Write stored last under the same name, so
 * a test can go through several versions.
 */
using Xunit;

namespace Tests.Engine.Content;

public class TextTests : ContentTest
{
    [Fact]
    public void A_text_without_an_entry_shows_as_it_is()
    {
        // The doubled backslash puts a written \n into the file, which becomes a real line break
        // in key and text. Only the first equals sign divides the line.
        Write("texts/en.txt", "# remark\n确定 = OK\nlong\\ntext = two\\nlines = more\n");
        Assert.Equal("", Mistakes(Build()));
        Assert.Equal(["OK", "two\nlines = more", "取消"], new[] { "确定", "long\ntext", "取消" }.Select(Texts.Of));

        Write("texts/en.txt", "a = 1\nb\n");
        Assert.Equal("texts/en.txt(2): A line is written as: key = text.", Mistakes(Build()));
        Write("texts/en.txt", "a = 1\na = 2\n");
        Assert.Equal("texts/en.txt(2): \"a\" has a text already, further up.", Mistakes(Build()));
    }

    [Fact]
    public void Players_read_words_and_no_keys()
    {
        Write("texts/en.txt", "Shop_Title = Market\nShop_Row_1 = One\n");
        Write("templates/Shop.xml", "<Object><Rect><Text content='Shop_Titel'/></Rect><Rect><Text content='Any other words'/></Rect></Object>");
        // Only "Shop_Tite" is reported. The name kept in SEEN, the beginning that is joined with
        // 1, and "Other_Thing" all pass without an entry.
        Write("lua/shop.lua", "local SEEN = \"Shop_Seen\"\nreturn SEEN, \"Shop_Title\", \"Shop_Row_\" .. 1, \"Other_Thing\",\n  \"Shop_Tite\"");
        Assert.Equal("""
            lua/shop.lua(3): texts/en.txt has no "Shop_Tite", so players would read just that. Did you mean "Shop_Title"?
            templates/Shop.xml(1): texts/en.txt has no "Shop_Titel", so players would read just that. Did you mean "Shop_Title"?
            """, Mistakes(Build()));
    }
}
