/*
 * Shows one cell of a curtain and tells the curtain's graphic when it has opened. Join compares
 * the cell with the corners of the curtain and stores the result in curTainStatue, from which Part
 * picks both the resting and the opening animation. So Join must have run before Ending is asked
 * for. Crash only starts a clock in the head cells, and Update calls the graphic back when it runs
 * out.
 */
using System.Numerics;
using QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A cell of a curtain: rings and rod in the upper row, cloth below, hems at both sides.</summary>
sealed class CurtainLooks : KindLooks
{
    const int FirstId = 60008;
    const float ClothDrop = 22;   // interface units
    const float ReleaseWait = 0.234f;

    /// <summary>At rest and when it opens: at the left side, between, at the right side.</summary>
    static readonly (State Rests, State Opens)[]
        Heads = [(Curtain_Idle0_L, Curtain_Crash0_L), (Curtain_Idle0, Curtain_Crash0), (Curtain_Idle0_R, Curtain_Crash0_R)],
        Bottoms = [(Curtain_Idle2_L, Curtain_Crash2_L), (Curtain_Idle2, Curtain_Crash2), (Curtain_Idle2_R, Curtain_Crash2_R)];

    CurTainStatue curTainStatue;
    float opens;   // seconds until what it hides is free

    public override void Begin() => (curTainStatue, opens) = (CurTainStatue.None, 0);

    GridCurtainGraphic? Curtain
    {
        get
        {
            // The ids count the curtains from 1: 60008 belongs to curIndex 1, 60010 to curIndex 3.
            // Null when the board has no such curtain, and the callers then do nothing.
            foreach (var curtain in Board.GetGridCurtainList)
                if (curtain.Get<GridCurtainGraphic>() is { } graphic && graphic.curIndex == view.EntityID - FirstId + 1) return graphic;
            return null;
        }
    }

    public override void Join(QmMapInfo map)
    {
        if (Curtain is not { } curtain) return;
        // The left side is tested first, so a curtain of a single column counts as left
        // throughout.
        var (isHead, side) = (view.Pos.Y == curtain.Start_pos.Y, view.Pos.X == curtain.Start_pos.X ? 0 : view.Pos.X == curtain.End_pos.X ? 2 : 1);
        curTainStatue = isHead ? side switch { 0 => CurTainStatue.Head_L, 2 => CurTainStatue.Head_R, _ => CurTainStatue.Head }
            : side switch { 0 => CurTainStatue.Bottom_L, 2 => CurTainStatue.Bottom_R, _ => CurTainStatue.Bottom };
        // Each row lies one order above the row before it: two rows below the start adds 2.
        view.SetSortingOrder(view.RenderOrder + view.Pos.Y - curtain.Start_pos.Y);
        view.Skeleton?.LocalPosition = new Vector3(0, isHead ? 0 : ClothDrop, 0);
        Play(Part.Rests);
    }

    (State Rests, State Opens) Part => (IsHead ? Heads : Bottoms)[curTainStatue switch
    {
        CurTainStatue.Head_L or CurTainStatue.Bottom_L => 0,
        CurTainStatue.Head_R or CurTainStatue.Bottom_R => 2,
        _ => 1,
    }];

    bool IsHead => curTainStatue is CurTainStatue.Head or CurTainStatue.Head_L or CurTainStatue.Head_R;

    internal override Ending? Ending => new Ending(Part.Opens, TakesItsTime: true, Audio: 40277);

    public override float? Crash()
    {
        // Only head cells start the clock. Null leaves the animation and sound to Ending.
        if (IsHead) opens = ReleaseWait;
        return null;
    }

    public override void Update()
    {
        if (RunsOut(ref opens)) Curtain?.CrashEndCallBack();
    }

    /// <summary>
    /// The skeleton stays with the view, so the drop of the cloth is taken back.
    /// </summary>
    public override void End() => view.Skeleton?.LocalPosition = default;
}

/// <summary>The part of a curtain that an object shows.</summary>
public enum CurTainStatue { None, Head, Head_L, Head_R, Bottom, Bottom_L, Bottom_R }
