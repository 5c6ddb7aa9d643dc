using Tests.Engine;
using Xunit;

namespace Tests.Game.Data;

public class PlayerFolderTests : WorldTest
{
    [Fact]
    public void Folders_of_older_games_go_to_whom_the_server_calls_so_and_stay_with_them()
    {
        PlayerFolder.LastPlayer = "1";   // all that older games have noted
        Play("first");
        Assert.Equal("1", PlayerFolder.FindAlone());
        Assert.Equal("1", PlayerFolder.Find("1"));
        Play("second");
        Assert.Equal("2", PlayerFolder.Find("2"));

        Assert.Equal("2", PlayerFolder.Find("1"));   // the server has begun anew
        Play("third");
        Assert.Equal("third", PlayerFolder.Find("2"));
        Play("first");
        Assert.Equal("1", PlayerFolder.Find("3"));
    }

    static void Play(string account) => PlayerFolder.Account = () => account;
}
