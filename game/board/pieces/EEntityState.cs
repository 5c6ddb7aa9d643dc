/// <summary>What the view of a board object can do. Values without a class of their own are ignored.</summary>
public enum EEntityState
{
    None, Idle, Hint, Crash, Drop, DropEnd, Hit, Born, Switch, InsideExchange, Block, Move, ForceMove, NewReload, PieceFly,
    Reload, Collect, CurtainCollect, VacuumsCollect, PuzzleFlyCrash, Replace, LotusMove, GameEndCollect, Click, Parterre,
    DoubleRainbow, Hp, Rocket, RubberBallFly, RainbowCharge, BreakBound, MovePath, RocketRainbow, DoubleRainbowAbsorb,
    DoubleRainbowHide, VanillaHit, Hide, Show, LotusBase, RRHSwap, RRHRabbitHit, RRHWin, DropMarkChange, BossIdle,
    BossIdleToSp, BossHit, BossDie, BossSkill, BossSkillMove, BossSkillMoveCrash, BossRoadObjHit, BossRoadTeleport, Elevator,
    VariableChange, Rotate, Fire, SingleSwitchOn, SingleSwitchOff, GetOffTrain, GetOnTrain, Arrival, TrainBeHit,
    SimpleCollect, Break, Wait, Wallpaper, GameStart, Merger, AppearAni, TapAni, Count,
}
