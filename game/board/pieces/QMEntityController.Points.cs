using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

// Looks that follow the points.
public sealed partial class QMEntityController
{
    static readonly Dictionary<(string Prefix, int Hp), string> hpSkins = [];   // objects come to rest often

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
}
