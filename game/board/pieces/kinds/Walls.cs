/*
 * Shows the points of the walls on a cell by scaling the bones of the skeleton to full size or to
 * nothing. Place takes the first values from the level, and setWallInfo compares later ones with
 * those kept here to find which side has lost points. While a break or crack plays, breaking holds
 * back the new picture until Update sees it run out.
 */
using System.Numerics;
using coremsg;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>Walls at the left and the upper side of a cell, each with up to two points.</summary>
sealed class WallLooks : KindLooks
{
    [RowOf(typeof(AudioEventBase))] const int CrackAudio = 40278, BreakAudio = 40279;
    [RowOf(typeof(QmEffectInfo))] const int UpCracks = 1113, LeftCracks = 1114, UpBreaks = 1115, LeftBreaks = 1116;
    const int EffectOrder = 1000;

    uint hp_left, hp_up;
    float breaking;

    public override void Begin() => (hp_left, hp_up, breaking) = (0, 0, 0);

    public override string ShowSkin(string skin) => "";

    public override void Place(QmMapInfo map, MsgInit level)
    {
        foreach (var wall in level.wall)
            if (wall.object_id == view.InstanceID) (hp_left, hp_up) = (wall.left, wall.up);
        RefreshWall();
    }

    public void setWallInfo(MsgDataWallInfo info)
    {
        if (info.up < hp_up) Break(info.up, Roulette_Red_1, UpBreaks, UpCracks);
        if (info.left < hp_left) Break(info.left, Roulette_Blue_1, LeftBreaks, LeftCracks);
        (hp_left, hp_up) = (info.left, info.up);
        // With an animation under way the bones keep their size, so that what breaks stays visible
        // until it is over.
        if (breaking <= 0) RefreshWall();
    }

    void Break(uint left, QmAnimationStateDefine.State breaks, int breakEffect, int crackEffect)
    {
        // A side that still has two or more points changes without sound or effect.
        if (left > 1) return;
        AudioManager.Instance.PlayAudio(left == 0 ? BreakAudio : CrackAudio);
        // The points left pick the state: 0 plays the one passed in, 1 the next in the enum, so
        // this relies on the order there.
        breaking = Play(breaks + (int)left);
        EffectItem.Play(new EffectParams(left == 0 ? breakEffect : crackEffect, view.GameObject, view.RenderOrder + EffectOrder, Board));
    }

    public override void Update()
    {
        if (RunsOut(ref breaking)) RefreshWall();
    }

    void RefreshWall()
    {
        Show("Left_1", hp_left >= 1);
        Show("Left_2", hp_left >= 2);
        Show("Up_1", hp_up >= 1);
        Show("Up_2", hp_up >= 2);
    }

    void Show(string name, bool stands)
    {
        if (view.Graphic?.Find(name) is { } bone) bone.ScaleBy = stands ? Vector2.One : Vector2.Zero;
    }
}
