/*
 * Chooses what a cat house shows from two things: whether the cat is out, and the type of the last
 * hit. TakePoints must store both before LossAt and Ending are asked, since these read them.
 * Present and Uncover let the cat look out once nothing covers the house.
 */
using coremsg;
using static coremsg.HpCrashType;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A house with a cat that looks out now and then. Only then a hit hurts it.</summary>
sealed class CatHouseLooks : KindLooks
{
    static readonly State[] SkinsWithCat = [HasCatIdle1, HasCatIdle2, HasCatIdle3, HasCatIdle4, HasCatIdle5];

    /// <summary>
    /// The index is the hp that are left, 0 to 4; LossAt deals with 5 before it looks here.
    /// </summary>
    static readonly (int Audio, int Effect)[] Damage = [(40238, 1137), (40237, 1137), (40236, 1154), (40235, 1143), (0, 1143)];
    const int HideAudio = 40240, FailAudio = 40239;

    bool is_have_cat;
    HpCrashType cur_cat_HpCrashType;

    public override void Begin() => (is_have_cat, cur_cat_HpCrashType) = (view.IsCatHouseHasCat, Hp_Normal);

    public override bool IsShut => !is_have_cat;

    internal override State[]? Skins => is_have_cat ? SkinsWithCat : null;

    public override bool TakePoints(MsgHp data)
    {
        cur_cat_HpCrashType = data.hp_type;
        // Other types of hit leave the cat as it was.
        if (data.hp_type is Hp_Cat_Hide or Hp_Cat_Birth) is_have_cat = data.hp_type == Hp_Cat_Birth;
        if (view.CurrentState == EEntityState.Hp) view.ChangeState(EEntityState.Idle);   // each change is shown
        return false;
    }

    /// <summary>
    /// States are reached by counting from a first one, so their order in State must hold. A normal
    /// hit counts down, with 1 hp giving Idle2_1 and 3 hp the state two before it; a hiding cat
    /// counts up from Cat_Hide_1.
    /// </summary>
    internal override Loss? LossAt(int hp)
    {
        if (hp is < 0 or > 5) return null;
        if (hp == 5) return cur_cat_HpCrashType == Hp_Cat_Birth ? new Loss(HasCatIdle5) : null;
        var (audio, effect) = Damage[hp];
        return cur_cat_HpCrashType switch
        {
            Hp_Normal => new Loss(hp switch { 0 => Blast, 4 => Idle4, _ => Idle2_1 - hp + 1 }, audio, effect),
            Hp_Cat_Hit_Fail => hp == 0 ? new Loss(Cat_Hide_1, FailAudio, effect) : new Loss(hp == 4 ? HasCatIdle4 : Cat_Crash_1 + hp - 1, audio, effect),
            Hp_Cat_Hide => new Loss(hp == 4 ? Idle4 : Cat_Hide_1 + hp, HideAudio, effect),
            _ => new Loss(hp == 0 ? Blast : Cat_Appear_1 + hp - 1),
        };
    }

    internal override Ending? Ending => new Ending(cur_cat_HpCrashType == Hp_Cat_Hide ? Cat_Hide_1 : Blast, TakesItsTime: true);

    public override void Present(int state)
    {
        if (!IsCovered) Uncover();
    }

    public override void Uncover()
    {
        if (is_have_cat && view.CurrentState != EEntityState.Crash) view.ChangeState(EEntityState.AppearAni);   // one blast may take what lay on it, too
    }

    /// <returns>Seconds that the cat takes to look out.</returns>
    public float Appear() => is_have_cat && view.Hp is >= 1 and <= 4 ? Play(Cat_Appear_1 + view.Hp - 1) : 0;
}
