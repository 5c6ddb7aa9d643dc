/*
 * Tests PlayerFiles, which collects writes and deletions in memory and brings them to disk
 * together on Save. Reopen stands for a restart: a new object opens the same folder and sees only
 * what the disk holds. Disks that die or are full are passed in to break a save at a chosen point.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Game.Data;

public class PlayerFilesTests : WorldTest
{
    /// <summary>
    /// Ends with a slash, because names are simply appended to it.
    /// </summary>
    readonly string folder;
    PlayerFiles files = new();

    public PlayerFilesTests() => folder = Directory.CreateDirectory(Path.Combine(Folders.Persistent, "player")).FullName + "/";

    /// <summary>
    /// A missing file reads as "-", so that absence can be compared like any content.
    /// </summary>
    string Text(string name) => files.Read(folder + name) is { } content ? System.Text.Encoding.UTF8.GetString(content) : "-";
    void Write(string name, string text) => files.Write(folder + name, System.Text.Encoding.UTF8.GetBytes(text));

    void Reopen(Disk? disk = null)
    {
        files = new PlayerFiles { Disk = disk ?? new Disk() };
        files.Open(folder);
    }

    [Fact]
    public void What_a_frame_changes_is_there_whole_or_not_at_all_wherever_the_program_stops()
    {
        var outcomes = new HashSet<string>();
        // Each round lets the disk live one step longer, so the save is broken off at each of its
        // steps in turn.
        for (var steps = 0; ; steps++)
        {
            // Restores the starting point on a working disk: two old files and no gift.
            Reopen();
            Write("coins", "old");
            Write("tasks", "old");
            files.Delete(folder + "gift");
            Assert.True(files.Save());

            var disk = new MortalDisk(steps);
            Reopen(disk);
            Write("coins", "new");
            Write("tasks", "new");
            Write("gift", "new");
            var saved = files.Save();

            Reopen();
            var after = $"{Text("coins")} {Text("tasks")} {Text("gift")}";
            outcomes.Add(after);
            // A save that reports success must have kept its word. One that reports failure may
            // still be completed by the next Open.
            if (saved) Assert.Equal("new new new", after);
            // The disk outlived the save, so more steps would change nothing.
            if (!disk.IsDead) break;
        }
        // Exactly two outcomes may occur; a mixture such as "new old -" would be a third.
        Assert.Equal(["new new new", "old old -"], outcomes.Order());
    }

    /// <summary>A full disk takes nothing for a while.</summary>
    sealed class FullDisk : Disk
    {
        public bool IsFull = true;
        public override void Write(string path, byte[] content)
        {
            // Refuses before anything is written, so the old file stays as it was.
            if (IsFull) throw new IOException("No space left on device");
            base.Write(path, content);
        }
    }

    [Fact]
    public void What_a_full_disk_refuses_is_written_once_it_has_space()
    {
        var disk = new FullDisk();
        Reopen(disk);
        Write("coins", "7");
        files.SaveSoon();
        Assert.False(files.Save());
        Write("hearts", "5");
        // Reads are answered with the unsaved content, even though the disk has taken none of it.
        Assert.Equal("7 5", $"{Text("coins")} {Text("hearts")}");
        Assert.False(files.IsSaved(folder + "coins"));
        // Two attempts were asked for, but the failure is reported once.
        Assert.Single(Errors, static error => error.Contains("No space"));

        disk.IsFull = false;
        // Gives the writer several seconds, with a request in each, to try again.
        for (var second = 0; second < 4; second++)
        {
            files.SaveSoon();
            Step(seconds: 1);
        }
        Assert.True(files.Save());
        Assert.True(files.IsSaved(folder + "coins"));
        // Only a reopened folder proves that the values come from the disk and not from memory.
        Reopen();
        Assert.Equal("7 5", $"{Text("coins")} {Text("hearts")}");
    }

    [Fact]
    public void A_journal_that_reaches_outside_the_folder_is_refused()
    {
        // The folder lies directly in Persistent, so this entry would create a file named stolen
        // beside it. Opening must report the journal once and leave the folder usable.
        File.WriteAllBytes(folder + "changes", DataSyncFileSystem.ToBytes(new PlayerFiles.Journal { changes = new() { ["../stolen"] = [1] } }));
        Reopen();
        Assert.True(files.Save());
        Assert.False(File.Exists(Path.Combine(Folders.Persistent, "stolen")));
        Assert.Single(Errors);
    }
}
