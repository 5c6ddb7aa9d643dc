/*
 * Describes, as plain table data, what an object plays and sounds like in each state. The table
 * holds groups, a group is named by a string and holds a list of entries, and each entry pairs one
 * state with an animation, an effect and a sound. Effects and sounds are given as ids of rows in
 * other tables. The enum at the end supplies the states that entries refer to.
 */
using System.ComponentModel.DataAnnotations;
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>How objects look in each of their states.</summary>
public sealed class QmAnimationStateTable : CoreTable<QmAnimationStateGroup>;
/// <summary>
/// Rows are looked up by a string here, where the accessors for blocks, effects and levels use an
/// int.
/// </summary>
public sealed class AnimationStateTableUtility : TableAccessor<AnimationStateTableUtility, string, QmAnimationStateGroup, QmAnimationStateTable>;

/// <summary>The states of the kinds that name this group.</summary>
public sealed class QmAnimationStateGroup
{
    [Tag(1)] public string Type { get; set; } = "";
    /// <summary>
    /// The list exists from construction and has no setter, so it is filled in place; a group
    /// without entries has an empty list, not null.
    /// </summary>
    [Tag(2)] public List<QmAnimationState> Items { get; } = [];
}

/// <summary>What shows while an object is in a state.</summary>
public sealed class QmAnimationState
{
    /// <summary>
    /// An entry that sets no state has None, the enum's zero value.
    /// </summary>
    [Tag(1), Required] public QmAnimationStateDefine.State State { get; set; }
    [Tag(2), Required] public string Animation { get; set; } = "";
    [Tag(3)] public bool Loop { get; set; }
    /// <summary>
    /// The effect's row has an Audio of its own, apart from the one below.
    /// </summary>
    [Tag(4), RowOf(typeof(QmEffectInfo))] public int Effect { get; set; }
    [Tag(5), RowOf(typeof(AudioEventBase))] public int Audio { get; set; }
    [Tag(6)] public bool CanStopUpdate { get; set; }   // the object may rest meanwhile
}

/// <summary>Holds the list of states.</summary>
public static class QmAnimationStateDefine
{
    /// <summary>All that an object can be seen doing.</summary>
    public enum State
    {
        /// <summary>
        /// Values follow from position: None is 0, Idle 1, ShiftDown 9. A name put in between
        /// shifts the number of each later one.
        /// </summary>
        None, Idle, Breath, Drop_Down, Blast, Colourball_Select, Collected, Fly, Rainbow_Charge, ShiftDown,
        ShiftLeft, ShiftRight, ShiftUp, HintIdle, HintDown, HintLeft, HintRight, HintUp, Appear, Idle1, Idle2,
        Idle3, Idle4, Idle5, Drop_Left, Drop_Right, Drop_Up, Merge_Left, Merge_TopLeft, Merge_TopRight,
        Merge_Up, Blast_Hit, Blast_TakeOff, Idle5_4, Idle4_3, Idle3_2, Idle2_1, BeShiftDown, BeShiftLeft,
        BeShiftRight, BeShiftUp, Blast_Appear, Blast_Loop, Blast_Disappear, BigObstacolPack, Carpet_LR,
        Carpet_UD, BigObstacoReady, BigObstacoLoop, BigObstacoCollect, RopeBreath_1, RopeBreath_2,
        /// <summary>
        /// Spin runs up, down, left, right, but Shift runs down, left, right, up, so one direction
        /// offset can't serve both.
        /// </summary>
        Idle_Loop_1, Idle_Loop_2, Idle_Loop_3, Idle_Loop_4, Idle_Loop_5, Bomb_BB, Spin_Up, Spin_Down,
        Spin_Left, Spin_Right, BeSpin_Up, BeSpin_Down, BeSpin_Left, BeSpin_Right, Fly_Rocket, Fly_Bomb,
        Curtain_Idle0, Curtain_Idle1, Curtain_Idle2, Curtain_Crash0, Curtain_Crash1, Curtain_Crash2,
        Shrink_Crash1, Shrink_Crash2, Shrink_Crash3, Shrink_Idle1, Shrink_Idle2, Shrink_Idle3, Shrink_Idle4,
        SingleMoveFailed_Up, SingleMoveFailed_Down, SingleMoveFailed_Left, SingleMoveFailed_Right,
        /// <summary>
        /// Sides alternate, so the next curtain number is two further: Curtain_Idle0_L + 2 is
        /// Curtain_Idle1_L.
        /// </summary>
        Curtain_Idle0_L, Curtain_Idle0_R, Curtain_Idle1_L, Curtain_Idle1_R, Curtain_Idle2_L, Curtain_Idle2_R,
        Curtain_Crash0_L, Curtain_Crash0_R, Curtain_Crash1_L, Curtain_Crash1_R, Curtain_Crash2_L,
        Curtain_Crash2_R, BeHitFailed01, BeHitFailed02, BeHitFailed03, BeHitFailed04, BeHitFailed05,
        Roulette_Red_1, Roulette_Red_2, Roulette_Blue_1, Roulette_Blue_2, Roulette_Green_1, Roulette_Green_2,
        Roulette_Pink_1, Roulette_Pink_2, HasCatIdle1, HasCatIdle2, HasCatIdle3, HasCatIdle4, HasCatIdle5,
        Conveyor_Belt_Idle_Up, Conveyor_Belt_Idle_Down, Conveyor_Belt_Idle_Left, Conveyor_Belt_Idle_Right,
        Conveyor_Belt_Move_Up, Conveyor_Belt_Move_Down, Conveyor_Belt_Move_Left, Conveyor_Belt_Move_Right,
        Cat_Appear_1, Cat_Appear_2, Cat_Appear_3, Cat_Appear_4, Cat_Hide_1, Cat_Hide_2, Cat_Hide_3,
        Cat_Hide_4, Cat_Crash_1, Cat_Crash_2, Cat_Crash_3, Flowerpot_Idle1, Flowerpot_Idle2, Flowerpot_Idle3,
        Flowerpot_Blast1, Flowerpot_Blast2, Flowerpot_Blast3, Flowerpot_Beat1, Flowerpot_Beat2,
        Flowerpot_Beat3, Vines_Grow1, Vines_Grow2, Vines_Grow3, Vines_GrowFail1, Vines_GrowFail2,
        Vines_GrowFail3, Vines_Charge1, Vines_Charge2, Rocket_Fly_Big, Rocket_Fly_Idle, Rocket_Fly_Small,
        Select_Idle03, Select_prop3, Deselect_prop3, Blast_bird, Blast_bird_left, Blast_left, Collected_left,
        /// <summary>
        /// Shrink_Crash4 stands apart from the first three; Shrink_Crash1 + 3 gives Shrink_Idle1.
        /// </summary>
        Shrink_Crash4, Shrink_Crash1_left, Shrink_Idle0, Shrink_Idle0_left, Shrink_Idle3_left,
        Shrink_Idle4_left, Collected_Idle_1, Collected_Idle_2, Collected_Idle_3, Collected_Idle_4,
        /// <summary>
        /// A name added after Tap05 leaves the existing numbers as they are.
        /// </summary>
        Collected_Idle_5, Collected_Idle_6, Tap, Tap01, Tap02, Tap03, Tap04, Tap05,
    }
}
