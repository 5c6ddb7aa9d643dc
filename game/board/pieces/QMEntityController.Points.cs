using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

// Looks that follow the points of an object, or its neighbours.
public sealed partial class QMEntityController
{
    /// <summary>Grows whenever ice appears, thaws or changes, so that all ice looks at its borders anew.</summary>
    static int iceChanges;

    static readonly (string Bone, QmVector2 Way)[] IceBorders =
        [("up", QmVector2.Up), ("down", QmVector2.Down), ("left", QmVector2.Left), ("right", QmVector2.Right)];

    static readonly Dictionary<(string Prefix, int Hp), string> hpSkins = [];   // objects come to rest often

    int iceHp, iceSeen;

    /// <summary>Shows the skin for the points that are left, on kinds that have one for each.</summary>
    public void SetHpSkin()
    {
        if (_info is not { PropHp.IntValue: > 0, SkinPrePath: not "" and var prefix } || hp <= 0) return;
        if (!hpSkins.TryGetValue((prefix, hp), out var skin)) hpSkins[(prefix, hp)] = skin = prefix + hp;
        SetSkin(skin);
    }

    /// <summary>What it plays when the player taps it.</summary>
    public State GetTapAni()
    {
        if (IsNormal || IsDropObstacles || IsCrashCollect || IsDropItem || hp is < 1 or > 5) return Tap;
        if (IsRope) return hp switch { 1 => Tap02, 2 => Tap01, _ => Tap };
        if (IsQuestionBox || IsBigObstacol || IsObstacol) return Tap05 - hp + 1;
        return _info is { PropHp.IntValue: > 0, SkinPrePath: not "" } ? Tap01 + hp - 1 : Tap;
    }

    partial void UpdatePuzzleShow(bool isInit)
    {
        if (!IsPuzzle) return;
        SetSkin((EntityID - QmConfig.Instance.ItemIdConfig.Puzzle_Start + 1).ToString());
        GameHelper.EntityPlayAnimation(this, isInit ? Idle5 : Idle4);
    }

    /// <summary>A picture has got another fragment.</summary>
    public void RefreshPuzzle() => UpdatePuzzleShow(isInit: false);

    partial void UpdateLooksOfKind()
    {
        if (IsIceFloor || IsIce_ScultureFloor) UpdateIceFloor();
    }

    /// <summary>Ice has borders only towards thinner ice and bare cells.</summary>
    void UpdateIceFloor()
    {
        if (iceHp != hp)
        {
            iceHp = hp;
            iceChanges++;
            if (hp is >= 1 and <= 3) SetSortingOrder(hp + 22);
        }
        if (iceSeen == iceChanges || Graphic is null || Controller is null) return;
        iceSeen = iceChanges;
        foreach (var (name, way) in IceBorders)
            if (Graphic.Find(name) is { } border)
                border.ScaleBy = border.ScaleBy with { X = Controller.GetMap().GetFloorIceItem(Pos + way) is { } next && next.Hp >= hp ? 0 : 1 };
    }

    partial void ResetLooksOfKind()
    {
        if (iceHp > 0) iceChanges++;
        (iceHp, iceSeen) = (0, 0);
    }
}
