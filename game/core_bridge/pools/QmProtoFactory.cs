/*
 * Connects the codec to the pools, so that decoding a message takes used objects and retiring one
 * gives them back. QmProtoPoolService.Init makes PoolCount pools and passes them to Register,
 * which hands the codec a create and a recycle function for each listed type. The array has two
 * sections: first one pool per QmEnumProto value, then one per entry of Parts. Both sides compute
 * an index in the same way, so PoolCount and Register have to change together.
 */
using coremsg;
using Wire;
using static VX.Core.QmNativeImport.ProtoPool.QmEnumProto;

namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>Which message types are pooled, and under which kind.</summary>
static class QmProtoFactory
{
    /// <summary>
    /// The order of these rows doesn't matter, as the kind picks the pool. A kind without a row
    /// still has its pool, but only callers of the service reach it. CoreMsg is written with its
    /// enum because the message type of that name is in scope too.
    /// </summary>
    static readonly (QmEnumProto Kind, Type Type)[] Kinds =
    [
        (QmEnumProto.CoreMsg, typeof(CoreMsg)), (Init, typeof(MsgInit)), (ObstacleLine, typeof(MsgObstacleLine)), (Shrink, typeof(MsgShrinkData)),
        (Collect, typeof(MsgCollect)), (CurtainCollect, typeof(MsgCurtainTargetCollect)), (LeftOperates, typeof(MsgLeftOperates)),
        (RemoveTool, typeof(MsgRemoveTool)), (Unselect, typeof(MsgUnselect)), (UseTool, typeof(MsgUseTool)), (Select, typeof(MsgSelect)),
        (ButtonDown, typeof(MsgButtonDown)), (Drop, typeof(MsgDrop)), (StopDrop, typeof(MsgStopDrop)), (SyncPos, typeof(MsgSyncPos)),
        (Result, typeof(MsgResult)), (CrashInfo, typeof(MsgCrashInfodMsg)), (GoldLevelSuccess, typeof(MsgGoldLevelSuccessMsg)),
        (Swap, typeof(MsgSwap)), (StopSwap, typeof(MsgStopSwap)), (NewReload, typeof(MsgNewReloadMsg)), (StartReload, typeof(MsgStartReload)),
        (StopReload, typeof(MsgStopReload)), (InsideExchange, typeof(MsgInsideExchange)), (InitCoin, typeof(MsgInitCoin)), (Coin, typeof(MsgCoin)),
        (PuzzleEffect, typeof(MsgPuzzleFlyCrash)), (PosList, typeof(MsgPosList)), (Rocket, typeof(MsgRocket)), (RubberBall, typeof(MsgRubberBall)),
        (QuestionBoxFly, typeof(MsgQuestionBoxFly)), (PieceFly, typeof(MsgCreatePieceFly)), (ConveyorMove, typeof(MsgConveyorMoveInfoDatas)),
        (Wallpaper, typeof(MsgWallpaper)), (Move, typeof(MsgMove)), (VacuumsMove, typeof(MsgVacuumsMove)), (SwapList, typeof(MsgSwapList)),
        (VacuumsTargetChange, typeof(MsgVacuumsTargetChange)), (DropHintList, typeof(MsgDataDropHintList)), (Crash, typeof(MsgCrash)),
        (PieceCrash, typeof(MsgPieceCrash)), (Flash, typeof(MsgFlash)), (Explode, typeof(MsgExplode)), (CrashCombo, typeof(MsgCrashCombo)),
        (Rainbow, typeof(MsgRainbow)), (DualRainbow, typeof(ProtoDualRainbow)), (Hp, typeof(MsgHp)), (Energy, typeof(MsgEnergy)),
        (Create, typeof(MsgCreate)), (Replace, typeof(MsgReplace)), (Pos, typeof(MsgPos)), (MovePath, typeof(MsgMovePath)),
        (VanillaHit, typeof(MsgVanillaHit)), (LotusMove, typeof(MsgLotusMove)), (DropMarkChange, typeof(MsgDropMarkChange)),
        (EntityBreak, typeof(MsgEntityBreak)), (NeedReload, typeof(MsgNeedReload)), (VariableAssign, typeof(MsgVariableAssign)),
        (SimpleMove, typeof(MsgSimpleMove)), (SimpleRemove, typeof(MsgSimpleRemove)), (Rotate, typeof(MsgRotate)),
        (BlockLight, typeof(MsgBlockLight)), (SimpleCollect, typeof(MsgSimpleCollect)), (ForceSyncStatics, typeof(MsgForceSyncStatics)),
        (RouletteHpSync, typeof(MsgRouletteHp)), (WallHpSync, typeof(MsgDataWallInfo)), (PipeDirSync, typeof(MsgDataPipeAll)),
        (CollectTargetChange, typeof(MsgDataCollectTargetChange)),
    ];

    /// <summary>
    /// What stands within events and has no kind of its own. Missing are the links of obstacles and the parts of shrinking ones:
    /// piece views keep those objects, so they are never used again.
    /// </summary>
    static readonly Type[] Parts =
    [
        typeof(MsgBody), typeof(VectorI2), typeof(MsgDataBlock), typeof(MsgDataObject), typeof(MsgDataCollect), typeof(MsgDataSwapPair),
        typeof(MsgDataDropHint), typeof(MsgDataPipeInfo), typeof(ConveyorMoveInfo), typeof(MsgDriftBoardMov), typeof(MsgOutsideItemComplete),
        typeof(MsgRepeatWinItemComplete),
    ];

    /// <summary>One for each kind, then one for each of these parts.</summary>
    public static int PoolCount => (int)Count + Parts.Length;

    /// <summary>From now on decoded messages come from these pools.</summary>
    public static void Register(QmProtoPool[] pools)
    {
        // The kind's own number is the index: Init is 2, so MsgInit uses pools[2].
        foreach (var (kind, type) in Kinds) Register(type, pools[(int)kind]);
        // Parts follow the kinds by position: with Count at 109, MsgBody gets pools[109], VectorI2
        // pools[110] and the last of the 12 parts pools[120], which makes PoolCount 121.
        for (var i = 0; i < Parts.Length; i++) Register(Parts[i], pools[(int)Count + i]);
    }

    /// <summary>
    /// A pool hands out whatever waits in it and looks at the type only when it is empty. Two types
    /// sharing one pool would therefore receive each other's objects, so each type needs its own.
    /// </summary>
    static void Register(Type type, QmProtoPool pool) => Codec.Pool(type, () => pool.Create(type), pool.Recycle);
}
