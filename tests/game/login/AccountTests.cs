/*
 * Plays the account platform's side of sign-in, account linking and purchases, and checks what the
 * game does with each answer. The constructor installs a plugin that notes the name of each call
 * the game makes to the platform in `calls`; a test answers by calling a method of the SDK object
 * by name, mostly through Answer. The tests then compare who the game believes is playing with
 * what the scripts were told. Heard hands out what was noted since it was last asked, so a bare
 * call to it throws away what the start has noted.
 */
using Pb;
using Protocol;
using Tests.Framework;
using Xunit;

namespace Tests.Login;

/// <summary>Who plays, as the account platform tells it.</summary>
public class AccountTests : ScriptTest
{
    /// <summary>
    /// Shared with the plugin, which adds to this same list, so a test sees the calls in the order
    /// in which they were made. xUnit makes a new instance for each test, so the list begins empty.
    /// </summary>
    readonly List<string> calls = [];

    /// <summary>
    /// Runs before each test, so both settings stand before Start. The test for Google sets the
    /// platform to None again once the scripts run.
    /// </summary>
    public AccountTests()
    {
        Activity.Current = new Plugin(calls);
        GameClient.Instance.m_AuthPlatforms = AuthPlatform.Vovedizada;
    }

    sealed class Plugin(List<string> calls) : Activity
    {
        /// <summary>
        /// Drops the arguments, so the tests compare names and their order only.
        /// </summary>
        protected override void OnCall(string method, string[] arguments) => calls.Add(method);
    }

    /// <summary>
    /// The result of Call is asserted, so an answer that the SDK object does not take fails right
    /// here and not later as a puzzling silence.
    /// </summary>
    static void Answer(string method, string text) => Assert.True(VovedizadaSDK.Instance.Object.Call(method, text));

    /// <summary>
    /// Joins user, token, user type, associate code and language with slashes. With nobody signed
    /// in only the number shows, which gives "//0//".
    /// </summary>
    static string Identity => GameClient.Instance is var client ? $"{client.UserId}/{client.ChannelToken}/{client.VovedizadaUserType}/{client.VovedizadaAssociateCode}/{client.Local}" : "";

    [Fact]
    public void The_first_good_answer_says_who_plays_and_its_token_stands_in_no_file()
    {
        Start();
        Heard();
        GameClient.Instance.Login();
        // The parts between underscores are user, token, user type, associate code and language.
        // Here "x" stands where the type's number belongs, so the whole answer is refused and
        // nothing of it is kept.
        Answer("LoginSuccess", "u0_tok0_x_0_en");
        Assert.StartsWith("SDKLoginStatus false; ShowConfirm", Heard());
        Assert.Equal("//0//", Identity);
        // Gives "u1/tok/1/0/en": the type is 1, the code 0, and of "en_US" only the part before
        // the next underscore stays.
        Answer("LoginSuccess", "u1_tok_1_0_en_US");
        Assert.Equal("SDKLoginStatus true", Heard());
        // A second good answer comes too late: the identity stays that of u1, and the scripts hear
        // nothing.
        Answer("LoginSuccess", "u2_tok2_1_0_en");
        Assert.Equal("u1/tok/1/0/en", Identity);
        Assert.Equal("", Heard());
        // Saving first puts the current preferences into the file, so the search covers what was
        // set during the login. "tok" is a part of all three tokens above.
        Preferences.Save();
        Assert.DoesNotContain("tok", File.ReadAllText(Path.Combine(Folders.Persistent, "preferences.json")));
    }

    [Fact]
    public void A_platform_that_never_answers_ends_the_login()
    {
        var clock = HandClock.At(1_700_000_000);
        TimeUtil.DeviceClock = clock;
        Start();
        Heard();
        GameClient.Instance.Login();
        // After 19 seconds nothing is said, and after 20 the login fails, so the limit lies
        // between the two. Moving the clock runs no code; the game notices the time only in Step.
        clock.Now = clock.Now.AddSeconds(19);
        Step();
        Assert.Equal("", Heard());
        clock.Now = clock.Now.AddSeconds(1);
        Step();
        Assert.StartsWith("SDKLoginStatus false; ShowConfirm", Heard());
    }

    /// <summary>
    /// Each row gives the server's status, what the scripts hear at once, the popup that follows,
    /// and user and code afterwards. Status 1 alone links the account; 9 shows the general failure
    /// text.
    /// </summary>
    [Theory]
    [InlineData(1, "BindState 7; OpenPrivacyPolicyPanel", "BindAccount_Success_Tip", "u1/7")]
    [InlineData(2, "", "BindAccount_Fail_Tip2", "/")]
    [InlineData(3, "", "Bound", "/")]
    [InlineData(4, "", "SignCheck_Fail_Tip", "/")]
    [InlineData(5, "", "Server_Error_Tip", "/")]
    [InlineData(9, "", "BindAccount_Fail_Tip", "/")]
    public void The_servers_answer_decides_whether_an_account_is_linked(int status, string told, string popup, string expected)
    {
        // Replaces FireEvent so that a popup is noted by its message and another event by its
        // name, followed by its value if that is a string. The empty Application_Update keeps the
        // scripts' own update from running.
        Start(Recorder + "function Application_Update() end function FireEvent(name, what) Note(name == 'ShowConfirm' and what.messageEnum or name, type(what) == 'string' and what or nil) end");
        var sent = new List<GameBindAccountReq>();
        // Catches what the game sends. The cast makes a request of another type fail the test.
        NetworkTalker.Instance.Sending = (_, message) => sent.Add((GameBindAccountReq)message);
        SettingService.Instance.Init();
        SettingService.Instance.BindGoogle();
        Answer("AssociateSuccess", "u1_sign_google_7");
        // "u1_sign_google_7" is split into account u1, signature "sign" and type 7; "google" names
        // the way of signing in.
        Assert.Equal(("u1", "sign", 7), (sent[0].AccountId, sent[0].PlateUserSign, sent[0].PlateUserType));
        Heard();
        NetworkTalker.Instance.OnNetRecv(new ReturnMsg((int)MSGID.ScGameBindAccountRsp, 0, new GameBindAccountRsp { Status = status }));
        Assert.Equal(told, Heard());
        // The popup is not there together with the events above; it needs some steps to come.
        Step(100);
        Assert.Equal(popup, Heard()!.Trim());
        Assert.Equal(expected, $"{GameClient.Instance.UserId}/{GameClient.Instance.VovedizadaAssociateCode}");
    }

    [Fact]
    public void Signing_in_with_google_keeps_the_account_that_was_linked()
    {
        Start();
        // With no platform chosen, BindGoogle goes by the Google SDK, so the answer below has to
        // be given to that object.
        GameClient.Instance.m_AuthPlatforms = AuthPlatform.None;
        SettingService.Instance.Init();
        SettingService.Instance.BindGoogle();
        GooglePlaySDK.Instance.Object.Call("LoginSuccess", "g1_sign_client");
        NetworkTalker.Instance.OnNetRecv(new ReturnMsg((int)MSGID.ScGameBindAccountRsp, 0, new GameBindAccountRsp { Status = 1 }));
        Assert.Equal(("g1", ""), (GameClient.Instance.UserId, GameClient.Instance.VovedizadaAssociateCode));
    }

    [Fact]
    public void Another_account_is_asked_for_twice()
    {
        // Keeps the popup's data in the global `asked`, so the test can confirm it later by
        // sending the event it names.
        Start(Recorder + "function Application_Update() end function FireEvent(name, what) if name == 'ShowConfirm' then Note(what.messageEnum) asked = what end end");
        Heard();
        // The game already has user u1, so the answer for u2 below is a conflict and leads to the
        // questions.
        GameClient.Instance.UserId = "u1";
        SettingService.Instance.BindFacebook();
        Answer("AssociateSuccess", "u2_sign_facebook_7");
        // The second question comes only after the first is confirmed, and until both are, the
        // platform must not be asked to switch.
        foreach (var question in new[] { "IsSwitchAccount_Tip", "SwitchAccount_SecondConfirm_Tip" })
        {
            Step(100);
            Assert.Equal(question, Heard());
            Assert.DoesNotContain("SwitchAccount", calls);
            Run("GameEventManagerExport.SendEvent(asked.confirm.sendEvent)");
        }
        Assert.Equal(["RelationFacebook", "SwitchAccount"], calls);
        // An empty answer leaves u1 in place. The next one has three parts, user, token and code,
        // so the type stays 0 and the language empty.
        Answer("onSwitchAccount", "");
        Assert.Equal("u1", GameClient.Instance.UserId);
        Answer("onSwitchAccount", "u2_tok2_8");
        Assert.Equal("u2/tok2/0/8/", Identity);
    }

    [Fact]
    public void What_proves_a_purchase_stands_in_no_log()
    {
        var log = "";
        void Note(LogLevel level, string text) => log += text;
        // The event is static and outlives the test, so the handler is taken off again below.
        Log.Written += Note;
        string? paid = "";
        GooglePayPlugin.Init("client", "key");
        GooglePayPlugin.Pay("seeds", order => paid = order);
        // Answers for the store; the order it brings has to reach the callback given to Pay, and
        // must not show up in the log.
        GooglePlaySDK.Instance.Object.Call("purchaseback", "secret-order");
        GooglePlaySDK.Instance.consume("secret-order");
        Log.Written -= Note;
        Assert.Equal("secret-order", paid);
        Assert.DoesNotContain("secret", log);
        Assert.Equal(["registerMessageReceiver", "init", "pay", "consume"], calls);
    }

    [Fact]
    public void The_record_of_the_last_login_lasts_and_its_limit_is_cut()
    {
        var clock = HandClock.At(1_700_000_000);
        TimeUtil.DeviceClock = clock;
        var record = LoginDataHandle.Instance;
        record.Initialize();
        record.RefreshOfflineLogin(kRefreshOfflineLogin.MSDKLoginSuccess, NetworkPlatform.QQ, "open");
        record.SetMaxLevelIndex(7);
        // A lower level after a higher one changes nothing: 7 is what must be found after the
        // restart.
        record.SetMaxLevelIndex(5);
        record.ClearGuestLoginOfflineData();
        // Sets the end 50 seconds ahead, but the check answers 10. Five seconds later it answers
        // 5, so the check has moved the end itself: had it only cut its answer, 45 seconds left
        // would give 10 again.
        record.Data.endtimeLoginFrequencyLimit = clock.Now.AddSeconds(50).Ticks;
        Assert.Equal(10, record.CheckLoginFailFrequencyLimit());
        clock.Now = clock.Now.AddSeconds(5);
        Assert.Equal(5, record.CheckLoginFailFrequencyLimit());

        // Drops the services, so Instance below is another object that can know the values only
        // from what was stored; `record` still holds the old one.
        World.Renew();
        LoginDataHandle.Instance.Initialize();
        var data = LoginDataHandle.Instance.Data;
        Assert.Equal((NetworkPlatform.QQ, "open", false, 7, "0"), (data.platform, data.openid, data.firstLogin, data.maxLevelIndex, data.accountId));
        Assert.Empty(Errors);
    }
}
