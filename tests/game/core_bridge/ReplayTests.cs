/*
 * Records matches to files and replays them through ReplayService. ReplaySwitch allows the writing
 * and is static, so the constructor turns it on and Dispose turns it off for the tests that
 * follow. A replay takes a file name within the Record folder and a context to play in, and
 * ReplayService.Tick then drives that context. The tests compare what the player and the watcher
 * heard, and check how commands are moved in time.
 */
using coremsg;
using QmNativeCore;
using QmNativeImport;
using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>Matches written to files and played again.</summary>
public class ReplayTests : BridgeTest
{
    static string Records => Path.Combine(Folders.Persistent, "Record");

    public ReplayTests() => NativeCoreImport.ReplaySwitch = true;

    public override void Dispose()
    {
        // Reset before the base cleans up, and also when the test has failed, since xUnit disposes
        // the class in either case.
        NativeCoreImport.ReplaySwitch = false;
        base.Dispose();
    }

    [Theory]
    [InlineData(false)]   // the core's own record, written at the end
    [InlineData(true)]    // the commands that were sent, written while the level is played
    public void A_record_plays_the_same_level_again(bool ofCommands)
    {
        using var player = new Player(multithread: true);
        // Set before Begin so that the very first commands are written too.
        player.Context.CommandWriteFlag = ofCommands;
        player.Begin().PlayToTheEnd();
        player.Context.Stop();
        if (!ofCommands) NativeCoreImport.SaveRecord(player.Context);

        // Off again, so that the watcher writes no record of its own.
        NativeCoreImport.ReplaySwitch = false;
        using var watcher = new Player(multithread: false);
        var file = new DirectoryInfo(Records).GetFiles().MaxBy(static file => file.LastWriteTimeUtc)!.Name;
        // With true the replay starts at once; with false it is only loaded and waits for
        // StartPlay.
        ReplayService.Instance.PlayRecord(file, true, watcher.Context);
        Assert.True(ReplayService.Instance.IsPlaying(watcher.Context));
        Assert.False(ReplayService.Instance.IsPlaying(player.Context));
        // The limit makes a replay that never finishes fail at the comparison below instead of
        // hanging.
        for (var frame = 0; frame < 20000 && !watcher.IsOver; frame++) ReplayService.Instance.Tick(1);

        Assert.Equal(Board(player), Board(watcher));
        Assert.Equal(1, watcher.Context.CurrentLevelId);
        watcher.Context.Stop();
        Assert.False(ReplayService.Instance.IsPlaying());
        Assert.Equal(Codec.Encode(player.Context.GetResultData()!), Codec.Encode(watcher.Context.GetResultData()!));

        // Keeps only the lines that are messages and drops the swap lists, so the comparison is
        // about the other events.
        static IEnumerable<string> Board(Player of) => of.Heard.Where(static line => !line.Contains(' ') && Codec.Decode<CoreMsg>(Convert.FromHexString(line)).body!.evt_swap_list is null);
    }

    [Fact]
    public void Commands_move_with_the_first_one()
    {
        var record = new CoreMultiMsg { msgs = { Command(20), Command(75) } };
        Directory.CreateDirectory(Records);
        File.WriteAllBytes(Path.Combine(Records, "a.data"), Codec.Encode(record));
        using var context = new Context();
        context.Start(multithread: false);
        // Brings the context to tick 500 before the record is loaded.
        context.Tick(false, 500);

        ReplayService.Instance.PlayRecord("a.data", false, context);
        Assert.False(ReplayService.Instance.IsPlaying());
        Assert.Empty(context.localRecordMsgs.msgs);
        ReplayService.Instance.StartPlay();
        // The first command, of tick 20, moves to the current 500, and the second keeps its
        // distance: 500 + (75 - 20) = 555.
        Assert.Equal([500L, 555], context.localRecordMsgs.msgs.Select(static message => message.head!.tick));

        static CoreMsg Command(long tick) => new() { head = new() { tick = tick }, body = new() { collect_all_req = new() } };
    }

    /// <summary>
    /// One name climbs out of the folder, one is absolute, which Path.Combine would take instead of
    /// the folder, and one is the parent itself.
    /// </summary>
    [Theory]
    [InlineData("../a.data")]
    [InlineData("/etc/hostname")]
    [InlineData("..")]
    public void Only_records_are_read(string name) =>
        Assert.Throws<ArgumentException>(() => ReplayService.Instance.PlayRecord(name, true, NativeCoreImport.Context));

    [Fact]
    public void Nothing_is_written_unless_asked_for()
    {
        // Undoes the constructor's setting. Even the explicit saves below must then leave no
        // folder behind.
        NativeCoreImport.ReplaySwitch = false;
        using var player = new Player(multithread: false).Begin();
        player.Play(frames: 100);
        NativeCoreImport.SaveRecord(player.Context);
        NativeCoreImport.SaveLocalRecord(player.Context);
        Assert.Empty(player.Context.localRecordMsgs.msgs);
        Assert.False(Directory.Exists(Records));
    }
}
