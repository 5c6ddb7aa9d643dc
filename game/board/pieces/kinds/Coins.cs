using coremsg;

/// <summary>A coin of the bonus flies when its time has come, unless the level is over by then.</summary>
sealed class CoinLooks : KindLooks
{
    const float FirstWait = 0.3f, WaitForScreen = 0.01f;   // seconds; the latter before it looks again whether it may come

    float gold_collect_delay;

    public override void Begin() => gold_collect_delay = 0;

    /// <summary>What lay in a box on the board flies as a coin.</summary>
    public override void SetOff() => view.ForceSetSkin("coin");

    public void SetGoldCollectWait(float interval) => gold_collect_delay = FirstWait + interval;

    public override void Update()
    {
        if (gold_collect_delay <= 0) return;
        if (Board.LevelState > (uint)QmEnumLevelStateType.EN_ELST_RESULT_STEPS)
        {
            gold_collect_delay = 0;
            view.SkeletonActive = false;
            return;
        }
        if (!RunsOut(ref gold_collect_delay)) return;
        if (Boards.Screen is { TakesCoins: false })
        {
            gold_collect_delay = WaitForScreen;
            return;
        }
        view.SkeletonActive = true;
        view.ChangeState(EEntityState.Collect);
    }
}
