/*
 * Draws a vacuum cleaner that waits for a number of pieces and then drives to a cell. Place reads
 * the wish from the level and hands it to VacuumsTargetChange, which starts the counts again for
 * each new wish. Take counts the arrivals and moves view.Hp through the phases 1, 2 and 3, while
 * Update returns to the resting loop once an animation has run out. The effect on the target cell
 * starts in Uncover and is stopped before a new one, on driving off and at the end.
 */
using coremsg;
using Engine.Ui;
using MatchCore;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A vacuum cleaner shows what it takes in and how much is missing, and the cell that it will drive to.</summary>
sealed class VacuumLooks : KindLooks
{
    const int MovingOrder = 60, RestingOrder = 41, TargetOrder = 45, CrashOrder = 101;
    [RowOf(typeof(QmEffectInfo))] const int TargetEffect = 1197;

    /// <summary>The steps of the directions 0 to 7.</summary>
    static readonly QmVector2[] Ways =
        [QmVector2.Up, QmVector2.Down, QmVector2.Left, QmVector2.Right, new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];

    static readonly string[] Streams =
        ["FX_M3_Airflow01_red", "FX_M3_Airflow01_yellow", "FX_M3_Airflow01_blue", "FX_M3_Airflow01_green", "FX_M3_Airflow01_pink", "FX_M3_Airflow01_seablue"];

    int max_vacuums_target, cur_vacuums_target, missing, colour;
    float shows;   // seconds until it rests again
    QmVector2 vacuums_target_effect;
    EffectItem target;

    public override void Begin()
    {
        max_vacuums_target = cur_vacuums_target = missing = colour = 0;
        shows = 0;
        view.Transform?.Find("Move")?.Object.ActiveSelf = false;
    }

    public override string ShowSkin(string skin) => "";

    public override void Place(QmMapInfo map, MsgInit level)
    {
        // Needs at least four numbers and ignores further ones. Way 3 with distance 2 gives
        // view.Pos + Right * 2; a way outside 0 to 7 makes its own cell the target.
        if (Arguments(map, map.Pieces) is [var wants, var count, var way, var distance, ..])
            VacuumsTargetChange(wants, count, way is >= 0 and < 8 ? view.Pos + Ways[way] * distance : view.Pos);
        else VXDebug.LogError("扫地机器人数据有误" + view.Pos);
    }

    /// <summary>It wants something new.</summary>
    public void VacuumsTargetChange(int collectId, int count, QmVector2 cell)
    {
        // FirstColour + 3 gives colour 3 and skin "4"; an id outside the range gives colour 0 and
        // skin "1". Drive uses colour as an index into Streams, so the range must not outgrow that
        // array.
        colour = collectId is > PieceIds.FirstColour and <= PieceIds.LastColour ? collectId - PieceIds.FirstColour : 0;
        view.ForceSetSkin((colour + 1).ToString());
        vacuums_target_effect = cell;
        cur_vacuums_target = 0;
        max_vacuums_target = count;
        missing = count;
        view.Hp = 1;
        // Atan2 gets X before Y, so the angle counts from the Y axis: a cell with the same X and a
        // smaller Y gives 0 degrees, one with the same Y and a smaller X gives 90.
        view.Graphic?.Find("front")?.TurnBy = MathF.Atan2(view.Pos.X - cell.X, view.Pos.Y - cell.Y) * 180 / MathF.PI;   // drawn as if it drove up
        view.Transform?.Find("Num/Count")?.Object.ActiveSelf = true;
        ShowNumber();
        Rest();
    }

    void ShowNumber() => view.Transform?.Find("Num/Count")?.Get<Text>()?.Content = missing.ToString();

    public override void Present(int state)
    {
        if (!IsCovered) Uncover();
    }

    public override void Uncover()
    {
        Play(Appear);
        DestroyVacuumsTargetEffect();
        if (Board.GetLayoutBlock(vacuums_target_effect) is { } cell) target = EffectItem.Play(new EffectParams(TargetEffect, cell.Object, TargetOrder, Board));
    }

    public void DestroyVacuumsTargetEffect() => target.ForceRecycle();

    /// <summary>A piece has arrived.</summary>
    /// <returns>Whether it has all that it wants.</returns>
    public bool Take()
    {
        // missing stops at 0 while cur_vacuums_target counts on, so only the arrival that meets
        // the wanted count exactly returns true.
        missing = Math.Max(missing - 1, 0);
        cur_vacuums_target++;
        ShowNumber();
        if (max_vacuums_target < 1) return false;
        // Doubling avoids fractions: of 5 wanted, the third arrival is the first past half (6 >=
        // 5), and the fifth makes it full.
        var (half, full) = (cur_vacuums_target * 2 >= max_vacuums_target, cur_vacuums_target >= max_vacuums_target);
        // Hp makes each change of phase play once per wish. Other arrivals start an animation only
        // when shows has run out, so they don't cut one off.
        if (half && view.Hp == 1) (view.Hp, shows) = (2, Play(Idle5_4));
        else if (full && view.Hp == 2) (view.Hp, shows) = (3, Play(Idle4_3));
        else if (shows <= 0) shows = Play(half ? Vines_Grow2 : Vines_Grow1);
        return cur_vacuums_target == max_vacuums_target;
    }

    public override void Update()
    {
        if (RunsOut(ref shows)) Rest();
    }

    public override bool Rest()
    {
        Play(cur_vacuums_target * 2 < max_vacuums_target ? Idle5 : cur_vacuums_target < max_vacuums_target ? Idle4 : Idle3);
        return true;
    }

    public void Drive(bool isStart)
    {
        view.Transform?.Find("Move")?.Object.ActiveSelf = isStart;
        view.SetSortingOrder(isStart ? MovingOrder : RestingOrder);
        if (!isStart) return;
        DestroyVacuumsTargetEffect();
        if (view.Transform?.Find("Move/TrialEffect") is { } streams)
            for (var i = 0; i < streams.ChildCount; i++) streams.Child(i).Object.ActiveSelf = streams.Child(i).Object.Name == Streams[colour];
        Play(Idle2);
    }

    public override void Order()
    {
        GameHelper.AddSortingOrder(view.Transform?.Find("Num"), 1);
        GameHelper.AddSortingOrder(view.Transform?.Find("Move/HeadEffect"), 1);
        GameHelper.AddSortingOrder(view.Transform?.Find("Move/TrialEffect"), 1);
    }

    public override float? Crash()
    {
        view.SetSortingOrder(CrashOrder);
        return null;
    }

    public override void End() => DestroyVacuumsTargetEffect();
}
