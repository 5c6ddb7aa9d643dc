/*
 * Checks how the game fetches newer content over HTTP, refuses what is not properly signed, and
 * uses the rest from the next start on. Fill starts a listener that serves the folder `shelf` and
 * writes its address and public key into the game's settings. Publish fills that folder and signs
 * its catalogue, Update runs one check and returns what the scripts heard, and `asked` holds the
 * paths that were requested. World.Renew stands for a restart, after which the resource service
 * and the scripts must be set up again before the next check.
 */
using System.Net;
using System.Security.Cryptography;
using Engine.Content;
using Tests.Framework;
using Tests.Net;
using Xunit;

namespace Tests.Login;

/// <summary>Content that the makers put on their service while the game is out.</summary>
public class ContentUpdateTests : ScriptTest
{
    /// <summary>
    /// Set in Fill, not in the constructor, hence the null that is promised away.
    /// </summary>
    HttpListener service = null!;
    /// <summary>
    /// The private half signs the catalogues; the public half goes into the game's settings, so the
    /// game accepts this test's catalogues and no others.
    /// </summary>
    readonly ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    readonly string shelf = Directory.CreateTempSubdirectory("service").FullName;
    readonly List<string> asked = [];

    protected override void Fill()
    {
        service = WebListening.Start(out var address);
        Task.Run(Serve);
        // The address is written without its final slash, and the key as Base64 of its
        // SubjectPublicKeyInfo form.
        Write("settings/LiveUpdate/gameconfig.xml", $"<S><ContentService value=\"{address.TrimEnd('/')}\"/><ContentKey value=\"{Convert.ToBase64String(key.ExportSubjectPublicKeyInfo())}\"/></S>");
        Write("settings/garden.txt", "old");
    }

    /// <summary>
    /// Answers one request after another. A path is noted before the file is looked for, so a
    /// request that ends in 404 is in `asked` too.
    /// </summary>
    async Task Serve()
    {
        while (service.IsListening)
        {
            var call = await service.GetContextAsync();   // ends with an error when the test does
            var path = call.Request.QueryString["path"]!;
            asked.Add(path);
            if (File.Exists(Path.Combine(shelf, path))) call.Response.OutputStream.Write(File.ReadAllBytes(Path.Combine(shelf, path)));
            else call.Response.StatusCode = 404;
            call.Response.Close();
        }
    }

    /// <summary>Puts the program's content on the service with another garden.</summary>
    void Publish(int number, string garden = "new")
    {
        // Copies the whole content, so that garden.txt is the one file that differs from what the
        // program has. The catalogue holds a hash of each file and must therefore be written last;
        // a change after it makes the two disagree, which the test of refusals uses.
        foreach (var file in Directory.GetFiles(Output, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(shelf, Path.GetRelativePath(Output, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        File.WriteAllText(Path.Combine(shelf, "settings/garden.txt"), garden);
        ContentCatalogue.Write(shelf, LoginModule.GetVersion(), number, key);
    }

    /// <summary>
    /// Forgets what was heard and asked before, starts a check and polls until its end is heard.
    /// The pieces are joined with "; " and split again, which drops empty ones. Lines that begin
    /// with "update" are left out, so the expected texts name only the beginning, the size and the
    /// end.
    /// </summary>
    string Update()
    {
        Heard();
        asked.Clear();
        LoginModuleExport.CheckUpdate();
        var heard = "";
        Net.NetTest.Until(() => (heard += Heard() + "; ").Contains("EndCheckUpdate"));
        return string.Join("; ", heard.Split("; ", StringSplitOptions.RemoveEmptyEntries).Where(static line => !line.StartsWith("update")));
    }

    static string Garden => Assets.Load<DataFile>("settings/garden")?.Text ?? "none";

    [Fact]
    public void New_content_comes_whole_and_counts_from_the_next_start_on()
    {
        Start();
        Publish(3);
        Assert.Equal("StartCheckUpdate; StartUpdate 100.00; EndCheckUpdate true", Update());
        // The catalogue and its signature come first, and then only the file whose content differs
        // from the program's.
        Assert.Equal(["catalogue.txt", "catalogue.sig", "settings/garden.txt"], asked);
        // The fetched text is not in use yet; it takes a restart.
        Assert.Equal("old", Garden);
        World.Renew();
        Assert.Equal("new", Garden);
        ResourceService.Instance.Initialize();
        Lua.Init();
        // The service still offers number 3, which the game now has, so there is no StartUpdate.
        Assert.Equal("StartCheckUpdate; EndCheckUpdate true", Update());
        // The content differs, but its number 2 is below 3, so it is not taken.
        Publish(2, "older");
        Assert.Equal("StartCheckUpdate; EndCheckUpdate true", Update());
        Assert.Equal("new", Garden);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Content_that_has_failed_is_not_fetched_again_but_newer_one_is()
    {
        using var host = new Host(new HostOptions(HostMode.None));   // the program has not been told to quit
        Start();
        Publish(3, "broken");
        Update();
        World.Renew();
        Assert.Equal("broken", Garden);
        // Marks the content in use as failed; the next start then goes without it.
        Assert.True(ContentUpdates.Blame("test"));
        World.Renew();
        Assert.NotEqual("broken", Garden);

        Assets.Open(Output);
        ResourceService.Instance.Initialize();
        Lua.Init();
        // Number 3 is still on the service, but it was blamed, so the game reads the catalogue at
        // most and leaves the file alone. Number 4 below is fetched as usual.
        Assert.Equal("StartCheckUpdate; EndCheckUpdate true", Update());
        Assert.DoesNotContain("settings/garden.txt", asked);
        Publish(4, "mended");
        Assert.Equal("StartCheckUpdate; StartUpdate 100.00; EndCheckUpdate true", Update());
        World.Renew();
        Assert.Equal("mended", Garden);
    }

    [Fact]
    public void Whoever_asks_again_meanwhile_is_told_of_the_same_update()
    {
        Start();
        Publish(3);
        // The first check is still under way when Update asks again. The second caller hears the
        // whole course from beginning to end, and yet the file is fetched once.
        LoginModuleExport.CheckUpdate();
        Assert.Equal("StartCheckUpdate; StartUpdate 100.00; EndCheckUpdate true", Update());
        Assert.Single(asked, "settings/garden.txt");
    }

    /// <summary>
    /// Each fault is made after a valid Publish, so it is the only thing wrong.
    /// </summary>
    [Theory]
    [InlineData("a changed file")]
    [InlineData("a missing file")]
    [InlineData("a changed catalogue")]
    [InlineData("another's signature")]
    [InlineData("a file outside")]
    public void Content_that_is_not_the_makers_own_is_refused(string fault)
    {
        Start();
        Publish(3);
        var (garden, catalogue) = (Path.Combine(shelf, "settings/garden.txt"), Path.Combine(shelf, "catalogue.txt"));
        switch (fault)
        {
            case "a changed file": File.WriteAllText(garden, "bad"); break;
            case "a missing file": File.Delete(garden); break;
            case "a changed catalogue": File.AppendAllText(catalogue, " "); break;
            // The catalogue is right in itself but signed with a fresh key, which the game's
            // settings do not name.
            case "another's signature": ContentCatalogue.Write(shelf, LoginModule.GetVersion(), 3, ECDsa.Create(ECCurve.NamedCurves.nistP256)); break;
            default:
                // The entry holds hash, length and path, and the path climbs out of the content
                // folder. The signature is made anew over this text, so it is valid and the
                // refusal has to come from the entry.
                File.WriteAllText(catalogue, $"{LoginModule.GetVersion()} 3\n{ContentCatalogue.Hash("new"u8)} 3 ../../evil.txt\n");
                File.WriteAllBytes(Path.Combine(shelf, "catalogue.sig"), key.SignData(File.ReadAllBytes(catalogue), HashAlgorithmName.SHA256));
                break;
        }
        Assert.EndsWith("EndCheckUpdate false", Update());
        Assert.Single(Errors);
        World.Renew();
        Assert.NotEqual("new", Garden);
        Assert.False(File.Exists(Path.Combine(Folders.Persistent, "evil.txt")));
    }

    public override void Dispose()
    {
        // Closing the listener ends Serve, which reads from the folder that is deleted next.
        service.Close();
        Directory.Delete(shelf, recursive: true);
        base.Dispose();
    }
}
