/*
 * Covers life at home: tapping, sitting, lying and merging, visits to others, the camera, kept
 * data and presents. The tests begin with GoHome, except the one for older saves, which works on a
 * file. What takes frames or an answer from the server is waited for with Until or Await before it
 * is checked. A visit replaces the home that is shown, so Return comes before the player's own
 * home is compared. Homes of others are made up by answering a request through
 * NetworkTalker.Instance.Sending, or by handing InitFreeScene a reply.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Navigation;
using Google.Protobuf;
using Nrbf;
using Pb;
using Protocol;
using tbl;
using VX.Game.Effect;
using Xunit;

namespace Tests.Homes;

/// <summary>How the player lives at home and visits others.</summary>
public class HomeTests : HomeTest
{
    /// <summary>
    /// The fixed seed is there so that a failing run can be repeated. Faults are looked for after
    /// each of the 60 acts, so the first act that breaks something is the one reported.
    /// </summary>
    [Fact]
    public void Floor_scene_bag_and_server_agree_whatever_the_player_does()
    {
        GoHome();
        var player = new HomePlayer(seed: 7);
        Assert.Equal("", Await(HomePlayer.FindFault()));
        for (var i = 0; i < 60; i++)
        {
            var what = Await(player.Act());
            // Both texts begin with the step and the act, so they differ only by the fault, and
            // the failure message tells what the player did last.
            Assert.Equal($"after {i} {what}: ", $"after {i} {what}: {Await(HomePlayer.FindFault())}");
        }
    }

    [Fact]
    public void A_tapped_piece_moves_with_what_stands_on_it_and_rests_again_as_it_was_but_who_furnishes_selects_it()
    {
        const float rounding = 0.0001f;
        GoHome();
        var table = Home.GetFurnitureInfos()[Table];
        Transform[] looks = [table.Obj.Get<Furniture>()!.Look, Home.GetFurnitureInfos()[OnTable].Obj.Get<Furniture>()!.Look];
        var before = Array.ConvertAll(looks, static look => look.WorldMatrix);
        // Compares where a point off the pivot is now with where it was at rest. A turn or a
        // change of size shows there too, which the position alone would miss.
        bool HasMoved(int i) => Vector3.Distance(looks[i].ToWorld(Vector3.One), Vector3.Transform(Vector3.One, before[i])) > rounding;
        void Tap() => Person.Click(Seen(table.Obj.Transform.Position + new Vector3(0.6f, 0.8f, 0)));   // beside what stands there

        for (var taps = 0; taps < 3; taps++)
        {
            Tap();
            Until("both move", () => HasMoved(0) && HasMoved(1));
        }
        // A piece switches itself off when it has come to rest. Checked any earlier, the matrices
        // would still be those of the movement.
        Until("the piece rests", () => !table.Obj.Get<Furniture>()!.Enabled);
        // The table's matrix must be exactly equal and not just close, so that repeated taps can't
        // add up to a drift.
        Assert.Equal((false, false, before[0]), (HasMoved(0), HasMoved(1), looks[0].WorldMatrix));

        static bool LeavesFly() => Scenes.FindAll<EffectComponent>().Any(static effect => effect.Object.Name.StartsWith("Leaves"));
        Home.GetFurnitureInfos()[OnTable].Obj.Get<Furniture>()!.OnTapped();
        Until("the flowers lose leaves", LeavesFly);
        Until("the leaves are gone", static () => !LeavesFly());

        Furnish();
        Tap();
        Until("it is selected", () => Home.currentSelected == table);
    }

    /// <summary>
    /// A piece at rest shows a single renderer, and a moving or lifted one shows two. The test
    /// swaps each piece to and fro and checks that the joined shape fills the same space as the
    /// parts. It needs at least two pieces with such a shape, because one is hung below another at
    /// the end.
    /// </summary>
    [Fact]
    public void Furniture_shows_its_parts_as_one_shape_while_they_rest()
    {
        GoHome();
        var pieces = FreeBuildFurnitureUtility.Instance.Data.Values.Select(static row => Assets.Load<SceneObject>(row.furnitureAddress)!)
            .Where(static template => template.Get<Furniture>() is { Whole: not null }).Select(static template => template.Copy().Get<Furniture>()!).ToList();
        static List<MeshRenderer> Seen(Furniture piece) => [.. piece.Look.Object.GetAllBelow<MeshRenderer>().Where(static part => part.Enabled)];
        // Joins the world bounds of all visible parts. Aggregate throws on an empty list, so a
        // piece that shows nothing fails here.
        static Bounds Room(Furniture piece) => Seen(piece).Select(static part => part.LocalBounds.Under(part.Transform.WorldMatrix)).Aggregate(static (a, b) => a.Join(b));

        Assert.NotEmpty(pieces);
        foreach (var piece in pieces)
        {
            const float coarse = 0.1f;
            // Has to be measured before Fit, which switches the piece to its joined shape.
            var parts = Room(piece);
            piece.Fit(new FurnitureInfo { Size = (2, 2), Kind = default, itemId = 0, itemIndex = 0, Obj = piece.Object });
            // Brings the copy back to full size after Fit, so that both bounds are measured at one
            // scale.
            piece.Transform.LocalScale = Vector3.One;
            var whole = Room(piece);
            Assert.True(Vector3.Distance(parts.Min, whole.Min) + Vector3.Distance(parts.Max, whole.Max) < coarse, $"{piece.Object} is {parts} in parts, but {whole} as a whole.");
            Assert.Single(Seen(piece));
        }
        // Move is itself the condition: Until calls it again until it returns true.
        foreach (var piece in pieces) Until("it moves", piece.Move);
        Assert.All(pieces, static piece => Assert.Equal(2, Seen(piece).Count));
        Until("all rest", () => pieces.TrueForAll(static piece => !piece.Enabled));
        Assert.All(pieces, static piece => Assert.Single(Seen(piece)));
        // With one piece below the other, lifting the parent has to change the child's look too,
        // even though the child was already moving.
        pieces[1].Transform.SetParent(pieces[0].Transform);
        Until("it moves", pieces[1].Move);
        pieces[0].Lift();
        Assert.All(pieces.Take(2), static piece => Assert.Equal(2, Seen(piece).Count));   // with their halos
    }

    [Fact]
    public void Whoever_is_sent_to_a_bed_lies_in_it_until_they_are_sent_elsewhere_or_the_player_furnishes()
    {
        GoHome();
        var (piece, owner) = (Home.GetFurnitureInfos()[Bed], AgentService.Instance.MainAgent!);
        // High enough to be off the floor and within one unit of the bed, so standing beside it
        // does not count.
        bool Lies() => owner.GetWorldPosition().Y > 0.3f && Vector3.Distance(owner.GetWorldPosition(), piece.Obj.Transform.Position) < 1;
        // Both ways of getting up are tried from a fresh lie-down. Furnishing is last because it
        // leaves the home in another state.
        foreach (var getUp in (Action[])[() => owner.MoveInClickFloor(Vector3.Zero, "Walk"), HomeService.Instance.EnterAssembling])
        {
            HomeService.Instance.Touch(piece);
            Until("they lie there", Lies);
            getUp();
            Until("they stand on the floor", () => owner.GetWorldPosition().Y < 0.1f);
            // The cell they stand in has to be free, so they got up beside the bed and not inside
            // another piece.
            Assert.True(Home.CanPlaceFurniture(new(Home.GetGridPos(owner.GetWorldPosition()).X, Home.GetGridPos(owner.GetWorldPosition()).Y, 1, 1)));
        }
    }

    [Fact]
    public void Whoever_sits_on_a_swing_flies_to_and_fro_with_it()
    {
        const int swing = 9155;
        const float far = 0.5f, rounding = 0.1f;   // units; they sit down before the swing goes on
        const int index = 1000;   // only the game knows of it
        GoHome();
        // The piece is given to the scene directly and the server never hears of it, so this test
        // doesn't end with a comparison of the two.
        Home.CheckAddNewFurniture(new Dictionary<int, PutBuildingUpInfo> { [index] = new() { Index = index, Itemid = swing, CoordinateX = 43, CoordinateY = 19, ParentIndex = FurnitureInfo.None } });
        Until("it stands there", static () => Home.GetFurnitureInfos().ContainsKey(index));
        var (piece, owner) = (Home.GetFurnitureInfos()[index], AgentService.Instance.MainAgent!);
        var seat = piece.Obj.Get<Furniture>()!;
        // SeatNow moves with the swing, so this holds only while the sitter is carried along.
        bool Sits() => Vector3.Distance(owner.GetWorldPosition(), seat.SeatNow) < rounding;
        HomeService.Instance.Touch(piece);
        Until("they sit on it", Sits);
        // Forward, back and forward again, each more than 0.5 from the swing's middle. With way at
        // -1, a Z of -0.6 gives 0.6 and counts.
        foreach (var way in (int[])[1, -1, 1]) Until("they are up in the air", () => Sits() && way * (owner.GetWorldPosition().Z - piece.Obj.Transform.Position.Z) > far);
    }

    /// <summary>
    /// Puts a copy of each seat into the home and asks two rays whether the piece covers the
    /// sitter's head. Offenders are collected in a list, so one run names them all.
    /// </summary>
    [Fact]
    public void Nobody_who_sits_on_furniture_has_their_head_in_it_or_behind_it()
    {
        const float head = 0.45f, crown = 0.6f, away = 20;   // above the neck, and above that
        GoHome();
        var owner = AgentService.Instance.MainAgent!;
        // The height of the head above the feet, measured on the real figure. It is scaled by the
        // piece's Sitter below, as the sitter's size depends on the furniture.
        var face = ExtensionTransForm.FindTheChildNode(owner.Transform, "Bip001 Head")!.Position.Y - owner.GetWorldPosition().Y + head;
        var towardsEye = Vector3.Normalize(new Vector3(0, 34, -48));
        var hiding = new List<string>();
        foreach (var row in FreeBuildFurnitureUtility.Instance.Data.Values)
        {
            // Pieces without a seat are passed over, and so are those for sleeping, where the head
            // isn't upright above the seat.
            if (Assets.Load<SceneObject>(row.furnitureAddress)!.Get<Furniture>() is not { Seat: var seat, Use: not "Sleep" } template || seat == default) continue;
            var thing = template.Object.Copy(Home.Transform).Get<Furniture>()!;
            if (thing.IsSideways) thing.Transform.LocalRotation = Turns.Euler(new Vector3(0, 90, 0));
            thing.Fit(new FurnitureInfo { itemId = row.id, itemIndex = FurnitureInfo.None, Size = (1, 1), Kind = default, Obj = thing.Object });
            var middle = thing.SeatNow + face * thing.Sitter * Vector3.UnitY;
            // The ray starts 20 units off on the camera's side and runs to the head. A hit at 19.2
            // means that something covers the head from 0.8 before it; a hit beyond 20 lies behind
            // the head and is harmless.
            if (thing.IsSeenAlong(new Ray(middle + away * towardsEye, -towardsEye), out var distance) && distance < away) hiding.Add($"{row.furnitureName}, {away - distance:f1} before it");
            if (thing.IsSeenAlong(new Ray(middle, Vector3.UnitY), out distance) && distance < crown) hiding.Add($"{row.furnitureName}, {distance:f1} above it");
            thing.Object.DestroyNow();
        }
        Assert.Empty(hiding);
    }

    [Fact]
    public void Two_chairs_become_a_finer_one_in_the_place_of_the_one_that_stood_there()
    {
        const int royal = 9107, standing = 4;
        GoHome();
        var place = Home.GetFurnitureInfos()[standing].TopLeft;
        // One chair comes from the bag and the other, marked as used, stands in the room. The
        // product counts as used as well, and takes over the index and the place of the standing
        // one.
        var merged = Await(HomeService.Instance.Merge(new GameCombine { ItemId = Chair }, new GameCombine { ItemId = Chair, IsUsed = true }));
        Assert.Equal((royal, true), (merged[0].Produce.ItemId, merged[0].Produce.IsUsed));
        Until("the finer chair is there", static () => Home.GetFurnitureInfos().ContainsKey(standing));
        Assert.Equal((royal, place), (Home.GetFurnitureInfos()[standing].itemId, Home.GetFurnitureInfos()[standing].TopLeft));

        Assert.Single(Await(HomeService.Instance.Merge()));   // the two that are left
        var throne = Assert.Single(Await(HomeService.Instance.Merge(new GameCombine { ItemId = royal }, new GameCombine { ItemId = royal, IsUsed = true }))).Produce;
        // The same item named twice needs two of them. With one at hand nothing is merged, and the
        // answer is an empty list rather than an error.
        Assert.Empty(Await(HomeService.Instance.Merge(throne, throne)));   // there is only one
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    /// <summary>
    /// A chair is moved first, so that the player's layout differs from the one everybody begins
    /// with. Otherwise a return to a fresh home would pass for a return to their own.
    /// </summary>
    [Fact]
    public void Visitors_find_the_home_of_somebody_else_change_nothing_there_and_come_back_to_their_own()
    {
        GoHome();
        Select(4);
        Drag(2, 0);
        Assert.True(Await(Home.ConfirmChanges()));
        var own = Home.Layout.ToString();

        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.NotEqual("", HomeExport.FreeEnterName());
        GreetsWhoeverTapsOn(AgentService.Instance.GetAgent("Visited")!);
        // Both changes are refused with false and without an exception, as the home on show
        // belongs to somebody else.
        Assert.False(Await(Home.PlaceFurniture(Chair, (0, 0), 0)));
        Assert.False(Await(Home.RemoveFurniture(1)));
        Return();
        Assert.Equal(own, Home.Layout.ToString());
    }

    /// <summary>
    /// The greeting has to come and go before the tap, or its bubble would be taken for the answer
    /// to the tap. Hidden bubbles don't count.
    /// </summary>
    static void GreetsWhoeverTapsOn(Agent host)
    {
        static bool Speaks() => Scenes.FindAll<PopChatTextController>().Exists(static bubble => bubble.Object.ActiveInHierarchy);
        Until("they say hello", Speaks);
        Until("they have said it", static () => !Speaks());
        Person.Click(Seen(host.GetWorldPosition() + Vector3.UnitY));
        Until("they say something more", Speaks);
    }

    /// <summary>What other players' games have told may be damaged, or made up.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_home_full_of_nonsense_is_shown_without_it_and_with_its_owner_in_some_clothes(bool hasClothes)
    {
        const int unknown = 77, bed = 9103, table = 9102, most = 500;
        GoHome();
        // The pieces hold an unknown item, columns far outside on both sides, a table that stands
        // on itself, and an index used twice. Of the first seven only the indices 1 and 6 may be
        // left, as the list of keys below shows.
        var answer = new GameJumpSceneRsp
        {
            Name = "Somebody",
            Builds =
            {
                Piece(1, bed, 50, 20), Piece(2, unknown, 45, 20), Piece(3, Chair, 63, 41), Piece(4, Chair, int.MaxValue, 20), Piece(5, Chair, -9, 20),
                Piece(6, table, 44, 30, on: 6), Piece(6, Chair, 50, 30),
            },
        };
        // The 10,000 chairs share 50 places, so nearly all collide: number 57 gets (55, 0), just
        // like number 7. The upper limit below checks that they don't pile up.
        for (var i = 0; i < 10_000; i++) answer.Builds.Add(Piece(100 + i, Chair, 41 + i % 10 * 2, i / 10 % 5 * 2));
        if (hasClothes) answer.Items.Add(new GameAvataClothData { AvataId = 2004, Data = { new GameClothData { CId = unknown } } });
        NetworkTalker.Instance.Sending = (id, _) =>
        {
            // The made-up answer is handed over while the request is being sent, so it comes
            // before any that the server could give.
            if (id == (int)MSGID.CsGameJumpSceneReq) NetworkTalker.Instance.OnNetRecv(new ReturnMsg((int)MSGID.ScGameJumpSceneRsp, 0, answer));
        };
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.InRange(Home.GetFurnitureInfos().Count, 3, most);
        Assert.Equal([1, 6, 100], Home.GetFurnitureInfos().Keys.Take(3));
        Assert.All(Home.GetFurnitureInfos().Values, static piece => Assert.False(Home.IsOutofBorder(piece.Footprint)));
        // An unknown garment must not leave the owner without a body: some part with vertices has
        // to be running.
        Assert.Contains(AgentService.Instance.GetAgent("Visited")!.Object.GetAllBelow<SkinnedMeshRenderer>(), static part => part.IsRunning && part.Mesh!.Vertices.Length > 0);
        Return();
        Assert.Equal("", Await(HomePlayer.FindFault()));

        static BuildingInfo Piece(int index, int item, int x, int y, int on = FurnitureInfo.None) => new() { Index = index, Itemid = item, CoordinateX = x, CoordinateY = y, ParentIndex = on, ParentId = on };
    }

    /// <summary>
    /// A chair at column 4 stands in the rooms on the left, and one at 44 does not. The cells asked
    /// about are free in both cases, so only the presence of the rooms decides.
    /// </summary>
    [Theory]
    [InlineData(4, true)]
    [InlineData(44, false)]
    public void Others_have_the_rooms_on_the_left_only_if_something_stands_there(int x, bool hasRooms)
    {
        var inRoom = new Footprint(8, 30, 2, 2);
        GoHome();
        Assert.True(Home.CanPlaceFurniture(inRoom));
        _ = Home.InitFreeScene(new GameJumpSceneRsp { Name = "Somebody", Builds = { new BuildingInfo { Index = 1, Itemid = Chair, CoordinateX = x, CoordinateY = 30, ParentIndex = FurnitureInfo.None } } });
        Pass(1);
        // The grid for furniture and the surface for walking must agree, or somebody could walk
        // where nothing can stand.
        Assert.Equal((hasRooms, hasRooms), (Home.CanPlaceFurniture(inRoom), NavSurface.Current!.Nearest(Home.GetWorldPos(inRoom), out _, 0.1f)));
    }

    /// <summary>
    /// PutFurniture returns before the chair has been settled, and the visit starts at once, so the
    /// pieces under way must be finished first. The count of 3 is the chair of the beginning and
    /// these two.
    /// </summary>
    [Fact]
    public void What_was_placed_right_before_a_visit_is_at_home_afterwards()
    {
        GoHome();
        Assert.True(HomeExport.PutFurniture(Chair));
        Assert.True(HomeExport.PutFurniture(Chair));
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Return();
        Assert.Equal(3, Home.GetFurnitureInfos().Values.Count(static piece => piece.itemId == Chair));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    /// <summary>
    /// The whole home reaches from -26 to 6. A narrow window shows one room, first -6 to 6, and
    /// after the table was dragged 14 to the left, the next one from -16 to -6. While the player
    /// furnishes, the lowest fifth of the view belongs to the bag.
    /// </summary>
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Broad_windows_show_the_whole_home_and_others_the_room_where_the_player_is_busy_above_the_bag_while_they_furnish(int width, int height)
    {
        const float bag = 0.2f;
        var isBroad = width > height;
        GoHome();
        Screen.Resize(width, height);
        Pass(3);
        Fills(isBroad ? -26 : -6, 6, bottom: 0);
        Furnish();
        Fills(isBroad ? -26 : -6, 6, bag);
        Select(Table);
        Drag(-14, 0);
        Pass(3);
        Fills(isBroad ? -26 : -16, isBroad ? 6 : -6, bag);
        Assert.True(Await(Home.ConfirmChanges()));

        static void Fills(float left, float right, float bottom)
        {
            // The limits start crossed, so the corners pull them apart. A corner outside the view
            // pushes one of them past 0 or 1 and fails the check.
            var (low, high) = (Vector2.One, Vector2.Zero);
            // Two corners at the front of the floor and two 4 units up at the back, which are the
            // outermost points of the rooms in the picture.
            foreach (var corner in (Vector3[])[new(left, 0, -13), new(right, 0, -13), new(left, 4, 8), new(right, 4, 8)])
            {
                var seen = Camera.Main!.WorldToView(corner).AsVector2();
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
            Assert.True(low.X > 0 && low.Y > bottom && high.X < 1 && high.Y < 1, $"it is cut: {low} {high}");
            Assert.True(high.X - low.X > 0.75f, $"it is small: {low} {high}");
        }
    }

    [Fact]
    public void The_door_opens_for_who_comes_in_and_closes_behind_them()
    {
        GoHome();
        var leaf = Scenes.FindAll<SwingDoor>().Single().Leaf;
        HomeService.Instance.SetMainAgentOnDoor();
        // Shut, the leaf faces along Z with a value near 1. Below 0.2 it has turned by more than
        // 78 degrees, and above 0.999 it is within 3 degrees of shut.
        Until("it opens", () => leaf.Forward.Z < 0.2f);
        Until("it is shut", () => leaf.Forward.Z > 0.999f);
    }

    /// <summary>
    /// Stored under the name of HomeData, so that the file reads like one from a game where seen
    /// was a number and the size of the floor wasn't kept. The types of the fields are what is
    /// tested, so they must not follow later changes to HomeData.
    /// </summary>
    [StoredName(nameof(HomeData))]
    class FirstHome
    {
        public bool isKnown = true;
        public byte[] layout = [];
        public List<int> pieces = [Chair];
        public int seen = 1;
    }

    /// <summary>
    /// Here seen is a list already and the size is kept, so the reader can tell how far the floor
    /// has grown since.
    /// </summary>
    [StoredName(nameof(HomeData))]
    class LaterHome
    {
        public bool isKnown = true;
        public byte[] layout = [];
        public int width = 44, depth = 42;
        public List<int> pieces = [Chair], seen = [Chair];
    }

    /// <summary>Homes have grown at the left and at the front since, and "seen" was a number once, and a list later.</summary>
    [Theory]
    [InlineData(false, 43, 14)]
    [InlineData(true, 23, 4)]
    public void A_home_that_an_older_game_has_kept_is_read_and_everything_is_where_it_stood(bool isLater, int x, int y)
    {
        // Needed by hand because this test does not go through GoHome.
        QmCore.Data.QmTableConst.InitContentLoader();
        var layout = new GameGetBuildingInfoRsp { Builds = { new BuildingInfo { Index = 1, Itemid = Chair, CoordinateX = 3, CoordinateY = 4 } } }.ToByteArray();
        // The type is given as object because the two classes have no closer one in common.
        Assert.True(DataSyncFileSystem.Write<object>(Path.Combine(Folders.Persistent, $"{kDataLogicTag.Home}.dat"), isLater ? new LaterHome { layout = layout } : new FirstHome { layout = layout }));
        var record = new HomeClientData(kDataLogicTag.Home);
        record.Load(Folders.Persistent + "/");
        var piece = Assert.Single(record.Layout.Builds);
        // The chair was kept at (3, 4). From the first form it moves by 40 and 10 to (43, 14), and
        // from the later one, already larger, by 20 and 0 to (23, 4).
        Assert.Equal((false, 0, x, y), (record.IsLost, record.Arrival(Chair), piece.CoordinateX, piece.CoordinateY));
    }

    [Fact]
    public void A_furnished_home_becomes_known_and_people_bring_a_present_once()
    {
        const int present = 9135;
        GoHome(10019, 10020, 10021, 10022, 36215);
        Assert.Equal((275, 1), (Player.FansCount, PopularityExport.GetCurLevel()));   // of 300
        foreach (var item in (int[])[Chair, Chair, Chair, Lamp, Vase])
        {
            var before = Home.GetFurnitureInfos().Count;
            Assert.True(HomeExport.PutFurniture(item));
            // Waits for each piece before the next, so that the count taken at the start of a
            // round is right.
            Until("it stands there", () => Home.GetFurnitureInfos().Count > before);
        }
        Until("people have heard of it", static () => PopularityExport.GetCurLevel() == 2);
        PopularityExport.ShowLevelTips();
        Until("a present has come", static () => Player.BagData.GetItemCountWithId(present) > 0);
        // The present must have reached the server before the game ends, or the second visit would
        // say nothing about whether it is given twice.
        Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());
        Assert.Equal("", Await(HomePlayer.FindFault()));

        End();
        GoHome();
        PopularityExport.ShowLevelTips();
        // Leaves time for a second present to arrive, as the count would be 1 in any case right
        // after the call.
        Pass(0.5f);
        Assert.Equal(1, Player.BagData.GetItemCountWithId(present));
    }
}
