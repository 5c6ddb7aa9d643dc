using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>All levels.</summary>
public sealed class QmMapTable : CoreTable<QmMapInfo>;
public sealed class MapTableUtility : TableAccessor<MapTableUtility, int, QmMapInfo, QmMapTable>;

/// <summary>A target: what to collect and how much of it.</summary>
public sealed class QmCollectInfo
{
    [Tag(1), RowOf(typeof(CollectItemBase))] public int Id { get; set; }
    [Tag(2)] public int Count { get; set; }
}

/// <summary>One draw of a pool and its weight.</summary>
public sealed class QmItemPoolElement
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public int Probability { get; set; }
}

/// <summary>Pieces that planes aim at.</summary>
public sealed class QmMapRocketInfo
{
    [Tag(1)] public List<int> PieceId { get; } = [];
}

/// <summary>A level. Lists with one entry for each cell go row by row from the top left.</summary>
public sealed class QmMapInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";   // the number shown
    [Tag(3)] public string Bg0 { get; set; } = "";
    [Tag(4)] public string Bg1 { get; set; } = "";
    [Tag(5)] public string Attachments { get; set; } = "";
    [Tag(6)] public string Decoration { get; set; } = "";
    [Tag(7)] public int Mode { get; set; }
    [Tag(8)] public int DropHint { get; set; }   // 1 = shows the way of drop items
    [Tag(9)] public int Diff { get; set; }   // 0, 1, 2
    [Tag(10)] public int Star { get; set; }
    [Tag(11)] public int Row { get; set; }
    [Tag(12)] public int Column { get; set; }
    [Tag(13)] public List<int> Board { get; } = [];   // 10001 void; 10004, 10005, 10013 to 10015 and 10020 holes; others carry pieces
    [Tag(14)] public List<string> Pieces { get; } = [];   // "id" or "id:arguments"
    [Tag(15)] public List<string> Floor { get; } = [];   // "id" or "id:arguments"
    [Tag(16)] public List<int> Conveyor { get; } = [];
    [Tag(17)] public List<string> Coverings { get; } = [];   // "id" or "id:arguments"
    [Tag(18)] public int MaxStep { get; set; }
    [Tag(19)] public List<QmCollectInfo> Target { get; } = [];
    [Tag(20)] public List<BornBlock> Drops { get; } = [];
    [Tag(21)] public List<QmItemPoolElement> ItemsPool { get; } = [];   // for players of normal skill
    [Tag(22)] public int PoolId { get; set; }
    [Tag(23)] public int JigsawMaxNum { get; set; }
    [Tag(24)] public List<int> CreateBlocks { get; } = [];
    [Tag(25)] public List<QmMapRocketInfo> RocketTargets { get; } = [];
    [Tag(26)] public List<DropItemsData> DropItemPools { get; } = [];
    [Tag(27)] public List<int> DropItemIndexes { get; } = [];
    [Tag(28), RowOf(typeof(TableLevelGuide))] public int LevelGuideId { get; set; }   // runs first, once
    [Tag(29)] public int OutsideItemStepDelay { get; set; }   // moves before chosen boosters arrive
    [Tag(30)] public int OutsideCompleteMapLevelGuideId { get; set; }
    [Tag(31)] public List<int> PiecesB { get; } = [];
    [Tag(32)] public int EnergyB { get; set; }
    [Tag(33)] public List<QmItemPoolElement> ItemsPoolB { get; } = [];
    [Tag(34)] public int SchemeBCount { get; set; }   // every so many tries are harder
    [Tag(35)] public List<CollectBlock> Collects { get; } = [];
    [Tag(36)] public List<DropDirection> DropDirectionS { get; } = [];
    [Tag(37)] public List<QuestionBoxDataS> QuestionBox { get; } = [];
    [Tag(38)] public List<int> DirectionEffect { get; } = [];
    [Tag(39)] public List<QmItemPoolElement> SprogItemsPool { get; } = [];   // for weak players
    [Tag(40)] public List<QmItemPoolElement> SupperItemsPool { get; } = [];   // for strong players
    [Tag(41)] public List<int> DwarfArea { get; } = [];
    [Tag(42)] public List<DwarfData> Dwarfs { get; } = [];
    [Tag(46)] public int MaxAcorns { get; set; }
    [Tag(47)] public int AcornRatio { get; set; }
    [Tag(48)] public string jigsawPool { get; set; } = "";
    [Tag(51)] public int MaxCups { get; set; }
    [Tag(52)] public int TotalCups { get; set; }
    [Tag(53)] public int CupRatio { get; set; }
    [Tag(54)] public List<CupInfo> CupBlocks { get; } = [];
    [Tag(55)] public List<RocketTargetPriority> rocketTargetPrioritys { get; } = [];
    [Tag(61)] public List<LotusData> Lotus { get; } = [];
    [Tag(62)] public List<ElevatorData> Elevators { get; } = [];
    [Tag(66)] public List<LinkBlock> LinkBlocks { get; } = [];
    [Tag(71)] public List<PortalData> Portal { get; } = [];
    [Tag(72)] public List<DriftBoardData> DriftBoard { get; } = [];
    [Tag(76)] public List<int> Glowworms { get; } = [];
    [Tag(81)] public List<bool> Miels { get; } = [];
    [Tag(86)] public int MaxMagicCandies { get; set; }
    [Tag(87)] public int MagicCandyRatio { get; set; }
    [Tag(91)] public List<RRHData> RRHPath { get; } = [];
    [Tag(92)] public List<QmCollectInfo> RRHTarget { get; } = [];
    [Tag(93)] public List<QmCollectInfo> MinorTarget { get; } = [];
    [Tag(94)] public int WolfMoveToRabbitRatio { get; set; }
    [Tag(95)] public int WolfMoveStep { get; set; }
    [Tag(96)] public int MaxWolves { get; set; }
    [Tag(97)] public int NoWolfRounds { get; set; }
    [Tag(98)] public int RabbitMoveStep { get; set; }
    [Tag(99)] public int RRHPlayerOperate { get; set; }
    [Tag(106)] public List<int> Parterre { get; } = [];
    [Tag(111)] public List<BossData> Bosses { get; } = [];
    [Tag(112)] public int BossBomb1Damage { get; set; } = 10;
    [Tag(113)] public int BossBomb2Damage { get; set; } = 10;
    [Tag(114)] public int BossBomb3Damage { get; set; } = 15;
    [Tag(115)] public int BossBomb4Damage { get; set; } = 20;
    [Tag(116)] public int BossAvionDamage { get; set; } = 5;
    [Tag(117)] public int BossRocketDamage { get; set; } = 5;
    [Tag(118)] public int BossDoubleRainbowDamage { get; set; } = 20;
    [Tag(119)] public int BossShovelDamage { get; set; } = 5;
    [Tag(120)] public int BossCrossDamage { get; set; } = 10;
    [Tag(121)] public int BossFirecrackerDamage { get; set; } = 5;
    [Tag(122)] public int BossCannonDamage { get; set; } = 10;
    [Tag(141)] public List<ChainBarrierData> ChainBarriers { get; } = [];
    [Tag(146)] public List<LockData> Locks { get; } = [];
    [Tag(147)] public List<BottleData> Bottles { get; } = [];
    [Tag(148)] public List<BottleData> Ropeways { get; } = [];
    [Tag(151)] public Position? PuzzleCenter { get; set; }
    [Tag(152)] public List<PuzzleBornData> PuzzleInits { get; } = [];
    [Tag(153)] public List<PuzzleBornData> PuzzleBorn { get; } = [];
    [Tag(156)] public List<CannonData> Cannons { get; } = [];
    [Tag(161)] public List<SteamData> Steams { get; } = [];
    [Tag(166)] public List<SingleSwitchData> SingleSwitches { get; } = [];
    [Tag(167)] public List<DoubleSwitchData> DoubleSwitches { get; } = [];
    [Tag(170)] public List<BossRoadData> BossRoadPath { get; } = [];
    [Tag(171)] public List<QmCollectInfo> BossRoadTarget { get; } = [];
    [Tag(172)] public int BossRoadObjDamage { get; set; } = 5;
    [Tag(181)] public List<TrainData> Trains { get; } = [];
    [Tag(182)] public List<RailwayData> Railways { get; } = [];
    [Tag(183)] public List<Position> TrainBlockPosition { get; } = [];
    [Tag(184)] public List<Position> TrainExchangePosition { get; } = [];
    [Tag(185)] public Position? TrainDestinationPosition { get; set; }
    [Tag(186)] public int MinDropUpperlimit { get; set; }
    [Tag(187)] public List<CurtainData> CurtainTargetList { get; } = [];
    [Tag(188)] public List<WallData> Walls { get; } = [];
    [Tag(189)] public int LevelModel { get; set; }   // 1 normal, 2 coins, 3 hidden
    [Tag(401), RowOf(typeof(QmPieceInfo))] public List<int> ResourcePieces { get; } = [];   // what to load beforehand
    [Tag(402)] public List<int> ResourceEffects { get; } = [];   // what to load beforehand
    [Tag(403)] public List<int> ResourceDwarfs { get; } = [];
    [Tag(404)] public List<int> ResourceBosses { get; } = [];

    /// <summary>A cell.</summary>
    public sealed class Position
    {
        [Tag(1)] public int X { get; set; }
        [Tag(2)] public int Y { get; set; }
    }

    /// <summary>Where pieces come from.</summary>
    public sealed class BornBlock
    {
        [Tag(1)] public BornType Type { get; set; }
        [Tag(2)] public List<QmItemPoolElement> SpecialPool { get; } = [];
        [Tag(3)] public List<string> FirstDrop { get; } = [];
        [Tag(4)] public List<QmItemPoolElement> SpecialCoveringsPool { get; } = [];
    }

    /// <summary>What a source drops.</summary>
    public sealed class DropItemsData
    {
        [Tag(1)] public List<int> Items { get; } = [];
    }

    /// <summary>What a question box throws out.</summary>
    public sealed class QuestionBoxData
    {
        [Tag(1)] public int PieceID { get; set; }
        [Tag(2)] public int PieceNum { get; set; }
        [Tag(3)] public QuestionBoxPos BoxPosType { get; set; }
        [Tag(4)] public List<Position> PiecePos { get; } = [];
    }

    /// <summary>The contents of a question box.</summary>
    public sealed class QuestionBoxDataS
    {
        [Tag(1)] public int has_id { get; set; }
        [Tag(2)] public List<QuestionBoxData> BoxDatas { get; } = [];
    }

    /// <summary>A dwarf in its area.</summary>
    public sealed class DwarfData
    {
        [Tag(1)] public int AreaId { get; set; }
        [Tag(2)] public int DwarfId { get; set; }
    }

    /// <summary>A cell that gives or takes cups.</summary>
    public sealed class CupInfo
    {
        [Tag(1)] public CupBlock Type { get; set; }
        [Tag(2)] public int MaxNum { get; set; }
    }

    /// <summary>What planes aim at before anything else.</summary>
    public sealed class RocketTargetPriority
    {
        [Tag(1)] public RocketTargetType type { get; set; }
        [Tag(2)] public List<int> piece_id_list { get; } = [];
        [Tag(3)] public List<Position> block_list { get; } = [];
    }

    /// <summary>A place in a row of water lilies.</summary>
    public sealed class LotusData
    {
        [Tag(1)] public int QueueNum { get; set; }
        [Tag(2)] public int QueueIndex { get; set; }
    }

    /// <summary>A straight part of a lift's way.</summary>
    public sealed class ElevatorSingleStep
    {
        [Tag(1)] public Direction Dir { get; set; }
        [Tag(2)] public uint GridLen { get; set; }
    }

    /// <summary>One ride of a lift.</summary>
    public sealed class ElevatorStep
    {
        [Tag(1)] public List<ElevatorSingleStep> Step { get; } = [];
    }

    /// <summary>A lift.</summary>
    public sealed class ElevatorData
    {
        [Tag(1)] public List<Position> Grids { get; } = [];
        [Tag(2)] public List<ElevatorStep> Steps { get; } = [];
        [Tag(3)] public int Turn { get; set; }
    }

    /// <summary>One end of a portal.</summary>
    public sealed class PortalData
    {
        [Tag(1)] public PortalBlock Type { get; set; }
        [Tag(2)] public int Id { get; set; }
    }

    /// <summary>One end of a drift.</summary>
    public sealed class DriftBoardData
    {
        [Tag(1)] public DriftBoardBlock Type { get; set; }
        [Tag(2)] public int Id { get; set; }
    }

    /// <summary>A place on the rabbit's path.</summary>
    public sealed class RRHData
    {
        [Tag(1)] public int PathIndex { get; set; }
    }

    /// <summary>A boss and its points.</summary>
    public sealed class BossData
    {
        [Tag(1)] public int BossId { get; set; }
        [Tag(2)] public int PosX { get; set; }
        [Tag(3)] public int PosY { get; set; }
        [Tag(4)] public List<int> BossHp { get; } = [];
        [Tag(5)] public int BossSkillTrigger { get; set; }
        [Tag(6)] public int BossDyingHp { get; set; }
    }

    /// <summary>A chain over cells.</summary>
    public sealed class ChainBarrierData
    {
        [Tag(1)] public int Id { get; set; }
        [Tag(2)] public List<Position> Grid { get; } = [];
    }

    /// <summary>A lock over cells and what opens it.</summary>
    public sealed class LockData
    {
        [Tag(1)] public int Id { get; set; }
        [Tag(2)] public List<Position> Grids { get; } = [];
        [Tag(3)] public QmCollectInfo? Target { get; set; }
        [Tag(4)] public Position? Center { get; set; }
        [Tag(5)] public List<Position> ValidArea { get; } = [];
    }

    /// <summary>A bottle to fill.</summary>
    public sealed class BottleData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2)] public int CollectNum { get; set; }
    }

    /// <summary>Where fragments come from.</summary>
    public sealed class PuzzleBornData
    {
        [Tag(1)] public Position? Position { get; set; }
        [Tag(2)] public int Radio { get; set; }
        [Tag(3)] public List<int> Index { get; } = [];
    }

    /// <summary>A cannon.</summary>
    public sealed class CannonData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2)] public Direction Dir { get; set; }
        [Tag(3)] public int RotateInterval { get; set; }
        [Tag(4)] public int RotateAngle { get; set; }
    }

    /// <summary>A source of steam.</summary>
    public sealed class SteamData
    {
        [Tag(1)] public Position? Pos { get; set; }
        [Tag(2)] public Direction Dir { get; set; }
    }

    /// <summary>A switch.</summary>
    public sealed class SingleSwitchData
    {
        [Tag(1)] public Position? Pos { get; set; }
        [Tag(2)] public int InitState { get; set; }
        [Tag(3)] public int RoundTurn { get; set; }
    }

    /// <summary>A switch with something behind it.</summary>
    public sealed class DoubleSwitchData
    {
        [Tag(1)] public Position? Pos { get; set; }
        [Tag(2)] public int InitState { get; set; }
        [Tag(3)] public int RoundTurn { get; set; }
        [Tag(4)] public int BlockId { get; set; }
        [Tag(5)] public DoubleSwitchParamType PieceType { get; set; }
        [Tag(6)] public List<string> Params { get; } = [];
    }

    /// <summary>A place on a boss's road.</summary>
    public sealed class BossRoadData
    {
        [Tag(1)] public int PathIndex { get; set; }
    }

    /// <summary>A carriage of a train.</summary>
    public sealed class CarriageData
    {
        [Tag(1)] public int Id { get; set; }
        [Tag(2)] public int Index { get; set; }
        [Tag(3)] public Position? Pos { get; set; }
    }

    /// <summary>A train.</summary>
    public sealed class TrainData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2)] public List<CarriageData> carriages { get; } = [];
    }

    /// <summary>A piece of rail.</summary>
    public sealed class TrackData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2)] public Position? Pos { get; set; }
    }

    /// <summary>A railway.</summary>
    public sealed class RailwayData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2)] public List<TrackData> Tracks { get; } = [];
    }

    /// <summary>What opens a curtain.</summary>
    public sealed class CurtainData
    {
        [Tag(1)] public int Index { get; set; }
        [Tag(2), RowOf(typeof(CollectItemBase))] public int TargetID { get; set; }
        [Tag(3)] public int TargetCount { get; set; }
    }

    /// <summary>The points of a cell's walls.</summary>
    public sealed class WallData
    {
        [Tag(1)] public int Up { get; set; }
        [Tag(2)] public int Left { get; set; }
    }

    /// <summary>Clockwise, as in the core's messages.</summary>
    public enum Direction { DirNone, DirUp, DirRight, DirDown, DirLeft }

    /// <summary>Whether a cell is a source of pieces.</summary>
    public enum BornType { BornNone, NormalBorn, SpecialBorn }

    /// <summary>Whether a cell takes drop items.</summary>
    public enum CollectBlock { CollectNone, Collect }

    /// <summary>Where pieces enter and leave a cell.</summary>
    public enum DropDirection
    {
        UpToDown, DownToUp, LeftToRight, RightToLeft, DownToRight, RightToDown, DownToLeft, LeftToDown,
        UpToRight, RightToUp, UpToLeft, LeftToUp,
    }

    /// <summary>Where a box throws its things.</summary>
    public enum QuestionBoxPos { RandomPos, BornPos, ConfirmPos }

    /// <summary>What a cell does with cups.</summary>
    public enum CupBlock { CupNone, CupCreate, CupCollect }

    /// <summary>What planes aim at.</summary>
    public enum RocketTargetType
    {
        None, LevelTarget, CurtainTarget, VacuumsTarget, DropPath, EnableWallFloor, ColorFloorPath,
        ComfirmPieceID, RocketConfirmBlock,
    }

    /// <summary>The sides on which a cell is joined to the next.</summary>
    public enum LinkBlock { Link, Right, Bottom, RightBottom }

    /// <summary>The end of a portal.</summary>
    public enum PortalBlock { PortalNone, PortalSource, PortalTarget }

    /// <summary>The end of a drift.</summary>
    public enum DriftBoardBlock { DriftBoardNone, DriftBoardSource, DriftBoardTarget }

    /// <summary>What a switch hides.</summary>
    public enum DoubleSwitchParamType { DSNone, DSGlowworm, DSParterre, DSCannon, DSBottle }
}
