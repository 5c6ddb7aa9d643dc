/*
 * Checks packed archives through the virtual file system: what is written is read back, alone or
 * mounted under a prefix, and damaged files are refused. Pack adds files to one archive on disk
 * and closes it, so a test can then read the raw bytes, damage them or open the archive again.
 * WriteBlocks builds by hand a layout of two blocks out of order. Read fetches a whole file and
 * fails the test if fewer bytes arrive than the reader's length.
 */
using System.Text;
using Tests.Engine;
using Vxf.IO;
using Xunit;
using Mode = Vxf.IO.VirtualFileSystem.FileMode;

namespace Tests.Framework;

public class ArchiveTests : WorldTest
{
    // Mounted paths are in lower case.
    readonly string folder = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "archive" + Guid.NewGuid().ToString("n"))).FullName;

    string Archive => Path.Combine(folder, "data1.bytes");

    static readonly byte[] Script = Encoding.UTF8.GetBytes("return 42 -- ok\n");

    /// <summary>
    /// Edit mode serves both cases: the first call makes the archive, a later one adds to it. The
    /// archive is disposed on return, so the caller finds a closed file. The fixed time is what
    /// Stat must report later.
    /// </summary>
    void Pack(params (string Name, byte[] Content)[] files)
    {
        using var archive = new VirtualFileSystem();
        Assert.True(archive.Open(Archive, Mode.fileModeEdit));
        foreach (var (name, content) in files) Assert.True(archive.Add(name, content, DateTime.UnixEpoch));
    }

    [Fact]
    public void Content_is_stored_scrambled_and_read_in_any_pieces()
    {
        Pack(("./Main.lua", Script));
        // The data starts right behind the 2048 bytes of header. The 16 bytes compared are the
        // whole script, so a change to the scrambling shows here even if writing and reading still
        // agree with each other.
        Assert.Equal("D7D2165617D0C34647C3400003509189", Convert.ToHexString(File.ReadAllBytes(Archive), 2048, 16));

        // The script has 16 bytes: one piece of 16, two of 8, or 5 + 5 + 5 + 1. The last size
        // makes reads start and end at odd places, so unscrambling must follow the position in the
        // file and not the start of a call.
        foreach (var piece in new[] { 16, 8, 5 })
        {
            using var archive = new VirtualFileSystem();
            Assert.True(archive.Open(Archive, Mode.fileModeRead));
            var reader = archive.OpenReader("./main.lua")!;
            var read = new byte[20];
            var count = 0;
            for (int got; (got = reader.Read(read, count, piece)) > 0;) count += got;
            Assert.Equal(Script, read[..count]);
        }
    }

    [Fact]
    public void Files_can_be_added_later_and_the_newest_of_a_name_counts()
    {
        Pack(("./a.lua", [1, 2, 3]), ("./b.lua", Script));
        Pack(("./a.lua", [4, 5]));
        using var files = new UnionFileSystem();
        var archive = new VirtualFileSystem();
        Assert.True(archive.Open(Archive, Mode.fileModeRead));
        files.Mount(archive, "scripts/", "./", writable: false);

        // Upper case and backslashes must lead to the same entry. The content is that of the
        // second Pack, although the first a.lua was longer.
        Assert.Equal([4, 5], Read(files, @"Scripts\A.lua"));
        Assert.Equal(Script, Read(files, "./scripts/b.lua"));
        Assert.Equal(FileSystem.Result.RESULT_OK, files.Stat("scripts/B.lua", out var entry));
        Assert.Equal(("scripts/b.lua", 16, DateTime.UnixEpoch), (entry!.mPath, entry.mSize, entry.mMtime));
        // The name is known only under its mount's prefix. The next two checks show that a mount
        // that is not writable refuses writers and new folders.
        Assert.Null(files.OpenReader("b.lua"));
        Assert.Null(files.OpenWriter("scripts/b.lua"));
        Assert.Equal(FileSystem.Result.RESULT_ERROR, files.Mkdir("scripts/new"));
    }

    static byte[]? Read(FileSystem files, string name)
    {
        // Null comes back both for a name that is not found and for a reader that gives no
        // seekable one.
        if (files.OpenReader(name)?.IsSeekTellSupported() is not { } reader) return null;
        var bytes = new byte[reader.Length];
        Assert.Equal(bytes.Length, reader.Read(bytes, 0, bytes.Length));
        return bytes;
    }

    [Fact]
    public void A_damaged_archive_is_refused_and_left_as_it_is()
    {
        Pack(("./a.lua", Script), ("./b.lua", Script));
        var whole = File.ReadAllBytes(Archive);
        // The step of 37 is odd, so cut changes between odd and even (1, 38, 75) and both modes
        // get their turn.
        for (var cut = 1; cut < whole.Length; cut += 37)
        {
            File.WriteAllBytes(Archive, whole[..cut]);
            using var archive = new VirtualFileSystem();
            Assert.False(archive.Open(Archive, cut % 2 == 0 ? Mode.fileModeRead : Mode.fileModeEdit));
            Assert.StartsWith("VirtualFileSystem.ReadHeader on ", Errors[^1]);
        }
        // The last cut lies within 37 bytes of the full length. A refused opening that emptied the
        // file, or left a bare header of 2048 bytes, would fail here.
        Assert.True(new FileInfo(Archive).Length > 2048);

        // One flipped bit may or may not be noticed, so either answer of Open is accepted. What
        // counts is that nothing throws and that a reader, if given, delivers its full length. The
        // fixed seed repeats the same damage in each run.
        var random = new Random(1);
        for (var i = 0; i < 200; i++)
        {
            var broken = (byte[])whole.Clone();
            broken[random.Next(whole.Length)] ^= (byte)(1 << random.Next(8));
            File.WriteAllBytes(Archive, broken);
            using var archive = new VirtualFileSystem();
            if (archive.Open(Archive, Mode.fileModeRead)) Read(archive, "./a.lua");
        }
    }

    /// <summary>Writes the archive byte by byte: one file in two blocks, whose data lies behind one another in the wrong order.</summary>
    void WriteBlocks(byte[] content)
    {
        // The content must have 17000 bytes: 16384 for the first block and 616 for the second. The
        // tail is stored at 2048 and the first block behind it at 2664, so the block table starts
        // at 2664 + 16384 = 19048.
        const int block = 16384, second = 2048, first = second + 616;
        using var file = new BinaryWriter(File.Create(Archive));
        // Fields are written as 8 bytes for a long and 4 for an int, so the L on a literal decides
        // the layout. The rest of the record stays zero and is scrambled with it; fields that
        // exceed the size throw, because the stream cannot grow.
        byte[] Record(VirtualEncryptHelper.Steps steps, int size, params object[] fields)
        {
            var bytes = new byte[size];
            using var record = new BinaryWriter(new MemoryStream(bytes));
            foreach (var field in fields)
                if (field is long wide) record.Write(wide);
                else record.Write((int)field);
            VirtualEncryptHelper.Scramble(steps, bytes);
            return bytes;
        }

        file.Write(Record(VirtualEncryptHelper.Header, 2048, 0x534656, 1, 1, 2, 32, 5, (long)first + block));
        file.Write(content.AsSpan(block));
        file.Write(content.AsSpan(0, block));
        // Entries follow the order of the content, not of the disk. Each takes 8 + 4 + 4 = 16
        // bytes, which makes the 32 given in the header, and is written unscrambled like the
        // content.
        foreach (var (offset, size) in new[] { ((long)first, block), (second, 616) })
        {
            file.Write(offset);
            file.Write(size);
            file.Write(size);
        }
        var name = "./big"u8.ToArray();
        VirtualEncryptHelper.Scramble(VirtualEncryptHelper.Index, name);
        file.Write(name);
        file.Write(Record(VirtualEncryptHelper.Index, 48, 3, 0L, 17000, 17000, 0, 0L, 2, 0, 5, 0));
    }

    [Fact]
    public void Files_in_blocks_are_read_across_their_edges_and_kept_when_others_are_added()
    {
        var content = new byte[17000];
        new Random(1).NextBytes(content);
        WriteBlocks(content);
        // The first round reads the archive made by hand, the second reads it after Pack has added
        // a file. The inner using closes the reader before the archive is opened for editing.
        for (var round = 0; round < 2; round++)
        {
            using (var archive = new VirtualFileSystem())
            {
                Assert.True(archive.Open(Archive, Mode.fileModeRead));
                Assert.Equal(content, Read(archive, "./big"));
            }
            Pack(("./a.lua", Script));
        }
    }

    [Fact]
    public void An_empty_archive_has_no_files()
    {
        // A file of no bytes is a valid, empty archive, while the test of damaged ones refuses a
        // file of a single byte.
        File.WriteAllBytes(Archive, []);
        using var archive = new VirtualFileSystem();
        Assert.True(archive.Open(Archive, Mode.fileModeRead));
        Assert.Null(archive.OpenReader("./a.lua"));
    }

    [Fact]
    public void Paths_never_leave_their_mount()
    {
        File.WriteAllText(Path.Combine(folder, "secret.txt"), "secret");
        Directory.CreateDirectory(Path.Combine(folder, "mounted"));
        using var files = new UnionFileSystem();
        files.Mount(new NativeFileSystem(), "mounted/", folder + "/mounted/", writable: true);
        // The mount with an empty prefix is there for the rooted paths, which do not start with
        // "mounted/".
        files.Mount(new NativeFileSystem(), "", "", writable: true);
        foreach (var path in new[] { "mounted/../secret.txt", @"mounted\..\secret.txt", folder + "/secret.txt", "mounted/./../secret.txt", "c:/secret.txt" })
        {
            Assert.Null(files.OpenReader(path));
            Assert.Null(files.OpenWriter(path));
        }
        // An honest path must still work, or the nulls above would prove nothing.
        using (var writer = files.OpenWriter("mounted/new.txt")) Assert.Equal(3, writer!.Write([1, 2, 3], 3));
        Assert.True(File.Exists(Path.Combine(folder, "mounted/new.txt")));
    }

    public override void Dispose()
    {
        base.Dispose();
        // The tests leave files behind, and without recursive a folder that is not empty cannot be
        // deleted.
        Directory.Delete(folder, recursive: true);
    }
}
