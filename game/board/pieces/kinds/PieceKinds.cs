using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>All kinds that have more than a burst. A kind is a row here, and a file beside this one where a row doesn't say all.</summary>
static class PieceKinds
{
    const int Covering = 81, Exit = 40, Pot = 41, Wall = 64;

    static readonly QmCore.Data.QmAnimationStateDefine.State[] FivePoints = [Idle1, Idle2, Idle3, Idle4, Idle5];

    static readonly ShownKind Box = new(static view => view.IsObstacol)
    {
        Skins = FivePoints, OtherSkin = None,
        Losses = [new(4, Idle5_4, 40230), new(3, Idle4_3, 40231), new(2, Idle3_2, 40232, 1042), new(1, Idle2_1, 40233, 1042), new(0, None, 40234, 1041, Order: 100)],
    };

    static readonly ShownKind[] All =
    [
        // Boxes
        Box,
        ColourBox(50121, 1120), ColourBox(50126, 1123), ColourBox(50131, 1125), ColourBox(50136, 1121), ColourBox(50141, 1122), ColourBox(50146, 1124),
        new(static view => view.IsStatue)
        {
            Skins = FivePoints, OtherSkin = None, FailedHits = [BeHitFailed01, BeHitFailed02, BeHitFailed03, BeHitFailed04, BeHitFailed05],
            Losses = [new(4, Idle5_4, 40241, 1103), new(3, Idle4_3, 40242, 1103), new(2, Idle3_2, 40243, 1103), new(1, Idle2_1, 40244, 1103), new(0, Blast, 40245, 1103)],
        },
        new(static view => view.IsQuestionBox)
        {
            Skins = FivePoints, OtherSkin = None, Ending = new(Blast, Audio: 40268, Effect: 1111),
            Losses = [new(4, Idle5_4, 40264, 1106), new(3, Idle4_3, 40265, 1107), new(2, Idle3_2, 40266, 1108), new(1, Idle2_1, 40267, 1110), new(0, Blast, 40268, 1111)],
        },
        new(static view => view.IsDropBox)
        {
            Skins = FivePoints, Ending = new(Blast, Audio: 40273, Effect: 1184), Lasting = [new(0, 1185, 60)], Looks = static () => new DropBoxLooks(),
            Losses =
            [
                new(4, Idle5_4, 40269, 1183, X: -0.74f, Y: -0.16f), new(3, Idle4_3, 40270, 1183, X: -0.52f, Y: -0.18f),
                new(2, Idle3_2, 40271, 1183, X: -0.3f, Y: -0.2f), new(1, Idle2_1, 40272, 1183, X: -0.08f, Y: -0.18f), new(0, Blast, 40273, 1184),
            ],
        },
        new(static view => view.IsBigObstacol) { Skins = FivePoints, OtherSkin = None, Looks = static () => new BigObstacleLooks() },
        new(static view => view.IsDropObstacles)
        {
            Losses = [new(4, Idle2_1, 40246, 1136), new(3, Idle3_2, 40247, 1135, Order: -2), new(2, Idle4_3, 40248, 1134), new(1, Idle5_4, 40249, 1092), new(0, None, 40250)],
        },
        new(static view => view.IsIcecube)
        {
            Skins = [Idle3, Idle4, Idle5], Losses = [new(2, Idle5_4, 40294, 1211), new(1, Idle4_3, 40294, 1211), new(0, Blast, 40295, 1211)],
        },
        new(static view => view.IsPumpkinBox)
        {
            Skins = [Idle5, Idle4, Idle3, Idle2], OtherSkin = Idle5, Lasting = [new(3, 1181, 99), new(2, 1180, 99)], Looks = static () => new PumpkinBoxLooks(),
            Losses = [new(3, Idle4_3, 40298), new(2, Idle5_4, 40297), new(1, Idle3_2, 40299)],
        },
        new(static view => view.IsPumpkin)
        {
            Lasting = [new(2, 1182, 99)], Looks = static () => new PumpkinLooks(), Losses = [new(1, Idle5_4, 40300), new(0, None, 40301)],
        },
        new(static view => view.IsBowknot)
        {
            Looks = static () => new BowknotLooks(),
            Losses = [new(3, Idle4_3, 40274, 1065), new(2, Idle3_2, 40274, 1065), new(1, Idle2_1, 40274, 1065), new(0, None, 40275, 1042)],
        },
        new(static view => view.IsIce_Sculture) { Losses = [new(1, Idle2_1, 40294, 1174), new(0, None, 40295, 1175)] },

        // Chains and what turns or drives
        new(static view => view.IsSerialObstacol) { Skins = FivePoints, OtherSkin = None, Losses = [new(0, None, 40207, 1045)], Looks = static () => new SerialObstacleLooks() },
        new(static view => view.IsShrinkObstacle) { Looks = static () => new ShrinkObstacleLooks() },
        new(static view => view.IsPipe)
        {
            Skins = FivePoints, OtherSkin = None, Looks = static () => new PipeLooks(),
            Losses = [new(3, None, 40283, 1167), new(2, None, 40284, 1168), new(1, None, 40285, 1169), new(0, None, 40286, 1170)],
        },
        new(static view => view.IsRoulette) { OtherSkin = Idle, Looks = static () => new RouletteLooks() },
        new(static view => view.IsWall) { Order = Wall, Looks = static () => new WallLooks() },
        new(static view => view.IsVacuums) { Looks = static () => new VacuumLooks() },
        new(static view => view.IsRubber)
        {
            Skins = [Idle5, Idle4, Blast_Loop, Blast_Loop], OtherSkin = Idle5, Looks = static () => new RubberBallLooks(),
            Losses = [new(4, Idle2), new(3, Blast_Loop, 40401), new(2, Idle5_4, 40401), new(1, Idle4_3, 40401), new(0, Idle2)],
        },

        // Animals and plants
        new(static view => view.IsCatHouse || view.IsCatHouseHasCat) { Skins = FivePoints, OtherSkin = None, Looks = static () => new CatHouseLooks() },
        new(static view => view.IsCatFoodBox) { Skins = [Idle2, Idle3, Idle4, Idle5], OtherSkin = None, Looks = static () => new CatFoodBoxLooks() },
        new(static view => view.IsCatFoodStackV) { Skins = [Idle4, Idle5], OtherSkin = None, Losses = [new(1, Idle5_4, 40402, 1221)], Ending = new(Blast, TakesItsTime: true) },
        new(static view => view.IsCatFoodStackH) { Skins = [Idle2, Idle3], OtherSkin = None, Losses = [new(1, Idle3_2, 40402, 1222)], Ending = new(Blast_Hit, TakesItsTime: true) },
        new(static view => view.IsCatFood) { Skins = [Idle4, Idle5], OtherSkin = None, Losses = [new(1, Idle5_4, 40402, 1223)] },
        new(static view => view.IsFlowerpot)
        {
            Skins = [Flowerpot_Idle1, Flowerpot_Idle2, Flowerpot_Idle3], OtherSkin = None, FailedHits = [Flowerpot_Beat1, Flowerpot_Beat2, Flowerpot_Beat3], Order = Pot,
            Losses = [new(2, Idle3_2, 40256, 1155), new(1, Idle2_1, 40256, 1155), new(0, None, 40256, 1156)], Ending = new(Flowerpot_Blast1, TakesItsTime: true),
            Looks = static () => new FlowerpotLooks(),
        },
        new(static view => view.IsVines) { Skins = [Idle1, Idle2, Idle3], OtherSkin = None, Looks = static () => new VineLooks() },

        // Pictures
        new(static view => view.IsGold) { Looks = static () => new CoinLooks() },
        new(static view => view.IsPhonoGraph) { OtherSkin = Idle },
        new(static view => view.IsCrashCollect) { OtherSkin = Idle_Loop_1, Looks = static () => new CameraLooks() },
        new(static view => view.IsPuzzleDebris)
        {
            Looks = static () => new PuzzleDebrisLooks(),
            Losses = [new(4, Idle5_4, 40288), new(3, Idle4_3, 40289), new(2, Idle3_2, 40290, 1171), new(1, Idle2_1, 40291, 1172)],
        },
        new(static view => view.IsPuzzle) { Order = Covering, Looks = static () => new PuzzleLooks() },
        new(static view => view.isCurtain) { Order = Covering, Looks = static () => new CurtainLooks() },
        new(static view => view.IsRocket) { Looks = static () => new PlaneLooks() },

        // Floors and coverings
        new(static view => view.IsDropCollect) { Order = Exit },
        new(static view => view.IsIceFloor)
        {
            Skins = [Idle3, Idle4], OtherSkin = Idle1, Lasting = [new(4, 1102, 0), new(3, 1102, 0)], Looks = static () => new IceFloorLooks(),
            Losses = [new(4, None, 40201), new(3, None, 40201), new(2, Idle5_4, 40201, 1083), new(1, Idle4_3, 40201, 1177), new(0, None, 40201, 1082)],
        },
        new(static view => view.IsIce_ScultureFloor) { OtherSkin = Idle, Looks = static () => new IceFloorLooks(), Losses = [new(0, None, 40296, 1178)] },
        new(static view => view.IsWallpaper) { Looks = static () => new WallpaperLooks() },
        new(static view => view.IsColoursFloor) { Looks = static () => new ColourFloorLooks() },
        new(static view => view.isConveyor) { Looks = static () => new BeltLooks() },
        new(static view => view.IsRope) { Skins = [RopeBreath_1, RopeBreath_2], OtherSkin = Idle4, Losses = [new(1, Idle5_4, 40274, 1065), new(0, Idle4_3, 40275, 1065)] },
        new(static view => view.IsJelly)
        {
            Skins = [Idle_Loop_1, Idle_Loop_2, Idle_Loop_3, Idle_Loop_4, Idle_Loop_5], OtherSkin = None,
            Losses = [new(4, Idle5_4, 40227), new(3, Idle4_3, 40227), new(2, Idle3_2, 40227), new(1, Idle2_1, 40227, 1090), new(0, None, 40228, 1090)],
        },

        // Whatever else shows its points breaks as boxes do.
        Box with { Is = static view => view.GetPieceInfo() is { PropHp.IntValue: > 0, SkinPrePath: not "" }, OtherSkin = null },
    ];

    static readonly Dictionary<int, ShownKind?> byId = [];

    /// <summary>The kind of the object; null for one that simply bursts.</summary>
    public static ShownKind? Of(QMEntityController view) => byId.TryGetValue(view.EntityID, out var kind) ? kind : byId[view.EntityID] = Find(view);

    static ShownKind? Find(QMEntityController view) => Array.Find(All, kind => kind.Is(view));

    /// <summary>The boxes of one colour, of which only a match of that colour takes points.</summary>
    static ShownKind ColourBox(int first, int effect) => new(view => view.EntityID >= first && view.EntityID < first + 5)
    {
        Skins = FivePoints, OtherSkin = None,
        Losses =
        [
            new(4, Idle5_4, 40257, effect), new(3, Idle4_3, 40258, effect), new(2, Idle3_2, 40259, effect), new(1, Idle2_1, 40260, effect), new(0, None, 40261, effect + 6),
        ],
    };
}
