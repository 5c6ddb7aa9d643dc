/*
 * Holds the data of two separate tutorial tables and has no logic of its own. A NewbieInfo row
 * owns its steps as a nested NewbieCommand list, while each ForceNewbieStep is a row of its own
 * table. The rows check nothing, so odd ranges or list lengths reach whoever plays them. Each
 * table has its own accessor, and QmTableLoader.Load calls both to read them early.
 */
using Wire;

namespace QmCore.Data;

/// <summary>The tutorials.</summary>
public sealed class NewbieTable : CoreTable<NewbieInfo>;
/// <summary>
/// The class passes itself as the first type argument, so its generic base is a distinct type and
/// shares no static members with that of ForceNewbieTableUtility.
/// </summary>
public sealed class NewbieTableUtility : TableAccessor<NewbieTableUtility, int, NewbieInfo, NewbieTable>;

/// <summary>A tutorial played on a small board.</summary>
public sealed class NewbieInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public int Level { get; set; }
    /// <summary>
    /// A row that sets no condition has OnStart, the enum's zero value, so a missing value can't be
    /// told from a chosen OnStart.
    /// </summary>
    [Tag(3)] public ECondition Condition { get; set; }
    [Tag(4)] public string Resource { get; set; } = "";
    [Tag(5)] public bool TriggerOnce { get; set; }
    [Tag(6)] public string Text { get; set; } = "";
    [Tag(7)] public string Description { get; set; } = "";
    [Tag(8)] public int MapId { get; set; }
    [Tag(9)] public int RandomId { get; set; }
    /// <summary>
    /// QmTableConst.GetValue turns empty text into 0 here, but "1.5" makes int.Parse throw; the
    /// float times of ForceNewbieStep take it.
    /// </summary>
    [Tag(10)] public int TotalTime { get; set; }
    [Tag(11)] public int CellSize { get; set; }
    [Tag(12)] public int LeftBoard { get; set; }
    [Tag(13)] public int RightBoard { get; set; }
    [Tag(14)] public int UpBoard { get; set; }
    [Tag(15)] public int DownBoard { get; set; }
    [Tag(16)] public string Title { get; set; } = "";
    /// <summary>
    /// Has no setter: steps are added to this list, which starts empty and is not null.
    /// </summary>
    [Tag(17)] public List<NewbieCommand> Commands { get; } = [];
    [Tag(18)] public List<int> InitItems { get; } = [];
    [Tag(19)] public int FinishTime { get; set; }

    /// <summary>When a tutorial starts.</summary>
    public enum ECondition { OnStart, OnExplode, OnCreateRainbow }
}

/// <summary>One step that the tutorial plays by itself.</summary>
public sealed class NewbieCommand
{
    [Tag(1)] public ECommand Command { get; set; }
    /// <summary>
    /// Nothing ties the number of values to Command, so check the count before using an index.
    /// </summary>
    [Tag(2)] public List<int> Data { get; } = [];
    [Tag(3)] public int Time { get; set; }

    /// <summary>What a step does.</summary>
    public enum ECommand { Move, Item, Hint, DoubleClick }
}

/// <summary>The steps that the player must follow.</summary>
public sealed class ForceNewbieTable : CoreTable<ForceNewbieStep>;
public sealed class ForceNewbieTableUtility : TableAccessor<ForceNewbieTableUtility, int, ForceNewbieStep, ForceNewbieTable>;

/// <summary>One such step, with its speech box and its mask.</summary>
public sealed class ForceNewbieStep
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public int Map { get; set; }
    [Tag(3)] public string Resource { get; set; } = "";
    [Tag(4)] public bool OnlyClick { get; set; }
    [Tag(5)] public List<int> Highlights { get; } = [];
    [Tag(6)] public List<int> Operates { get; } = [];
    [Tag(7)] public List<int> Hints { get; } = [];
    [Tag(8)] public float OnlyClickTime { get; set; }
    [Tag(9)] public bool ShowBox { get; set; }
    [Tag(10)] public string Text { get; set; } = "";
    [Tag(11)] public EBoxType BoxType { get; set; }
    [Tag(12)] public List<int> AvatarDeltaPos { get; } = [];
    [Tag(13)] public List<int> BoxDeltaPos { get; } = [];   // x, y
    /// <summary>
    /// Unset means MaskTypeNone, value 0. Add new shapes at the end of the enum, since one put in
    /// between shifts the numbers of those after it.
    /// </summary>
    [Tag(14)] public EMaskType MaskType { get; set; }
    [Tag(15)] public string MaskCenter { get; set; } = "";
    [Tag(16)] public List<int> MaskArgs { get; } = [];
    [Tag(17)] public string MaskSampler { get; set; } = "";
    [Tag(18)] public float MaskRotation { get; set; }
    [Tag(19)] public float MaskAnimTime { get; set; }
    [Tag(20)] public float MaskIntervalTime { get; set; }
    [Tag(21)] public string CopyObject { get; set; } = "";
    [Tag(22)] public string CopyRemovedNodes { get; set; } = "";
    [Tag(23)] public int AudioId { get; set; }
    [Tag(24)] public int StayAnim1st { get; set; }
    [Tag(25)] public int StayAnim2nd { get; set; }
    [Tag(26)] public float StayChangeTime { get; set; }

    /// <summary>The side of the speech box.</summary>
    public enum EBoxType { BoxTypeNone, BoxTypeLeft, BoxTypeRight }

    /// <summary>The shape left bright.</summary>
    public enum EMaskType { MaskTypeNone, MaskTypeRectangle, MaskTypeEllipse, MaskTypeSampler }
}
