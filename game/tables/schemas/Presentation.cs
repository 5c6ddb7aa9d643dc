using System.ComponentModel.DataAnnotations;
using Engine.Sound;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A panel of the battle screen.</summary>
public sealed class UIBundleBase
{
    [Column(1)] public string name { get; set; }
    [Column(2), Asset(typeof(SceneObject))] public string path { get; set; }
    [Column(3)] public string bundle_name { get; set; }
    [Column(4)] public string root_name { get; set; }
    [Column(5)] public bool active { get; set; }   // false = loaded, then hidden
    [Column(6)] public bool useLocalPos { get; set; }
    [Column(7)] public bool isCommonUse { get; set; }
    [Column(8)] public bool isRallyUse { get; set; }
    [Column(9)] public bool isWeeklyUse { get; set; }
    [Column(10)] public bool isNPCUse { get; set; }
    [Column(11)] public bool isDanUse { get; set; }
    [Column(12)] public bool isBossUse { get; set; }
    [Column(13)] public int sortingOrder { get; set; }
    [Column(14)] public bool needItemHide { get; set; }   // steps aside while a booster is used
    [Column(15)] public int loadType { get; set; }   // interface variant: 0 both, 1 the first, 2 the second
}

public sealed class UIBundleBase_Tbl : GameTable<UIBundleBase>;
public sealed class UIBundleBaseUtility : TableAccessor<UIBundleBaseUtility, string, UIBundleBase, UIBundleBase_Tbl>;

/// <summary>An effect on the interface or on an object in the world.</summary>
public sealed class CommonEffectConfig
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(SceneObject))] public string res_path { get; set; }
    [Column(4)] public string dummy { get; set; }   // node that it sits on
    [Column(5)] public int bindtype { get; set; }   // 1 at the node, 2 as its child, 3 at the node with its turn
    [Column(6)] public float life { get; set; }   // seconds; 0 = plays only where the player brings its own
    [Column(7)] public float scale { get; set; }
    [Column(8), RowOf(typeof(AudioEventBase))] public int audio_id { get; set; }
}

public sealed class CommonEffectConfig_Tbl : GameTable<CommonEffectConfig>;
public sealed class CommonEffectConfigUtility : TableAccessor<CommonEffectConfigUtility, int, CommonEffectConfig, CommonEffectConfig_Tbl>;

/// <summary>The board effect that an animation event plays.</summary>
public sealed class EffectEventBase
{
    [Column(1)] public string event_name { get; set; }
    [Column(2), RowOf(typeof(QmEffectInfo))] public int effect_id { get; set; }
}

public sealed class EffectEventBase_Tbl : GameTable<EffectEventBase>;
public sealed class EffectEventBaseUtility : TableAccessor<EffectEventBaseUtility, string, EffectEventBase, EffectEventBase_Tbl>;

/// <summary>The sounds, by id.</summary>
public sealed class AudioEventBase
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(SoundEvent))] public string event_name { get; set; }
    [Column(3), Asset(typeof(AudioClip))] public string res_path { get; set; }   // clip for the game's own sources
    [Column(4), Required, Range(1, 6)] public string res_type { get; set; }   // "1" music, "2" inside, "3" effect, "4" interface, "5" plot, "6" spare: one above SoundType
}

public sealed class AudioEventBase_Tbl : GameTable<AudioEventBase>;
public sealed class AudioEventBaseUtility : TableAccessor<AudioEventBaseUtility, int, AudioEventBase, AudioEventBase_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TablePrivateServerList
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string server_name { get; set; }
    [Column(3)] public string server_ip { get; set; }
}

public sealed class TablePrivateServerList_Tbl : GameTable<TablePrivateServerList>;
public sealed class TablePrivateServerListUtility : TableAccessor<TablePrivateServerListUtility, int, TablePrivateServerList, TablePrivateServerList_Tbl>;
