using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>What an NPC does in one go: a run of behaviours, or one staged sequence.</summary>
public sealed class AIGroup
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public List<string> npc { get; } = [];   // the first one acts when scripts start the group
    [Column(3), RowOf(typeof(TableGarden))] public int garden { get; set; }   // 0 = any
    [Column(4)] public int region { get; set; }   // number within the garden, 0 = any
    [Column(5)] public string behaviour { get; set; }   // "first-last" of AIBehaviour, or the path of a sequence for the types -3 and -4
    [Column(6)] public List<TaskCondition> task_conditions { get; } = [];
    [Column(7)] public int type { get; set; }   // 0 and up: chosen at random; -1 idle; -2 answers a tap; -3 sequence, chosen at random; -4 sequence, only when asked for
    [Column(8)] public int weight { get; set; }
    [Column(9), RowOf(typeof(AIGroup))] public int ai_group_for_interrupt { get; set; }
    [Column(10), RowOf(typeof(AIUnit))] public int ai_unit_for_busy { get; set; }
}

public sealed class AIGroup_Tbl : GameTable<AIGroup>;
public sealed class AIGroupUtility : TableAccessor<AIGroupUtility, int, AIGroup, AIGroup_Tbl>;

/// <summary>Holds from the end of one task to the end of another; 0 leaves that side open.</summary>
public interface ITaskTime
{
    int start_task { get; }
    int end_task { get; }
}

/// <summary>When a group can be chosen.</summary>
public sealed class TaskCondition : ITaskTime
{
    [Column(1), RowOf(typeof(TableTask))] public int start_task { get; set; }
    [Column(2), RowOf(typeof(TableTask))] public int end_task { get; set; }
}

/// <summary>One step of a group: a unit with the places and facings it may take.</summary>
public sealed class AIBehaviour
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(AIUnit))] public int unit { get; set; }
    [Column(3)] public int random_point { get; set; }   // 1 = one of the points, 2 = anywhere near
    [Column(4)] public List<Point> points { get; } = [];
    [Column(5)] public List<int> directions { get; } = [];   // AgentDirectionType
    [Column(6)] public string related_npc_type { get; set; }
}

public sealed class AIBehaviour_Tbl : GameTable<AIBehaviour>;
public sealed class AIBehaviourUtility : TableAccessor<AIBehaviourUtility, int, AIBehaviour, AIBehaviour_Tbl>;

/// <summary>A place in the world.</summary>
public sealed class Point
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}

/// <summary>One action with its speech bubble and sound.</summary>
public sealed class AIUnit
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public List<int> animation_directions { get; } = [];   // one for each animation
    [Column(3), RowOf(typeof(AIAnimation))] public List<int> animation_ids { get; } = [];
    [Column(4)] public int animation_type { get; set; }   // 0 in place, 1 walking, 2 idle
    [Column(5)] public int popup_icon_id { get; set; }   // in place of texts
    [Column(6)] public string random_popup_text_json { get; set; }   // JSON array, one is drawn
    [Column(7)] public string order_popup_text_json { get; set; }   // JSON array, shown in turn
    [Column(8), RowOf(typeof(TableTask))] public List<int> task_ids { get; } = [];
    [Column(9), RowOf(typeof(AudioEventBase))] public int audio_id { get; set; }
}

public sealed class AIUnit_Tbl : GameTable<AIUnit>;
public sealed class AIUnitUtility : TableAccessor<AIUnitUtility, int, AIUnit, AIUnit_Tbl>;

/// <summary>What NPCs may say while a task is under way.</summary>
public sealed class AITaskPopup
{
    [Column(1), RowOf(typeof(TableTask))] public int task_id { get; set; }
    [Column(2)] public string popup_text_json { get; set; }   // JSON array
}

public sealed class AITaskPopup_Tbl : GameTable<AITaskPopup>;
public sealed class AITaskPopupUtility : TableAccessor<AITaskPopupUtility, int, AITaskPopup, AITaskPopup_Tbl>;

/// <summary>An animation as the NPCs use it.</summary>
public sealed class AIAnimation
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string state_name { get; set; }
    [Column(3)] public string condition_name { get; set; }   // trigger that starts it
    [Column(4)] public int loop_type { get; set; }   // 1 = loops
    [Column(5)] public int play_times { get; set; }
    [Column(6)] public int play_length { get; set; }   // seconds that an idle unit stands
}

public sealed class AIAnimation_Tbl : GameTable<AIAnimation>;
public sealed class AIAnimationUtility : TableAccessor<AIAnimationUtility, int, AIAnimation, AIAnimation_Tbl>;

/// <summary>Visitors that come on a schedule.</summary>
public sealed class RandomNPC
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(TableGarden))] public int garden { get; set; }   // 0 = every
    [Column(3)] public string trigger_condition { get; set; }   // minute, hour, day, month, weekday as in cron
    [Column(4)] public int trigger_delay { get; set; }   // seconds
    [Column(5)] public List<RandomNPCItem> npc_pool { get; } = [];
    [Column(6)] public List<RandomNPCTaskCondition> task_conditions { get; } = [];
}

public sealed class RandomNPC_Tbl : GameTable<RandomNPC>;
public sealed class RandomNPCUtility : TableAccessor<RandomNPCUtility, int, RandomNPC, RandomNPC_Tbl>;

/// <summary>One visitor who may come.</summary>
public sealed class RandomNPCItem
{
    [Column(1), RowOf(typeof(TableTaskPrefab))] public int npc_id { get; set; }
    [Column(2)] public InitPoint init_point { get; set; }
    [Column(3)] public int init_direction { get; set; }   // AgentDirectionType
    [Column(4)] public string npc_name { get; set; }
    [Column(5), RowOf(typeof(AIGroup))] public int ai_group { get; set; }
}

/// <summary>Where a visitor appears.</summary>
public sealed class InitPoint
{
    [Column(1)] public float x { get; set; }
    [Column(2)] public float y { get; set; }
    [Column(3)] public float z { get; set; }
}

/// <summary>When visitors come.</summary>
public sealed class RandomNPCTaskCondition : ITaskTime
{
    [Column(1), RowOf(typeof(TableTask))] public int start_task { get; set; }
    [Column(2), RowOf(typeof(TableTask))] public int end_task { get; set; }
}

/// <summary>Groups that the regular NPCs start on a schedule.</summary>
public sealed class ScheduledAI
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(TableGarden))] public int garden { get; set; }   // 0 = every
    [Column(3)] public string trigger_condition { get; set; }   // minute, hour, day, month, weekday as in cron
    [Column(4)] public string npc { get; set; }
    [Column(5), RowOf(typeof(AIGroup))] public int ai_group { get; set; }
}

public sealed class ScheduledAI_Tbl : GameTable<ScheduledAI>;
public sealed class ScheduledAIUtility : TableAccessor<ScheduledAIUtility, int, ScheduledAI, ScheduledAI_Tbl>;

/// <summary>What is offered when the player taps an animated object.</summary>
public sealed class OnClickAITable
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(AIGroup))] public List<int> aiGroups { get; } = [];
    [Column(3), Asset(typeof(Sprite))] public List<string> icon { get; } = [];   // one for each group
    [Column(4)] public int aiType { get; set; }
    [Column(5)] public string description { get; set; }
}

public sealed class OnClickAITable_Tbl : GameTable<OnClickAITable>;
public sealed class OnClickAITableUtility : TableAccessor<OnClickAITableUtility, int, OnClickAITable, OnClickAITable_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableNPCInfo
{
    [Column(1)] public int ID { get; set; }
    [Column(2)] public int Prefab { get; set; }
    [Column(3)] public int RobMin { get; set; }
}

public sealed class TableNPCInfo_Tbl : GameTable<TableNPCInfo>;
public sealed class TableNPCInfoUtility : TableAccessor<TableNPCInfoUtility, int, TableNPCInfo, TableNPCInfo_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableNPCWorkspace
{
    [Column(1)] public int ID { get; set; }
    [Column(2)] public int Area { get; set; }
    [Column(3)] public int Task { get; set; }
    [Column(4)] public string Position { get; set; }
    [Column(5)] public string WorkspaceUnlockIcon { get; set; }
    [Column(6)] public string WorkspaceName { get; set; }
    [Column(7)] public string CameraPosition { get; set; }
}

public sealed class TableNPCWorkspace_Tbl : GameTable<TableNPCWorkspace>;
