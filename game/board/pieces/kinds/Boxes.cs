/*
 * Holds the looks of several boxes and of the pumpkin, each of which overrides just the steps
 * where it differs from KindLooks. What Place reads from the map's arguments, or TakePoints from a
 * hit, stays in a field until skins, losses or the ending are asked for. Begin resets those
 * fields, so that nothing is left from an earlier use.
 */
using coremsg;
using QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A drop box shows what it will throw out.</summary>
sealed class DropBoxLooks : KindLooks
{
    public override void Place(QmMapInfo map, MsgInit level)
    {
        if (Arguments(map, map.Pieces) is [var thing, _, ..]) view.ForceSetSkin(thing.ToString());
        else VXDebug.LogError("掉落箱数据错误，没有number " + view.Pos);
    }
}

/// <summary>A pumpkin box that is full again remembers how far it was.</summary>
sealed class PumpkinBoxLooks : KindLooks
{
    const int Full = 4;

    int pumpkinBox_lasthp;

    public override void Begin() => pumpkinBox_lasthp = 0;

    public override bool TakePoints(MsgHp data)
    {
        // Here view.Hp still has the count from before the refill: going from 2 to 4 keeps 2, and
        // LossAt(4) then plays Flowerpot_Blast2.
        if (data.hp == Full) pumpkinBox_lasthp = view.Hp;
        return false;
    }

    internal override Loss? LossAt(int hp) => hp != Full ? null
        : new Loss(pumpkinBox_lasthp switch { 3 => Flowerpot_Blast3, 2 => Flowerpot_Blast2, 1 => Flowerpot_Blast1, _ => None }, 40301);
}

sealed class PumpkinLooks : KindLooks
{
    public override string ShowSkin(string skin)
    {
        // The states run against the hp: 2 plays Idle4, 1 plays Idle5. With other hp the given
        // skin stays.
        if (view.Hp is not (1 or 2)) return skin;
        Play(view.Hp == 1 ? Idle5 : Idle4);
        return view.Hp == 1 ? "1" : "2";
    }
}

/// <summary>A parcel with a bow, which shows the hits that are left, and ribbons to the sides that the map names.</summary>
sealed class BowknotLooks : KindLooks
{
    const string Bow = "Icon";
    static readonly string[] Ribbons = ["Icon_0", "Icon_1", "Icon_2", "Icon_3"];

    public override void Begin()
    {
        // Crash hides the bow, so it must be shown again here.
        Show(Bow, true);
        foreach (var ribbon in Ribbons) Show(ribbon, false);
    }

    public override void Place(QmMapInfo map, MsgInit level)
    {
        var shown = Arguments(map, map.Pieces);
        // A 1 shows the ribbon at that index: 1, 0, 1 shows Icon_0 and Icon_2, and Icon_3 stays
        // hidden as after Begin.
        for (var i = 0; i < Ribbons.Length && i < shown.Length; i++) Show(Ribbons[i], shown[i] == 1);
    }

    public override float? Crash()
    {
        Show(Bow, false);
        return null;
    }

    public override void Order()
    {
        foreach (var ribbon in Ribbons) GameHelper.AddSortingOrder(view.Transform?.Find(ribbon), 1);
    }

    void Show(string part, bool isShown) => view.Transform?.Find(part)?.Object.ActiveSelf = isShown;
}

/// <summary>Boxes of cat food lie or stand.</summary>
sealed class CatFoodBoxLooks : KindLooks
{
    static readonly State[] LyingSkins = [Idle1, Idle3, Idle4, Idle5];

    bool catfoodbox_hor;

    public override void Begin() => catfoodbox_hor = false;

    public override void Place(QmMapInfo map, MsgInit level)
    {
        // Type 0 lies, others stand. With fewer than three arguments the box stands, as Begin left
        // it.
        if (Arguments(map, map.Pieces) is [var type, _, _, ..]) catfoodbox_hor = type == 0;
        else VXDebug.LogError("猫粮箱数据有误" + view.Pos);
    }

    internal override State[]? Skins => catfoodbox_hor ? LyingSkins : null;
    internal override Ending? Ending => new Ending(catfoodbox_hor ? Blast_Hit : Blast, TakesItsTime: true, Audio: 40234, Effect: 1041);

    /// <summary>
    /// Lying and standing boxes differ only at 1 hp; at 0 there is no loss, and Ending has the last
    /// state.
    /// </summary>
    internal override Loss? LossAt(int hp) => hp switch
    {
        1 => new Loss(catfoodbox_hor ? Idle2_1 : Idle3_2, 40233, 1220),
        2 => new Loss(Idle4_3, 40232, 1219),
        3 => new Loss(Idle5_4, 40231, 1227),
        _ => null,
    };
}
