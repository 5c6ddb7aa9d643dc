/*
 * Links the values of EEntityState to pools, each with a function that makes the state object for
 * it. To add a state, write its class, derived from QmEntityState like the others, and give it an
 * entry in this table; indexing the table with a value that has no entry throws a
 * KeyNotFoundException. Idle is the one that others lean on: momentary states and, by default,
 * those that wait for an animation change to it when they are over.
 */
using static EEntityState;

/// <summary>The class of each state of a view. A state is a class and a line here.</summary>
static class PieceStates
{
    /// <summary>
    /// The key decides which class runs, and the names don't always match: Rocket makes a
    /// QmEntityBoomerangState, Reload a QmEntityShuffleReloadState and PieceFly a
    /// QmEntityCreatePieceFly, so look here before changing a class by its name. The order of the
    /// entries has no effect, but a key written twice would silently keep only the later one. The
    /// functions are static and capture nothing, so a state can't get its view through them. As
    /// pooled objects may serve again, a state with fields should set them in OnEnter, as
    /// QmEntityElevatorState does with its index and time.
    /// </summary>
    public static readonly Dictionary<EEntityState, QmStatePool> Pools = new()
    {
        [Idle] = new(static () => new QmEntityIdleState()),
        [Hint] = new(static () => new QmEntityHintState()),
        [Click] = new(static () => new QmEntityClickState()),
        [Hide] = new(static () => new QmEntityHideState()),
        [Show] = new(static () => new QmEntityShowState()),
        [TapAni] = new(static () => new QmEntityTapAniState()),
        [EEntityState.Wait] = new(static () => new QmEntityWaitState()),

        // To another cell
        [Switch] = new(static () => new QmEntitySwitchState()),
        [Block] = new(static () => new QmEntityBlockState()),
        [Move] = new(static () => new QmEntityMoveState()),
        [ForceMove] = new(static () => new QmEntityForceMoveState()),
        [MovePath] = new(static () => new QmEntityMovePathState()),
        [Drop] = new(static () => new QmEntityDropState()),
        [DropEnd] = new(static () => new QmEntityDropEndState()),
        [NewReload] = new(static () => new QmEntityNewReloadState()),
        [Reload] = new(static () => new QmEntityShuffleReloadState()),
        [InsideExchange] = new(static () => new QmEntityInsideExchangeState()),
        [LotusBase] = new(static () => new QmEntityLotusBaseState()),
        [Rotate] = new(static () => new QmEntityRotateState()),
        [Elevator] = new(static () => new QmEntityElevatorState()),
        [GetOnTrain] = new(static () => new QmEntityGetOnTrainState()),
        [GetOffTrain] = new(static () => new QmEntityGetOffTrainState()),
        [Arrival] = new(static () => new QmEntityArrivalState()),

        // Beginnings
        [Born] = new(static () => new QmEntityBornState()),
        [PieceFly] = new(static () => new QmEntityCreatePieceFly()),
        [GameStart] = new(static () => new QmEntityGameStartState()),
        [AppearAni] = new(static () => new QmEntityAppearAniState()),

        // Damage and ends
        [Hit] = new(static () => new QmEntityHitState()),
        [Hp] = new(static () => new QmEntityHpState()),
        [Fire] = new(static () => new QmEntityFireState()),
        [VanillaHit] = new(static () => new QmEntityVanillaHitState()),
        [TrainBeHit] = new(static () => new QmEntityTrainBeHitState()),
        [Parterre] = new(static () => new QmEntityParterreState()),
        [DropMarkChange] = new(static () => new QmEntityDropMarkChangeState()),
        [VariableChange] = new(static () => new QmEntityVariableChangeState()),
        [Wallpaper] = new(static () => new QmEntityWallpaperState()),
        [Break] = new(static () => new QmEntityBreakState()),
        [BreakBound] = new(static () => new QmEntityBreakBoundState()),
        [Crash] = new(static () => new QmEntityCrashState()),
        [Replace] = new(static () => new QmEntityReplaceState()),
        [Merger] = new(static () => new QmEntityMergerState()),

        // Flights off the board, and specials at work
        [Collect] = new(static () => new QmEntityCollectState()),
        [CurtainCollect] = new(static () => new QmEntityCurtainCollectState()),
        [VacuumsCollect] = new(static () => new QmEntityVacuumsCollectState()),
        [SimpleCollect] = new(static () => new QmEntitySimpleCollectState()),
        [GameEndCollect] = new(static () => new QmEntityGameEndCollectState()),
        [PuzzleFlyCrash] = new(static () => new QmEntityPuzzleFlyCrashState()),
        [Rocket] = new(static () => new QmEntityBoomerangState()),
        [RubberBallFly] = new(static () => new QmEntityRubberFly()),
        [RocketRainbow] = new(static () => new QmEntityRocketRainbowState()),
        [RainbowCharge] = new(static () => new QmEntityRainbowChargeState()),
        [DoubleRainbow] = new(static () => new QmEntityDoubleRainbowState()),
        [DoubleRainbowAbsorb] = new(static () => new QmEntityDoubleRainbowAbsorbState()),
        [DoubleRainbowHide] = new(static () => new QmEntityDoubleRainbowHideState()),
    };
}
