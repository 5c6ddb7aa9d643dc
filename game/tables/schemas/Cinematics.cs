using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all
#pragma warning disable CS8981   // these names are in the files

namespace tbl;

/// <summary>A cinematic that is started by id.</summary>
public sealed class TableCinematicInfo
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(SceneObject), byPath: true)] public string sequence_name { get; set; }
}

public sealed class TableCinematicInfo_Tbl : GameTable<TableCinematicInfo>;
public sealed class TableCinematicInfoUtility : TableAccessor<TableCinematicInfoUtility, int, TableCinematicInfo, TableCinematicInfo_Tbl>;

/// <summary>The lines of one conversation.</summary>
public sealed class DialogueGroup
{
    [Column(1)] public int group_id { get; set; }
    [Column(2)] public List<int> dialogue_ids { get; } = [];   // DialogueEventBase has rows for some of them
    [Column(3)] public string dialogue_selection_ids { get; set; }   // branches as a JSON array of arrays, all of one length
}

public sealed class DialogueGroup_Tbl : GameTable<DialogueGroup>;
public sealed class DialogueGroupUtility : TableAccessor<DialogueGroupUtility, int, DialogueGroup, DialogueGroup_Tbl>;

/// <summary>How a line behaves; one without a row can be skipped.</summary>
public sealed class DialogueEventBase
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public bool skippable { get; set; }   // false = the scene waits for the player
}

public sealed class DialogueEventBase_Tbl : GameTable<DialogueEventBase>;
public sealed class DialogueEventBaseUtility : TableAccessor<DialogueEventBaseUtility, int, DialogueEventBase, DialogueEventBase_Tbl>;

/// <summary>The layout of a conversation on the phone.</summary>
public sealed class MobileFrom
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public List<dialogue> dialogue_list { get; } = [];
    [Column(3)] public List<pos> midpos_list { get; } = [];   // from, to
    [Column(4)] public List<float> up_pos { get; } = [];   // x, y
    [Column(5)] public List<float> up_height { get; } = [];   // from, to
    [Column(6)] public List<float> text_limit { get; } = [];   // least, most
    [Column(7)] public List<float> bg_limit { get; } = [];   // least x, least y
}

public sealed class MobileFrom_Tbl : GameTable<MobileFrom>;
public sealed class MobileFromUtility : TableAccessor<MobileFromUtility, int, MobileFrom, MobileFrom_Tbl>;

/// <summary>A run of messages.</summary>
public sealed class dialogue
{
    [Column(1), RowOf(typeof(MobileFromDialogue))] public int start_id { get; set; }
    [Column(2), RowOf(typeof(MobileFromDialogue))] public int end_id { get; set; }
}

/// <summary>A point on the phone's screen.</summary>
public sealed class pos
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
}

/// <summary>One message on the phone.</summary>
public sealed class MobileFromDialogue
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string content { get; set; }
    [Column(3)] public bool is_left { get; set; }
    [Column(4), Asset(typeof(Sprite))] public string icon_path { get; set; }
    [Column(5)] public int over_mode { get; set; }
    [Column(6)] public float delay_time { get; set; }
    [Column(7)] public string option1 { get; set; }
    [Column(8)] public string option2 { get; set; }
    [Column(9), RowOf(typeof(MobileFromDialogue))] public List<int> next_index { get; } = [];   // the message after each option
}

public sealed class MobileFromDialogue_Tbl : GameTable<MobileFromDialogue>;
public sealed class MobileFromDialogueUtility : TableAccessor<MobileFromDialogueUtility, int, MobileFromDialogue, MobileFromDialogue_Tbl>;

/// <summary>An effect hung on an object.</summary>
public sealed class TablePrefabEffect
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int action { get; set; }   // 0 = hang it
    [Column(3), RowOf(typeof(TablePrefabEffectRes))] public int idRes { get; set; }
    [Column(4)] public string hangPoint { get; set; }
    [Column(5)] public float delayTime { get; set; }   // seconds
    [Column(6)] public float destoryTime { get; set; }   // seconds from hanging, 0 = stays
}

public sealed class TablePrefabEffect_Tbl : GameTable<TablePrefabEffect>;
public sealed class TablePrefabEffectUtility : TableAccessor<TablePrefabEffectUtility, int, TablePrefabEffect, TablePrefabEffect_Tbl>;

/// <summary>Where such an effect sits.</summary>
public sealed class TablePrefabEffectRes
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3)] public string skeletonBone { get; set; }   // empty = on the object itself
}

public sealed class TablePrefabEffectRes_Tbl : GameTable<TablePrefabEffectRes>;
public sealed class TablePrefabEffectResUtility : TableAccessor<TablePrefabEffectResUtility, int, TablePrefabEffectRes, TablePrefabEffectRes_Tbl>;
