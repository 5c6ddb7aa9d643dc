using System.ComponentModel.DataAnnotations;
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>All kinds of objects on the board.</summary>
public sealed class QmPieceTable : CoreTable<QmPieceInfo>;
public sealed class PieceTableUtility : TableAccessor<PieceTableUtility, int, QmPieceInfo, QmPieceTable>;

/// <summary>One trait of a kind. Type tells which of the values counts.</summary>
public sealed class QmProperty
{
    [Tag(1)] public QmEnumProperty Property { get; set; }
    [Tag(2)] public ValueType Type { get; set; }
    [Tag(3)] public bool BoolValue { get; set; }
    [Tag(4)] public int IntValue { get; set; }
    [Tag(5)] public QmEnumCrashProp CrashTypeValue { get; set; }
    [Tag(6)] public EnumRocketTypeProp RocketTypeValue { get; set; }

    /// <summary>The traits, by their own numbers.</summary>
    public enum QmEnumProperty
    {
        Moveable, CrashId, CollectId, MatchCrash, NeighborCrash, ExplodeCrash, Drop, Support, Block,
        CrashType, BombFlash, CauseRelateCrash, RelateCrash, MatchPierce, CrashPierce, DropPierce, DirectDie,
        NoCollectFly, Hp, Rocket, Jam, RocketRainbowColor, IdleOcc, IdleRandomAnim, FlowerId, WolfBorn,
        ChainBarrier, HpCollectId, Variable, BottleTargetId, ChargeCount, PassengerCrash, SteamDrop, HPStore,
        PenetrateDrop, BossNoDamage, TurnMove, CollectAreaType, CollectAreaTarget, RocketType, CollectItem,
    }

    /// <summary>Which value of a trait counts.</summary>
    public enum ValueType { Bool, Int, Crash, RocketTypeV }

    /// <summary>Which special a piece is.</summary>
    public enum QmEnumCrashProp
    {
        Invalid, Normal, Bomb_H, Bomb_V, Bomb_B, Bomb_BB, Rainbow, Avion, Bomb_Cross, Avion_Bomb_V,
        Avion_Bomb_H, Avion_Bomb_B, Avion_Avion, Bomb_Cross_B, Collect_Item,
    }

    /// <summary>What a plane carries.</summary>
    public enum EnumRocketTypeProp { RT_Normal, RT_Bomb_V, RT_Bomb_H, RT_Bomb_B, RT_Avion }
}

/// <summary>What an object shows when it has lost a point.</summary>
public sealed class PieceLoss
{
    [Tag(1)] public int Hp { get; set; }   // the points that are left
    [Tag(2)] public QmAnimationStateDefine.State Animation { get; set; }
    [Tag(3), RowOf(typeof(AudioEventBase))] public int Audio { get; set; }
    [Tag(4), RowOf(typeof(QmEffectInfo))] public int Effect { get; set; }
    [Tag(5)] public int Order { get; set; } = 1000;   // how far the effect stands before the object
    [Tag(6)] public float X { get; set; }   // how far it stands from the object's middle, in cells
    [Tag(7)] public float Y { get; set; }
}

/// <summary>An effect that stays with an object while it rests.</summary>
public sealed class PieceLasting
{
    [Tag(1)] public int Hp { get; set; }   // the points that it belongs to; 0 for any
    [Tag(2), RowOf(typeof(QmEffectInfo))] public int Effect { get; set; }
    [Tag(3)] public int Order { get; set; }
}

/// <summary>A kind of object: its layer, how it behaves and how it looks.</summary>
public sealed class QmPieceInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";
    [Tag(3)] public string Description { get; set; } = "";
    [Tag(4)] public QmEnumLayer Layer { get; set; }
    [Tag(5)] public QmProperty? PropCrashType { get; set; }
    [Tag(6)] public QmProperty? PropMatchCrash { get; set; }   // may be part of a match
    [Tag(7)] public QmProperty? PropNeighbourCrash { get; set; }   // a match next to it hurts it
    [Tag(8)] public QmProperty? PropExplodeCrash { get; set; }   // a blast hurts it
    [Tag(9)] public QmProperty? PropSupport { get; set; }   // holds the piece below in place
    [Tag(10)] public QmProperty PropBlock { get; set; } = null!;   // nothing enters its cell; on every row
    [Tag(11)] public QmProperty PropCollectId { get; set; } = null!;   // the target it counts for at its end; on every row
    [Tag(12)] public QmProperty? PropDrop { get; set; }   // falls
    [Tag(13)] public QmProperty PropMove { get; set; } = null!;   // may be swapped; on every row
    [Tag(14)] public QmProperty? PropCrashId { get; set; }   // pieces with the same one match
    [Tag(15)] public QmProperty? PropBombFlash { get; set; }
    [Tag(16)] public QmProperty? PropCauseRelateCrash { get; set; }   // its end hurts the floor below
    [Tag(17)] public QmProperty? PropRelateCrash { get; set; }   // the end of a piece above hurts it
    [Tag(18)] public QmProperty? PropMatchPierce { get; set; }   // the piece below can still match
    [Tag(19)] public QmProperty? PropCrashPierce { get; set; }   // a blast also hurts what lies below
    [Tag(20)] public QmProperty? PropDropPierce { get; set; }   // the piece below can still fall
    [Tag(21)] public QmProperty PropDirectDie { get; set; } = null!;   // on every row
    [Tag(22)] public QmProperty PropNoCollectFly { get; set; } = null!;   // on every row
    [Tag(23)] public QmProperty PropHp { get; set; } = null!;   // points at the start; on every row
    [Tag(24)] public QmProperty? PropRocket { get; set; }
    [Tag(25)] public QmProperty? PropJam { get; set; }
    [Tag(26)] public QmProperty? PropRocketRainbowColor { get; set; }
    [Tag(27)] public QmProperty PropIdleOcc { get; set; } = null!;   // chance of a little extra while it rests, in per cent; on every row
    [Tag(28)] public QmProperty PropIdleRandomAnim { get; set; } = null!;   // on every row
    [Tag(29)] public QmProperty? PropFlowerId { get; set; }
    [Tag(30)] public QmProperty? PropWolfBorn { get; set; }
    [Tag(31)] public QmProperty? PropChainBarrier { get; set; }
    [Tag(32)] public QmProperty? PropHpCollectId { get; set; }   // the target that each lost point counts for
    [Tag(33)] public QmProperty PropVariable { get; set; } = null!;   // on every row
    [Tag(34)] public QmProperty? PropBottleTargetId { get; set; }
    [Tag(35)] public QmProperty? PropChargeCount { get; set; }
    [Tag(36)] public QmProperty? PropPassengerCrash { get; set; }
    [Tag(37)] public QmProperty? PropSteamDrop { get; set; }
    [Tag(38)] public QmProperty? PropHPStore { get; set; }
    [Tag(39)] public QmProperty? PropPenetrateDrop { get; set; }
    [Tag(40)] public QmProperty? PropBossNoDamage { get; set; }
    [Tag(41)] public QmProperty? PropTurnMove { get; set; }
    [Tag(42)] public QmProperty? PropCollectAreaType { get; set; }
    [Tag(43)] public QmProperty? PropCollectAreaTarget { get; set; }
    [Tag(44)] public QmProperty? PropRocketType { get; set; }
    [Tag(45)] public QmProperty? PropCollectItem { get; set; }
    [Tag(100), RowOf(typeof(QmEffectInfo))] public int SpawnEffect { get; set; }
    [Tag(101)] public int CollectEffect { get; set; }
    [Tag(102)] public int ReserveEffect { get; set; }
    [Tag(103), Required, Asset(typeof(SceneObject))] public string LowResource { get; set; } = "";   // template for weak machines
    [Tag(104)] public int CacheCount { get; set; }
    [Tag(105), RowOf(typeof(AudioEventBase))] public List<int> ClickAudio { get; } = [];
    [Tag(106), RowOf(typeof(AudioEventBase))] public int DieAudio { get; set; }
    [Tag(107), RowOf(typeof(QmAnimationStateGroup))] public string ItemType { get; set; } = "";   // its group in the animation states
    [Tag(108)] public float CollectScale { get; set; }
    [Tag(109)] public int AvatarCount { get; set; }
    [Tag(110), RowOf(typeof(AudioEventBase))] public int SpawnAudio { get; set; }
    [Tag(111)] public string Skin { get; set; } = "";
    [Tag(112)] public float CollectFlySpeed { get; set; }
    [Tag(113), RowOf(typeof(CurveConfigBase))] public int CollectCurve { get; set; }
    [Tag(114)] public CollectTime Collect { get; set; }
    [Tag(115)] public int MeilPriority { get; set; }
    [Tag(116)] public int RocketPriority { get; set; }
    [Tag(117)] public RocketTargetType RocketType { get; set; }
    [Tag(118)] public DrawGroupType DrawGroup { get; set; }
    [Tag(119)] public RenderOrderType RenderOrderChange { get; set; }
    [Tag(120)] public int ParterreItem { get; set; }
    [Tag(121)] public int NormalNewbieId { get; set; }
    [Tag(122), Asset(typeof(SceneObject))] public string MiddleResource { get; set; } = "";
    [Tag(123), Asset(typeof(SceneObject))] public string HighResource { get; set; } = "";
    [Tag(124)] public QmPieceType PieceType { get; set; }
    [Tag(125)] public string RelatedEffect { get; set; } = "";
    [Tag(126)] public bool BornBlockEnabled { get; set; }
    [Tag(127)] public int HpNextId { get; set; }
    [Tag(128)] public int NoHpHp { get; set; }
    [Tag(129)] public int NoHpNextId { get; set; }
    [Tag(130)] public int NoHpPreId { get; set; }
    [Tag(131)] public int BossTrgPriority { get; set; }
    [Tag(132)] public bool BlockTrain { get; set; }
    [Tag(133)] public int LowMemCacheCount { get; set; }
    [Tag(134)] public string SkinPrePath { get; set; } = "";   // skins named by this and the points left

    [Tag(201)] public List<PieceLoss> Losses { get; } = [];
    [Tag(202)] public List<PieceLasting> Lasting { get; } = [];

    /// <summary>From the ground up.</summary>
    public enum QmEnumLayer
    {
        LayerInvalid = 0, LayerBoard = 1, LayerPortal = 2, LayerConveyor = 3, LayerFloor = 4, LayerPiece = 5,
        LayerCoverings = 6, LayerWall = 11, LayerRuntimeFlag = 19, LayerDropTarget = 20, LayerInitTag = 21,
        LayerRuntimeHover = 22, LayerFakeMatch = 23, LayerCount = 24,
    }

    /// <summary>What a kind is, for those who treat it specially.</summary>
    public enum QmPieceType
    {
        TypeUncertain, TypeNormal, TypeBoom, TypeRainbow, TypeBack, TypeCollect, TypeDwarf, TypeMeil,
        TypeParterre, TypeWeekly, TypeJam, TypeCoffee, TypeSerialObstacles, TypeRubberBall, TypeMidDropItem,
        TypeBigObstacle2x2, TypeBigObstacle3x3, TypeRope, TypeWallpaper, TypeCrashCollect,
        TypeShrinkObstacles, TypeRedBottle, TypeWall, TypeRoulette2x2, TypeIcecube,
    }

    /// <summary>What is drawn together.</summary>
    public enum DrawGroupType
    {
        Base, StaticEntity, DynamicEntity, EntityBrown, EntityBlue, EntityGreen, EntityPurple, EntityRed,
        EntityYellow, EntityMeil, EntityLower, EntityBottle, AvionFly, Count,
    }

    /// <summary>In front of what its layer would say.</summary>
    public enum RenderOrderType { TypeLayer, TypeTopObstacle, TypeTopActor, TypeTopObstacle2 }

    /// <summary>What planes aim at.</summary>
    public enum RocketTargetType
    {
        Self, Neighbour, DownDirection, Jam, Dwarf, VanillaDoll, RocketNone, ChainBarrier, Train, DownSteam,
    }

    /// <summary>How long collecting takes.</summary>
    public enum CollectTime { None, Short, Long }

    /// <summary>How it flies.</summary>
    public enum FlyType { Curve, Line }
}
