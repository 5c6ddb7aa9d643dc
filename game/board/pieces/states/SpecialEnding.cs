/*
 * Holds a table of the kinds of object that end in their own way, each with a test, an animation
 * and perhaps a sound and an effect. Of finds the entry for an object, and Play then shows it and
 * says whether the object sets its own time. Entries keep nothing about an object, so one entry
 * serves many at once.
 */
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>How a kind ends that doesn't simply burst.</summary>
/// <param name="Shows">The animation.</param>
/// <param name="TakesItsTime">The object stays until the animation is over, whatever time the core gives.</param>
/// <param name="Effect">Played over the object; 0 for none.</param>
sealed record SpecialEnding(
    Func<QMEntityController, bool> Is, Func<QMEntityController, State> Shows, bool TakesItsTime = false,
    [property: RowOf(typeof(AudioEventBase))] int Audio = 0, Func<QMEntityController, int>? Effect = null)
{
    const int Order = 100;

    /// <summary>
    /// Order matters: Of takes the first entry whose test holds, so an object that passes two tests
    /// ends as the upper one says.
    /// </summary>
    static readonly SpecialEnding[] All =
    [
        new(static view => view.curTainStatue != CurTainStatue.None, static view => Curtain(view.curTainStatue), TakesItsTime: true, 40277),
        new(static view => view.IsCatHouse || view.IsCatHouseHasCat,
            static view => view.cur_cat_HpCrashType == coremsg.HpCrashType.Hp_Cat_Hide ? Cat_Hide_1 : Blast, TakesItsTime: true),
        new(static view => view.IsDropBox, static _ => Blast, Audio: 40273, Effect: static _ => 1184),
        new(static view => view.IsCatFoodBox, static view => view.catfoodbox_hor ? Blast_Hit : Blast, TakesItsTime: true),
        new(static view => view.IsCatFoodStackV, static _ => Blast, TakesItsTime: true),
        new(static view => view.IsCatFoodStackH, static _ => Blast_Hit, TakesItsTime: true),
        new(static view => view.IsQuestionBox, static _ => Blast, Audio: 40268, Effect: static _ => 1111),
        new(static view => view.IsFlowerpot, static view => Flowerpot(view.Hp), Audio: 40256, Effect: static view => FlowerpotEffect(view.Hp)),
    ];

    /// <summary>
    /// None doesn't get here from the table, whose test excludes it; parts without a case of their
    /// own share Curtain_Crash2.
    /// </summary>
    static State Curtain(CurTainStatue part) => part switch
    {
        CurTainStatue.Head => Curtain_Crash0,
        CurTainStatue.Head_L => Curtain_Crash0_L,
        CurTainStatue.Head_R => Curtain_Crash0_R,
        CurTainStatue.Bottom_L => Curtain_Crash2_L,
        CurTainStatue.Bottom_R => Curtain_Crash2_R,
        _ => Curtain_Crash2,
    };

    public static State Flowerpot(int hp) => hp switch { 1 => Flowerpot_Blast1, 2 => Flowerpot_Blast2, 3 => Flowerpot_Blast3, _ => None };
    /// <summary>
    /// 0 means no effect: a pot with 3 Hp plays 1155, one with 1 plays 1156, and one with 4 plays
    /// none.
    /// </summary>
    public static int FlowerpotEffect(int hp) => hp switch { 1 => 1156, 2 or 3 => 1155, _ => 0 };

    /// <summary>
    /// Null means that the object has no special ending, so callers must check before Play.
    /// </summary>
    public static SpecialEnding? Of(QMEntityController view)
    {
        foreach (var ending in All)
            if (ending.Is(view)) return ending;
        return null;
    }

    /// <returns>Seconds that the object takes of its own accord.</returns>
    public float? Play(QMEntityController view)
    {
        var length = GameHelper.EntityPlayAnimation(view, Shows(view));
        if (Audio > 0) AudioManager.Instance.PlayAudio(Audio);
        // An entry without an Effect function gives null here, which fails the test just as 0
        // does.
        if (Effect?.Invoke(view) is > 0 and var effect) EffectItem.Play(new EffectParams(effect, view.GameObject, Order, view.Controller!));
        // Null leaves the time to the core; a length tells the caller to keep the object that many
        // seconds.
        return TakesItsTime ? length : null;
    }
}
