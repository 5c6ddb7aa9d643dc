/*
 * Checks the services around a game: preferences on disk, the claim of one program on its data
 * folder, safe file changes, web requests, links and facts about the device. World.Renew plays the
 * part of a new start, after which values must come from the disk again. Writes and requests
 * finish in their own time, so tests poll with SpinUntil for up to five seconds, and call Step
 * inside the wait where the result arrives with a frame. Faults are provoked with real means, such
 * as a folder in the way, a locked file or a server that says nothing, and then looked up in
 * Errors or in the result.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Xunit;

namespace Tests.Engine.Services;

public sealed class ServiceTests : WorldTest
{
    /// <summary>
    /// Worked out anew at each use, because Folders.Persistent can change.
    /// </summary>
    static string PreferenceFile => Path.Combine(Folders.Persistent, "preferences.json");

    [Fact]
    public void Preferences_last_from_run_to_run()
    {
        Preferences.SetFloat("Music_Native", 0.35f);
        Preferences.SetInt("GPU_LEVEL", -2);
        Preferences.SetString("name", "谢谢 \"Tansy\"\n");
        Preferences.SetInt("gone", 1);
        Preferences.Delete("gone");
        // Neither Save nor Step has run by now, so the renewal itself must not lose changes that
        // are still waiting.
        World.Renew();
        Assert.Equal(0.35f, Preferences.GetFloat("Music_Native", 1));
        Assert.Equal(-2, Preferences.GetInt("GPU_LEVEL"));
        Assert.Equal("谢谢 \"Tansy\"\n", Preferences.GetString("name"));
        Assert.False(Preferences.Has("gone"));
        Assert.Equal(5, Preferences.GetInt("gone", 5));
    }

    [Fact]
    public void A_change_is_on_the_disk_soon_after_its_frame_and_a_crash_while_writing_loses_nothing()
    {
        Preferences.SetInt("coins", 12);
        Step();
        // The write may end after Step has returned, so the test waits for the content and not
        // just for the file.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(PreferenceFile) && File.ReadAllText(PreferenceFile).Contains("12"), 5000));

        // New content goes to this second file first. A torn one must neither be read at the start
        // nor hinder the next save.
        File.WriteAllText(PreferenceFile + ".new", "{ \"coi");   // what a crash in the middle of the next write leaves
        World.Renew();
        Assert.Equal(12, Preferences.GetInt("coins"));
        Preferences.SetInt("coins", 13);
        Preferences.Save();
        World.Renew();
        Assert.Equal(13, Preferences.GetInt("coins"));
    }

    [Fact]
    public void Preferences_that_somebody_has_edited_are_read()
    {
        // A byte order mark, a comment and a comma after the last entry are what editors and
        // people leave behind; none of them may count as an error.
        File.WriteAllText(PreferenceFile, "{ // mine\n \"coins\": 12, \"name\": \"Tansy\",\n}", new UTF8Encoding(encoderShouldEmitUTF8Identifier: true));
        Assert.Equal((12, "Tansy"), (Preferences.GetInt("coins"), Preferences.GetString("name")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_save_that_fails_is_tried_again_until_it_works()
    {
        // A folder with the name of the second file makes each write fail, on any system and
        // without special rights.
        var obstacle = Directory.CreateDirectory(PreferenceFile + ".new");
        Preferences.SetInt("coins", 12);
        Step();
        Assert.True(SpinWait.SpinUntil(static () => !Preferences.AreKept, 5000));
        // Twenty seconds pass in frames of one second, time enough for more attempts, and still
        // just one error may be told.
        Step(20, seconds: 1);
        Assert.Contains("preferences", Assert.Single(Errors));

        obstacle.Delete();
        // The next attempt depends on time in the game, so the wait itself has to step the frames.
        Assert.True(SpinWait.SpinUntil(static () => { Step(1, seconds: 1); return Preferences.AreKept; }, 5000));
        Assert.Contains("12", File.ReadAllText(PreferenceFile));

        // Now Save meets the obstacle. The value must stay pending until the renewal, which finds
        // the way free and writes it.
        obstacle.Create();
        Preferences.SetInt("coins", 13);
        Preferences.Save();
        obstacle.Delete();
        World.Renew();
        Assert.Equal(13, Preferences.GetInt("coins"));
    }

    [Fact]
    public void Preferences_that_cannot_be_read_are_left_as_they_are()
    {
        File.WriteAllText(PreferenceFile, "{ \"coins\": \"12\" }");
        // The lock lasts for the first read only. That read fails and yields 0, and it settles the
        // matter for this run: the later Save must not write, although the file is free again, or
        // it would replace content that nobody has seen.
        using (new FileStream(PreferenceFile, FileMode.Open, FileAccess.Read, FileShare.None)) Assert.Equal(0, Preferences.GetInt("coins"));
        Preferences.SetInt("coins", 1);
        Preferences.Save();
        Assert.False(Preferences.AreKept);
        Assert.Single(Errors);
        World.Renew();
        // The old file is intact, and a number written as text is read as a number.
        Assert.Equal(12, Preferences.GetInt("coins"));
    }

    [Fact]
    public void A_data_folder_belongs_to_one_copy_of_the_program()
    {
        // While one claim is held, each further claim on the same folder yields null and raises
        // StartedAgain at the holder; disposing of the holder frees the folder.
        var calls = 0;
        using (var first = OneCopy.Claim(Folders.Persistent)!)
        {
            first.StartedAgain += () => calls++;
            var folder = Folders.Persistent;
            var claims = new OneCopy?[20];
            var callers = Enumerable.Range(0, claims.Length).Select(i => new Thread(() => claims[i] = OneCopy.Claim(folder))).ToList();   // as other programs have: on Windows they wait for the one who listens
            callers.ForEach(static caller => caller.Start());
            callers.ForEach(static caller => caller.Join());
            Assert.All(claims, Assert.Null);
            // Twenty claims must give twenty calls. Frames are stepped during the wait so that the
            // calls can come through.
            Assert.True(SpinWait.SpinUntil(() => { Step(); return calls == 20; }, 5000));
            using var elsewhere = OneCopy.Claim(Directory.CreateDirectory(Path.Combine(Folders.Persistent, "other")).FullName);
            Assert.NotNull(elsewhere);
        }
        using var next = OneCopy.Claim(Folders.Persistent);
        Assert.NotNull(next);
    }

    /// <summary>Only Windows minds.</summary>
    [Fact]
    public void Files_change_although_another_program_looks_into_them_for_a_moment()
    {
        var file = Path.Combine(Folders.Persistent, "coins");
        SafeFile.Write(file, "7"u8);
        LookInto(file);
        SafeFile.Write(file, "8"u8);
        Assert.Equal("8", File.ReadAllText(file));
        LookInto(file);
        SafeFile.Delete(file);
        Assert.False(File.Exists(file));

        static void LookInto(string file)
        {
            // The share mode leaves out deletion, so Windows refuses to replace or delete the file
            // until the reader closes after 150 milliseconds. SafeFile has to outlast that.
            var reader = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            Task.Delay(150).ContinueWith(_ => reader.Dispose());
        }
    }

    /// <summary>
    /// The first text is no JSON at all; the second is valid JSON but holds no set of entries. Both
    /// must lead to the default, one error and an untouched copy.
    /// </summary>
    [Theory]
    [InlineData("{ oops")]
    [InlineData("null")]
    public void Unreadable_preferences_are_kept_aside_and_told(string content)
    {
        File.WriteAllText(PreferenceFile, content);
        Assert.Equal(7, Preferences.GetInt("coins", 7));
        Assert.Contains("preferences", Assert.Single(Errors));
        Assert.Equal(content, File.ReadAllText(PreferenceFile + ".broken"));
    }

    [Fact]
    public void A_routine_waits_for_the_web_while_frames_go_on()
    {
        // Port 0 lets the system choose a free one, which is then read from LocalEndpoint.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var page = new SceneObject("Page").Add<Page>();
        page.Fetch($"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/news");
        // The system takes the connection, but nobody answers yet, so the routine must still be
        // waiting after three frames.
        Step(3);
        Assert.Null(page.Shown);

        using (var visitor = server.AcceptTcpClient())
        {
            Assert.True(visitor.GetStream().ReadAtLeast(new byte[4096], 1) > 0);
            // Content-Length tells the client where the text ends. A 404 is an answer like others:
            // it brings its status and text, and only IsOk is false.
            visitor.GetStream().Write("HTTP/1.1 404 Not Found\r\nContent-Length: 5\r\n\r\nempty"u8);
            Assert.True(SpinWait.SpinUntil(() => { Step(); return page.Shown is not null; }, 5000));
        }
        Assert.Equal((404, "empty", false), (page.Shown!.Value.Status, page.Shown.Value.Text, page.Shown.Value.IsOk));
    }

    sealed class Page : Component
    {
        /// <summary>
        /// Null until the routine has got past its request, which is how the test knows that it
        /// went on.
        /// </summary>
        public HttpResult? Shown;

        public void Fetch(string url) => StartRoutine(Steps(url));

        IEnumerator Steps(string url)
        {
            var request = Http.Get(url);
            yield return request;
            Shown = request.Result;
        }
    }

    /// <summary>
    /// Waits without stepping frames, so a request must come to its end on its own.
    /// </summary>
    static HttpResult Answer(Operation<HttpResult> request)
    {
        Assert.True(SpinWait.SpinUntil(() => request.IsDone, 5000));
        return request.Result;
    }

    /// <summary>
    /// Neither a bad address nor a refused connection may throw; both give status 0, which no real
    /// answer has, and a text in Error.
    /// </summary>
    [Theory]
    [InlineData("no address at all")]
    [InlineData("http://127.0.0.1:1/")]   // nobody listens
    public void A_failed_request_answers_with_a_reason(string url)
    {
        var result = Answer(Http.Get(url));
        Assert.Equal(0, result.Status);
        Assert.NotEqual("", result.Error);
    }

    [Fact]
    public void A_silent_server_is_given_up()
    {
        // Listening is enough for the connection to succeed, so it is the missing answer that uses
        // up the time.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var result = Answer(Http.Get($"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/", timeout: 0.1f));
        Assert.Contains("0.1 seconds", result.Error);
    }

    [Theory]
    [InlineData("https://example.org/help?a=1", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///usr/bin/true", false)]
    [InlineData("calc.exe", false)]
    public void Only_web_and_mail_addresses_are_opened(string url, bool opens)
    {
        var opened = new List<string>();
        var usual = Links.Opener;
        // Replaces the real opener, so no browser starts, and notes the address as it was written.
        // For a refused address it must not be called at all.
        Links.Opener = address => { opened.Add(address.OriginalString); return true; };
        Assert.Equal(opens, Links.Open(url));
        Links.Opener = usual;
        Assert.Equal(opens ? [url] : [], opened);
    }

    [Fact]
    public void The_id_of_a_data_folder_lasts_and_another_folder_has_another()
    {
        var id = Device.UniqueId;
        World.Renew();
        Assert.Equal(id, Device.UniqueId);
        // The id hangs on the folder, so a renewal alone keeps it and a move to another folder
        // changes it.
        Folders.Persistent += "/another";
        World.Renew();
        Assert.NotEqual(id, Device.UniqueId);
    }

    [Fact]
    public void The_device_knows_itself_and_a_test_may_make_it_small()
    {
        Assert.True(Device.Memory > 256 && Device.ProcessorFrequency > 100 && Device.UniqueId.Length == 32);
        // A value set by a test holds until the world is renewed; then the real one is back.
        Device.Memory = 1500;
        Assert.Equal(1500, Device.Memory);
        World.Renew();
        Assert.NotEqual(1500, Device.Memory);
    }
}
