/*
 * Copies the program's own content to a download folder, damages one file and starts the game up
 * to the title, to see which content it ends up with. Undamaged content must stay chosen; damaged
 * content must be dropped and the program's own used, now and at the next start. StartAndLogIn
 * runs the host and reports the folder in use once the player is logged in and sees Play.
 */
using System.Diagnostics;
using Engine.Content;
using Tests.Engine;
using Xunit;

namespace Tests.Start;

/// <summary>The program starts as players start it, with content that was downloaded.</summary>
public class FailedStartTests : WorldTest
{
    const string Good = "", Halved = "halved";

    static string Downloaded => Path.Combine(ContentUpdates.Root, "7");

    [Theory]
    [InlineData("manifest.txt", Good)]
    [InlineData("manifest.txt", Halved)]
    [InlineData("scenes/Hall.xml", Halved)]
    [InlineData("tables/ItemBase.bytes", Halved)]   // only the game's own server asks for it so early
    [InlineData("lua/Booter.lua", "error('broken')")]
    [InlineData("lua/screens/title.lua", "-- nobody opens the title")]
    public void Content_that_cannot_start_gives_way_to_the_programs_own(string file, string fault)
    {
        // Taken before Download chooses the copy, as Assets.Folder may name another folder
        // afterwards.
        var own = Assets.Folder;
        Download(own);
        var broken = Path.Combine(Downloaded, file);
        // Of 101 bytes, 50 are cut off, 51 stay and a line break follows.
        if (fault == Halved) File.WriteAllBytes(broken, [.. File.ReadAllBytes(broken)[..^(int)(new FileInfo(broken).Length / 2)], (byte)'\n']);   // in a table that begins another row, wherever the half ends
        else if (fault != Good) File.WriteAllText(broken, fault);
        World.Renew();

        Assert.Equal(fault == Good ? Downloaded : own, StartAndLogIn());
        Assert.Equal(fault != Good, ContentUpdates.WasDropped(Downloaded));
        Assert.Equal(fault == Good ? Downloaded : own, Assets.Folder);   // at the next start
    }

    static void Download(string own)
    {
        foreach (var file in Directory.GetFiles(own, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(Downloaded, Path.GetRelativePath(own, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        ContentUpdates.Choose(Downloaded);
    }

    /// <summary>Tells with which content that was.</summary>
    static string StartAndLogIn()
    {
        OwnServer.IsWanted = true;
        var (start, used) = (Stopwatch.GetTimestamp(), "");
        using var host = new Host(new HostOptions(HostMode.None, Begin: TitleAhead.Begin));
        // The callback is added to one world, so Watch must add it again whenever the world is
        // renewed. The call below does it for the present one.
        World.Renewed += Watch;
        Watch();
        host.Run();
        World.Renewed -= Watch;
        return used;

        void Watch() => World.Current.Each(FrameMoment.End, () =>
        {
            if (LoginModule.IsCreated && LoginModule.Instance.IsPlaying && Person.Sees("Play")) used = Assets.Folder;
            // Without the limit of 60 seconds, a start that never gets to Play would keep Run from
            // returning.
            if (used != "" || Stopwatch.GetElapsedTime(start).TotalSeconds > 60) App.Quit();
        });
    }
}
