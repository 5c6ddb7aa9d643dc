using NetProto;
using QmNativeCore;
using VX.Game.Effect;

/// <summary>Plays the tutorial with which every player begins. It costs nothing and gives nothing.</summary>
public sealed class GuideGameController() : QmGameController(LevelType.LevelType_Guide, LevelManager.GuideScene)
{
    public const int TutorialLevel = 100000;

    protected override void OnSceneLoaded()
    {
        Player.LevelDifficulty = LevelDifficulty.LevelDifficulty_Default;
        QmRequest.StartGame(Core, TutorialLevel, Seed, null, Guid.NewGuid().ToString(), Player.GetCurrentAllBuffTypes(), false, 0);
        QmRequest.CollectAll(Core);
    }

    protected override void OnEnd(bool IsSkip) => VXEffectManager.Instance.Clear();
}
