using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all
#pragma warning disable CS8981   // these names are in the files

namespace tbl;

/// <summary>A step of a guide within a level.</summary>
public sealed class TableLevelGuide
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public bool repeat { get; set; }   // true = shown again in later games
    [Column(3)] public List<int> start_block { get; } = [];   // x, y from 1; a second pair = tap this one next
    [Column(4)] public List<int> end_block { get; } = [];   // where to drag it
    [Column(5)] public List<Block> Blocks { get; } = [];   // cells left bright
    [Column(6)] public List<Block_portal> portal_block_list { get; } = [];
    [Column(7)] public string clone_path { get; set; }
    [Column(8)] public int is_clone_point { get; set; }
    [Column(9), RowOf(typeof(ItemBase))] public int click_item_id { get; set; }   // booster to use
    [Column(10)] public string hint_name { get; set; }
    [Column(11)] public bool target_show { get; set; }
    [Column(12)] public List<string> target_path { get; } = [];
    [Column(13)] public List<float> target_size { get; } = [];   // width, height
    [Column(14)] public string dialogue { get; set; }
    [Column(15)] public List<float> dialogue_pos { get; } = [];   // x, y
    [Column(16)] public string role_path { get; set; }
    [Column(17), RowOf(typeof(TableTaskPrefab))] public int role_id { get; set; }
    [Column(18)] public string role_state { get; set; }
    [Column(19)] public List<float> role_pos { get; } = [];   // x, y, z
    [Column(20)] public float role_scale { get; set; }
    [Column(21)] public List<float> role_ui_pos { get; } = [];   // x, y
    [Column(22)] public bool role_flip { get; set; }
    [Column(23)] public bool flip { get; set; }
    [Column(24)] public int mode { get; set; }   // 1 drag, 2 tap twice, 3 tap anywhere
    [Column(25)] public float wait_operate_time { get; set; }
    [Column(26)] public float delay_time { get; set; }
    [Column(27), RowOf(typeof(TableLevelGuide))] public int next_id { get; set; }   // 0 = the last
    [Column(28)] public List<float> camera_pos { get; } = [];   // place, turn, scale
}

public sealed class TableLevelGuide_Tbl : GameTable<TableLevelGuide>;
public sealed class TableLevelGuideUtility : TableAccessor<TableLevelGuideUtility, int, TableLevelGuide, TableLevelGuide_Tbl>;

/// <summary>A cell, counted from 1.</summary>
public sealed class Block
{
    [Column(1)] public int x { get; set; }
    [Column(2)] public int y { get; set; }
}

/// <summary>The opening of a portal.</summary>
public sealed class Block_portal
{
    [Column(1)] public int x { get; set; }
    [Column(2)] public int y { get; set; }
    [Column(3)] public int dir { get; set; }
    [Column(4)] public int offset { get; set; }
    [Column(5)] public int size { get; set; }   // 0 = as wide as a cell
}

/// <summary>A step of a guide in the garden or the menus.</summary>
public sealed class TableOutsideLevelGuide
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public bool repeat { get; set; }
    [Column(3)] public string system_name { get; set; }
    [Column(4)] public bool panel_check { get; set; }
    [Column(5)] public int check_type { get; set; }   // 1 level done, 2 task done, 3 its scene playing, 4 both, 5 map done
    [Column(6)]
    [RowOf(typeof(NormalMapSequenceBase), When = nameof(check_type), Is = 1)]
    [RowOf(typeof(TableTask), When = nameof(check_type), Is = 2)]
    [RowOf(typeof(TableTask), When = nameof(check_type), Is = 3)]
    [RowOf(typeof(QmMapInfo), When = nameof(check_type), Is = 5)]
    public List<int> check_id_list { get; } = [];
    [Column(7)] public bool bg_show { get; set; }
    [Column(8)] public bool target_show { get; set; }
    [Column(9)] public int guide_type { get; set; }   // 2 = about a hidden thing
    [Column(10)] public string control_path { get; set; }
    [Column(11)] public string show_path { get; set; }
    [Column(12)] public int effect_id { get; set; }
    [Column(13)] public List<float> show_size { get; } = [];   // width, height
    [Column(14)] public int show_type { get; set; }
    [Column(15)] public List<arrow_pos> arrow_pos_list { get; } = [];
    [Column(16)] public List<arrow_roa> arrow_roa_list { get; } = [];
    [Column(17)] public string hint_name { get; set; }
    [Column(18)] public List<float> hint_local_pos { get; } = [];   // x, y
    [Column(19)] public float hint_time { get; set; }
    [Column(20)] public int dialogue_show_mode { get; set; }
    [Column(21)] public string dialogue { get; set; }
    [Column(22)] public List<float> dialogue_pos { get; } = [];   // x, y
    [Column(23), RowOf(typeof(TableTaskPrefab))] public int role_id { get; set; }
    [Column(24)] public string role_state { get; set; }
    [Column(25)] public float role_scale { get; set; }
    [Column(26)] public List<float> role_ui_pos { get; } = [];   // x, y
    [Column(27)] public bool role_flip { get; set; }
    [Column(28)] public bool flip { get; set; }
    [Column(29)] public float wait_operate_time { get; set; }
    [Column(30)] public float delay_time { get; set; }
    [Column(31)] public float start_delay_time { get; set; }
    [Column(32)] public int mode { get; set; }
    [Column(33), RowOf(typeof(TableOutsideLevelGuide))] public int next_id { get; set; }
    [Column(34)] public List<float> camera_pos { get; } = [];
    [Column(35)] public List<float> role_pos { get; } = [];
}

public sealed class TableOutsideLevelGuide_Tbl : GameTable<TableOutsideLevelGuide>;
public sealed class TableOutsideLevelGuideUtility : TableAccessor<TableOutsideLevelGuideUtility, int, TableOutsideLevelGuide, TableOutsideLevelGuide_Tbl>;

/// <summary>Where an arrow stands.</summary>
public sealed class arrow_pos
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}

/// <summary>How an arrow is turned, in degrees.</summary>
public sealed class arrow_roa
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}
