/*
 * Turns a choice counted from 1 into colours and a mask on the lipstick's materials.
 * ApplySelectIndex has SetOtherQm do the lip marks first, then colours qm itself. A choice without
 * an entry leaves that material as it was.
 */
using Engine.Drawing;

/// <summary>A thing of the story that looks as the player has chosen.</summary>
public abstract class MakeupSelectAfterObjectBase : Component
{
    /// <param name="index">From 1.</param>
    public abstract void ApplySelectIndex(int index);
}

/// <summary>A lipstick and the marks that it leaves on upper and lower lip.</summary>
public sealed class MakeupSelectAfterObjectLipstick : MakeupSelectAfterObjectBase
{
    [Authored] public Material? qm { get; set; }
    [Authored] public Color selectOne { get; set; }
    [Authored] public Color selectTwo { get; set; }
    [Authored] public Color selectThree { get; set; }
    [Authored] public Material? upQm { get; set; }
    [Authored] public Material? downQm { get; set; }
    [Authored] public List<Color> upColor { get; set; } = [];
    [Authored] public List<Color> downColor { get; set; } = [];
    [Authored] public List<Sprite> upDownMask { get; set; } = [];

    public override void ApplySelectIndex(int index)
    {
        // Runs before the range check because the lists may go beyond the three colours of qm: a 4
        // can still change the lips.
        SetOtherQm(index);
        if (index is < 1 or > 3) return;
        qm?.Set("_Color", index == 1 ? selectOne : index == 2 ? selectTwo : selectThree);
    }

    void SetOtherQm(int index)
    {
        if (upQm is null || downQm is null) return;
        // Each list has its own limit: with index 3 and two upColor entries, upQm keeps its colour
        // while downQm may change.
        if (index >= 1 && index <= upColor.Count) upQm.Set("_Color", upColor[index - 1]);
        if (index >= 1 && index <= downColor.Count) downQm.Set("_Color", downColor[index - 1]);
        if (index < 1 || index > upDownMask.Count) return;
        upQm.Set("_Mask", upDownMask[index - 1].Texture);
        downQm.Set("_Mask", upDownMask[index - 1].Texture);
    }
}
