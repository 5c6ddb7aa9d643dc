/*
 * Declares the rows behind the garden tasks: the tasks themselves, their grouping into days, the
 * objects they place, the looks and chapters to choose from, and the stages of a collecting event.
 * TableTask is the centre; it points to prefabs, plots, rewards, a camera and earlier tasks by id,
 * and days and skin choices point back to it. Some references are plain ints, others are lists or
 * texts with several ids divided by semicolons. Each row type has a _Tbl class as its table and a
 * Utility class that binds the table to an int key.
 */
using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A task in a garden: what it costs, shows, changes and needs.</summary>
public sealed class TableTask
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), RowOf(typeof(TableGarden))] public int garden_id { get; set; }
    [Column(4)] public int group_id { get; set; }
    /// <summary>
    /// The parts add up as bits, so test them with a mask and not for equality: 1025 is 1024 + 1, a
    /// day task with a skin choice, and 3 is both day and region.
    /// </summary>
    [Column(5)] public int task_type { get; set; }   // sum of 1 day, 2 region, 1024 skin
    [Column(6), RowOf(typeof(ClothingTask))] public int clothingTaskId { get; set; }
    [Column(7)] public int task_serialnumber { get; set; }
    [Column(8), NotNegative] public int consume_star { get; set; }
    [Column(9)] public int region { get; set; }
    [Column(10)] public string chapter { get; set; }
    [Column(11)] public int task_time { get; set; }   // seconds; 0 = done at once
    /// <summary>
    /// Matters only where task_time is above 0, since a task with 0 is done at once and never runs.
    /// </summary>
    [Column(12), NotNegative] public int acc_jinbi { get; set; }   // coins that finish a running task
    [Column(13), RowOf(typeof(TableTaskPrefab))] public int task_time_prefabId { get; set; }
    [Column(14), Asset(typeof(Sprite))] public string icon { get; set; }
    /// <summary>
    /// Because tasks share this object, the three status texts and the three effect texts that
    /// follow belong to the task, not to the object: each task can give it other states for start,
    /// middle and end.
    /// </summary>
    [Column(15), RowOf(typeof(TableTaskPrefab))] public int always_obj { get; set; }   // one object that all tasks naming it share
    [Column(16)] public string always_obj_start_status { get; set; }
    [Column(17)] public string always_obj_middle_status { get; set; }
    [Column(18)] public string always_obj_end_status { get; set; }
    [Column(19)] public string always_obj_effet_start_status { get; set; }
    [Column(20)] public string always_obj_effet_middle_status { get; set; }
    [Column(21)] public string always_obj_effet_end_status { get; set; }
    /// <summary>
    /// Takes any number of prefabs, whereas the new ones have six fixed columns, 23 to 28. A
    /// seventh would need a number of its own, as 29 to 41 are taken as well.
    /// </summary>
    [Column(22), RowOf(typeof(TableTaskPrefab))] public List<int> old_obj_list { get; } = [];
    [Column(23), RowOf(typeof(TableTaskPrefab))] public int new_obj_1 { get; set; }
    [Column(24), RowOf(typeof(TableTaskPrefab))] public int new_obj_2 { get; set; }
    [Column(25), RowOf(typeof(TableTaskPrefab))] public int new_obj_3 { get; set; }
    [Column(26), RowOf(typeof(TableTaskPrefab))] public int new_obj_4 { get; set; }
    [Column(27), RowOf(typeof(TableTaskPrefab))] public int new_obj_5 { get; set; }
    [Column(28), RowOf(typeof(TableTaskPrefab))] public int new_obj_6 { get; set; }
    /// <summary>
    /// The position after the colon is optional: "12:1,0,3;15" names prefab 12 at 1,0,3 and prefab
    /// 15 with no position of its own.
    /// </summary>
    [Column(29), RowOf(typeof(TableTaskPrefab), ';')] public string task_npc_create { get; set; }   // "id:x,y,z;id"
    [Column(30), RowOf(typeof(TableTaskPrefab), ';')] public string task_npc_destroy { get; set; }   // "id;id"
    [Column(31)] public string main_npc { get; set; }
    /// <summary>
    /// Ids inside this JSON are not declared with RowOf, unlike those in the columns around it, so
    /// a changed prefab id has to be looked for here by hand.
    /// </summary>
    [Column(32)] public string temp_obj { get; set; }   // JSON array of objects that come and go
    [Column(33), RowOf(typeof(TableCinematicInfo))] public int cinematic { get; set; }
    [Column(34), RowOf(typeof(TableCinematicInfo))] public int finish_cinematic { get; set; }
    [Column(35), RowOf(typeof(AIGroup))] public int finish_ai { get; set; }
    /// <summary>
    /// Refers to its own table: "3;7" names tasks 3 and 7. A changed task id therefore has to be
    /// followed here as well as in the other tables.
    /// </summary>
    [Column(36), RowOf(typeof(TableTask), ';')] public string prev_task { get; set; }   // "id;id"
    /// <summary>
    /// The id of a reward group kept as text; unlike prev_task it is declared without a separator.
    /// </summary>
    [Column(37), RowOf(typeof(TableRewardGroup))] public string rewards { get; set; }
    [Column(38)] public int rewardshint { get; set; }
    [Column(39)] public string know_npc { get; set; }
    [Column(40)] public string tips { get; set; }
    [Column(41), RowOf(typeof(TableNewGardenCameraConfig))] public int GardenCamera { get; set; }
}

public sealed class TableTask_Tbl : GameTable<TableTask>;
/// <summary>
/// Looks tasks up by int, so an id taken from a text column such as prev_task has to be split off
/// and parsed first.
/// </summary>
public sealed class TableTaskUtility : TableAccessor<TableTaskUtility, int, TableTask, TableTask_Tbl>;

/// <summary>The tasks of a day and the gift at its end.</summary>
public sealed class TableTaskDay
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// The day lists its tasks; a task row has no column that names its day, so finding the day of
    /// a task means searching these lists.
    /// </summary>
    [Column(2), RowOf(typeof(TableTask))] public List<int> TaskIds { get; } = [];
    [Column(3), RowOf(typeof(TableRewardGroup))] public int RewardGroupId { get; set; }
    [Column(4)] public int FansAddCount { get; set; }
    [Column(5)] public int targetExp { get; set; }
}

public sealed class TableTaskDay_Tbl : GameTable<TableTaskDay>;
public sealed class TableTaskDayUtility : TableAccessor<TableTaskDayUtility, int, TableTaskDay, TableTaskDay_Tbl>;

/// <summary>An object or character that can stand in the world.</summary>
public sealed class TableTaskPrefab
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(CommonEffectConfig))] public int born_effect { get; set; }
    [Column(3)] public string name { get; set; }
    /// <summary>
    /// Given by path, unlike the sprite columns, which leave byPath unset.
    /// </summary>
    [Column(4), Asset(typeof(SceneObject), byPath: true)] public string prefab { get; set; }
    [Column(5)] public string instName { get; set; }   // empty = the file's name
    [Column(6), RowOf(typeof(TableCarSkin))] public int carId { get; set; }
    /// <summary>
    /// Decides what kind of thing the row describes, and so which other columns matter: carId, for
    /// example, has a meaning for a car, which is 2.
    /// </summary>
    [Column(7)] public int prefabRes { get; set; }   // 0 object, 1 dressed character, 2 car
    [Column(8)] public int can_change_skin { get; set; }
    [Column(9)] public string type { get; set; }   // what its looks are made of: skinEngine, skinSkeleton, skinMixed, alwaysDel or none
    /// <summary>
    /// Leads from the prefab back to a task, while tasks name prefabs, so the two tables refer to
    /// each other and neither can be fully checked without the other.
    /// </summary>
    [Column(10), RowOf(typeof(TableTask))] public int clickEffectTaskId { get; set; }
    [Column(11)] public string parent { get; set; }   // EffectCamera or Camera = it follows that camera
    [Column(12), RowOf(typeof(TableGardenAudio))] public List<int> audios { get; } = [];
    /// <summary>
    /// A prefab with 0 that is placed by a task of region 3 belongs to region 3; any other value
    /// overrides the task's region.
    /// </summary>
    [Column(13)] public int region { get; set; }   // 0 = the task's
    [Column(14)] public int canSuit { get; set; }   // 1 = can be dressed
    /// <summary>
    /// Points to the clothing that a character starts with, which only has a use where the prefab
    /// can be dressed.
    /// </summary>
    [Column(15), RowOf(typeof(ClothingDefault))] public int defaultClothingId { get; set; }
}

public sealed class TableTaskPrefab_Tbl : GameTable<TableTaskPrefab>;
public sealed class TableTaskPrefabUtility : TableAccessor<TableTaskPrefabUtility, int, TableTaskPrefab, TableTaskPrefab_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableTaskPrefabAnimation
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string parameter { get; set; }
    [Column(3)] public string aniName { get; set; }
    /// <summary>
    /// Text and not a bool, so it cannot be tested directly as a condition.
    /// </summary>
    [Column(4)] public string loop { get; set; }
}

public sealed class TableTaskPrefabAnimation_Tbl : GameTable<TableTaskPrefabAnimation>;
public sealed class TableTaskPrefabAnimationUtility : TableAccessor<TableTaskPrefabAnimationUtility, int, TableTaskPrefabAnimation, TableTaskPrefabAnimation_Tbl>;

/// <summary>The three looks to choose from in a task.</summary>
public sealed class TableTaskSkin
{
    /// <summary>
    /// Key and reference at once: the choice for task 40 is the row with id 40, so a task has one
    /// row of looks.
    /// </summary>
    [Column(1), RowOf(typeof(TableTask))] public int id { get; set; }
    /// <summary>
    /// Each look takes four columns in the order prefab, name, price, icon. Look n starts at column
    /// 4n - 2, that is at 2, 6 and 10; keep the three groups alike when changing one.
    /// </summary>
    [Column(2), RowOf(typeof(TableTaskPrefab))] public int skin1 { get; set; }
    [Column(3)] public string name1 { get; set; }
    [Column(4)] public int price1 { get; set; }
    [Column(5), Asset(typeof(Sprite))] public string icon1 { get; set; }
    [Column(6), RowOf(typeof(TableTaskPrefab))] public int skin2 { get; set; }
    [Column(7)] public string name2 { get; set; }
    [Column(8)] public int price2 { get; set; }
    [Column(9), Asset(typeof(Sprite))] public string icon2 { get; set; }
    [Column(10), RowOf(typeof(TableTaskPrefab))] public int skin3 { get; set; }
    [Column(11)] public string name3 { get; set; }
    [Column(12)] public int price3 { get; set; }
    [Column(13), Asset(typeof(Sprite))] public string icon3 { get; set; }
}

public sealed class TableTaskSkin_Tbl : GameTable<TableTaskSkin>;
public sealed class TableTaskSkinUtility : TableAccessor<TableTaskSkinUtility, int, TableTaskSkin, TableTaskSkin_Tbl>;

/// <summary>What a look waits for.</summary>
public sealed class TableSkinCondition
{
    [Column(1)] public int ID { get; set; }
    /// <summary>
    /// Not the key of this table, so the accessor does not find conditions by look; several rows
    /// can name the same look, each with one condition.
    /// </summary>
    [Column(2), RowOf(typeof(TableObjectSkin))] public int SkinID { get; set; }
    [Column(3)] public int Type { get; set; }   // 4 level, 5 prosperity, -1 task
    [Column(4)] public int TypeCategory { get; set; }   // 2 = to be usable
    /// <summary>
    /// Its meaning depends on Type: "20" is level 20 under 4, a prosperity of 20 under 5 and task
    /// 20 under -1. No RowOf marks the task case.
    /// </summary>
    [Column(5)] public string Value { get; set; }
}

public sealed class TableSkinCondition_Tbl : GameTable<TableSkinCondition>;
public sealed class TableSkinConditionUtility : TableAccessor<TableSkinConditionUtility, int, TableSkinCondition, TableSkinCondition_Tbl>;

/// <summary>A choice between three chapters on the phone.</summary>
public sealed class TableChapterChoose
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// Each chapter takes five columns: title, selected title, text, picture and selected picture.
    /// Chapter n starts at column 5n - 3, that is at 2, 7 and 12.
    /// </summary>
    [Column(2)] public string title1 { get; set; }
    [Column(3)] public string select_title1 { get; set; }
    [Column(4)] public string text1 { get; set; }
    [Column(5), Asset(typeof(Sprite))] public string texture1 { get; set; }
    [Column(6), Asset(typeof(Sprite))] public string select_texture1 { get; set; }
    [Column(7)] public string title2 { get; set; }
    [Column(8)] public string select_title2 { get; set; }
    [Column(9)] public string text2 { get; set; }
    [Column(10), Asset(typeof(Sprite))] public string texture2 { get; set; }
    [Column(11), Asset(typeof(Sprite))] public string select_texture2 { get; set; }
    [Column(12)] public string title3 { get; set; }
    [Column(13)] public string select_title3 { get; set; }
    [Column(14)] public string text3 { get; set; }
    [Column(15), Asset(typeof(Sprite))] public string texture3 { get; set; }
    [Column(16), Asset(typeof(Sprite))] public string select_texture3 { get; set; }
}

public sealed class TableChapterChoose_Tbl : GameTable<TableChapterChoose>;
public sealed class TableChapterChooseUtility : TableAccessor<TableChapterChooseUtility, int, TableChapterChoose, TableChapterChoose_Tbl>;

/// <summary>A stage of the collecting event.</summary>
public sealed class TableCollectTasksReward
{
    [Column(1)] public int ID { get; set; }
    [Column(2), RowOf(typeof(QmPieceInfo))] public List<int> tool_ID { get; } = [];
    /// <summary>
    /// One number beside a whole list of pieces, not one for each piece.
    /// </summary>
    [Column(3)] public int tool_Number { get; set; }
    [Column(4), RowOf(typeof(TableRewardGroup))] public int reward_group_ID { get; set; }
    /// <summary>
    /// Holds the ID of another row of this table, not of a piece as tool_ID does. The stages form a
    /// chain, such as 1 to 2 to 3 and then 0; a stage that named an earlier one would leave the
    /// chain without an end.
    /// </summary>
    [Column(5), RowOf(typeof(TableCollectTasksReward))] public int nextTool_ID { get; set; }   // 0 = the last
    [Column(6)] public string award_Text { get; set; }
    [Column(7)] public string fail1_Text { get; set; }
    [Column(8)] public string fail2_Text { get; set; }
    [Column(9)] public string fail3_Text { get; set; }
}

public sealed class TableCollectTasksReward_Tbl : GameTable<TableCollectTasksReward>;
public sealed class TableCollectTasksRewardUtility : TableAccessor<TableCollectTasksRewardUtility, int, TableCollectTasksReward, TableCollectTasksReward_Tbl>;
