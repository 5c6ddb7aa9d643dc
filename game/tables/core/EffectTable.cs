using System.ComponentModel.DataAnnotations;
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>All effects on the board.</summary>
public sealed class QmEffectTable : CoreTable<QmEffectInfo>;
public sealed class EffectTableUtility : TableAccessor<EffectTableUtility, int, QmEffectInfo, QmEffectTable>;

/// <summary>An effect, where it sits and how many there may be.</summary>
public sealed class QmEffectInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";
    [Tag(3), Required, Asset(typeof(SceneObject))] public string LowResource { get; set; } = "";
    [Tag(4)] public string BindDummy { get; set; } = "";   // child of the owner, empty = the owner
    [Tag(5)] public ELayerType LayerType { get; set; }
    [Tag(6)] public EBindType BindType { get; set; }
    [Tag(7)] public int LifeTime { get; set; }   // ticks; 0 = until its owner ends it
    [Tag(8)] public int DelayTime { get; set; }   // ticks
    [Tag(9), Required, Range(0.01, 100)] public float Scale { get; set; }
    [Tag(10)] public int CacheCount { get; set; }
    [Tag(11), RowOf(typeof(AudioEventBase))] public int Audio { get; set; }
    [Tag(12), Required, Range(1, 1000)] public int MaxOne { get; set; }   // at once on one owner
    [Tag(13), Required, Range(1, 1000)] public int MaxAll { get; set; }   // at once on the board
    [Tag(14)] public EScaleType ScaleType { get; set; }
    [Tag(15)] public EProtityType Priority { get; set; }
    [Tag(16)] public EEffectType EffectType { get; set; }
    [Tag(17)] public int LayerDelta { get; set; }
    [Tag(18)] public int LowMemCacheCount { get; set; }
    [Tag(19), Asset(typeof(SceneObject))] public string HighResource { get; set; } = "";
    [Tag(20), Asset(typeof(SceneObject))] public string MiddleResource { get; set; } = "";

    /// <summary>In front of what it shows.</summary>
    public enum ELayerType { UpperUI, ItemDown, Item, ItemUp, DownUI, TopMostUI }

    /// <summary>Whether it follows its owner.</summary>
    public enum EBindType { BindToParent, BindToPosition, BindToPosAndRot }

    /// <summary>Whether it grows with the piece.</summary>
    public enum EScaleType { NoScale, PieceScale }

    /// <summary>What is left out first when there are too many particles.</summary>
    public enum EProtityType { LowPriority, HighPriority }

    /// <summary>Normal effects are loaded with the game, others with a level that needs them.</summary>
    public enum EEffectType { Normal, Weekly, GamePlay, Unused }
}

/// <summary>The effects of collected things.</summary>
public sealed class QmEffectInfoTable : ITable<QmCollectItemEffectInfo>
{
    [Tag(1)] public List<QmCollectItemEffectInfo> data { get; } = [];
    List<QmCollectItemEffectInfo> ITable<QmCollectItemEffectInfo>.Rows => data;
}
public sealed class CollectItemEffectUtility : TableAccessor<CollectItemEffectUtility, int, QmCollectItemEffectInfo, QmEffectInfoTable>;

/// <summary>The effect of one collected thing.</summary>
public sealed class QmCollectItemEffectInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2), RowOf(typeof(QmEffectInfo))] public int EffectId { get; set; }
}
