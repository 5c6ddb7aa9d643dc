using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>Props of a character that show while a state plays.</summary>
public sealed class CharacterAnimationPart
{
    [Column(1)] public string state_name { get; set; }
    [Column(2)] public string part_name { get; set; }   // names, comma between
    [Column(3)] public string clip_name { get; set; }
    [Column(4)] public int show_type { get; set; }   // 1 fades in, 2 fades out, else at once
    [Column(5)] public int use_event { get; set; }   // not 0: animation events show the parts instead
}

public sealed class CharacterAnimationPart_Tbl : GameTable<CharacterAnimationPart>;
public sealed class CharacterAnimationPartUtility : TableAccessor<CharacterAnimationPartUtility, string, CharacterAnimationPart, CharacterAnimationPart_Tbl>;

/// <summary>An effect that is hung on a character.</summary>
public sealed class CharacterAnimationEffect
{
    [Column(1)] public string effect_name { get; set; }
    [Column(2), Asset(typeof(SceneObject))] public string effect_path { get; set; }
    [Column(3)] public string effect_parent_path { get; set; }
    [Column(4)] public string effect_point { get; set; }   // child of the effect that meets the parent; empty = its origin
}

public sealed class CharacterAnimationEffect_Tbl : GameTable<CharacterAnimationEffect>;
public sealed class CharacterAnimationEffectUtility : TableAccessor<CharacterAnimationEffectUtility, string, CharacterAnimationEffect, CharacterAnimationEffect_Tbl>;

/// <summary>The effects that play with a state.</summary>
public sealed class CharacterAnimationEffectMap
{
    [Column(1)] public string state_name { get; set; }
    [Column(2)] public string clip_name { get; set; }
    [Column(3), RowOf(typeof(CharacterAnimationEffect))] public string effect_name { get; set; }   // "name,name"
}

public sealed class CharacterAnimationEffectMap_Tbl : GameTable<CharacterAnimationEffectMap>;
public sealed class CharacterAnimationEffectMapUtility : TableAccessor<CharacterAnimationEffectMapUtility, string, CharacterAnimationEffectMap, CharacterAnimationEffectMap_Tbl>;

/// <summary>How a prop is hung onto whoever takes it.</summary>
public sealed class CharacterAnimationInteractiveMap
{
    [Column(1)] public string effect_name { get; set; }
    [Column(2)] public string effect_parent_path { get; set; }
    [Column(3)] public string effect_point { get; set; }
    [Column(4)] public float apperTime { get; set; }   // seconds it stays after being let go; below 0 = for good
    [Column(5)] public float defHight { get; set; }
    [Column(6)] public bool changeSceneDestory { get; set; }
}

public sealed class CharacterAnimationInteractiveMap_Tbl : GameTable<CharacterAnimationInteractiveMap>;
public sealed class CharacterAnimationInteractiveMapUtility : TableAccessor<CharacterAnimationInteractiveMapUtility, string, CharacterAnimationInteractiveMap, CharacterAnimationInteractiveMap_Tbl>;

/// <summary>The triggers that exist for NPCs without an animator.</summary>
public sealed class TableNPCAnimationState
{
    [Column(1)] public string TriggerName { get; set; }   // the NPC's name, "_" and the trigger
    [Column(2)] public string AnimationState1 { get; set; }
    [Column(3)] public string AnimationState2 { get; set; }
    [Column(4)] public string AnimationState3 { get; set; }
    [Column(5)] public string AnimationState4 { get; set; }
}

public sealed class TableNPCAnimationState_Tbl : GameTable<TableNPCAnimationState>;
public sealed class TableNPCAnimationStateUtility : TableAccessor<TableNPCAnimationStateUtility, string, TableNPCAnimationState, TableNPCAnimationState_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class NPCAnimationState
{
    [Column(1)] public string TriggerName { get; set; }
    [Column(2)] public string AnimationState1 { get; set; }
    [Column(3)] public string AnimationState2 { get; set; }
    [Column(4)] public string AnimationState3 { get; set; }
    [Column(5)] public string AnimationState4 { get; set; }
}

public sealed class NPCAnimationState_Tbl : GameTable<NPCAnimationState>;
