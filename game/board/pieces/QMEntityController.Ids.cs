/*
 * Answers what kind of object a view shows by comparing its EntityID with fixed numbers, PieceIds
 * or ranges from the configuration. Nothing is stored, so the answers follow the id at once when
 * it changes. The tests do not exclude each other: an id that lies in two ranges belongs to both
 * kinds. Swap refusals and the release of scene objects are among the code that relies on them.
 */
using MatchCore;
using QmCore.Data;
using VX.Core.QmCore.Data;

// What an object is, told by its piece id. The ranges come from the core's tables; the other ids are fixed.
public sealed partial class QMEntityController
{
    /// <summary>
    /// Fetched anew at each question, so the ranges are those of the configuration in force at that
    /// moment.
    /// </summary>
    static QmConfigItemIdConfig Ids => QmConfig.Instance.ItemIdConfig;

    /// <summary>
    /// Both ends belong to the range: In(50071, 50075) holds for 50071 and 50075 but not for 50076.
    /// A range whose end lies before its start holds for nothing.
    /// </summary>
    bool In(int first, int last) => EntityID >= first && EntityID <= last;

    /// <summary>
    /// This one goes by the type in the object's row, not by its id, and is false while there is no
    /// row.
    /// </summary>
    public bool IsNormal => _info?.PieceType == QmPieceInfo.QmPieceType.TypeNormal;
    public bool IsRainbow => EntityID == PieceIds.Rainbow;
    /// <summary>
    /// The plain plane has an id of its own, apart from the range of combined ones, so both must be
    /// asked.
    /// </summary>
    public bool IsRocket => EntityID == PieceIds.Plane || In(PieceIds.PlaneWithColumn, PieceIds.PlaneWithPlane);
    public bool IsGold => EntityID == PieceIds.Coin;
    /// <summary>
    /// The bounds stand in the code; a further stage such as 50076 would not count until they are
    /// changed here.
    /// </summary>
    public bool IsBigObstacol => In(50071, 50075);
    public bool IsShrinkObstacle => In(50067, 50070);
    public bool IsDropObstacles => In(50081, 50085);
    public bool IsCrashCollect => EntityID == 50091;
    public bool IsColorObstacol => In(50121, 50150);
    public bool IsDropItem => EntityID == PieceIds.DropItem;
    public bool IsRubber => EntityID == 50250;
    /// <summary>
    /// Four ids in a row, beginning with FirstExit.
    /// </summary>
    public bool IsDropCollect => In(PieceIds.FirstExit, PieceIds.FirstExit + 3);
    public bool IsIceFloor => In(40001, 40005);
    public bool IsWallpaper => EntityID == PieceIds.Wallpaper;
    public bool IsRope => In(60001, 60002);
    public bool IsJelly => In(60003, 60007);
    public bool isCurtain => In(60008, 60013);
    public bool IsRoulette => EntityID == 60020;

    public bool IsObstacol => In(Ids.Obstacle_Start, Ids.Obstacle_End);
    public bool IsSerialObstacol => In(Ids.SerialObstacle_Start, Ids.SerialObstacle_End);
    public bool IsStatue => In(Ids.Statue_Start, Ids.Statue_End);
    /// <summary>
    /// The same id at both ends makes this a test for a single id.
    /// </summary>
    public bool IsWall => In(Ids.Wall, Ids.Wall);
    public bool IsQuestionBox => In(Ids.QuestionBox_Start, Ids.QuestionBox_End);
    public bool IsDropBox => In(Ids.DropBox_Start, Ids.DropBox_End);
    public bool IsCatHouse => In(Ids.CatHouse_Start, Ids.CatHouse_End);
    public bool IsCatHouseHasCat => In(Ids.CatHouseHasCat_Start, Ids.CatHouseHasCat_End);
    public bool isConveyor => In(Ids.Conveyor_Start, Ids.Conveyor_End);
    public bool IsFlowerpot => In(Ids.Flowerpot_Start, Ids.Flowerpot_End);
    public bool IsVines => In(Ids.Vines_Start, Ids.Vines_End);
    public bool IsPipe => In(Ids.Pipe_Start, Ids.Pipe_End);
    public bool IsPuzzleDebris => In(Ids.Puzzle_Debris_Start, Ids.Puzzle_Debris_End);
    public bool IsPuzzle => In(Ids.Puzzle_Start, Ids.Puzzle_End);
    public bool IsPumpkinBox => In(Ids.PumpkinBox_Start, Ids.PumpkinBox_End);
    public bool IsPumpkin => In(Ids.Pumpkin_Start, Ids.Pumpkin_End);
    public bool IsIce_Sculture => In(Ids.Ice_Sculture_Start, Ids.Ice_Sculture_End);
    public bool IsIce_ScultureFloor => EntityID == Ids.Ice_Sculture_Floor;
    /// <summary>
    /// Only the last id of the kind counts here, not a range as for most of its neighbours.
    /// </summary>
    public bool IsVacuums => EntityID == Ids.Vacuums_End;
    public bool IsIcecube => In(Ids.Icecube_Start, Ids.Icecube_End);
    public bool IsPhonoGraph => EntityID == Ids.Phonograph_End;
    public bool IsColoursFloor => In(Ids.Coloursfloor_Start, Ids.Coloursfloor_End);
    public bool IsCatFood => EntityID == Ids.Cat_Food_Id;
    public bool IsCatFoodStackH => EntityID == Ids.Cat_Stack_H_Id;
    public bool IsCatFoodStackV => EntityID == Ids.Cat_Stack_V_Id;
    public bool IsCatFoodBox => In(Ids.Cat_Food_Box_Start, Ids.Cat_Food_Box_End);
    public bool IsBowknot => In(Ids.Bownkoft_Item_Start, Ids.Bownkoft_Item_End);
}
