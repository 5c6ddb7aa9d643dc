/*
 * Gives names to numeric ids, so that code can ask what kind a piece, tool or pool is without
 * fixed numbers of its own. The three classes are independent, and tag numbers start again at 1 in
 * each. Kinds appear either as a single id or as a pair of Start and End, and nothing here checks
 * that a pair is in order or that two ranges stay apart. Ids that are not set read as 0.
 */
using Wire;

namespace QmCore.Data;

/// <summary>The ids of special pieces, and the range of ids of each kind. A range holds both of its ends.</summary>
public sealed class QmConfigItemIdConfig : Extensible
{
    /// <summary>
    /// The V id comes before the H id, here and in the Avion_Bomb pair below. Keep to the names
    /// rather than the position when filling these in.
    /// </summary>
    [Tag(1)] public int Bomb_V { get; set; }
    [Tag(2)] public int Bomb_H { get; set; }
    [Tag(3)] public int Bomb_B { get; set; }
    [Tag(4)] public int Bomb_BB { get; set; }
    [Tag(5)] public int Avion { get; set; }
    [Tag(6)] public int Bomb_Cross { get; set; }
    [Tag(7)] public int Rainbow { get; set; }
    [Tag(8)] public int CoinId { get; set; }
    [Tag(9)] public int AvionRainbow { get; set; }
    [Tag(10)] public int Avion_Bomb_V { get; set; }
    [Tag(11)] public int Avion_Bomb_H { get; set; }
    [Tag(12)] public int Avion_Bomb_B { get; set; }
    [Tag(13)] public int Avion_Avion { get; set; }
    /// <summary>
    /// A test against such a pair needs &gt;= and &lt;=. With a start of 100 and an end of 104 it
    /// covers five ids, and a strict &lt; would lose 104. If neither end is set, the same test
    /// accepts id 0.
    /// </summary>
    [Tag(14)] public int Obstacle_Start { get; set; }
    [Tag(15)] public int Obstacle_End { get; set; }
    [Tag(16)] public int SerialObstacle_Start { get; set; }
    [Tag(17)] public int SerialObstacle_End { get; set; }
    /// <summary>
    /// The four directions are separate ids, clockwise from up, and not the ends of a range.
    /// Nothing requires them to be consecutive, so compare with each one.
    /// </summary>
    [Tag(18)] public int Shrinkbstacle_Up { get; set; }
    [Tag(19)] public int Shrinkbstacle_Right { get; set; }
    [Tag(20)] public int Shrinkbstacle_Down { get; set; }
    [Tag(21)] public int Shrinkbstacle_Left { get; set; }
    [Tag(22)] public int BigObstacle_Start { get; set; }
    [Tag(23)] public int BigObstacle_End { get; set; }
    [Tag(24)] public int Jelly_Start { get; set; }
    [Tag(25)] public int Jelly_End { get; set; }
    [Tag(26)] public int Coverings_Curtain_Start { get; set; }
    [Tag(27)] public int Coverings_Curtain_End { get; set; }
    /// <summary>
    /// Has only an end in this class, as have Wallpaper, Vacuums and Phonograph. The lower bound of
    /// these kinds can't be read from a Start property beside it.
    /// </summary>
    [Tag(28)] public int Coffee_End { get; set; }
    [Tag(29)] public int Wallpaper_End { get; set; }
    [Tag(30)] public int Ice_Start { get; set; }
    [Tag(31)] public int Ice_End { get; set; }
    [Tag(32)] public int Statue_Start { get; set; }
    [Tag(33)] public int Statue_End { get; set; }
    [Tag(34)] public int Wall { get; set; }
    [Tag(35)] public int QuestionBox_Start { get; set; }
    [Tag(36)] public int QuestionBox_End { get; set; }
    [Tag(37)] public int DropBox_Start { get; set; }
    [Tag(38)] public int DropBox_End { get; set; }
    /// <summary>
    /// A single id next to a range. Whether it falls between DropBox_Start and DropBox_End depends
    /// on the values, so test for it separately where the difference matters.
    /// </summary>
    [Tag(39)] public int DropBox_Empty { get; set; }
    [Tag(40)] public int CatHouse_Start { get; set; }
    [Tag(41)] public int CatHouse_End { get; set; }
    /// <summary>
    /// A second pair for cat houses, apart from CatHouse_Start and CatHouse_End. Nothing here says
    /// whether the two overlap, so a check on one pair doesn't answer for the other.
    /// </summary>
    [Tag(42)] public int CatHouseHasCat_Start { get; set; }
    [Tag(43)] public int CatHouseHasCat_End { get; set; }
    [Tag(44)] public int Conveyor_Start { get; set; }
    [Tag(45)] public int Conveyor_End { get; set; }
    [Tag(46)] public int Flowerpot_Start { get; set; }
    [Tag(47)] public int Flowerpot_End { get; set; }
    [Tag(48)] public int Vines_Start { get; set; }
    [Tag(49)] public int Vines_End { get; set; }
    [Tag(50)] public int Pipe_Start { get; set; }
    [Tag(51)] public int Pipe_End { get; set; }
    [Tag(52)] public int Puzzle_Debris_Start { get; set; }
    [Tag(53)] public int Puzzle_Debris_End { get; set; }
    [Tag(54)] public int Puzzle_Start { get; set; }
    [Tag(55)] public int Puzzle_End { get; set; }
    [Tag(56)] public int PumpkinBox_Start { get; set; }
    [Tag(57)] public int PumpkinBox_End { get; set; }
    [Tag(58)] public int Pumpkin_Start { get; set; }
    [Tag(59)] public int Pumpkin_End { get; set; }
    [Tag(60)] public int Ice_Sculture_Start { get; set; }
    [Tag(61)] public int Ice_Sculture_End { get; set; }
    [Tag(62)] public int Ice_Sculture_Floor { get; set; }
    [Tag(63)] public int Vacuums_End { get; set; }
    [Tag(64)] public int Icecube_Start { get; set; }
    [Tag(65)] public int Icecube_End { get; set; }
    [Tag(66)] public int Phonograph_End { get; set; }
    [Tag(67)] public int Coloursfloor_Start { get; set; }
    [Tag(68)] public int Coloursfloor_End { get; set; }
    [Tag(69)] public int Cat_Food_Id { get; set; }
    [Tag(70)] public int Cat_Stack_H_Id { get; set; }
    [Tag(71)] public int Cat_Stack_V_Id { get; set; }
    [Tag(72)] public int Cat_Stack_Empty_Id { get; set; }
    [Tag(73)] public int Cat_Food_Box_Start { get; set; }
    [Tag(74)] public int Cat_Food_Box_End { get; set; }
    [Tag(75)] public int Cat_Food_Box_Empt { get; set; }
    /// <summary>
    /// The spelling of this group differs from the Bowknot names in QmConfigCrashConfig, so a text
    /// search for one misses the other.
    /// </summary>
    [Tag(76)] public int Bownkoft_Item_Start { get; set; }
    [Tag(77)] public int Bownkoft_Item_End { get; set; }
    [Tag(78)] public int Bownkoft_Item_Collected { get; set; }
}

/// <summary>The ids of the tools used within a level.</summary>
public sealed class QmConfigToolIdConfig : Extensible
{
    /// <summary>
    /// Ids are signed here, but QmRequest.UseTool casts the id it is given to uint. An id meant for
    /// that call must not be negative.
    /// </summary>
    [Tag(1)] public int Shovel { get; set; }
    [Tag(2)] public int Reload { get; set; }
    [Tag(3)] public int Swap { get; set; }
    [Tag(4)] public int GoldTouch { get; set; }
    [Tag(5)] public int CrossEliminate { get; set; }
}

/// <summary>The pool that the end of a level draws from.</summary>
public sealed class QmConfigPoolIdConfig : Extensible
{
    [Tag(1)] public int Result { get; set; }
}
