using System.Numerics;
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static coremsg.QMEnumIdleDirection;

// What presenters tell the states that they start, and states each other.
public sealed partial class QMEntityController
{
    public QmPieceInfo.QmEnumLayer EnumLayer;

    // A movement: swaps, moves, drops and flights.
    public Vector3 TargetPos;
    public QmVector2 TargetVec2;
    public int TickDuration;   // steps of 1/60 s
    public QMEnumDirection Direction;
    public QMEnumIdleDirection idleDirection, JumpDirection;
    public int SwapState;   // 0 the piece that moves, 1 the one that is pushed
    public int Velocity;
    public int drop_dir = -1;
    public bool AudioEnable;
    public readonly List<Vector3> movePath = [];   // in the world
    public int onceMoveTime;   // steps for each part of the path
    public readonly List<ElevatorStateData> ElevatorData = [];
    public TubeMover? TubeMove;
    public bool insideExchange;
    public uint pieceflytick;

    // An end: crash, hit, replacement.
    public QmEnumCrashType CrashType;
    public QmEnumCrashSource CrashSource = QmEnumCrashSource.EN_CS_AUTO;
    public QmVector2 Center = QmVector2.Invalid;   // where the blast comes from
    public int ObliqueDirection;
    public float Distance;
    public float AnimArg;   // 0 to 1
    public int ReplacedBy;
    public bool needReplaceAnim;
    public string replaceSkin = "";
    public uint replaceTick;

    // A collection.
    public int CollectId;
    public int CollectIndex, Collect_Delay;
    public QmEnumCollectContainerType CollectContainerType;
    public Transform? CollectTarget;   // the icon in the interface that it flies to
    public int CollectTargetInstanceId;
    public float colltect_fly_delay;   // seconds
    public ShuffleSharedParam? Gathering;   // for what flies off with the whole board
    public int curtain_index = -1;   // the curtain, the cleaner or the picture that it flies to
    public int CrashCollectNum, PhonoGraphEffectNum;   // photos or notes that still have to fly

    // A birth and what follows it.
    public QmEnumCreateDataType BornType;
    public int showDelay;
    public bool playIdleRandAnim;
    public int variableTypeId;
    public DropMarkType dropMarkType;
    public bool isDropping;
    public int dropMarkId;   // the kind of what passes
    public EffectItem? SelectEffect;
    public int rubber_type;

    /// <summary>When the piece was last tapped, and which sound comes next.</summary>
    public float ClickLastTick;
    public int ClickNextIndex;

    void ResetFields()
    {
        EnumLayer = default;
        (TargetPos, TargetVec2, TickDuration, Direction) = (default, default, 0, default);
        (idleDirection, JumpDirection) = (EN_IDLE_DIRECTION_NONE, EN_IDLE_DIRECTION_NONE);
        (SwapState, Velocity, drop_dir, AudioEnable) = (0, 0, -1, false);
        movePath.Clear();
        ElevatorData.Clear();
        (onceMoveTime, insideExchange, pieceflytick) = (0, false, 0);

        (CrashType, CrashSource, Center) = (default, QmEnumCrashSource.EN_CS_AUTO, QmVector2.Invalid);
        (ObliqueDirection, Distance, AnimArg) = (0, 0, 0);
        (ReplacedBy, needReplaceAnim, replaceSkin, replaceTick) = (0, false, "", 0);

        (CollectId, CollectIndex, Collect_Delay, CollectContainerType) = (0, 0, 0, default);
        (CollectTarget, CollectTargetInstanceId, colltect_fly_delay, Gathering) = (null, 0, 0, null);
        (curtain_index, CrashCollectNum, PhonoGraphEffectNum) = (-1, 0, 0);

        (BornType, showDelay, playIdleRandAnim, variableTypeId) = (default, 0, false, 0);
        (dropMarkType, isDropping, dropMarkId) = (default, false, 0);
        (SelectEffect, rubber_type) = (null, 0);
        (ClickLastTick, ClickNextIndex) = (0, 0);
    }
}
