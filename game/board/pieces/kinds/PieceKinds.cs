/*
 * Finds out how a board object shows its points, its rest and its end, by looking up its row in a
 * table. Of is the way in: it asks byId first, and only for an id not met before does Find go
 * through All from the top. The first row whose Is accepts the view wins, so the order of the rows
 * is part of the logic. The answer is kept by id, and all objects with that id share one
 * ShownKind, along with its queue of free looks.
 */
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>All kinds that have more than a burst. A kind is a row here, and a file beside this one where a row doesn't say all.</summary>
/// <remarks>What is seen and heard when they lose a point stands in the table of pieces.</remarks>
static class PieceKinds
{
    /// <summary>
    /// Sorting orders for the rows below that don't keep the usual one, from the exit at the bottom
    /// to puzzles and curtains on top.
    /// </summary>
    const int Covering = 81, Exit = 40, Pot = 41, Wall = 64;

    /// <summary>
    /// Skin 1 plays the first entry, skin 5 the last. Static fields get their values in the order
    /// they are written, so this must stand above Box, and Box above All.
    /// </summary>
    static readonly QmCore.Data.QmAnimationStateDefine.State[] FivePoints = [Idle1, Idle2, Idle3, Idle4, Idle5];

    /// <summary>
    /// Has a name because the last row of All copies it. The copy shares the queue of free looks
    /// with Box, which stays empty as neither row has Looks.
    /// </summary>
    static readonly ShownKind Box = new(static view => view.IsObstacol || view.IsColorObstacol) { Skins = FivePoints, OtherSkin = None };

    /// <summary>
    /// A new row must stand above the last one, which takes whatever has points and a skin path.
    /// That is why the row for IsDropObstacles and IsIce_Sculture sets nothing: its match alone
    /// keeps them from resting as boxes do. Skins needn't start at Idle1 or rise: skin 1 of an ice
    /// cube plays Idle3, and a pumpkin box runs from Idle5 for skin 1 down to Idle2 for skin 4.
    /// Looks is a function, not an object, since each view needs looks with fields of its own.
    /// </summary>
    static readonly ShownKind[] All =
    [
        // Boxes
        Box,
        new(static view => view.IsStatue) { Skins = FivePoints, OtherSkin = None, FailedHits = [BeHitFailed01, BeHitFailed02, BeHitFailed03, BeHitFailed04, BeHitFailed05] },
        new(static view => view.IsQuestionBox) { Skins = FivePoints, OtherSkin = None, Ending = new(Blast, Audio: 40268, Effect: 1111) },
        new(static view => view.IsDropBox) { Skins = FivePoints, Ending = new(Blast, Audio: 40273, Effect: 1184), Looks = static () => new DropBoxLooks() },
        new(static view => view.IsBigObstacol) { Skins = FivePoints, OtherSkin = None, Looks = static () => new BigObstacleLooks() },
        new(static view => view.IsDropObstacles || view.IsIce_Sculture),
        new(static view => view.IsIcecube) { Skins = [Idle3, Idle4, Idle5] },
        new(static view => view.IsPumpkinBox) { Skins = [Idle5, Idle4, Idle3, Idle2], OtherSkin = Idle5, Looks = static () => new PumpkinBoxLooks() },
        new(static view => view.IsPumpkin) { Looks = static () => new PumpkinLooks() },
        new(static view => view.IsBowknot) { Looks = static () => new BowknotLooks() },

        // Chains and what turns or drives
        new(static view => view.IsSerialObstacol) { Skins = FivePoints, OtherSkin = None, Looks = static () => new SerialObstacleLooks() },
        new(static view => view.IsShrinkObstacle) { Looks = static () => new ShrinkObstacleLooks() },
        new(static view => view.IsPipe) { Skins = FivePoints, OtherSkin = None, Looks = static () => new PipeLooks() },
        new(static view => view.IsRoulette) { OtherSkin = Idle, Looks = static () => new RouletteLooks() },
        new(static view => view.IsWall) { Order = Wall, Looks = static () => new WallLooks() },
        new(static view => view.IsVacuums) { Looks = static () => new VacuumLooks() },
        new(static view => view.IsRubber) { Skins = [Idle5, Idle4, Blast_Loop, Blast_Loop], OtherSkin = Idle5, Looks = static () => new RubberBallLooks() },

        // Animals and plants
        new(static view => view.IsCatHouse || view.IsCatHouseHasCat) { Skins = FivePoints, OtherSkin = None, Looks = static () => new CatHouseLooks() },
        new(static view => view.IsCatFoodBox) { Skins = [Idle2, Idle3, Idle4, Idle5], OtherSkin = None, Looks = static () => new CatFoodBoxLooks() },
        new(static view => view.IsCatFoodStackV) { Skins = [Idle4, Idle5], OtherSkin = None, Ending = new(Blast, TakesItsTime: true) },
        new(static view => view.IsCatFoodStackH) { Skins = [Idle2, Idle3], OtherSkin = None, Ending = new(Blast_Hit, TakesItsTime: true) },
        new(static view => view.IsCatFood) { Skins = [Idle4, Idle5], OtherSkin = None },
        new(static view => view.IsFlowerpot)
        {
            Skins = [Flowerpot_Idle1, Flowerpot_Idle2, Flowerpot_Idle3], OtherSkin = None, FailedHits = [Flowerpot_Beat1, Flowerpot_Beat2, Flowerpot_Beat3], Order = Pot,
            Ending = new(Flowerpot_Blast1, TakesItsTime: true), Looks = static () => new FlowerpotLooks(),
        },
        new(static view => view.IsVines) { Skins = [Idle1, Idle2, Idle3], OtherSkin = None, Looks = static () => new VineLooks() },

        // Pictures
        new(static view => view.IsGold) { Looks = static () => new CoinLooks() },
        new(static view => view.IsPhonoGraph) { OtherSkin = Idle },
        new(static view => view.IsCrashCollect) { OtherSkin = Idle_Loop_1, Looks = static () => new CameraLooks() },
        new(static view => view.IsPuzzleDebris) { Looks = static () => new PuzzleDebrisLooks() },
        new(static view => view.IsPuzzle) { Order = Covering, Looks = static () => new PuzzleLooks() },
        new(static view => view.isCurtain) { Order = Covering, Looks = static () => new CurtainLooks() },
        new(static view => view.IsRocket) { Looks = static () => new PlaneLooks() },

        // Floors and coverings
        new(static view => view.IsDropCollect) { Order = Exit },
        new(static view => view.IsIceFloor) { Skins = [Idle3, Idle4], OtherSkin = Idle1, Looks = static () => new IceFloorLooks() },
        new(static view => view.IsIce_ScultureFloor) { OtherSkin = Idle, Looks = static () => new IceFloorLooks() },
        new(static view => view.IsWallpaper) { Looks = static () => new WallpaperLooks() },
        new(static view => view.IsColoursFloor) { Looks = static () => new ColourFloorLooks() },
        new(static view => view.isConveyor) { Looks = static () => new BeltLooks() },
        new(static view => view.IsRope) { Skins = [RopeBreath_1, RopeBreath_2], OtherSkin = Idle4 },
        new(static view => view.IsJelly) { Skins = [Idle_Loop_1, Idle_Loop_2, Idle_Loop_3, Idle_Loop_4, Idle_Loop_5], OtherSkin = None },

        // Whatever else shows its points rests as boxes do.
        Box with { Is = static view => view.GetPieceInfo() is { PropHp.IntValue: > 0, SkinPrePath: not "" }, OtherSkin = null },
    ];

    /// <summary>
    /// Null is stored too, so an id without a row is searched for just once. An answer is not asked
    /// for again, so a row whose Is looked at anything that changes during play, such as points,
    /// would be stuck with its first result.
    /// </summary>
    static readonly Dictionary<int, ShownKind?> byId = [];

    /// <summary>The kind of the object; null for one that simply bursts.</summary>
    public static ShownKind? Of(QMEntityController view) => byId.TryGetValue(view.EntityID, out var kind) ? kind : byId[view.EntityID] = Find(view);

    /// <summary>
    /// Stops at the first match and gives null when no row fits.
    /// </summary>
    static ShownKind? Find(QMEntityController view) => Array.Find(All, kind => kind.Is(view));
}
