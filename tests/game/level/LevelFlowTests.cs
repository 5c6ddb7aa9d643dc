using coremsg;
using Pb;
using QmNativeCore;
using Xunit;

namespace Tests.Game.Level;

/// <summary>Levels from the road to their result, in the real game.</summary>
public class LevelFlowTests : GameTest
{
    readonly List<(string Name, IOfflineRequest Request)> told = [];

    static PlayerController Player => PlayerController.Instance;
    static PlayerHeartService Hearts => PlayerHeartService.Instance;
    static GameControllerManager Levels => GameControllerManager.Instance;
    static Context Core => NativeCoreImport.Context;

    static bool IsAtRest => Core is { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: true };

    void EnterGarden()
    {
        Person.Click("Play");
        WaitFor("Garden");
    }

    static void Play(int number)
    {
        Run($"require('level').play({number})");
        WaitFor("Battle");
        Person.WaitUntil("the level waits for a move", static () => IsAtRest);
    }

    [Fact]
    public void Try()
    {
        EnterGarden();
        Play(1);
        QmRequest.Win(Core, 0);
        Person.WaitUntil("won", () => Levels.CurrentState == QmGameController.RunningState.Invalid, 60);
        Person.Wait(1);
        Assert.Fail(string.Join("|", Person.Reads()) + string.Join("\n", Errors) + Player.CurrentLevel + " " + Player.Money + " " + Player.Star + " " + Hearts.Heart);
    }
}
