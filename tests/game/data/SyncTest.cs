/*
 * Runs the real DataSyncController against a server that lives in the test. Requests leave through
 * NetworkTalker.Sending into TestServer.Hear, which queues its replies; they reach the controller
 * when a test calls Answer. Begin plays a program start, and Restart renews the world while the
 * Server and Player objects live on. LogOn comes before Enter, and Pass moves the clock, the
 * frames and the disk together.
 */
using Google.Protobuf;
using Pb;
using Protocol;
using QmCore.Data;
using Tests.Engine;
using Tests.Framework;

namespace Tests.Game.Data;

/// <summary>A player's data with a server that the test plays.</summary>
public abstract class SyncTest : WorldTest
{
    readonly HandClock clock = HandClock.At(1_700_000_000);

    protected TestServer Server = new();
    protected readonly Purse Player = new();
    protected readonly List<int> PullsStarted = [], PullsEnded = [];

    protected static DataSyncController Sync => DataSyncController.Instance;
    protected static string Root => DataSyncController.LOCAL_DATA_ROOT;

    protected SyncTest()
    {
        QmTableConst.InitContentLoader();
        Begin();
    }

    /// <summary>The program starts.</summary>
    protected void Begin(Disk? disk = null)
    {
        TimeUtil.DeviceClock = clock;
        if (disk is not null) PlayerFiles.Current.Disk = disk;
        Server.Connect();
        Sync.Initialize();
        Sync.Player = Player;
        // Registered again on each start. The two lists live on through Restart, so a test that
        // wants the pulls of a single logon clears them first.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.DATA_LOGIN_START, args => PullsStarted.Add(((GameEventDefine.LoginPullDataArg)args!).cmdID));
        GameEventManager.Instance.RegisterEvent(GameEventDefine.DATA_LOGIN_END, args => PullsEnded.Add(((GameEventDefine.LoginPullDataArg)args!).cmdID));
    }

    /// <summary>The program ends and starts again.</summary>
    protected void Restart(Disk? disk = null)
    {
        World.Renew();
        Begin(disk);
    }

    protected void Pass(double seconds, double frame = 0.5)
    {
        // The small tolerance keeps rounding left over from repeated subtraction from adding a
        // frame. A rest shorter than a frame still takes a whole one.
        for (var left = seconds; left > 1e-6; left -= frame)
        {
            clock.Now = clock.Now.AddSeconds(frame);
            Step(seconds: (float)frame);
            PlayerFiles.Current.Save();   // a disk that is faster than a frame
        }
    }

    /// <summary>Logs on as the game does, and tells what it took.</summary>
    /// <param name="keepsHere">What the player chooses when asked.</param>
    protected string LogOn(string player = "7", bool keepsHere = true)
    {
        // The third argument tells whether the server knows no request of this player yet.
        Sync.DoBeforeLogin(2, player, Server.SyncId == 0);
        var steps = new List<string>();
        do
        {
            kPullAllData? outcome = null;
            Sync.PullAllDataOnLogin(Server.Logon(), result => outcome = result);
            // No outcome and no validation under way means that the controller waits for the
            // player's choice. Keeping the data here leads on to "push", taking the server's ends
            // the round.
            if (outcome is null && !Sync.InValidation)
            {
                steps.Add("ask");
                DataSyncExport.ChooseProgress(keepsHere);
            }
            // Answers are let through one at a time until the callback reports. If they run out
            // first, the step is noted as "open"; after LogOnAgain the loop starts over with a
            // logon reply built from the server's new state, which gives texts such as "push
            // LogOnAgain Done".
            if (outcome is null) steps.Add("push");
            while (outcome is null && Server.Waiting > 0) Server.Answer(1);
            steps.Add(outcome?.ToString() ?? "open");
        }
        while (steps[^1] == nameof(kPullAllData.LogOnAgain));
        return string.Join(' ', steps);
    }

    protected void Enter()
    {
        Sync.SetNeedUpdateData(false, 0, "");
        Sync.BeforeEnterHallFromLogin();
    }

    protected static void Ask(int cmd = 41003) => Sync.AddDataOffline(cmd, cmd == 41003 ? new GameLevelStartReq() : new GameContinueReq());

    /// <summary>What every request tells of the player.</summary>
    protected sealed class Purse : IPlayerState
    {
        public int Gold, Level = 1;
        /// <summary>
        /// Builds a new object on each call, so a request keeps the values of the moment it was
        /// made.
        /// </summary>
        public GameOfflineUserBaseData Snapshot() => new() { Gold = Gold, CurLevelId = Level };
        public void UpdatePlayerData(GameLogonRsp reply) => (Gold, Level) = (reply.Dimond, reply.CurLevelId);
    }
}

/// <summary>The game server: applies each request once and in order, and answers when the test lets it.</summary>
public sealed class TestServer
{
    readonly Queue<(int Id, IMessage Message)> answers = [];

    public readonly List<int> Heard = [];
    public readonly List<long> Applied = [];
    public readonly Dictionary<int, IMessage> Replies = [];
    public long SyncId;
    public uint ToldAt;
    public int Gold, Level = 1;
    public bool IsDown;

    public void Connect()
    {
        // Answers not yet delivered are lost, as with a broken connection; what the server applied
        // stays.
        answers.Clear();
        NetworkTalker.Instance.Sending = Hear;
    }

    public GameLogonRsp Logon() => new() { SyncId = SyncId, ToldAt = ToldAt, Dimond = Gold, CurLevelId = Level };

    void Hear(int cmd, IMessage message)
    {
        // The request vanishes without a trace or an answer, so the sender keeps it waiting.
        if (IsDown) return;
        Heard.Add(cmd);
        if (message is not IOfflineRequest request)
        {
            if (Replies.TryGetValue(cmd, out var reply)) answers.Enqueue((cmd + 1, reply));
            return;
        }
        var header = request.BaseInfo!;
        var id = header.Syncid;
        // A repeated number is answered again but not applied again. Gaps are accepted: with
        // SyncId at 12, number 15 is applied and SyncId becomes 15.
        if (id > SyncId)
        {
            Applied.Add(id);
            (SyncId, ToldAt, Gold, Level) = (id, header.SvrOccurTime, header.UserData.Gold, header.UserData.CurLevelId);
        }
        answers.Enqueue((41001, new GameOfflineCommRsp { Syncid = id, Cmd = cmd }));
    }

    public int Waiting => answers.Count;

    /// <summary>Lets the oldest answers through, each as often as said.</summary>
    public void Answer(int count = int.MaxValue, int times = 1)
    {
        // An answer can make the controller send its next request at once, so the queue may grow
        // during this loop; count limits how many are taken.
        for (; count > 0 && answers.TryDequeue(out var answer); count--)
            for (var i = 0; i < times; i++) NetworkTalker.Instance.OnNetRecv(new ReturnMsg(answer.Id, 0, answer.Message));
    }
}
