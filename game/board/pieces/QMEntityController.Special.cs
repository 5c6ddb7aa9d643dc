using System.Numerics;
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static EEntityState;

// What only some kinds have. The looks of a kind implement the steps that they need.
public sealed partial class QMEntityController
{
    // Planes that start from the middle of two.
    public Vector3 DoubleRocketStartPos, DoubleRocketEndPos, DoubleRocketStartRoa, DoubleRocketEndRoa;
    public float DoubleRocketInitTime = -1, CurDoubleRocketInitTime = -1;

    const float WaitForScreen = 0.01f;   // seconds before a coin looks again whether it may come

    // Coins and big obstacles that wait before they are collected.
    public float gold_collect_delay, BigObstacol_collect_delay;
    public bool bonus_gold, BigObstacol_collect;

    public int CrashCollectNum, PhonoGraphEffectNum;   // photos or notes that still have to fly
    public int PumpkinBoxLastHp;
    public bool catfoodbox_hor;

    public bool is_have_cat;
    public HpCrashType cur_cat_HpCrashType;

    public HpVinesCrashType cur_VinesCrashType;
    public QmVector2 main_flower_pos;

    public CurTainStatue curTainStatue;
    public int curtain_index = -1;
    public int Puzzle_id;
    public bool IsShowWallpaper;
    public int Wallpaper_state;
    public MsgDataObstacleDirect? _Obstacle_direct;
    public MsgDataShrinkData? _Shrink_direct;

    public MsgDataWallInfo? _wallInfo;
    public uint hp_left, hp_up;
    public float Wall_delay;

    public MsgRouletteHp? _roluetteHpInfo;
    public int hp_red = 2, hp_green = 2, hp_blue = 2, hp_yellow = 2;
    public float Roulette_delay;
    public List<EffectItem>? Roulette_List;
    public Queue<QmAnimationStateDefine.State>? RouletteQueue;

    public int max_vacuums_target, cur_vacuums_target;
    public float vacuums_collect_time = -1;
    public bool vacuums_need_switch_idle;

    void ResetKind()
    {
        (DoubleRocketStartPos, DoubleRocketEndPos, DoubleRocketStartRoa, DoubleRocketEndRoa) = (default, default, default, default);
        (DoubleRocketInitTime, CurDoubleRocketInitTime) = (-1, -1);
        (gold_collect_delay, BigObstacol_collect_delay, bonus_gold, BigObstacol_collect) = (0, 0, false, false);
        (CrashCollectNum, PhonoGraphEffectNum, PumpkinBoxLastHp, catfoodbox_hor) = (0, 0, 0, false);
        (is_have_cat, cur_cat_HpCrashType, cur_VinesCrashType, main_flower_pos) = (false, default, default, default);
        (curTainStatue, curtain_index, Puzzle_id, IsShowWallpaper, Wallpaper_state) = (default, -1, 0, false, 0);
        (_Obstacle_direct, _Shrink_direct) = (null, null);
        (_wallInfo, hp_left, hp_up, Wall_delay) = (null, 0, 0, 0);
        (_roluetteHpInfo, hp_red, hp_green, hp_blue, hp_yellow) = (null, 2, 2, 2, 2);
        (Roulette_delay, Roulette_List, RouletteQueue) = (0, null, null);
        (max_vacuums_target, cur_vacuums_target, vacuums_collect_time, vacuums_need_switch_idle) = (0, 0, -1, false);
        ResetLooksOfKind();
    }

    void UpdateKind()
    {
        if (DoubleRocketInitTime > 0) StartDoubleRocket();
        if (RunsOut(ref Roulette_delay))
        {
            if (IsRoulette) RefreshRoulette(playEffect: true);
            else if (IsDropBox) EffectItem.Play(new EffectParams(1119, this) { Order = RenderOrder + baseOrder + 1000, DeltaPosition = new Vector3(0.14f, -0.16f, 0) });
        }
        if (RunsOut(ref Wall_delay)) RefreshWall();
        if (vacuums_need_switch_idle && RunsOut(ref vacuums_collect_time)) RestVacuum();
        UpdateLooksOfKind();
        if (bonus_gold) WaitForGold();
        if (BigObstacol_collect && RunsOut(ref BigObstacol_collect_delay)) CollectBigObstacle();
    }

    static bool RunsOut(ref float delay)
    {
        if (delay <= 0) return false;
        delay -= Time.Delta;
        return delay <= 0;
    }

    void StartDoubleRocket()
    {
        CurDoubleRocketInitTime += Time.Delta;
        UpdateDoubleRocketInit(Math.Min(CurDoubleRocketInitTime / DoubleRocketInitTime, 1));
        if (CurDoubleRocketInitTime < DoubleRocketInitTime) return;
        (DoubleRocketInitTime, CurDoubleRocketInitTime) = (-1, -1);
        ChangeState(Rocket);
    }

    void RestVacuum()
    {
        (vacuums_need_switch_idle, vacuums_collect_time) = (false, -1);
        GameHelper.EntityPlayAnimation(this, cur_vacuums_target * 2 < max_vacuums_target ? QmAnimationStateDefine.State.Idle5
            : cur_vacuums_target < max_vacuums_target ? QmAnimationStateDefine.State.Idle4 : QmAnimationStateDefine.State.Idle3);
    }

    /// <summary>A coin of the bonus flies when its time has come, unless the level is over by then.</summary>
    void WaitForGold()
    {
        if (gold_collect_delay <= 0) return;
        if (Controller?.LevelState > (uint)QmEnumLevelStateType.EN_ELST_RESULT_STEPS)
        {
            (bonus_gold, gold_collect_delay, SkeletonActive) = (false, 0, false);
            return;
        }
        if (!RunsOut(ref gold_collect_delay)) return;
        if (Boards.Screen is { TakesCoins: false })
        {
            gold_collect_delay = WaitForScreen;
            return;
        }
        (bonus_gold, gold_collect_delay, SkeletonActive) = (false, 0, true);
        ChangeState(Collect);
    }

    void CollectBigObstacle()
    {
        (BigObstacol_collect, BigObstacol_collect_delay) = (false, 0);
        if (CollectTarget is null) Remove();
        else ChangeState(curtain_index >= 0 ? CurtainCollect : Collect);
    }

    partial void UpdateDoubleRocketInit(float rate);
    partial void UpdatePuzzleShow(bool isInit);
    partial void RefreshRoulette(bool playEffect);
    partial void RefreshWall();

    /// <summary>After a skin was shown by an animation.</summary>
    partial void OnSkinPlayed();

    /// <summary>After the whole object has got a new sorting order.</summary>
    partial void OrderKind();

    /// <summary>The board has appeared (0), or what had to be photographed is free (1).</summary>
    public void Present(int state) => PresentKind(state);

    partial void PresentKind(int state);

    /// <summary>Every frame.</summary>
    partial void UpdateLooksOfKind();

    /// <summary>When the view becomes free: takes the fields of these looks back to their first values.</summary>
    partial void ResetLooksOfKind();
}

/// <summary>The part of a curtain that an object shows.</summary>
public enum CurTainStatue { None, Head, Head_L, Head_R, Bottom, Bottom_L, Bottom_R }
