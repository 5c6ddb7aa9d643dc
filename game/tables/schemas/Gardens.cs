/*
 * Describes the places of the world as table rows: gardens with their regions and sounds, two
 * kinds of camera settings, and the points of the city map. A garden lists its sounds by id, but
 * its regions are found by arithmetic from its own id and regionCount. Camera rows and map points
 * refer to gardens or tasks from their side, so a garden does not know them. Boxes are nested
 * points without a table of their own. Each accessor reads its file on first use and hands out
 * shared rows that nobody may change.
 */
using Engine.Content;
using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A garden with its scene, its bounds and its sounds.</summary>
public sealed class TableGarden
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(SceneFile), byPath: true)] public string staticGardenRes { get; set; }   // name of the scene
    [Column(4)] public string characterRes { get; set; }
    [Column(5), Asset(typeof(Sprite))] public string lutTexture { get; set; }
    [Column(6)] public string lutBlendTexture { get; set; }
    /// <summary>
    /// Two entries whose order matters: the first is the middle of the box, the second its extent,
    /// not an opposite corner. A centre x of 10 with a size x of 6 reaches from 7 to 13.
    /// </summary>
    [Column(7)] public List<Boundary> boundary { get; } = [];   // centre, size
    /// <summary>
    /// Garden 3 with a count of 4 has the regions 301 to 304. The numbers must run without a gap,
    /// since only the count is kept, and must stay below 100: a 101st region of garden 3 would get
    /// 401, the first id of garden 4.
    /// </summary>
    [Column(8)] public int regionCount { get; set; }   // their ids are garden × 100 + 1 and up
    [Column(9), RowOf(typeof(TableGardenAudio))] public List<int> audios { get; } = [];
    [Column(10), Asset(typeof(Sprite))] public string task_bg_path { get; set; }
}

public sealed class TableGarden_Tbl : GameTable<TableGarden>;
/// <summary>
/// Get takes the garden's id and returns null for an unknown one, so an id from a save or a text
/// needs a check before use.
/// </summary>
public sealed class TableGardenUtility : TableAccessor<TableGardenUtility, int, TableGarden, TableGarden_Tbl>;

/// <summary>A point of a garden's box.</summary>
public sealed class Boundary
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}

/// <summary>A part of a garden.</summary>
public sealed class TableRegion
{
    /// <summary>
    /// Dividing by 100 gives the garden and the remainder the number within it: 304 is region 4 of
    /// garden 3.
    /// </summary>
    [Column(1)] public int id { get; set; }   // garden × 100 + number
    /// <summary>
    /// Built like a garden's boundary, but from RegionBoundary, a type of its own, so the two lists
    /// cannot be passed for one another.
    /// </summary>
    [Column(2)] public List<RegionBoundary> boundary { get; } = [];   // centre, size; must reach the ground
    /// <summary>
    /// Holds full region ids, such as 302 and not 2. Each row speaks for itself: if 301 names 302,
    /// row 302 has to name 301 for the way back.
    /// </summary>
    [Column(3), RowOf(typeof(TableRegion))] public List<int> neigbhourRegions { get; } = [];
}

public sealed class TableRegion_Tbl : GameTable<TableRegion>;
public sealed class TableRegionUtility : TableAccessor<TableRegionUtility, int, TableRegion, TableRegion_Tbl>;

/// <summary>A point of a region's box.</summary>
public sealed class RegionBoundary
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}

/// <summary>A sound that an object of the world makes.</summary>
public sealed class TableGardenAudio
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// Tied to the object by text alone, with no attribute for the build to check, so renaming or
    /// moving the object in the scene calls for a change here.
    /// </summary>
    [Column(2)] public string dummy { get; set; }   // path of the object
    [Column(3), RowOf(typeof(AudioEventBase))] public int audioId { get; set; }
    [Column(4)] public int type { get; set; }   // 1 all the time, 2 when tapped
}

public sealed class TableGardenAudio_Tbl : GameTable<TableGardenAudio>;
public sealed class TableGardenAudioUtility : TableAccessor<TableGardenAudioUtility, int, TableGardenAudio, TableGardenAudio_Tbl>;

/// <summary>The camera that follows a point in a garden or home.</summary>
public sealed class TableNewGardenCameraConfig
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// At 0 or below no task is named.
    /// </summary>
    [Column(2), RowOf(typeof(TableTask))] public int task_id { get; set; }   // after it the player may turn the view
    [Column(3)] public string look_name { get; set; }
    /// <summary>
    /// The two smallest values are stored with their sign turned. [30, 20, 15, 40] lets z run from
    /// -20 to 30 and x from -15 to 40.
    /// </summary>
    [Column(4)] public List<float> map_rect { get; } = [];   // largest z, -smallest z, -smallest x, largest x
    /// <summary>
    /// Here x comes first and z second, the other way round than in map_rect.
    /// </summary>
    [Column(5)] public List<float> look_rect { get; } = [];   // how far the target may stray, in x and z
    [Column(6)] public float look_height { get; set; }
    [Column(7)] public float vertical_start_raidus { get; set; }
    [Column(8)] public float vertical_track_degree { get; set; }
    [Column(9)] public float default_height { get; set; }
    [Column(10)] public float max_height { get; set; }
    [Column(11)] public float min_height { get; set; }
    [Column(12)] public float horizontal_degree { get; set; }
    /// <summary>
    /// Because two zeros lift the limits, they cannot be used to hold the view still at 0 degrees.
    /// </summary>
    [Column(13)] public float horizontal_min_degree { get; set; }   // both limits 0 = free
    [Column(14)] public float horizontal_max_degree { get; set; }
    [Column(15)] public float horizontal_roa_speed { get; set; }
    [Column(16)] public float horizontal_roa_max_speed { get; set; }
    [Column(17)] public float horizontal_roa_speed_minus { get; set; }
    [Column(18)] public float slide_horizontal_max_dis { get; set; }
    [Column(19)] public float vertical_move_speed { get; set; }
    [Column(20)] public float vertical_move_max_speed { get; set; }
    [Column(21)] public float vertical_move_speed_minus { get; set; }
    [Column(22)] public float slide_vertical_max_dis { get; set; }
    [Column(23)] public float reset_time { get; set; }
}

public sealed class TableNewGardenCameraConfig_Tbl : GameTable<TableNewGardenCameraConfig>;
public sealed class TableNewGardenCameraConfigUtility : TableAccessor<TableNewGardenCameraConfigUtility, int, TableNewGardenCameraConfig, TableNewGardenCameraConfig_Tbl>;

/// <summary>The camera that orbits and pans over a garden.</summary>
public sealed class TableGardenCameraConfig
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// Not the key of this table: Get wants the row's own id. To find the camera of a garden,
    /// search Data.Values for this column, and expect that more than one row may name the same
    /// garden.
    /// </summary>
    [Column(2), RowOf(typeof(TableGarden))] public int garden_id { get; set; }
    [Column(3)] public string house_name { get; set; }
    [Column(4)] public float default_height { get; set; }
    [Column(5)] public float max_height { get; set; }
    [Column(6)] public float min_height { get; set; }
    /// <summary>
    /// Three bare numbers by position, not a nested point like Boundary; the list is empty when the
    /// row gives none, so check Count before indexing.
    /// </summary>
    [Column(7)] public List<float> camera_pos { get; } = [];   // x, y, z
    [Column(8)] public float left_dis { get; set; }
    [Column(9)] public float right_dis { get; set; }
    [Column(10)] public float up_dis { get; set; }
    [Column(11)] public float down_dis { get; set; }
    [Column(12)] public float max_move_speed { get; set; }
    [Column(13)] public float swipe_factor { get; set; }
    [Column(14)] public float move_minus { get; set; }
    [Column(15)] public float pan_factor { get; set; }
    [Column(16)] public float pan_move_factor { get; set; }
    [Column(17)] public List<float> camera_roa { get; } = [];   // x, y, z in degrees
    [Column(18)] public List<float> roa_center { get; } = [];   // x, y, z
    [Column(19)] public float roa_factor { get; set; }
    [Column(20)] public float max_roa_speed { get; set; }
    [Column(21)] public float roa_minus { get; set; }
    [Column(22)] public float left_angle { get; set; }
    [Column(23)] public float right_angle { get; set; }
    [Column(24)] public float roa_drag_rate { get; set; }
    [Column(25)] public float max_roa_drag_force { get; set; }
    [Column(26)] public float roa_drag_factor { get; set; }
    [Column(27)] public float roa_out_lr_angle { get; set; }
    [Column(28)] public float resilience_time { get; set; }
    [Column(29)] public float roa_out_drag_factor { get; set; }
}

public sealed class TableGardenCameraConfig_Tbl : GameTable<TableGardenCameraConfig>;
public sealed class TableGardenCameraConfigUtility : TableAccessor<TableGardenCameraConfigUtility, int, TableGardenCameraConfig, TableGardenCameraConfig_Tbl>;

/// <summary>A place on the city map.</summary>
public sealed class TableCityMap
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int pos_x { get; set; }
    [Column(3)] public int pos_y { get; set; }
    [Column(4)] public string map_point_name { get; set; }   // {Name} becomes the player's name
    [Column(5), Asset(typeof(Sprite))] public string map_icon { get; set; }
    [Column(6), Asset(typeof(Sprite))] public string head_lock { get; set; }
    [Column(7), Asset(typeof(Sprite))] public string head_unlock { get; set; }
    [Column(8), Asset(typeof(Sprite))] public string popUp_unlock { get; set; }
    [Column(9), Asset(typeof(Sprite))] public string popUp_lock { get; set; }
    /// <summary>
    /// "Closed%%Come back later" gives "Closed" and "Come back later".
    /// </summary>
    [Column(10)] public string popUp_lockText { get; set; }   // "%%" splits it in two
    [Column(11)] public string popUp_unlockText { get; set; }   // "%%" splits it in two
    /// <summary>
    /// A text, while the garden table is keyed by int, so it has to be parsed before Get; no text
    /// means no garden.
    /// </summary>
    [Column(12), RowOf(typeof(TableGarden))] public string scene { get; set; }   // garden id
    /// <summary>
    /// As RowOf reads a text, "12,15" names the tasks 12 and 15, and "12:1" names only task 12.
    /// </summary>
    [Column(13), RowOf(typeof(TableTask))] public string taskId { get; set; }
    [Column(14), RowOf(typeof(TableTask))] public string finish_taskId { get; set; }
}

public sealed class TableCityMap_Tbl : GameTable<TableCityMap>;
public sealed class TableCityMapUtility : TableAccessor<TableCityMapUtility, int, TableCityMap, TableCityMap_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableGardenArea
{
    [Column(1)] public int ID { get; set; }
    [Column(2)] public string AreaRes { get; set; }
}

public sealed class TableGardenArea_Tbl : GameTable<TableGardenArea>;
/// <summary>
/// The accessor reads nothing until its rows are asked for or it is told to load, so an unused
/// table costs no reading.
/// </summary>
public sealed class TableGardenAreaUtility : TableAccessor<TableGardenAreaUtility, int, TableGardenArea, TableGardenArea_Tbl>;
