/*
 * Tests how PlayerFolder matches an account, and the id that the server gives it, to a folder on
 * this computer. Account names who is playing, Find takes the server's id, and an assignment once
 * made outlasts a change of that id.
 */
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
        // Works without a server id: the noted last player is enough.
        Assert.Equal("1", PlayerFolder.FindAlone());
        Assert.Equal("1", PlayerFolder.Find("1"));
        Play("second");
        Assert.Equal("2", PlayerFolder.Find("2"));

        // The second account is now called 1, but keeps folder 2.
        Assert.Equal("2", PlayerFolder.Find("1"));   // the server has begun anew
        Play("third");
        // Folder 2 is taken by the second account, so the newcomer gets one named after the
        // account itself.
        Assert.Equal("third", PlayerFolder.Find("2"));
        Play("first");
        Assert.Equal("1", PlayerFolder.Find("3"));
    }

    [Fact]
    public void What_was_played_without_an_account_goes_to_nobody_else_once_the_computer_has_a_player()
    {
        Directory.CreateDirectory(PlayerFolder.Of(Device.UniqueId));
        Assert.Equal("1", PlayerFolder.Find("1"));
        // Find has made 1 the computer's player, so the device's folder is refused to 2 and goes
        // only to 1.
        PlayerFolder.GiveDevicesTo("2");
        Assert.False(Directory.Exists(PlayerFolder.Of("2")));
        PlayerFolder.GiveDevicesTo("1");
        Assert.True(Directory.Exists(PlayerFolder.Of("1")));
    }

    static void Play(string account) => PlayerFolder.Account = () => account;
}
