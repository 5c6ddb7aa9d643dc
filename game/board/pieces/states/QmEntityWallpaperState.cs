/*
 * Unrolls one strip of wallpaper and goes to Idle when its animation is over. The way is chosen in
 * OnEnter from the strips around it and kept in the looks' Unrolls, where neighbours that start
 * later can read it until OnLeave clears it.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A strip of wallpaper is unrolled over the cell, across the way of its neighbour.</summary>
public sealed class QmEntityWallpaperState : QmEntityState
{
    [RowOf(typeof(AudioEventBase))] const int Sound = 40281;

    static readonly QmVector2[] Neighbours = [QmVector2.Up, QmVector2.Right, QmVector2.Down, QmVector2.Left];

    float left;   // seconds

    public override void OnEnter()
    {
        if (controller.Looks is not WallpaperLooks paper) return;
        AudioManager.Instance.PlayAudio(Sound);
        var before = WallpaperLooks.Way.None;
        // The first neighbour with a way decides, in the order up, right, down, left: with none
        // above, Across on the right and Down below, Across counts and this strip goes Down.
        foreach (var way in Neighbours)
            if (before == WallpaperLooks.Way.None) before = (controller.Controller!.GetMap().GetFloorWallpaperItem(controller.Pos + way)?.Looks as WallpaperLooks)?.Unrolls ?? WallpaperLooks.Way.None;
        paper.Unrolls = before switch
        {
            WallpaperLooks.Way.Across => WallpaperLooks.Way.Down,
            WallpaperLooks.Way.Down => WallpaperLooks.Way.Across,
            _ => Random.Shared.Next(2) == 0 ? WallpaperLooks.Way.Across : WallpaperLooks.Way.Down,
        };
        // Follows the choice above, since the animation depends on it.
        left = GameHelper.EntityPlayAnimation(controller, paper.Unrolls == WallpaperLooks.Way.Across ? Carpet_LR : Carpet_UD);
    }

    public override void Update()
    {
        left -= Time.Delta;
        if (left <= 0) controller.ChangeState(EEntityState.Idle);
    }

    /// <summary>
    /// Once cleared, this strip no longer sways the choice of its neighbours.
    /// </summary>
    public override void OnLeave()
    {
        (controller.Looks as WallpaperLooks)?.Unrolls = WallpaperLooks.Way.None;
        controller.Controller?.GetGridWapperFloor?.Get<GridFloorWallpaperGraphic>()?.Refill();
    }
}
