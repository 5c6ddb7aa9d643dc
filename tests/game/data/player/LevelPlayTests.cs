/*
 * Plays whole levels with the simulation and checks boosters, bought moves and statistics from the
 * player's side. Prepare sets up the player and a map controller once and links the core's events
 * to the game's; Begin and End then enclose each level. The core runs on other threads, so tests
 * step frames through Person.WaitUntil until an effect arrives. A handler on OnSyncStep makes the
 * start request at the first move of a level and collects it in starts.
 */
using coremsg;
using Engine.Content;
using Pb;
using QmCore.Data;
using QmNativeCore;
using Tests.Game.Board;
using Xunit;
using static GameEventDefine;

namespace Tests.Game.Data;

/// <summary>The player's side of a level on the game's own board, with its real simulation.</summary>
public class LevelPlayTests : BoardTest
{
    readonly List<string> news = [];
    readonly List<GameLevelStartReq> starts = [];
    VXMapController level = null!;
    bool hasMoved;

    static PlayerController Player => PlayerController.Instance;
    static Context Core => NativeCoreImport.Context;
    static GameStatics Statics => GameStaticManager.Instance.LastGameStatics;

    /// <summary>Does around the board what a level's controller does.</summary>
    void Prepare()
    {
        Play(1);
        Board.Object.ActiveSelf = false;
        DataSyncController.Instance.Initialize();
        DataSyncController.Instance.DoBeforeLogin(2, "7");
        Player.Init();
        level = Assets.Load<SceneObject>("BoardRoots")!.Copy(Board.Transform.Parent).Add<VXMapController>();
        // Passes the core's state changes on as the game event, which otherwise has no source in
        // this setup.
        Core.OnStateChanged += static (_, state) => GameEventManager.Instance.RaiseEvent(GAMEPLAY_STATE_CHANGE, new GamePlayStateChangedArg { State = (int)state });
        GameEventManager.Instance.RegisterEvent(GAME_READY, _ => news.Add("play"));
        GameEventManager.Instance.RegisterEvent("OnSyncStep", _ =>
        {
            // Boosters are charged through ProcessUseItem at the first move of a level, not when
            // it begins. Begin resets the flag, so each level adds one entry to starts.
            if (hasMoved) return;
            hasMoved = true;
            starts.Add(new());
            Player.ProcessUseItem(starts[^1]);
        });
    }

    void Begin(int map)
    {
        (hasMoved, Player.StartGameLevel) = (false, map);
        // Cleared before the start, so that the wait below can't be satisfied by news from the
        // level before.
        news.Clear();
        Core.Start(multithread: true);
        Statics.Init([]);
        QmRequest.StartGame(Core, map, 5, null, "this one", null, false, 0);
        Person.WaitUntil("play begins", () => news.Count > 0 && IsAtRest);
    }

    /// <summary>
    /// Both are needed: the game state says that moves are possible, IsStable that the board has
    /// stopped moving.
    /// </summary>
    static bool IsAtRest => Core is { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: true };

    void Move(int times)
    {
        using var bot = new BoardPlayer(level);
        // Counts moves from where the level stands now. Each round acts once and runs a frame, and
        // it ends when UseStep has grown by times.
        for (var last = Statics.UseStep + times; Statics.UseStep < last; Step()) bot.Act();
    }

    void End()
    {
        // The core stops first, so it is no longer running while the statistics and the level are
        // taken down.
        Core.Stop();
        Statics.OnClearGame();
        level.DestroyLevel();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Chosen_boosters_come_when_they_are_due_and_are_paid_once(int delay)
    {
        Prepare();
        MapTableUtility.Instance.Get(9)!.OutsideItemStepDelay = delay;
        var planes = 0;
        // Counts completed arrivals of boosters chosen outside the level; other messages add
        // nothing.
        Core.OnEventProtocol += (_, message) => planes += message.body!.evt_outside_complete is null ? 0 : 1;

        Player.SetUseOutSideItem(true, false, false, true);
        Begin(9);
        // Without a delay the plane is there before the first move, but all five are still owned:
        // payment comes with that move and leaves four.
        Assert.Equal((delay == 0 ? 1 : 0, 5), (planes, Player.Avion));
        Move(1);
        Assert.Equal((1, 0, 4), (starts[0].UsePlane, starts[0].UseBoom, Player.Avion));
        if (delay > 0)
        {
            Move(delay - 1);
            // At the third move of a delay of 3 input is locked until the plane has come.
            // GAME_READY is then raised again, hence "play" twice.
            Assert.False(QmInputManager.CachedEnableInput);
            Person.WaitUntil("the plane comes", () => planes == 1);
            Step();
            Assert.Equal(["play", "play"], news);
        }
        Assert.True(QmInputManager.CachedEnableInput);
        End();

        Begin(9);
        // At least one move is needed for the second start request to exist. The choice made for
        // the first level must not carry over, so no plane comes and none is paid.
        Move(Math.Max(delay, 1));
        Person.WaitUntil("play goes on without boosters", () => IsAtRest && QmInputManager.CachedEnableInput);
        Assert.Equal((0, 4, 1), (starts[1].UsePlane, Player.Avion, planes));
        End();
        Assert.Empty(Errors);
    }

    [Fact]
    public void More_moves_cost_more_each_time()
    {
        Prepare();
        Begin(9);
        Move(2);
        var left = Statics.LeftStep;
        Assert.False(Player.CheckCanBuyStep());
        Player.AddMoney(100, default);
        Assert.True(Player.CheckCanBuyStep());
        Player.ContinueStepReq(90);
        Person.WaitUntil("there are more moves", () => Statics.LeftStep > left);
        // The 90 are taken from 100 and the next offer costs 140, so the remaining 10 don't
        // suffice for it.
        Assert.Equal((10, 90, 140), (Player.Money, Player.CurrentGoldCost, Statics.GetRetryInfo()!.cost));
        Assert.False(Player.CheckCanBuyStep());
        Assert.Equal(41008, DataSyncController.Instance.GetFirstValidationCMD());
        Assert.Equal(1, ((GameContinueReq)DataSyncController.Instance.ValidationQueue.current!.data!).Cnt);
        End();
    }

    [Fact]
    public void The_statistics_follow_a_level_to_its_end()
    {
        Prepare();
        Begin(9);
        var map = level.Map.MapInfo!;
        // The result is failed from the beginning and stays so until a win changes it.
        Assert.Equal((9, "this one", map.MaxStep, BattleResult.failed), (Statics.MapID, Statics.GameInstanceID, Statics.LeftStep, Statics.Result));
        Move(2);
        Person.WaitUntil("the board rests", () => IsAtRest);
        Assert.Equal((2, 2, map.MaxStep - 2), (Statics.UseStep, Statics.CostStep, Player.RemainSteps));
        Assert.True(Statics.CrashItemCount >= 6);
        Assert.True(Statics.crashItemlist.Values.Sum() >= Statics.CrashItemCount);
        Assert.Equal(map.Target.Select(static target => (target.Id, target.Count)), Statics.GameTargets.Select(static target => (target.ID, target.TargetCount)));

        QmRequest.Win(Core, 0);
        Person.WaitUntil("it is won", () => Statics.Result == BattleResult.win);
        Assert.Equal(Player.RemainSteps, Player.WinRemainSteps);
        End();
        // Clearing resets the result but leaves the map's number readable.
        Assert.Equal((BattleResult.Invalid, 9), (Statics.Result, Statics.MapID));
    }
}
