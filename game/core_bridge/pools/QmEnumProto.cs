/*
 * Numbers the pools that QmProtoPoolService keeps in one array, so a value serves directly as an
 * index. QmProtoFactory ties kinds to message types for the codec, while callers of the service
 * name a kind to create or recycle. EntityController, for one, has a pool but no entry in the
 * factory's table.
 */
namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>What the pools keep, by kind.</summary>
public enum QmEnumProto
{
    EntityController, CoreMsg, Init, ObstacleLine, Shrink, Collect, CurtainCollect, VacuumsCollect, LeftOperates,
    RemoveTool, Unselect, UseTool, Select, ButtonDown, Drop, StopDrop, SyncPos, UpdateEntityPos, Result, CrashInfo,
    GoldLevelSuccess, Swap, StopSwap, NewReload, StartReload, StopReload, InsideExchange, InitCoin, Coin, PuzzleEffect,
    PosList, Rocket, RubberBall, QuestionBoxFly, PieceFly, ConveyorMove, Wallpaper, Move, VacuumsMove, SwapList,
    VacuumsTargetChange, DropHintList, Crash, PieceCrash, Flash, Explode, CrashCombo, Rainbow, DualRainbow, Hp, Energy,
    Create, Replace, Pos, MovePath, VanillaHit, LotusMove, RRHSwap, RRHRabbitHit, RRHTarget, RRHWin, RRHFright,
    DropMarkChange, BossHit, BossStateChange, BossSkill, BossSkillTarget, BossSkillTargetEffect, BossSkillMoveEffect,
    BossHPReset, BossHPDelta, BossRoadObjHit, BossRoadTeleport, BossRoadTeleportStart, EntityBreak, ElevatorMoveBegin,
    ElevatorMoveEnd, ChainBarrierCreate, ChainBarrierCrash, LockInit, BottleInit, LockCollect, BottleLevelUp, NeedReload,
    VariableAssign, SimpleMove, Board, GetOnOrOffTrain, SimpleRemove, UpdateTrainMoveEffect, TrainHit, CannonFire, Rotate,
    SingleSwitchInit, SingleSwitchFlip, SingleSwitchStep, BlockLight, SimpleCollect, PuzzleNotice, PuzzleRemove,
    DoubleSwitchInit, DoubleSwitchFlip, DoubleSwitchStep, ForceSyncStatics, RouletteHpSync, TurnMoveSwap, WallHpSync,
    /// <summary>
    /// Count must stay last: it is the number of kinds, here 109, and the pools from that index on
    /// belong to the factory's parts.
    /// </summary>
    PipeDirSync, CollectTargetChange, Count,
}
