using System.Text.RegularExpressions;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

// Skins. Kinds with points show each of theirs by an animation instead.
public sealed partial class QMEntityController
{
    /// <summary>Shows numbered variants of the skins that have any.</summary>
    public static bool EnableSwitchSkin { get; set; }
    public static int ItemSkinIndex { get; set; } = 1;

    /// <summary>What skins 1, 2, ... of a kind play. The first row that fits counts; without one, or where Others is null, skeletons change their skin.</summary>
    static readonly (Func<QMEntityController, bool> Is, State[] Numbered, State? Others)[] PlayedSkins =
    [
        (static view => view.IsObstacol || view.IsBigObstacol || view.IsSerialObstacol || view.IsStatue || view.IsQuestionBox || view.IsColorObstacol || view.IsPipe,
            [Idle1, Idle2, Idle3, Idle4, Idle5], None),
        (static view => view.IsGold || view.IsPhonoGraph || view.IsRoulette || view.IsIce_ScultureFloor, [], Idle),
        (static view => view.IsCatFoodBox && view.catfoodbox_hor, [Idle1, Idle3, Idle4, Idle5], None),
        (static view => view.IsCatFoodBox, [Idle2, Idle3, Idle4, Idle5], None),
        (static view => view.IsCatFood || view.IsCatFoodStackV, [Idle4, Idle5], None),
        (static view => view.IsCatFoodStackH, [Idle2, Idle3], None),
        (static view => view.IsIcecube, [Idle3, Idle4, Idle5], null),
        (static view => view.IsFlowerpot, [Flowerpot_Idle1, Flowerpot_Idle2, Flowerpot_Idle3], None),
        (static view => view.IsVines, [Idle1, Idle2, Idle3], None),
        (static view => (view.IsCatHouse || view.IsCatHouseHasCat) && view.is_have_cat, [HasCatIdle1, HasCatIdle2, HasCatIdle3, HasCatIdle4, HasCatIdle5], None),
        (static view => view.IsCatHouse || view.IsCatHouseHasCat, [Idle1, Idle2, Idle3, Idle4, Idle5], None),
        (static view => view.IsDropBox, [Idle1, Idle2, Idle3, Idle4, Idle5], null),
        (static view => view.IsIceFloor, [Idle3, Idle4], Idle1),
        (static view => view.IsCrashCollect, [], Idle_Loop_1),
        (static view => view.IsRubber, [Idle5, Idle4, Blast_Loop, Blast_Loop], Idle5),
        (static view => view.IsRope, [RopeBreath_1, RopeBreath_2], Idle4),
        (static view => view.IsJelly, [Idle_Loop_1, Idle_Loop_2, Idle_Loop_3, Idle_Loop_4, Idle_Loop_5], None),
        (static view => view.IsPumpkinBox, [Idle5, Idle4, Idle3, Idle2], Idle5),
    ];

    public string Skin { get; set; } = "";

    /// <summary>Shows a skin as its kind does.</summary>
    public void SetSkin(string skin)
    {
        if (skin == "" || IsVacuums || IsWall) return;
        if (IsPuzzleDebris && Number(skin) is > 0 and <= 5 and var piece)
        {
            GameHelper.EntityPlayAnimation(this, Idle1 + piece - 1);
            skin = piece.ToString();
        }
        if (IsPumpkin && hp is 1 or 2)
        {
            GameHelper.EntityPlayAnimation(this, hp == 1 ? Idle5 : Idle4);
            skin = hp.ToString();
        }
        foreach (var (isKind, numbered, others) in PlayedSkins)
        {
            if (!isKind(this)) continue;
            var number = Number(skin);
            if ((number > 0 && number <= numbered.Length ? numbered[number - 1] : others) is not { } state) break;
            GameHelper.EntityPlayAnimation(this, state);
            OnSkinPlayed();
            return;
        }
        ForceSetSkin(skin);

        static int Number(string skin) => skin.Length == 6 && skin.StartsWith("Skin_") || skin.StartsWith("Rope_") ? skin[5] - '0' : 0;
    }

    /// <summary>Changes the skeleton's skin, whatever the kind.</summary>
    public void ForceSetSkin(string skin)
    {
        Skin = skin;
        if (skin == "" || Graphic is null) return;
        Graphic.Skin = skin;
        Graphic.Rest();
    }

    public string GetRealSkin() => EnableSwitchSkin ? GetSwitchSkinName(Skin, ItemSkinIndex) : Skin;

    /// <summary>The numbered variant of a skin; the skin itself where there is none.</summary>
    public string GetSwitchSkinName(string skinName, int index)
    {
        if (!HasVariants().IsMatch(skinName)) return skinName;
        var variant = skinName[..(skinName.LastIndexOf('_') + 1)] + index;
        return Graphic?.Data is not { } data || Array.Exists(data.Skins, skin => skin.Name == variant) ? variant : skinName;
    }

    [GeneratedRegex("^I_")] private static partial Regex HasVariants();
}
