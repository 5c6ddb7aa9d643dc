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
        Assert.Equal("D7D2165617D0C34647C3400003509189", Convert.ToHexString(File.ReadAllBytes(Archive), 2048, 16));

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

        Assert.Equal([4, 5], Read(files, @"Scripts\A.lua"));
        Assert.Equal(Script, Read(files, "./scripts/b.lua"));
        Assert.Equal(FileSystem.Result.RESULT_OK, files.Stat("scripts/B.lua", out var entry));
        Assert.Equal(("scripts/b.lua", 16, DateTime.UnixEpoch), (entry!.mPath, entry.mSize, entry.mMtime));
        Assert.Null(files.OpenReader("b.lua"));
        Assert.Null(files.OpenWriter("scripts/b.lua"));
        Assert.Equal(FileSystem.Result.RESULT_ERROR, files.Mkdir("scripts/new"));
    }

    static byte[]? Read(FileSystem files, string name)
    {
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
        for (var cut = 1; cut < whole.Length; cut += 37)
        {
            File.WriteAllBytes(Archive, whole[..cut]);
            using var archive = new VirtualFileSystem();
            Assert.False(archive.Open(Archive, cut % 2 == 0 ? Mode.fileModeRead : Mode.fileModeEdit));
            Assert.StartsWith("VirtualFileSystem.ReadHeader on ", Errors[^1]);
        }
        Assert.True(new FileInfo(Archive).Length > 2048);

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

    [Fact]
    public void An_empty_archive_has_no_files()
    {
        File.WriteAllBytes(Archive, []);
        using var archive = new VirtualFileSystem();
        Assert.True(archive.Open(Archive, Mode.fileModeRead));
        Assert.Null(archive.OpenReader("./a.lua"));
    }

    [Fact]
    public void Paths_never_leave_their_mount()
    {
        File.WriteAllText(Path.Combine(folder, "secret.txt"), "secret");
        Directory.CreateDirectory(Path.Combine(folder, "data"));
        using var files = new UnionFileSystem();
        files.Mount(new NativeFileSystem(), "data/", folder + "/data/", writable: true);
        files.Mount(new NativeFileSystem(), "", "", writable: true);
        foreach (var path in new[] { "data/../secret.txt", @"data\..\secret.txt", folder + "/secret.txt", "data/./../secret.txt", "c:/secret.txt" })
        {
            Assert.Null(files.OpenReader(path));
            Assert.Null(files.OpenWriter(path));
        }
        using (var writer = files.OpenWriter("data/new.txt")) Assert.Equal(3, writer!.Write([1, 2, 3], 3));
        Assert.True(File.Exists(Path.Combine(folder, "data/new.txt")));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
