/*
 * Runs a long random sequence of program deaths for two accounts, each with its own server, on one
 * shared folder. Every round restarts on a disk that fails after a random number of steps, logs on
 * or stays offline, checks what survived and then plays on until the disk dies or the frames run
 * out. Done and Safe bound what the disk may hold at the next start. At the end both accounts log
 * on with a working disk, and the server must have applied each surviving deed once and in order.
 */
using VX.Game;
using Xunit;

namespace Tests.Game.Data;

/// <summary>Two players take turns on one computer, and whatever can go wrong does, over and over.</summary>
public class CrashTests : SyncTest
{
    const int Deaths = 1000;

    /// <summary>What a player has done. Each deed changes two records and makes a request.</summary>
    sealed class Account
    {
        public readonly TestServer Server = new();
        /// <summary>
        /// Done counts the deeds made and Safe those known to be on disk; the truth after a death
        /// lies between them.
        /// </summary>
        public int Done, Safe;
    }

    /// <summary>
    /// Looked up on each use, because a restart replaces the data behind Sync.
    /// </summary>
    static LevelGoldCost Spent => ((LevelGoldCostClientData)Sync.GetLogicData(kDataLogicTag.LevelGoldCost)!).Data.GetLevelGoldCost(1);
    static EasterEggsInfo Egg => ((EasterEggsClientData)Sync.GetLogicData(kDataLogicTag.EasterEggs)!).Data.InsideEasterEggsPort.GetEasterEggsInfo(1);

    [Fact]
    public void Nothing_is_lost_or_counted_twice_however_often_the_program_dies()
    {
        // The fixed seed repeats the same deaths in each run, so a failure can be reproduced.
        var random = new Random(7);
        var accounts = new Dictionary<string, Account> { ["anna"] = new(), ["ben"] = new() };
        for (var death = 0; death < Deaths; death++)
        {
            var (name, account) = accounts.ElementAt(random.Next(2));
            Server = account.Server;
            var disk = new MortalDisk(random.Next(60));
            Restart(disk);
            Server.IsDown = random.Next(4) == 0;
            if (Server.IsDown) Sync.DoBeforeLogin(0, name);
            else LogOn(name);

            // What was on the disk is still there, and all of it belongs together.
            Assert.InRange(Spent.gold_cost, account.Safe, account.Done);
            // A deed raises both records and the sync id by one, so any difference means that only
            // part of it was saved.
            Assert.Equal((Spent.gold_cost, (long)Spent.gold_cost), (Egg.type, Sync.syncId));
            // The server may lag behind by the requests still waiting here, but by no more, and it
            // may not be ahead.
            Assert.InRange(Server.SyncId, Sync.syncId - Sync.GetValidationCount(), Sync.syncId);
            // Deeds that did not reach the disk are gone. With Done 12 and Safe 10 the disk may
            // hold 11, and counting goes on from there.
            account.Done = Spent.gold_cost;

            Enter();
            Play(account, disk, random);
        }
        foreach (var (name, account) in accounts)
        {
            Server = account.Server;
            Restart();
            Server.IsDown = false;
            LogOn(name);
            Assert.Equal((account.Done, (long)account.Done), (Spent.gold_cost, Server.SyncId));
            // The ids 1 to Done in sequence: a gap would be a lost request, a repetition one
            // counted twice.
            Assert.Equal(Enumerable.Range(1, account.Done).Select(static id => (long)id), Server.Applied);
            // Guards against a run in which hardly any deed survived and the checks above said
            // little.
            Assert.True(account.Done > Deaths / 4);
        }
    }

    void Play(Account account, MortalDisk disk, Random random)
    {
        for (var frame = 0; frame < 40 && !disk.IsDead; frame++)
        {
            if (random.Next(3) == 0) Act(account);
            Pass(0.5);
            // A frame that ends with the disk alive must have saved everything done so far.
            if (!disk.IsDead) account.Safe = account.Done;
            // The numbers 10 and 11 match no case, so in some frames nothing happens to the
            // network.
            switch (random.Next(12))
            {
                case < 6: Server.Answer(times: random.Next(1, 3)); break;
                case 6: Server.Connect(); break;   // the answers are lost
                case 7: GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_LOST); break;
                case 9: Server.IsDown = !Server.IsDown; break;   // what is sent gets lost
                case 8: GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH); break;
            }
        }
    }

    void Act(Account account)
    {
        // Raised before the work, so that it stays the upper bound even if the disk dies halfway
        // through the deed.
        account.Done++;
        Spent.gold_cost++;
        Egg.type++;
        Sync.GetLogicData(kDataLogicTag.LevelGoldCost)!.Save();
        Sync.GetLogicData(kDataLogicTag.EasterEggs)!.Save();
        Ask();
    }
}
