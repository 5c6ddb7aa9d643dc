/*
 * Drives furnishing through taps and drags on the screen, through HomeExport, and through direct
 * calls to the home scene. The usual path is GoHome, a piece taken in hand, a move, and then a
 * confirmation, a cancellation or a removal. The piece in hand is Home.currentSelected. Confirming
 * involves the server, so Await and Until let frames pass until the outcome is there. Many tests
 * end with HomePlayer.FindFault, where an empty string means that nothing was found amiss.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using Lua;
using Pb;
using Protocol;
using Xunit;

namespace Tests.Homes;

/// <summary>How the player takes furniture out of the bag, moves it and puts it down.</summary>
public class FurnishingTests : HomeTest
{
    /// <summary>
    /// The clicks follow one another without a wait, so a turn still under way must not swallow the
    /// next. Degree counts turns and not angles: the table starts at 0, and three taps make 3.
    /// </summary>
    [Fact]
    public void Each_tap_turns_the_piece_in_hand_however_soon_one_follows_the_other()
    {
        const int taps = 3;
        GoHome();
        Person.Click("Doings/Furnish");
        Until("the player furnishes", static () => Person.Sees("Sheet/Done"));
        Select(Table);
        Pass(1);   // the sheet with the tools comes up
        for (var i = 0; i < taps; i++) Person.Click("Sheet/Tools/Turn");
        Assert.Equal(taps, Home.currentSelected!.Degree);
    }

    [Fact]
    public void What_stands_on_a_table_travels_with_it_and_comes_down_when_the_table_goes()
    {
        GoHome();
        // The infos are kept in variables because the table is removed below, and the vase's state
        // is read after that.
        var (table, vase) = (Home.GetFurnitureInfos()[Table], Home.GetFurnitureInfos()[OnTable]);
        var away = vase.Obj.Transform.Position - table.Obj.Transform.Position;
        Select(Table);
        Drag(2, -3);
        Home.RotateFurniture();
        Assert.True(Await(Home.ConfirmChanges()));
        var now = vase.Obj.Transform.Position - table.Obj.Transform.Position;
        // A quarter turn takes the offset (x, y, z) to (z, y, -x): a vase at (1, 0, 0) from the
        // table is at (0, 0, -1) afterwards. The drag drops out of the sum, since both pieces
        // travel the same way.
        Assert.True(Vector3.Distance(new Vector3(away.Z, away.Y, -away.X), now) < 0.001f, $"{away} became {now}");
        Assert.True(Await(Home.RemoveFurniture(Table)));
        Assert.Equal((0, false), (vase.Obj.Get<Furniture>()!.Look.Position.Y, vase.IsCarried));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void A_piece_that_is_moved_leaves_a_pale_copy_where_it_was_as_large_as_it_is()
    {
        GoHome();
        var vase = Home.GetFurnitureInfos()[OnTable].Obj.Transform;
        // Read before the piece is taken up, because the drag changes this very transform.
        var (place, size) = (vase.Position, vase.WorldScale);
        Select(OnTable);
        Drag(2, -3);
        // The copy has a Furniture component but no record in the home, which tells it from the
        // real pieces. Single fails if there is no copy, and also if there are two.
        var copy = Home.Transform.Children.ToArray().Single(static thing => thing.Object.Get<Furniture>() is not null && Home.GetFurnitureInfo(thing.Object) is null);
        Assert.Equal(size, copy.WorldScale);
        Assert.Equal(place, copy.Position, static (a, b) => Vector3.Distance(a, b) < 0.001f);
    }

    [Theory]
    [InlineData(540, 960, 0.1f)]   // the camera slides to the next room meanwhile
    [InlineData(1280, 720, 0.3f)]
    public void A_finger_drags_the_piece_in_hand_which_stays_under_it(int width, int height, float goal)
    {
        const float leeway = 0.06f;   // of the screen's height: a finger goes some way before it counts, and pieces go from cell to cell
        GoHome();
        Screen.Resize(width, height);
        Furnish();
        Select(Table);
        var table = Home.currentSelected!.Obj.Transform;
        var (from, before) = (Seen(table.Position), table.Position);
        // Only the x changes, so the finger goes straight sideways: to 54 of 540 pixels in the
        // first case, and to 384 of 1280 in the second.
        var to = new Vector2(width * goal, from.Y);
        Person.Drag(from, to, 1);
        // The table's place is projected anew, with the camera where it is now, so a camera that
        // slid during the drag is allowed for. The leeway is 57.6 pixels at a height of 960, and
        // 43.2 at 720.
        Assert.InRange(Vector2.Distance(to, Seen(table.Position)), 0, height * leeway);
        // Without this, a camera that moved while the table stood still could bring the table
        // under the finger and pass the check above.
        Assert.True(table.Position.X < before.X - 1);
    }

    /// <summary>
    /// A collider is larger than the thing that is seen, so a tap can meet the lamp's collider
    /// where only the bed shows. The bed has to win there.
    /// </summary>
    [Fact]
    public void A_finger_takes_the_piece_that_it_sees_through_the_air_around_another()
    {
        GoHome();
        Furnish();
        var bed = Home.GetFurnitureInfos()[Bed];
        Assert.True(Await(HomeScene.PutFurniture(Lamp, (bed.TopLeft.X + 1, bed.TopLeft.Y - 2), 0)));
        Until("the lamp is in hand", static () => Home.currentSelected?.itemId == Lamp);
        // The lamp must be put down first, or the wait for a piece in hand below would be over
        // before the click had done anything.
        Await(Home.ConfirmChanges());
        Pass(1);
        var shown = Home.GetFurnitureInfos().Values.Last().Obj.Get<Furniture>()!;
        // Tries 30 points along the bed, from 0.95 left of its middle to 1.37 right of it, and
        // takes the first whose ray meets the lamp's collider but misses its visible shape. First
        // throws if there is no such point, so the test can't pass without the case it is about.
        var beside = Enumerable.Range(0, 30).Select(step => Seen(bed.Obj.Transform.Position + new Vector3(-0.95f + step * 0.08f, 0.3f, -1.35f)))
            .First(at => shown.Collider!.Meets(Camera.Main!.Ray(at), out _) && !shown.IsSeenAlong(Camera.Main.Ray(at), out _));
        Person.Click(beside);
        Until("a piece is in hand", static () => Home.currentSelected is not null);
        Assert.Equal(bed, Home.currentSelected);
    }

    /// <summary>
    /// The whole layout is compared as text, so a change to any other piece that shows in it counts
    /// as well. The moved table is back at once, while the unpacked chair leaves the scene some
    /// frames later and is waited for.
    /// </summary>
    [Fact]
    public void Escape_puts_a_piece_back_to_where_it_was_and_an_unpacked_one_into_the_bag()
    {
        GoHome();
        HomeService.Instance.EnterAssembling();
        var before = Home.Layout.ToString();
        Select(Table);
        Drag(2, -3);
        HomeExport.CancelChanges();
        Assert.Equal(before, Home.Layout.ToString());

        Assert.True(HomeExport.PutFurniture(Chair));
        Until("the new chair is in hand", static () => Home.currentSelected is not null);
        Drag(1, 0);
        HomeExport.CancelChanges();
        Until("the new chair is gone", static () => Home.currentSelected is null);
        Assert.Equal(before, Home.Layout.ToString());
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    /// <summary>
    /// Two refusals with one outcome. The first is found in the game, where CanPlace is already
    /// false; the second comes from the server, after the game itself saw nothing wrong.
    /// </summary>
    [Fact]
    public void A_piece_goes_back_where_it_does_not_fit_and_when_the_server_refuses()
    {
        GoHome();
        var bed = Home.GetFurnitureInfos()[Bed];
        var before = bed.TopLeft;
        Select(Bed);
        Drag(-8, -5);   // onto the table
        Assert.False(Home.CanPlace);
        Assert.False(Await(Home.ConfirmChanges()));
        Assert.Equal(before, bed.TopLeft);

        var request = 0;
        NetworkTalker.Instance.Sending = (id, message) =>
        {
            // The id is compared first, so request counts only messages of this kind. Only the
            // first of them is falsified, to a column where the server refuses the bed, and the
            // count of 1 below shows that the game does not send another.
            if (id == (int)MSGID.CsGamePutBuildingToRoomReq && request++ == 0) ((GamePutBuildingToRoomReq)message).Datas[0].CoordinateX = 99;
        };
        Select(Bed);
        Drag(-1, -1);
        Assert.True(Home.CanPlace);
        Assert.False(Await(Home.ConfirmChanges()));
        Assert.Equal((before, 1), (bed.TopLeft, request));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void When_an_answer_is_lost_the_home_is_shown_as_the_server_has_it()
    {
        GoHome();
        var (x, y) = Home.GetFurnitureInfos()[Bed].TopLeft;
        // This call waits for the number of the other request's answer, which is the request's own
        // plus one. It is not awaited, since it is there only to catch what the move is waiting
        // for.
        _ = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameGetBuildingInfoReq, new GameGetBuildingInfoReq(), (int)MSGID.CsGamePutBuildingToRoomReq + 1);   // takes the next answer away
        Assert.False(Await(Move(Home.GetFurnitureInfos()[Bed], x - 2, y - 2)));
        // Confirming reports failure, yet the bed is at the new place: the server had carried out
        // the move, and what it holds decides.
        Assert.Equal((x - 2, y - 2), Home.GetFurnitureInfos()[Bed].TopLeft);
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    /// <summary>
    /// Taking out the next piece settles the one in hand, so the chair stays where it was dragged
    /// without being confirmed. The lamp and the vase are asked for back to back, and cancelling
    /// takes back only the vase.
    /// </summary>
    [Fact]
    public void What_was_unpacked_last_is_in_hand_and_all_before_it_stands_where_it_was_put()
    {
        GoHome();
        HomeService.Instance.EnterAssembling();
        Assert.True(HomeExport.PutFurniture(Chair));
        Until("the chair is in hand", static () => Home.currentSelected?.itemId == Chair);
        var chair = Home.currentSelected!;
        Drag(1, 0);
        var put = chair.TopLeft;

        Assert.True(HomeExport.PutFurniture(Lamp));
        Assert.True(HomeExport.PutFurniture(Vase));
        Until("the vase is in hand", static () => Home.currentSelected?.itemId == Vase);
        Assert.Equal(put, chair.TopLeft);
        HomeExport.CancelChanges();
        Until("the vase is back in the bag", static () => Home.currentSelected is null);
        // Indices above OnTable (6) belong to pieces added by this test, which keeps the starting
        // furniture out of the counts.
        Assert.Equal([(Chair, 1), (Lamp, 1), (Vase, 0)], ((int[])[Chair, Lamp, Vase]).Select(static item => (item, Home.GetFurnitureInfos().Values.Count(piece => piece.itemId == item && piece.itemIndex > OnTable))));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void What_is_pulled_out_of_the_bag_hangs_under_the_finger_and_is_back_if_it_is_let_go_there()
    {
        GoHome();
        Screen.Resize(1280, 720);   // all is seen, so that the camera rests
        Pass(0.5f);
        Person.Click("Furnish");
        Until("the server has told what is in the bag", static () => Person.Reads().Contains("Garden flowers"));
        Person.Wait(2);
        var (before, flowers) = (Home.GetFurnitureInfos().Count, Person.PlaceOf("Garden flowers"));
        var table = Home.GetFurnitureInfos()[Table].Footprint;
        // One cell at the right end of the table's first row. A table 4 cells wide at X 10 would
        // give X 13.
        var corner = new Footprint(table.X + table.Width - 1, table.Y, 1, 1);
        var over = Seen(Home.GetWorldPos(corner, 0.35f));   // so high it hangs
        // The round that lets go over the bag comes first and must leave no trace, as the second
        // starts from the same state and its piece is then confirmed.
        foreach (var isKept in (bool[])[false, true])
        {
            Point(InputKind.PointerDown, flowers);
            // Ten small moves take the place of one jump, so the piece is pulled along as by a
            // real finger.
            for (var step = 1; step <= 10; step++) Point(InputKind.PointerMove, Vector2.Lerp(flowers, over, step / 10f));
            Until("it hangs over the table", () => Home.currentSelected?.Footprint == corner);
            Point(InputKind.PointerUp, isKept ? over : flowers);
            if (!isKept) Until("the bag has it again", () => Home.currentSelected is null && Home.GetFurnitureInfos().Count == before);
        }
        Assert.True(Await(Home.ConfirmChanges()));
        var put = Home.GetFurnitureInfos().Values.Last();
        Assert.Equal((Vase, Table, corner), (put.itemId, put.ParentIndex, put.Footprint));
        Assert.Equal("", Await(HomePlayer.FindFault()));

        // Each event gets a step of its own, so that a press, a move and a release don't fall into
        // the same one.
        static void Point(InputKind kind, Vector2 at)
        {
            Input.Post(new InputEvent(kind, at));
            Pass(Time.FixedStep);
        }
    }

    /// <summary>
    /// The marks go when furnishing ends, not when the bag is read, so Bag can be called at any
    /// point without changing the outcome. The lamp is added before the chair and listed after it,
    /// because the newest comes first.
    /// </summary>
    [Fact]
    public void New_furniture_comes_first_in_the_bag_and_is_marked_until_the_player_has_closed_it()
    {
        const int royal = 9107;
        GoHome();
        Assert.True(HomeExport.HasNewFurniture());
        LookIntoBag();
        Assert.False(HomeExport.HasNewFurniture());

        foreach (var item in (int[])[Lamp, Chair]) PlayerDataHelper.AddItemWithResult(item, 1, PlayerDataOpType.ReciveReward);
        Assert.True(HomeExport.HasNewFurniture());
        Assert.Equal([(Chair, true), (Lamp, true), (Vase, false)], Bag());
        LookIntoBag();
        Assert.True(Await(Home.RemoveFurniture(OnTable)));   // what comes from the room isn't new
        Assert.Equal([(Chair, false), (Lamp, false), (Vase, false)], Bag());
        // Merging uses up two chairs, and its product counts as new although nothing was added by
        // hand.
        Assert.Single(Await(HomeService.Instance.Merge(new GameCombine { ItemId = Chair }, new GameCombine { ItemId = Chair })));
        Assert.Equal((royal, true), Bag()[0]);

        static void LookIntoBag()
        {
            HomeService.Instance.EnterAssembling();
            HomeService.Instance.ExitAssembling();
        }

        static List<(int, bool)> Bag()
        {
            var bag = new LuaTable();
            LuaGamePlayExport.GetHomeFurniture(bag);
            var items = bag.Get<LuaTable>("items")!;
            // Lua arrays start at 1, hence the range from 1 to ArrayLength.
            return [.. Enumerable.Range(1, items.ArrayLength).Select(place => items.Get<LuaTable>(place)!).Select(static card => (card.Get<int>("id"), card.Get<bool>("isNew")))];
        }
    }

    /// <summary>
    /// The chair in hand has left its cells, but cancelling would bring it back there, so they must
    /// not be offered to another piece.
    /// </summary>
    [Fact]
    public void New_furniture_leaves_the_place_free_to_which_the_piece_in_hand_may_go_back()
    {
        GoHome();
        var chair = Home.GetFurnitureInfos()[4];
        var before = chair.Footprint;
        Select(4);
        Drag(2, 0);
        var walker = AgentService.Instance.MainAgent!;
        // One unit in front of the freed cells and facing them, which makes them the tempting
        // place for new furniture.
        walker.SetWorldPosition(Home.GetWorldPos(before) + Vector3.UnitZ);
        walker.SetDirection(-Vector3.UnitZ);
        Assert.True(Home.TryPlaceFurniture(Chair, out var place, out var degree));
        Assert.False(Footprint.Of(place, chair.Size, degree).Overlaps(before), $"{place} lies in {before}");
    }

    [Fact]
    public void New_furniture_has_air_around_it_is_not_lost_behind_other_pieces_and_hides_none()
    {
        GoHome();
        Furnish();
        foreach (var item in (int[])[Chair, Vase, Chair, Lamp])
        {
            Assert.True(HomeExport.PutFurniture(item));
            Until("it is in hand", () => Home.currentSelected?.itemId == item);
            HomeExport.ConfirmChanges();
            // ConfirmChanges gives nothing to await, so an empty hand is the sign that the piece
            // has been put down.
            Until("it stands", static () => Home.currentSelected is null);
        }
        var eye = Camera.Main!.Transform.Position;
        foreach (var piece in Home.GetFurnitureInfos().Values.Where(static piece => piece.itemIndex > OnTable))
        {
            // Two cells of air on each side: a piece of 2 by 2 at (10, 10) claims 6 by 6 from (8,
            // 8). Carpets may lie within it.
            var around = new Footprint(piece.TopLeft.X - 2, piece.TopLeft.Y - 2, piece.Size.X + 4, piece.Size.Y + 4);
            Assert.DoesNotContain(Home.GetFurnitureInfos().Values, other => other != piece && !other.Is(kFurnitureTypeFlag.Carpet) && other.Footprint.Overlaps(around));
            var seen = piece.Obj.Transform.Position + new Vector3(0, 0.25f, 0);
            // The ray runs from the camera to a point just above the piece's base and meets
            // furniture only. The first hit has to be the piece itself, otherwise something stands
            // before it.
            Assert.True(Rays.Cast(new Ray(eye, seen - eye), out var hit, 1 << LayerUtil.Furniture), $"{piece.Obj.Name} can't be touched");
            Assert.Equal(piece.Obj, hit.Collider.Transform.Parent?.Object);
        }
    }

    /// <summary>
    /// The player is put into the middle of the bed, so the search has to reach beyond the occupied
    /// cells around them to find a free one.
    /// </summary>
    [Fact]
    public void Furniture_all_around_the_player_does_not_keep_new_pieces_from_free_floor()
    {
        GoHome();
        var walker = AgentService.Instance.MainAgent!;
        var bed = Home.GetFurnitureInfos()[Bed];
        walker.SetWorldPosition(bed.Obj.Transform.Position);
        Assert.True(Home.TryPlaceFurniture(Vase, out var place, out _));
        Assert.True(Home.CanPlaceFurniture(new(place.X, place.Y, 1, 1)));
    }

    [Fact]
    public void Steps_carry_small_things_on_three_boards_which_travel_with_them()
    {
        GoHome(10024, 36001);   // the groups that bring steps, and a fish that takes two by two cells
        var (steps, fish) = (Put(9302, 4, 30), Put(9205, 24, 20));
        var (heights, stairs, thing) = (new List<float>(), steps.Obj.Transform, fish.Obj.Transform);
        for (var row = 0; row < 3; row++)
        {
            // Each board is two cells deep, so the fish fits at rows 30, 32 and 34. Row 31 would
            // have it on two boards at once and is refused below.
            Assert.True(Await(Move(fish, 6, 30 + 2 * row)));
            Assert.Equal(steps.itemIndex, fish.ParentIndex);
            heights.Add(thing.Position.Y);
        }
        Assert.True(heights[0] + 0.1f < heights[1] && heights[1] + 0.1f < heights[2], string.Join(" ", heights));
        Assert.False(Await(Move(fish, 6, 31)));   // half on one board, and half on the next

        // Taken in the steps' own space, where the fish must not move however the steps are turned
        // in the room.
        var place = stairs.ToLocal(thing.Position);
        for (var turns = 0; turns < 2; turns++)
        {
            Select(steps.itemIndex);
            Home.RotateFurniture();
            Assert.True(Await(Home.ConfirmChanges()));
            Assert.True(Vector3.Distance(place, stairs.ToLocal(thing.Position)) < 0.01f, $"it has slid from {place} to {stairs.ToLocal(thing.Position)}");
            Assert.Equal("", Await(HomePlayer.FindFault()));
        }
    }

    /// <summary>
    /// The carpet that lies there decides the wallpaper, and the large one takes precedence over
    /// the small. Taking up the large one first must bring back the small one's paper, and only
    /// then the usual one, so the order of the removals matters.
    /// </summary>
    [Fact]
    public void A_carpet_as_large_as_a_floor_lies_below_small_ones_brings_its_walls_and_counts_as_floor()
    {
        const int sea = 9280, star = 9148;
        GoHome(18001, 31005);   // the groups that bring them
        var usual = Paper();
        var small = Put(star, 42, 24);
        Assert.Equal("WallpaperNight", Paper());
        Assert.True(Home.TryPlaceFurniture(sea, out var place, out _));
        var large = Put(sea, place.X, place.Y);
        Assert.True(large.Footprint.Contains(small.Footprint));
        Assert.Equal("WallpaperSea", Paper());
        // The small carpet still moves while it lies wholly within the large one, so the two may
        // share cells.
        Assert.True(Await(Move(small, 43, 24)));
        Assert.Equal("", Await(HomePlayer.FindFault()));

        Furnish();
        Select(Table);
        Person.Click(Seen(Home.GetWorldPos(new(58, 30, 1, 1))));
        Pass(0.5f);
        Assert.Null(Home.currentSelected);   // the table is put down, and the carpet not taken
        foreach (var (piece, left) in ((FurnitureInfo, string)[])[(large, "WallpaperNight"), (small, usual)])
        {
            Assert.True(Await(Home.RemoveFurniture(piece.itemIndex)));
            Assert.Equal(left, Paper());
        }

        // Walls of cloth are left out, and of the rest the one farthest to the right is asked, so
        // the same wall answers each time.
        static string Paper() => Scenes.FindAll<HomeWall>().Where(static wall => !wall.IsCloth).MaxBy(static wall => wall.Middle.X)!.Get<MeshRenderer>()!.Material.Name;
    }
}
