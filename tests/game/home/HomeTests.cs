using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using Lua;
using Pb;
using Protocol;
using tbl;
using Tests.Login;
using VX.Game.Effect;
using Xunit;

namespace Tests.Homes;

/// <summary>The player's home, with the server that keeps it.</summary>
public class HomeTests : LoginTest
{
    const int Chair = 9101, Table = 3, OnTable = 6;   // items, and pieces of the home that everybody begins with

    static HomeScene Home => HomeScene.Instance!;

    /// <param name="presents">Groups of rewards that are in the player's bag there.</param>
    void GoHome(params int[] presents)
    {
        BeginAndLogIn();
        HomeExport.GetBagItemInfoReq(0, 0);
        for (var tries = 0; tries < 5 && !Await(HomeService.Instance.EnterHome()); tries++) { }   // a busy machine may not answer in time
        Until("the home is there", static () => HomeService.Instance.CurrentState == HomeService.HomeState.Normal && !Person.Sees("Cover"));
        if (presents.Length == 0) return;
        foreach (var present in presents) LuaRewardExport.ReqLevelReward(present, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
    }

    static T Await<T>(Task<T> task)
    {
        Until("it is done", () =>
        {
            Thread.Sleep(8);   // frames that pass too fast leave the server no time to answer
            return task.IsCompleted;
        });
        return task.Result;
    }

    static void Select(int index)
    {
        var selected = Home.SetSelected(Home.GetFurnitureInfos()[index]);
        Until("the piece is in hand", () => selected.IsCompleted);
    }

    static void Drag(float x, float z)
    {
        Home.StartMove();
        Home.Move(new Vector3(x, 0, z));
        for (var i = 0; i < 40; i++) Home.Move(default);
    }

    [Fact]
    public void What_comes_home_with_a_floor_stands_there_before_the_player_is_asked_for_its_room()
    {
        const int withFloor = 10065, withCook = 37023, floor = 9283, cook = 9247;
        GoHome(withFloor, withCook);
        Run($"require('events').raise('FurnitureWanted', {{ {floor}, {cook} }})");
        Until("the player is asked", static () => Person.Sees("Floor(Clone)"));
        Assert.Contains(Home.GetFurnitureInfos().Values, static piece => piece.itemId == cook);
    }

    [Fact]
    public void Of_what_would_bring_fans_the_player_chooses_what_comes_home_first()
    {
        const int cushions = 9188, signpost = 9179;
        GoHome(31007, 31010);   // the groups that bring them
        Run("require('fame').enter()");
        Until("both are to choose from", static () => Person.Reads() is var all && all.Contains("Cushion tower") && all.Contains("All ways to you"));
        Pass(1);   // the panel comes to rest
        Person.Click("Cushion tower");
        Until("it stands in the home", static () => Home.GetFurnitureInfos().Values.Any(static piece => piece.itemId == cushions));
        Assert.DoesNotContain(Home.GetFurnitureInfos().Values, static piece => piece.itemId == signpost);
    }

    [Fact]
    public void Floor_scene_bag_and_server_agree_whatever_the_player_does()
    {
        GoHome();
        var player = new HomePlayer(seed: 7);
        Assert.Equal("", Await(HomePlayer.FindFault()));
        for (var i = 0; i < 60; i++)
        {
            var what = Await(player.Act());
            Assert.Equal($"after {i} {what}: ", $"after {i} {what}: {Await(HomePlayer.FindFault())}");
        }
    }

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
        var (table, vase) = (Home.GetFurnitureInfos()[Table], Home.GetFurnitureInfos()[OnTable]);
        var away = vase.Obj.Transform.Position - table.Obj.Transform.Position;
        Select(Table);
        Drag(2, -3);
        Home.RotateFurniture();
        Assert.True(Await(Home.ConfirmChanges()));
        var now = vase.Obj.Transform.Position - table.Obj.Transform.Position;
        Assert.True(Vector3.Distance(new Vector3(away.Z, away.Y, -away.X), now) < 0.001f, $"{away} became {now}");
        Assert.True(Await(Home.RemoveFurniture(Table)));
        Assert.Equal((0, false), (vase.Obj.Get<Furniture>()!.Look.Position.Y, vase.IsCarried));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void A_tapped_piece_moves_with_what_stands_on_it_and_rests_again_as_it_was_but_who_furnishes_selects_it()
    {
        const float rounding = 0.0001f;
        GoHome();
        var table = Home.GetFurnitureInfos()[Table];
        Transform[] looks = [table.Obj.Get<Furniture>()!.Look, Home.GetFurnitureInfos()[OnTable].Obj.Get<Furniture>()!.Look];
        var before = Array.ConvertAll(looks, static look => look.WorldMatrix);
        bool HasMoved(int i) => Vector3.Distance(looks[i].ToWorld(Vector3.One), Vector3.Transform(Vector3.One, before[i])) > rounding;
        void Tap() => Person.Click(Camera.Main!.WorldToScreen(table.Obj.Transform.Position + new Vector3(0.6f, 0.8f, 0)).AsVector2());   // beside what stands there

        for (var taps = 0; taps < 3; taps++)
        {
            Tap();
            Until("both move", () => HasMoved(0) && HasMoved(1));
        }
        Until("the piece rests", () => !table.Obj.Get<Furniture>()!.Enabled);
        Assert.Equal((false, false, before[0]), (HasMoved(0), HasMoved(1), looks[0].WorldMatrix));

        static bool LeavesFly() => Scenes.FindAll<EffectComponent>().Any(static effect => effect.Object.Name.StartsWith("Leaves"));
        Home.GetFurnitureInfos()[OnTable].Obj.Get<Furniture>()!.OnTapped();
        Until("the flowers lose leaves", LeavesFly);
        Until("the leaves are gone", static () => !LeavesFly());

        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Tap();
        Until("it is selected", () => Home.currentSelected == table);
    }

    [Fact]
    public void Whoever_is_sent_to_a_bed_lies_in_it_until_they_are_sent_elsewhere_or_the_player_furnishes()
    {
        const int bed = 2;
        GoHome();
        var (piece, owner) = (Home.GetFurnitureInfos()[bed], AgentService.Instance.MainAgent!);
        bool Lies() => owner.GetWorldPosition().Y > 0.3f && Vector3.Distance(owner.GetWorldPosition(), piece.Obj.Transform.Position) < 1;
        foreach (var getUp in (Action[])[() => owner.MoveInClickFloor(Vector3.Zero, "Walk"), HomeService.Instance.EnterAssembling])
        {
            HomeService.Instance.Touch(piece);
            Until("they lie there", Lies);
            getUp();
            Until("they stand on the floor", () => owner.GetWorldPosition().Y < 0.1f);
            Assert.True(Home.CanPlaceFurniture(new(Home.GetGridPos(owner.GetWorldPosition()).X, Home.GetGridPos(owner.GetWorldPosition()).Y, 1, 1)));
        }
    }

    /// <summary>Lets a piece stand where it finds a place by itself.</summary>
    FurnitureInfo PutUp(int item)
    {
        Assert.True(Home.TryPlaceFurniture(item, out var place, out var degree));
        Home.CheckAddNewFurniture(new Dictionary<int, PutBuildingUpInfo> { [Filling] = new() { Index = Filling, Itemid = item, CoordinateX = place.X, CoordinateY = place.Y, Rotation = degree, ParentIndex = FurnitureInfo.None } });
        Until("it stands there", static () => Home.GetFurnitureInfos().ContainsKey(Filling));
        return Home.GetFurnitureInfos()[Filling];
    }

    [Fact]
    public void What_a_piece_does_begins_when_who_was_sent_there_has_come()
    {
        const int cook = 9247;
        GoHome();
        var piece = PutUp(cook);
        var thing = piece.Obj.Get<Furniture>()!;
        Until("it rests", () => !thing.Enabled && piece.Obj.Get<ClipPlayer>() is { IsPlaying: false });
        string Motion() => thing.Enabled ? piece.Obj.Get<ClipPlayer>()!.Current!.Clip.Name : "";
        HomeService.Instance.Touch(piece);
        Assert.Equal(thing.Press.Name, Motion());
        while (HomeService.IsGuestWalking)
        {
            Assert.NotEqual(thing.Answer.Name, Motion());
            Pass(Time.FixedStep);
        }
        Until("it answers", () => Motion() == thing.Answer.Name);
    }

    [Fact]
    public void Whoever_sits_on_a_swing_flies_to_and_fro_with_it()
    {
        const int swing = 9155;
        const float far = 0.5f, rounding = 0.1f;   // units; they sit down before the swing goes on
        GoHome();
        var (piece, owner) = (PutUp(swing), AgentService.Instance.MainAgent!);
        var seat = piece.Obj.Get<Furniture>()!;
        bool Sits() => Vector3.Distance(owner.GetWorldPosition(), seat.SeatNow) < rounding;
        HomeService.Instance.Touch(piece);
        Until("they sit on it", Sits);
        foreach (var way in (int[])[1, -1, 1]) Until("they are up in the air", () => Sits() && way * (owner.GetWorldPosition().Z - piece.Obj.Transform.Position.Z) > far);
    }

    [Fact]
    public void Nobody_who_sits_on_furniture_has_their_head_in_it_or_behind_it()
    {
        const float head = 0.45f, crown = 0.6f, away = 20;   // above the neck, and above that
        GoHome();
        var owner = AgentService.Instance.MainAgent!;
        var face = ExtensionTransForm.FindTheChildNode(owner.Transform, "Bip001 Head")!.Position.Y - owner.GetWorldPosition().Y + head;
        var towardsEye = Vector3.Normalize(new Vector3(0, 34, -48));
        var hiding = new List<string>();
        foreach (var row in FreeBuildFurnitureUtility.Instance.Data.Values)
        {
            if (Assets.Load<SceneObject>(row.furnitureAddress)!.Get<Furniture>() is not { Seat: var seat, Use: not HomeScene.Bed } template || seat == default) continue;
            var thing = template.Object.Copy(Home.Transform).Get<Furniture>()!;
            if (thing.IsSideways) thing.Transform.LocalRotation = Turns.Euler(new Vector3(0, 90, 0));
            thing.Fit(new FurnitureInfo { itemId = row.id, itemIndex = FurnitureInfo.None, Size = (1, 1), Kind = default, Obj = thing.Object });
            var middle = thing.SeatNow + face * thing.Sitter * Vector3.UnitY;
            if (thing.IsSeenAlong(new Ray(middle + away * towardsEye, -towardsEye), out var distance) && distance < away) hiding.Add($"{row.furnitureName}, {away - distance:f1} before it");
            if (thing.IsSeenAlong(new Ray(middle, Vector3.UnitY), out distance) && distance < crown) hiding.Add($"{row.furnitureName}, {distance:f1} above it");
            thing.Object.DestroyNow();
        }
        Assert.Empty(hiding);
    }

    [Fact]
    public void A_piece_goes_back_where_it_does_not_fit_and_when_the_server_refuses_or_is_silent()
    {
        GoHome();
        var bed = Home.GetFurnitureInfos()[2];
        var before = bed.TopLeft;
        Select(2);
        Drag(-8, -5);   // onto the table
        Assert.False(Home.CanPlace);
        Assert.False(Await(Home.ConfirmChanges()));
        Assert.Equal(before, bed.TopLeft);

        var request = 0;
        NetworkTalker.Instance.Sending = (id, message) =>
        {
            if (id == (int)MSGID.CsGamePutBuildingToRoomReq && request++ == 0) ((GamePutBuildingToRoomReq)message).Datas[0].CoordinateX = 99;
        };
        Select(2);
        Drag(-1, -1);
        Assert.True(Home.CanPlace);
        Assert.False(Await(Home.ConfirmChanges()));
        Assert.Equal((before, 1), (bed.TopLeft, request));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    static void MergeTwo(int item) => Assert.Single(Await(HomeService.Instance.Merge(new() { ItemId = item }, new() { ItemId = item })));

    [Fact]
    public void Two_chairs_become_a_finer_one_in_the_place_of_the_one_that_stood_there()
    {
        const int royal = 9107, standing = 4;
        GoHome();
        var place = Home.GetFurnitureInfos()[standing].TopLeft;
        var merged = Await(HomeService.Instance.Merge(new GameCombine { ItemId = Chair }, new GameCombine { ItemId = Chair, IsUsed = true }));
        Assert.Equal((royal, true), (merged[0].Produce.ItemId, merged[0].Produce.IsUsed));
        Until("the finer chair is there", static () => Home.GetFurnitureInfos().ContainsKey(standing));
        Assert.Equal((royal, place), (Home.GetFurnitureInfos()[standing].itemId, Home.GetFurnitureInfos()[standing].TopLeft));

        Assert.Single(Await(HomeService.Instance.Merge()));   // the two that are left
        var throne = Assert.Single(Await(HomeService.Instance.Merge(new GameCombine { ItemId = royal }, new GameCombine { ItemId = royal, IsUsed = true }))).Produce;
        Assert.Empty(Await(HomeService.Instance.Merge(throne, throne)));   // there is only one
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Visitors_find_the_home_of_somebody_else_change_nothing_there_and_come_back_to_their_own()
    {
        GoHome();
        Select(4);
        Drag(2, 0);
        Assert.True(Await(Home.ConfirmChanges()));
        var own = Home.Layout.ToString();

        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal("Hazel", HomeExport.FreeEnterName());
        GreetsWhoeverTapsOn(AgentService.Instance.GetAgent("Visited")!);
        Assert.False(Await(Home.PlaceFurniture(Chair, (0, 0), 0)));
        Assert.False(Await(Home.RemoveFurniture(1)));
        Return();
        Assert.Equal(own, Home.Layout.ToString());
    }

    [Fact]
    public void What_the_player_puts_on_is_seen_at_once_at_home_and_at_a_neighbours()
    {
        const int airmailWings = 25409, snail = 25112;
        static int Corners() => AgentService.Instance.MainAgent!.Object.GetAllBelow<SkinnedMeshRenderer>().Sum(static part => part.Mesh!.Vertices.Length);
        GoHome();
        var before = Corners();
        MakeUpExport.Wear(new LuaTable { [1] = airmailWings });
        Person.Wait(0.1f);
        var winged = Corners();
        Assert.True(winged > before);
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal(winged, Corners());
        MakeUpExport.Wear(new LuaTable { [1] = snail });
        Person.Wait(0.1f);
        Assert.True(Corners() > winged);
        Return();
    }

    [Fact]
    public void Guests_touch_all_that_has_a_star_until_the_whole_room_answers()
    {
        GoHome();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        const int all = 6, chest = 601, lemons = 9122;
        HomeService.Instance.Touch(Home.GetFurnitureInfos().Values.First(static piece => piece.itemId == lemons));
        Assert.Equal((1, all), HomeService.Instance.Seen);   // the finest have the stars, also when it took long to bring the host
        foreach (var piece in Home.GetFurnitureInfos().Values.ToList())
        {
            HomeService.Instance.Touch(piece);
            HomeService.Instance.Touch(piece);   // it is known now
        }
        Assert.Equal((all, all), HomeService.Instance.Seen);
        Until("the host is proud", static () => Person.Reads().Exists(static text => text.StartsWith("You've said hello to everything")));

        var chests = Player.BagData.GetItemCountWithId(chest);
        Person.Click("Leave");
        Until("the chest comes along with the present", static () => Person.Reads().Contains("From Hazel") && Person.Reads().Contains("Wooden chest"));
        Assert.Equal(chests + 1, Player.BagData.GetItemCountWithId(chest));
    }

    static void GreetsWhoeverTapsOn(Agent host)
    {
        static bool Speaks() => Scenes.FindAll<PopChatTextController>().Exists(static bubble => bubble.Object.ActiveInHierarchy);
        Until("they say hello", Speaks);
        Until("they have said it", static () => !Speaks());
        Person.Click(Camera.Main!.WorldToScreen(host.GetWorldPosition() + Vector3.UnitY).AsVector2());
        Until("they say something more", Speaks);
    }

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

    [Fact]
    public void New_furniture_leaves_the_place_free_to_which_the_piece_in_hand_may_go_back()
    {
        GoHome();
        var chair = Home.GetFurnitureInfos()[4];
        var before = chair.Footprint;
        Select(4);
        Drag(2, 0);
        var walker = AgentService.Instance.MainAgent!;
        walker.SetWorldPosition(Home.GetWorldPos(before) + Vector3.UnitZ);
        walker.SetDirection(-Vector3.UnitZ);
        Assert.True(Home.TryPlaceFurniture(Chair, out var place, out var degree));
        Assert.False(Footprint.Of(place, chair.Size, degree).Overlaps(before), $"{place} lies in {before}");
    }

    [Fact]
    public void New_furniture_faces_the_viewer_is_not_lost_behind_other_pieces_and_hides_none()
    {
        const int lamp = 9104, vase = 9105, piano = 9138;
        GoHome();
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Home.TryPlaceFurniture(piano, out _, out var degree));
        Assert.Equal(0, degree);
        foreach (var item in (int[])[Chair, vase, Chair, lamp])
        {
            Assert.True(HomeExport.PutFurniture(item));
            Until("it is in hand", () => Home.currentSelected?.itemId == item);
            HomeExport.ConfirmChanges();
            Until("it stands", static () => Home.currentSelected is null);
        }
        var last = Home.GetFurnitureInfos().Values.Last();   // unlike the chairs it has free floor on all sides
        var around = new Footprint(last.TopLeft.X - 1, last.TopLeft.Y - 1, last.Size.X + 2, last.Size.Y + 2);
        Assert.DoesNotContain(Home.GetFurnitureInfos().Values, piece => piece != last && !piece.Is(kFurnitureTypeFlag.Carpet) && piece.Footprint.Overlaps(around));
        var aisle = new Footprint(Home.GetGridPos(HomeService.Door).X, 0, 1, 42);   // one walks in by the door and through the whole room
        Assert.DoesNotContain(Home.GetFurnitureInfos().Values, piece => piece.itemIndex > OnTable && !piece.Is(kFurnitureTypeFlag.Carpet) && piece.Footprint.Overlaps(aisle));
        var eye = Camera.Main!.Transform.Position;
        foreach (var piece in Home.GetFurnitureInfos().Values.Where(static piece => piece.itemIndex > OnTable))
        {
            var seen = piece.Obj.Transform.Position + new Vector3(0, 0.25f, 0);
            Assert.True(Rays.Cast(new Ray(eye, seen - eye), out var hit, 1 << LayerUtil.Furniture), $"{piece.Obj.Name} can't be touched");
            Assert.Equal(piece.Obj, hit.Collider.Transform.Parent?.Object);
        }
    }

    [Fact]
    public void However_full_the_room_becomes_nothing_new_stands_before_steps()
    {
        const int steps = 9302, lamp = 9104, deep = 5;   // cells, from which a piece hides who poses there
        GoHome(10024, 36001, 38003);   // steps are among them
        Pass(1);
        Assert.True(Await(HomeScene.PutFurniture(steps, (4, 34), 0)));
        FillFor(lamp, isTidy: false);
        var stage = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == steps).Footprint;
        stage = stage with { Y = stage.Y - deep, Depth = deep };
        Assert.DoesNotContain(Home.GetFurnitureInfos().Values, piece => piece.itemIndex >= Filling && piece.Footprint.Overlaps(stage));
    }

    [Fact]
    public void What_the_players_own_hand_has_placed_stays_there_on_other_days_too_when_all_the_rest_is_tidied()
    {
        const int steps = 9302, fish = 9205, letter = 9224;
        GoHome(10024, 36001, 38003);   // the groups that bring them
        Pass(1);
        foreach (var item in (int[])[fish, letter]) Assert.True(Await(HomeScene.PutFurniture(item, item == fish ? (24, 20) : (28, 20), 0)));
        static FurnitureInfo Find(int item) => Home.GetFurnitureInfos().Values.Single(piece => piece.itemId == item);
        Select(Find(fish).itemIndex);
        Drag(-1, -1);
        Assert.True(Await(Home.ConfirmChanges()));
        var chosen = Find(fish).Footprint;

        End();
        GoHome();
        Assert.True(Await(HomeScene.PutFurniture(steps, (4, 30), 0)));
        HomeExport.LineUp();
        Until("the letter stands on the steps", static () => Find(letter).ParentIndex == Find(steps).itemIndex && !Home.IsTidying);
        Assert.Equal((chosen, false), (Find(fish).Footprint, Find(fish).IsCarried));
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Tall_and_low_things_find_places_where_all_of_them_are_seen_in_any_window(int width, int height)
    {
        int[] groups = [31007, 31010, 31011, 31013, 31015, 31017, 31020, 31022], things = [9188, 9179, 9180, 9182, 9184, 9186, 9232, 9233];
        GoHome(groups);
        Screen.Resize(width, height);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        foreach (var thing in things)
        {
            Assert.True(Await(Home.Unpack(thing)!));
            Until("it is in hand", () => Home.currentSelected?.itemId == thing);
            HomeExport.ConfirmChanges();
            Until("it stands", static () => Home.currentSelected is null);
        }
        Pass(4);   // the camera leaves the last one
        SeesAll();
        Screen.Resize(height, width);
        Pass(3);
        SeesAll();

        void SeesAll()
        {
            var eye = Camera.Main!.Transform.Position;
            foreach (var piece in Home.GetFurnitureInfos().Values.Where(piece => things.Contains(piece.itemId) || piece is { itemIndex: <= OnTable, IsCarried: false } && !piece.Is(kFurnitureTypeFlag.Carpet)))
            {
                var box = piece.Obj.Get<Furniture>()!.Collider!.Bounds;
                var hidden = ((float[])[0.25f, 0.5f, 0.75f]).Count(part =>
                {
                    var spot = box.Min + box.Size * new Vector3(0.5f, part, part);
                    return !(Rays.Cast(new Ray(eye, spot - eye), out var hit, 1 << LayerUtil.Furniture) && Home.GetFurnitureInfo(hit.Collider.Transform.Parent?.Object) is { } first && (first == piece || first.ParentIndex == piece.itemIndex));
                });
                Assert.True(hidden <= 1, $"{piece.Obj.Name} is hidden");   // a corner may be, by what came when the server was slow
            }
        }
    }

    [Fact]
    public void What_is_larger_than_its_cells_hides_next_to_nothing_either()
    {
        const int dots = 12;   // in each direction, across a piece
        int[] kinds = [9156, 9278, 9154, 9192, 9122], things = [.. kinds, .. kinds, .. kinds, .. kinds];
        GoHome();
        for (var i = 0; i < things.Length; i++)
        {
            var index = Filling + i;
            Assert.True(Home.TryPlaceFurniture(things[i], out var place, out var degree));
            Home.CheckAddNewFurniture(new Dictionary<int, PutBuildingUpInfo> { [index] = new() { Index = index, Itemid = things[i], Rotation = degree, CoordinateX = place.X, CoordinateY = place.Y, ParentIndex = FurnitureInfo.None } });
            Until("it stands there", () => Home.GetFurnitureInfos().ContainsKey(index));
        }
        Pass(2);
        var eye = Home.Transform.Position + new Vector3(-5.4f, 34, -48);   // from where wide windows show the whole home
        List<FurnitureInfo> standing = [.. Home.GetFurnitureInfos().Values.Where(static piece => !piece.Is(kFurnitureTypeFlag.Carpet))];
        Assert.All(standing, piece => Assert.InRange(HiddenPart(piece), 0, 0.06f));

        float HiddenPart(FurnitureInfo piece)
        {
            var (look, seen, hidden) = (piece.Obj.Get<Furniture>()!, 0, 0);
            for (var i = 0; i < dots * dots; i++)
            {
                var part = new Vector3(i % dots, i / dots, i / dots) / (dots - 1) - new Vector3(0.5f, 0, 0.5f);
                var ray = new Ray(eye, piece.Obj.Transform.Position + part * look.Shape - eye);
                if (!look.IsSeenAlong(ray, out var distance)) continue;
                seen++;
                if (standing.Exists(other => other != piece && other.ParentIndex != piece.itemIndex && other.Obj.Get<Furniture>()!.IsSeenAlong(ray, out var before) && before < distance)) hidden++;
            }
            return (float)hidden / seen;
        }
    }

    [Fact]
    public void The_second_room_is_there_only_for_who_lives_here()
    {
        var inWing = new Footprint(4, 30, 2, 2);
        GoHome();
        var place = Home.GetWorldPos(inWing);
        Assert.Equal((true, true), (Home.CanPlaceFurniture(inWing), IsFloor()));
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal((false, false), (Home.CanPlaceFurniture(inWing), IsFloor()));
        Return();
        Assert.Equal((true, true), (Home.CanPlaceFurniture(inWing), IsFloor()));

        bool IsFloor()
        {
            Pass(1);
            return NavSurface.Current!.Nearest(place, out _, 0.1f);
        }
    }

    [Fact]
    public void New_furniture_stands_with_its_back_to_the_wall_and_what_is_like_it_beside_it()
    {
        const int piano = 9138, royal = 9107, depth = 2;
        GoHome();
        Assert.True(Home.TryPlaceFurniture(piano, out var place, out var degree));
        Assert.Equal((Home.BorderRect.W - depth, 0), (place.Y, degree));
        Assert.True(Home.TryPlaceFurniture(royal, out place, out _));
        Assert.InRange(Apart(Home.GetFurnitureInfos()[Table].Footprint, place), 0, 1);   // a seat belongs to a table
        Assert.True(Await(Home.RemoveFurniture(Table)) && Await(Home.PlaceFurniture(Chair, (48, 12), 0)));
        Assert.True(Home.TryPlaceFurniture(royal, out place, out _));   // what two chairs become
        Assert.Contains(place, new[] { (46, 12), (50, 12) });

        static int Apart(Footprint table, (int X, int Y) seat) => Math.Max(Math.Max(table.X - seat.X - 2, seat.X - table.X - table.Width), Math.Max(table.Y - seat.Y - 2, seat.Y - table.Y - table.Depth));
    }

    [Fact]
    public void In_a_full_room_a_finer_piece_takes_the_place_of_a_lesser_one_which_comes_back_when_that_goes()
    {
        const int royal = 9107, standing = 4, basket = 5;
        GoHome();
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        MergeTwo(Chair);
        var place = Home.GetFurnitureInfos()[standing].TopLeft;
        foreach (var item in (int[])[royal, Chair]) FillFor(item, isTidy: false);
        var before = Home.GetFurnitureInfos().Count;
        (int, int) Seen() => (Home.GetFurnitureInfos().Values.SingleOrDefault(piece => piece.TopLeft == place)?.itemId ?? 0, Home.GetFurnitureInfos().Count);

        NetworkTalker.Instance.Sending = static (_, message) =>
        {
            if (message is GamePutBuildingToRoomReq { Datas: [{ Itemid: royal } refused] }) refused.CoordinateX = 99;
        };
        Assert.False(Await(Home.Unpack(royal)!));
        Assert.Equal((Chair, before), Seen());

        NetworkTalker.Instance.Sending = null;
        Select(basket);
        Home.MoveTo(Home.GetWorldPos(new(place.X, place.Y, 2, 2)));   // it hangs above the chair, and may not land there
        FillFor(royal, isTidy: false);   // the basket hides nothing any more
        before = Home.GetFurnitureInfos().Count;
        Assert.True(HomeExport.PutFurniture(royal));
        Until("the royal chair is in hand", static () => Home.currentSelected?.itemId == royal);
        Assert.Equal((royal, before), Seen());
        HomeExport.CancelChanges();
        Until("it is back in the bag", static () => Home.currentSelected is null);
        Until("the chair is back in its place", () => Seen() == (Chair, before));
        TakeFilling();
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    const int Filling = 1000;   // and above: indexes of what only the game knows of

    /// <summary>Fine things, which don't make way, stand wherever something could find its place.</summary>
    static void FillFor(int item, bool isTidy = true)
    {
        const int goldfish = 9267;
        for (var index = Filling; Home.TryPlaceFurniture(item, out var free, out _, isTidy ? HomeScene.Crammed : null); index++)
        {
            Home.CheckAddNewFurniture(new Dictionary<int, PutBuildingUpInfo> { [index] = new() { Index = index, Itemid = goldfish, CoordinateX = free.X, CoordinateY = free.Y, ParentIndex = FurnitureInfo.None } });
            Until("it stands there", () => Home.GetFurnitureInfos().ContainsKey(index));
        }
    }

    static void TakeFilling()
    {
        foreach (var index in Home.GetFurnitureInfos().Keys.Where(static index => index >= Filling).ToList()) Home.RemoveFurnitureWithIndex(index);
    }

    [Fact]
    public void In_a_crowded_room_doubles_make_way_for_what_is_finer_and_one_tap_puts_all_of_them_away()
    {
        const int armchair = 9111, anArmchair = 33002, tree = 9122, aTree = 33006, vase = 9105, carpet = 9132, many = 84, across = 20;
        GoHome();
        for (var i = 0; i < many; i++) LuaRewardExport.ReqLevelReward(anArmchair, new(), needSend: true);
        LuaRewardExport.ReqLevelReward(aTree, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back, and the bag knows of them
        static int Count(int item) => Home.GetFurnitureInfos().Values.Count(piece => piece.itemId == item);

        Assert.True(Await(Home.Unpack(vase)!));
        Until("the vase stands on the table beside the other", static () => Home.GetFurnitureInfos().Values.Count(static piece => piece.ParentIndex == Table) == 2);
        Assert.False(Home.CanMakeRoom);
        for (var i = 0; i < many; i++) Assert.True(Await(HomeScene.PutFurniture(armchair, (i % across * 3, i / across * 3), 0)));
        FillFor(tree);
        Assert.True(Await(Home.Unpack(tree)!));
        Assert.Equal((1, many), (Count(tree), Count(armchair)));   // an armchair has moved to free floor

        TakeFilling();
        Assert.True(Home.CanMakeRoom);
        Assert.True(Home.TryPlaceFurniture(carpet, out _, out _, HomeScene.Crammed));   // it takes no floor
        static List<string> Places() => [.. Home.GetFurnitureInfos().Values.Select(static piece => $"{piece.itemId} {piece.Footprint}").Order()];
        var chair = Home.FindLike(Chair)!;
        var (doorX, doorY) = Home.GetGridPos(HomeService.Door);
        var inTheWay = Enumerable.Range(1, 20).Select(far => new Footprint(doorX, doorY - far, chair.Size.X, chair.Size.Y)).First(Home.CanPlaceFurniture);   // nobody but the player would put it there
        Select(chair.itemIndex);
        Home.MoveTo(Home.GetWorldPos(inTheWay));
        var (before, chosen) = (Places(), chair.Footprint);
        HomeExport.MakeRoom();   // with the chair still in hand
        Assert.False(Home.CanMakeRoom);   // a second tap would find other doubles
        Until("one armchair is left", static () => Count(armchair) == 1 && Home.CanRefill);
        Assert.Equal(chosen, Home.GetFurnitureInfos()[chair.itemIndex].Footprint);
        Assert.Equal("", Await(HomePlayer.FindFault()));
        Assert.True(Await(Visit()));   // it all comes back after that, too
        static async Task<bool> Visit()
        {
            var hasCome = await HomeService.Instance.FreeEnterHome();
            await HomeService.Instance.BackHome();
            return hasCome;
        }

        HomeExport.Refill();
        Until("all is back", () => Places().SequenceEqual(before) && Home.CanMakeRoom);
        HomeExport.MakeRoom();
        Until("there is room again", static () => Home.CanRefill);
        Assert.True(Await(Home.RemoveFurniture(Table)));
        HomeExport.Refill();   // also for who has gone on
        Until("all else is back", static () => Count(armchair) == many && !Home.IsTidying);
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Small_things_line_up_on_new_steps_travel_with_them_and_go_back_when_the_player_wants_that()
    {
        const int steps = 9302, fish = 9205, letter = 9224;
        GoHome(10024, 36001, 38003);   // the groups that bring them
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        foreach (var item in (int[])[fish, letter]) Assert.True(Await(HomeScene.PutFurniture(item, item == fish ? (24, 20) : (28, 20), 0)));
        static FurnitureInfo Find(int item) => Home.GetFurnitureInfos().Values.Single(piece => piece.itemId == item);
        static bool StandsOnSteps(int item) => Find(item).ParentIndex == Find(steps).itemIndex;
        var before = Find(fish).Footprint;

        Assert.True(Await(Home.Unpack(steps)!));
        Until("the steps are in hand", static () => Home.currentSelected?.itemId == steps);
        _ = Home.SetSelected(null);
        Until("the player is asked", static () => Person.Reads().Contains("Everybody up?"));
        Pass(0.5f);
        Person.Click("Yes");
        Until("both stand there", static () => StandsOnSteps(fish) && StandsOnSteps(letter) && Home.CanRefill);
        Assert.True(Find(fish).Obj.Transform.Position.Y > Find(letter).Obj.Transform.Position.Y + 0.2f, "the tall one stands in front");
        Assert.Equal("", Await(HomePlayer.FindFault()));

        HomeExport.Refill();
        Until("the fish is back", () => Find(fish).Footprint == before && !Find(letter).IsCarried && !Home.IsTidying);
        Select(Find(fish).itemIndex);
        Home.MoveTo(Find(steps).Obj.Transform.Position);
        Assert.True(Await(Home.ConfirmChanges()) && StandsOnSteps(fish));
        var (stairs, thing) = (Find(steps).Obj.Transform, Find(fish).Obj.Transform);
        var place = stairs.ToLocal(thing.Position);
        for (var turns = 0; turns < 2; turns++)
        {
            Select(Find(steps).itemIndex);
            Home.RotateFurniture();
            Assert.True(Await(Home.ConfirmChanges()));
            Assert.True(Vector3.Distance(place, stairs.ToLocal(thing.Position)) < 0.01f, $"it has slid from {place} to {stairs.ToLocal(thing.Position)}");
            Assert.Equal("", Await(HomePlayer.FindFault()));
        }
    }

    [Fact]
    public void New_steps_push_no_armchair_aside()
    {
        const int steps = 9302, armchair = 9111, anArmchair = 33002, many = 40;
        GoHome();
        foreach (var present in Enumerable.Repeat(anArmchair, many).Append(10024)) LuaRewardExport.ReqLevelReward(present, new(), needSend: true);   // the last brings the steps
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        while (Home.TryPlaceFurniture(steps, out var free, out _)) Assert.True(Await(HomeScene.PutFurniture(armchair, (free.X + 2, free.Y + 1), 0)));
        static List<Footprint> Armchairs() => [.. Home.GetFurnitureInfos().Values.Where(static piece => piece.itemId == armchair).Select(static piece => piece.Footprint)];
        var before = Armchairs();
        if (Home.Unpack(steps) is { } placing) Await(placing);   // else they wait in the bag
        Pass(2);
        Assert.Equal(before, Armchairs());
    }

    [Fact]
    public void Tidying_puts_only_doubles_away_for_the_finest_that_waits_and_leaves_all_else_and_what_the_player_has_put_down_where_it_is()
    {
        const int armchair = 9111, anArmchair = 33002, fish = 9205, aFish = 36001, apart = 4;
        GoHome();
        for (var i = 0; i < 60; i++) LuaRewardExport.ReqLevelReward(i < 50 ? anArmchair : aFish, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        for (var (i, cell) = (0, 0); i < 60; cell++)
        {
            var place = new Footprint(1 + cell % 15 * apart, 1 + cell / 15 * apart, 3, 3);
            if (!Home.CanPlaceFurniture(place)) continue;
            Assert.True(Await(HomeScene.PutFurniture(i % 6 == 5 ? fish : armchair, place.TopLeft, 0)));
            i++;
        }
        List<FurnitureInfo> liked = [.. Home.GetFurnitureInfos().Values.Where(static piece => piece is { itemId: armchair, IsCarried: false }).Where(static (_, i) => i % 9 == 0)];
        foreach (var piece in liked)
        {
            Select(piece.itemIndex);
            HomeExport.ConfirmChanges();   // without a move
            Until("it is put down", static () => Home.currentSelected is null);
        }
        var (places, treasures) = (Home.GetFurnitureInfos().Values.ToDictionary(static piece => piece.itemIndex, static piece => piece.Footprint), Home.Treasures);

        HomeExport.MakeRoom();
        Until("there is room", static () => Home.CanRefill);
        Assert.Equal(treasures[0], Assert.Single(Home.GetFurnitureInfos().Values, piece => !places.ContainsKey(piece.itemIndex)).itemId);   // of all that waits
        Assert.All(liked, piece => Assert.Equal(places[piece.itemIndex], Home.GetFurnitureInfos().GetValueOrDefault(piece.itemIndex)?.Footprint));
        Assert.All(Home.GetFurnitureInfos().Values.Where(piece => !piece.IsCarried && places.ContainsKey(piece.itemIndex)), piece => Assert.Equal(places[piece.itemIndex], piece.Footprint));
        Assert.InRange(Home.GetFurnitureInfos().Count, liked.Count, places.Count - 1);

        while (HomeExport.CanMakeRoom())   // each tap that takes something away brings something, too
        {
            var before = Home.GetFurnitureInfos().Keys.ToHashSet();
            HomeExport.MakeRoom();
            Until("there is more room", static () => !Home.IsTidying);
            if (!before.IsSubsetOf(Home.GetFurnitureInfos().Keys)) Assert.Contains(Home.GetFurnitureInfos().Keys, piece => !before.Contains(piece));
        }
    }

    [Theory]
    [InlineData(false, "chair table", "lamp armchair")]
    [InlineData(true, "chair table")]   // and steps have stood right before the door
    public void Tidying_puts_a_furnished_home_in_rows_with_free_floor_in_its_rooms_and_one_tap_undoes_that(bool hasSteps, params string[] corners)
    {
        const int wide = 15, apart = 4, steps = 9302;
        int[] groups = [31007, 31008, 31010, 31011, 31013, 31015, 31030, 31017, 31018, 31020, 31022, 31024, 31026, 31028, 33002, 33002, 33002, 10054, 33003, 33006];   // each brings a piece, and there are two tables, with seats
        GoHome(hasSteps ? [10024, .. groups] : groups);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back, and the bag knows of them
        var items = PlayerController.Instance.GetHomeFurniture().Where(static item => item.count > item.inUse).Select(static item => item.id).ToList();
        Assert.Equal(hasSteps, items.Remove(steps) && Await(HomeScene.PutFurniture(steps, (48, 30), 0)));
        for (var cell = 0; items.Count > 0; cell++)
        {
            Assert.True(cell < 200, $"no room for {string.Join(" ", items)}");
            var place = new Footprint(1 + cell % wide * apart, 12 + cell / wide * apart, 5, 4);
            if (!Home.CanPlaceFurniture(place)) continue;
            Assert.True(Await(HomeScene.PutFurniture(items[^1], place.TopLeft, 0)));
            items.RemoveAt(items.Count - 1);
        }
        var mine = Home.GetFurnitureInfos().Values.Last();
        Select(mine.itemIndex);
        HomeExport.ConfirmChanges();
        Until("it is put down", static () => Home.currentSelected is null);
        var (before, chosen) = (Places(), mine.Footprint);

        HomeExport.MakeRoom();
        Until("all is tidy", static () => Home.CanRefill && !Home.IsTidying);
        Assert.Equal(chosen, mine.Footprint);
        Assert.Equal(before.Count, Home.GetFurnitureInfos().Count);
        Assert.Equal("", Await(HomePlayer.FindFault()));   // nothing stands in another piece
        Assert.DoesNotContain(Home.GetFurnitureInfos().Values, static piece => piece.itemId == steps && piece.Footprint.Overlaps(new(50, 22, 5, 20)));
        Assert.All(corners, static corner => Assert.True(IsBeside(corner.Split(' ')[0], corner.Split(' ')[1]), corner));
        foreach (var room in (int[])[6, 26]) Assert.DoesNotContain(Home.GetFurnitureInfos().Values, piece => piece != mine && !piece.Is(kFurnitureTypeFlag.Carpet) && piece.Footprint.Overlaps(new(room, 22, 8, 12)));

        HomeExport.Refill();
        Until("all is back", () => !Home.IsTidying && Places().SequenceEqual(before));
        Assert.Equal("", Await(HomePlayer.FindFault()));

        static List<string> Places() => [.. Home.GetFurnitureInfos().Values.Select(static piece => $"{piece.itemIndex} {piece.itemId} {piece.Footprint}").Order()];

        static bool IsBeside(string one, string other) => Called(one).Any(place => Called(other).Any((place with { X = place.X - 2, Width = place.Width + 4 }).Overlaps));
        static IEnumerable<Footprint> Called(string name) => Home.GetFurnitureInfos().Values.Where(piece => ItemBaseUtility.Instance.Get(piece.itemId)!.name.Contains(name, StringComparison.OrdinalIgnoreCase)).Select(static piece => piece.Footprint);
    }

    /// <summary>0 for the terrace, and then from the left to the right.</summary>
    static int RoomOf(FurnitureInfo piece)
    {
        const int terrace = 10, wide = 20, rooms = 3;
        var place = piece.Footprint;
        return place.Y + place.Depth / 2 < terrace ? 0 : Math.Min((place.X + place.Width / 2) / wide + 1, rooms);
    }

    [Fact]
    public void Small_things_step_aside_where_the_player_drops_something_and_come_back_when_it_goes()
    {
        const int steps = 9302, fish = 9205, lamp = 9104;
        GoHome(10024, 36001);   // the groups that bring them
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        foreach (var (item, place) in ((int, (int, int))[])[(fish, (24, 20)), (lamp, (28, 22)), (steps, (6, 30))]) Assert.True(Await(HomeScene.PutFurniture(item, place, 0)));
        static FurnitureInfo Find(int item) => Home.GetFurnitureInfos().Values.Single(piece => piece.itemId == item);
        var (small, light, stairs) = (Find(fish), Find(lamp), Find(steps));
        var (before, lit) = (stairs.Footprint, light.Footprint);

        Select(stairs.itemIndex);
        Home.MoveTo(Home.GetFurnitureInfos()[Table].Obj.Transform.Position);
        Assert.False(Home.CanPlace);   // a table is too large for that
        Home.MoveTo(Home.GetWorldPos(new(23, 19, 8, 6)));
        Assert.True(Home.CanPlace);
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.Equal((stairs.itemIndex, false, RoomOf(stairs)), (small.ParentIndex, light.Footprint.Overlaps(stairs.Footprint), RoomOf(light)));
        Assert.Equal("", Await(HomePlayer.FindFault()));

        Select(stairs.itemIndex);
        Home.MoveTo(Home.GetWorldPos(before));
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.Equal((stairs.itemIndex, lit), (small.ParentIndex, light.Footprint));   // who stands on the steps comes along
        Assert.Equal("", Await(HomePlayer.FindFault()));

        var (table, vase) = (Home.GetFurnitureInfos()[Table], Home.GetFurnitureInfos()[OnTable]);
        Select(Table);
        Home.MoveTo(Home.GetWorldPos(table.Footprint with { X = lit.X - vase.TopLeft.X + table.TopLeft.X, Y = lit.Y - vase.TopLeft.Y + table.TopLeft.Y }));
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.True(Await(Home.RemoveFurniture(Table)));
        Assert.True(vase.Footprint.Overlaps(lit));   // it has come down there, and the lamp stays away
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Theory]
    [InlineData(1, 0, 0.5f)]   // half on the table
    [InlineData(0, 0, 1.5f)]   // behind it, where it seems to stand there
    public void A_small_thing_that_is_let_go_at_a_table_stands_on_it(float right, float up, float behind)
    {
        const int letter = 9224;
        GoHome(38003);   // the group that brings it
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        foreach (var piece in Home.GetFurnitureInfos().Values.Where(static piece => piece.ParentIndex == Table).ToList()) Assert.True(Await(Home.RemoveFurniture(piece.itemIndex)));
        Assert.True(Await(HomeScene.PutFurniture(letter, (26, 4), 0)));
        var thing = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == letter);
        Select(thing.itemIndex);
        Home.StartMove();
        Home.Move(Home.GetFurnitureInfos()[Table].Obj.Transform.Position + new Vector3(right, up, behind) - thing.Obj.Transform.Position);   // so fast that it hasn't followed yet
        Home.EndMove();
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.Equal(Table, thing.ParentIndex);
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Who_puts_something_where_it_cant_be_seen_is_told_of_it()
    {
        const int fridge = 9117, letter = 9224;
        GoHome(10011, 38003);   // the groups that bring them
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Await(HomeScene.PutFurniture(fridge, (26, 20), 0)) && Await(HomeScene.PutFurniture(letter, (32, 20), 0)));
        static FurnitureInfo Find(int item) => Home.GetFurnitureInfos().Values.Single(piece => piece.itemId == item);
        static bool IsTold() => Person.Reads().Any(static text => text.StartsWith("Hide-and-seek!"));

        Select(Find(letter).itemIndex);
        Home.MoveTo(Find(letter).Obj.Transform.Position + new Vector3(1, 0, 0));
        Assert.True(Await(Home.ConfirmChanges()));
        Pass(0.5f);
        Assert.False(IsTold());
        Select(Find(letter).itemIndex);
        Home.MoveTo(Find(fridge).Obj.Transform.Position + new Vector3(0, 0, 1));
        Assert.True(Await(Home.ConfirmChanges()));
        Until("the player is told, and has it in hand", static () => IsTold() && Home.currentSelected?.itemId == letter);
    }

    [Fact]
    public void Tidying_puts_up_steps_that_wait_for_small_things_and_one_tap_undoes_all_of_it()
    {
        const int steps = 9302, cake = 9220, armchair = 9111, several = 6, many = 40;
        GoHome();
        foreach (var (present, count) in ((int, int)[])[(10024, 1), (31004, several), (33002, many)])   // the groups that bring them
            for (var i = 0; i < count; i++) LuaRewardExport.ReqLevelReward(present, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        for (var i = 0; i < several; i++) Assert.True(Await(HomeScene.PutFurniture(cake, (20 + i * 4, 0), 0)));
        for (var i = 0; i < many; i++) Assert.True(Await(HomeScene.PutFurniture(armchair, (20 + i % 8 * 3, 3 + i / 8 * 3), 0)));
        static List<string> Places() => [.. Home.GetFurnitureInfos().Values.Select(static piece => $"{piece.itemId} {piece.Footprint}").Order()];
        var before = Places();

        Assert.True(Home.CanMakeRoom);
        HomeExport.MakeRoom();
        Until("there is room", static () => Home.CanRefill);
        var stairs = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == steps);
        Assert.Contains(Home.GetFurnitureInfos().Values, piece => piece.itemId == cake && piece.ParentIndex == stairs.itemIndex);
        Assert.Equal("", Await(HomePlayer.FindFault()));
        HomeExport.Refill();
        Until("all is back", () => !Home.IsTidying && Places().SequenceEqual(before));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Each_room_has_a_carpet_as_large_as_its_floor_which_brings_its_walls_where_the_player_wants_it()
    {
        const int sea = 9280, aSea = 18001, snow = 9281, aSnow = 18006, meadow = 9284, aMeadow = 10022, sweets = 9282, sweet = 18011, star = 9148, aStar = 31005;   // and the groups that bring them
        int[] rooms = [41, 21, 1];   // a column of each
        GoHome(aSea, aSnow, aMeadow, sweet, aStar);
        HomeService.Instance.SetMainAgentOnDoor();   // she may have gone to another room by now, where the first carpet would come to lie
        Person.Click("Furnish");   // presents of fame wait meanwhile
        Pass(2);   // the camera steps back
        var usual = Papers();

        foreach (var (item, room, papers) in ((int, int?, string)[])[(star, null, "Night Twigs Dusk"), (sea, 2, "Sea Twigs Dusk"), (snow, 1, "Sea Snow Dusk"), (meadow, 0, "Sea Snow Meadow"), (sweets, 0, "Sea Snow Sweets")])
        {
            Assert.Equal(room is null, Await(Home.Unpack(item)!));
            if (room is { } number)
            {
                Until("the player is asked", static () => Person.Reads().Contains("New rug, new walls! Which room wants them?"));
                if (item == sweets) Assert.Contains("Meadow after nine", Person.Reads());   // they see what would make way
                Pass(0.5f);
                Person.Click(Person.PlaceOf(Scenes.FindObject("Floor(Clone)/Sheet/Rooms")!.Transform.Children[number].Object));
            }
            Until($"the walls have {papers}", () => Papers().SequenceEqual(papers.Split(' ').Select(static paper => Assets.Load<Material>("Wallpaper" + paper))));
            HomeExport.ConfirmChanges();
            Until("it is put down", static () => Home.currentSelected is null);
        }
        Until("the meadow is back in the bag", static () => !Stands(meadow));
        Assert.True(Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == sea).Footprint.Contains(Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == star).Footprint), "the star lies half on the sea");
        var lying = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == snow);
        Select(lying.itemIndex);
        Home.MoveTo(Home.GetWorldPos(lying.Footprint) + new Vector3(-2, 0, 0));   // a part of it would lie on the sweets
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.Equal(20, lying.Footprint.X);
        Assert.True(Stands(sweets));

        var moving = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == sweets);
        Select(moving.itemIndex);
        Home.MoveTo(Home.GetWorldPos(moving.Footprint) + new Vector3(0, 0, -8));   // onto the terrace
        Assert.True(Await(Home.ConfirmChanges()));
        Until("the meadow is back in the room behind the terrace", () => Stands(meadow) && Papers()[2] == Assets.Load<Material>("WallpaperMeadow"));
        Assert.Equal((0, true), (moving.Footprint.Y, Stands(sweets)));
        Select(moving.itemIndex);
        Home.MoveTo(Home.GetWorldPos(moving.Footprint) + new Vector3(0, 0, 9));
        Assert.True(Await(Home.ConfirmChanges()));
        Until("the meadow has made way again", static () => !Stands(meadow));
        Assert.Equal("", Await(HomePlayer.FindFault()));

        Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.First(static piece => piece.itemId == sweets).itemIndex)));
        Until("the older one is back", static () => Stands(meadow));   // the player has only tried the other one
        Pass(1);
        Assert.Null(Home.currentSelected);
        foreach (var item in (int[])[snow, meadow, sea, star]) Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.First(piece => piece.itemId == item).itemIndex)));
        Until("the walls have changed back", () => Papers().SequenceEqual(usual));

        static bool Stands(int item) => Home.GetFurnitureInfos().Values.Any(piece => piece.itemId == item);
        List<Material?> Papers() => [.. rooms.Select(static column => Scenes.FindAll<HomeWall>().Where(static wall => !wall.IsCloth).MinBy(wall => MathF.Abs(wall.Middle.X - Home.GetWorldPos(new(column + 10, 0, 0, 0)).X))!.Get<MeshRenderer>()!.Material)];
    }

    [Fact]
    public void Small_carpets_come_onto_a_large_one_side_by_side_but_for_what_the_players_own_hand_has_laid()
    {
        const int sea = 9280, aSea = 18001, star = 9148, aStar = 31005;   // and the groups that bring them
        GoHome(aSea, aStar, aStar, aStar);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.Single(static piece => piece.Is(kFurnitureTypeFlag.Carpet)).itemIndex)));
        foreach (var place in ((int, int)[])[(43, 15), (43, 24), (53, 31)]) Assert.True(Await(HomeScene.PutFurniture(star, place, 0)));
        var stars = Home.GetFurnitureInfos().Values.Where(static piece => piece.itemId == star).OrderBy(static piece => piece.TopLeft).ToList();
        Select(stars[2].itemIndex);
        Await(Home.Approve());

        Assert.True(Await(Home.LayCarpet(sea, room: 2)));
        Until("the large one is in hand", static () => Home.currentSelected?.itemId == sea);
        Await(Home.ConfirmChanges());
        var rug = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == sea);
        Assert.All(stars[..2], carpet => Assert.True(carpet.Obj.Alive() && rug.Footprint.Contains(carpet.Footprint), $"{carpet.Footprint} on {rug.Footprint}"));
        Assert.False(stars[0].Footprint.Overlaps(stars[1].Footprint));
        Assert.Equal((53, 31), stars[2].TopLeft);

        var (places, hasMoved) = (stars.ConvertAll(static carpet => carpet.TopLeft), false);
        Select(rug.itemIndex);
        Home.MoveTo(Home.GetWorldPos(rug.Footprint) + new Vector3(-2, 0, 0));
        var putting = Home.ConfirmChanges();   // it slides back to the middle of its room
        Until("it is put down", () =>
        {
            hasMoved |= !places.SequenceEqual(stars.Select(static carpet => carpet.TopLeft));
            return putting.IsCompleted;
        });
        Assert.False(hasMoved, "small carpets jump");
    }

    [Fact]
    public void Tidying_clears_the_way_from_the_door_of_steps_also_where_little_stands_and_the_players_hand_has_put_them_there()
    {
        const int steps = 9302;
        GoHome(10024);   // the group that brings them
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Await(HomeScene.PutFurniture(steps, (48, 30), 0)));
        var piece = Home.GetFurnitureInfos().Values.Single(static piece => piece.itemId == steps);
        Select(piece.itemIndex);
        Await(Home.Approve());
        var others = Places();

        Assert.True(Home.CanMakeRoom);
        HomeExport.MakeRoom();
        Until("all is tidy", static () => Home.CanRefill && !Home.IsTidying);
        Assert.False(piece.Footprint.Overlaps(new(50, 22, 5, 20)), $"they stand at {piece.Footprint}");
        Assert.Equal(others, Places());
        Assert.Equal("", Await(HomePlayer.FindFault()));

        static List<(int, int)> Places() => [.. Home.GetFurnitureInfos().Values.Where(static piece => piece.itemId != steps).Select(static piece => piece.TopLeft)];
    }

    [Fact]
    public void A_tap_on_a_carpet_as_large_as_a_floor_puts_down_what_is_in_hand()
    {
        const int chair = 4, sea = 9280, aSea = 18001;   // and the group that brings it
        GoHome(aSea);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Await(Home.LayCarpet(sea, room: 2)));
        Until("it is in hand", static () => Home.currentSelected?.itemId == sea);

        Select(chair);
        Person.Click(Camera.Main!.WorldToScreen(Home.GetWorldPos(new(35, 26, 1, 1))).AsVector2());
        Until("the chair is put down", static () => Home.currentSelected?.itemIndex != chair);
        Pass(0.5f);
        Assert.Null(Home.currentSelected);
    }

    [Fact]
    public void A_carpet_as_large_as_a_floor_takes_no_place_from_what_follows_and_of_two_the_latest_stays()
    {
        const int sea = 9280, aSea = 18001, snow = 9281, aSnow = 18006;   // and the groups that bring them
        GoHome(aSea, aSnow);
        var free = FreeCells();
        var unpacking = Home.LayCarpet(sea, room: 2);
        Assert.Equal(free, FreeCells());   // while the server is asked
        Assert.True(Await(unpacking));

        var put = new PutBuildingUpInfo { Index = FurnitureInfo.None, Itemid = snow, CoordinateX = 42, CoordinateY = 20, ParentIndex = FurnitureInfo.None, ParentId = FurnitureInfo.None };
        Assert.NotNull(Await(HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { put } })));
        Assert.True(Await(HomeService.Instance.GetHomeInfo()));   // as if that answer had been lost
        _ = Home.InitScene(HomeService.Instance.homeInfo);
        Until("the older one is in the bag", static () => Large().SequenceEqual([snow]));

        static int FreeCells() => Enumerable.Range(0, (int)Home.BorderRect.Z * (int)Home.BorderRect.W).Count(static cell => Home.CanPlaceFurniture(new(cell % (int)Home.BorderRect.Z, cell / (int)Home.BorderRect.Z, 1, 1)));
        static IEnumerable<int> Large() => Home.GetFurnitureInfos().Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Flooring)).Select(static piece => piece.itemId);
    }

    [Fact]
    public void However_fine_a_home_becomes_it_keeps_its_only_bed_what_has_just_been_put_up_and_what_the_player_has_turned()
    {
        const int bed = 9103, turned = 4;
        int[] presents = [31007, 31010, 31011, 31013, 31015, 31017, 31018, 31020, 31022, 31024, 31026, 31028, 31030];   // groups,
        int[] fine = [9188, 9179, 9180, 9182, 9184, 9186, 9187, 9232, 9233, 9234, 9235, 9236, 9237];   // and what is in them
        GoHome(presents);
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Select(turned);
        Home.RotateFurniture();
        Assert.True(Await(Home.ConfirmChanges()));
        static bool Stands(int item) => Home.GetFurnitureInfos().Values.Any(piece => piece.itemId == item);

        foreach (var item in fine)
        {
            Assert.True(Await(Home.Unpack(item)!));
            Until("it stands", () => Stands(item) && Home.currentSelected is not null);
            HomeExport.ConfirmChanges();
            Until("it is put down", static () => Home.currentSelected is null);
        }
        Assert.All([bed, .. fine], static item => Assert.True(Stands(item), $"{item} has gone"));
        Assert.Contains(turned, Home.GetFurnitureInfos().Keys);
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Where_no_floor_is_free_everything_stays_and_the_new_piece_waits_in_the_bag()
    {
        const int lamp = 9104, basket = 9119;
        GoHome();
        Person.Click("Furnish");
        Until("the bag is open", static () => Person.Reads().Contains("Evening lamp"));
        Person.Wait(2);
        FillFor(lamp, isTidy: false);
        FillFor(basket, isTidy: false);   // low things also stand below windows
        var before = Home.GetFurnitureInfos().Keys.ToList();
        Person.Click("Evening lamp");
        Until("the player knows what to do", static () => Person.Reads().Contains("It found no room, so it's safe in your bag. Tap “Tidy up”!") && Person.Sees("Sheet/Room/Make"));
        Assert.Equal(before, Home.GetFurnitureInfos().Keys);
        TakeFilling();   // there is room by now, and nothing needs to go
        var own = Home.GetFurnitureInfos().Keys.ToList();
        Person.Wait(1);
        Person.Click("Sheet/Room/Make");
        Until("it stands there", static () => Home.GetFurnitureInfos().Values.Any(static piece => piece.itemId == lamp));
        Assert.Equal(own, Home.GetFurnitureInfos().Keys.Take(own.Count));
    }

    [Fact]
    public void Things_that_are_larger_than_their_cells_do_not_stand_in_each_other()
    {
        const int school = 9265, bottle = 9225, coaster = 9276;
        const float touch = 0.3f;   // corners are round
        GoHome();
        foreach (var item in (int[])[school, school, school, coaster, bottle, coaster, school])
        {
            if (!Home.TryPlaceFurniture(item, out var place, out var degree)) continue;
            var index = Filling + Home.GetFurnitureInfos().Count;
            Home.CheckAddNewFurniture(new Dictionary<int, PutBuildingUpInfo> { [index] = new() { Index = index, Itemid = item, CoordinateX = place.X, CoordinateY = place.Y, Rotation = degree, ParentIndex = FurnitureInfo.None } });
            Until("it stands there", () => Home.GetFurnitureInfos().ContainsKey(index));
        }
        var shapes = Home.GetFurnitureInfos().Values.Where(static piece => piece.itemIndex >= Filling).Select(static piece => (piece.itemId, Body: Bounds.Around(piece.Obj.Transform.Position, piece.Obj.Get<Furniture>()!.Shape - new Vector3(touch, 0, touch)))).ToList();
        for (var i = 0; i < shapes.Count; i++)
            Assert.DoesNotContain(shapes[..i], other => other.Body.Overlaps(shapes[i].Body));
    }

    [Fact]
    public void Small_things_find_a_table_and_what_merging_makes_too_broad_for_it_comes_down_to_the_floor()
    {
        const int trick = 9231, aTrick = 33024, school = 9265, ship = 9225, aShip = 34023;   // of what stands on tables, the ship is among the broadest
        GoHome(aTrick, aTrick, aShip);
        Pass(1);
        Assert.True(Await(Home.RemoveFurniture(OnTable)));
        var table = Home.GetFurnitureInfos()[Table].Footprint;
        Assert.True(Await(HomeScene.PutFurniture(Chair, (table.X + 1, table.Y + table.Depth + 2), 0)));   // the table hides a part of it already
        Assert.True(Await(Home.Unpack(ship)!));
        Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.First(static piece => piece is { itemId: ship, ParentIndex: Table }).itemIndex)));
        var (x, y) = Home.GetFurnitureInfos()[Table].TopLeft;
        Assert.True(Await(HomeScene.PutFurniture(trick, (x + 2, y), 0, carrier: Home.GetFurnitureInfos()[Table])));
        Assert.Contains(Home.GetFurnitureInfos().Values, static piece => piece is { itemId: trick, ParentIndex: Table });

        Assert.Single(Await(HomeService.Instance.Merge(new() { ItemId = trick }, new() { ItemId = trick, IsUsed = true })));
        Until("the school stands on the floor", static () => Home.GetFurnitureInfos().Values.Any(static piece => piece is { itemId: school, IsCarried: false }));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void What_merging_makes_behind_another_piece_comes_to_where_it_is_seen()
    {
        const int standing = 4, tree = 9122, aTree = 33006, depth = 2, royal = 9107;
        GoHome(aTree);
        Pass(1);
        var (x, y) = Home.GetFurnitureInfos()[standing].TopLeft;
        Assert.True(Await(HomeScene.PutFurniture(tree, (x, y - depth), 0)));
        Assert.Single(Await(HomeService.Instance.Merge(new() { ItemId = Chair }, new() { ItemId = Chair, IsUsed = true })));
        Until("the royal chair stands elsewhere", () => Home.GetFurnitureInfos().Values.Any(piece => piece.itemId == royal && piece.TopLeft != (x, y)));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void Two_that_stand_in_the_room_are_merged_there_with_one_tap()
    {
        const int royal = 9107;
        GoHome();
        Assert.True(Await(HomeScene.PutFurniture(Chair, (8, 12), 0)));
        HomeExport.GetBagItemInfoReq(7, 1);
        Until("the other two wait on the board", static () => Person.Sees("Pairs/Pair"));
        Pass(2);
        Person.Click("Pairs/Pair");
        Person.Click("Actions/Pair");
        var board = MergeItemService.Instance.Board!;
        Until("the chairs that stand at home are left", () => !board.grids.Exists(static cell => cell.IsBusy || cell is { ItemId: Chair, IsUse: false }));
        Pass(1);   // the player sees what has been made
        Person.Click("Cells/" + board.grids.Find(static cell => cell.ItemId == Chair)!.Object.Name);
        Until("the bench shows both", static () => Person.Sees("Actions/Pair"));
        Person.Click("Actions/Pair");
        Until("a royal one stands there", static () => Home.GetFurnitureInfos().Values.Count(static piece => piece.itemId == royal) == 1);
    }

    [Fact]
    public void A_bed_that_the_server_has_placed_without_a_word_does_not_share_its_place_with_the_old_one()
    {
        const int bed = 9103, aBed = 10077, heartBed = 9109;
        GoHome();
        for (var i = 0; i < 2; i++) LuaRewardExport.ReqLevelReward(aBed, new(), needSend: true);
        Until("the server has heard of both", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(0, 0);
        Pass(1);
        Assert.Single(Await(HomeService.Instance.Merge(new() { ItemId = bed }, new() { ItemId = bed })));
        foreach (var item in (int[])[heartBed, bed]) FillFor(item, isTidy: false);
        var standing = Home.GetFurnitureInfos();
        foreach (var other in standing.Values.Where(static piece => piece.itemId != bed).ToList()) DataSyncController.Instance.GetLogicData<HomeClientData>().Arrange(other.itemIndex, [.. standing.Keys]);   // the player wants all else where it is
        NetworkTalker.Instance.Sending = static (id, message) =>
        {
            if (id == (int)MSGID.CsGameTakeBuildingToBagReq) _ = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameGetBuildingInfoReq, new GameGetBuildingInfoReq(), (int)MSGID.CsGamePutBuildingToRoomReq + 1);   // takes the answer away
        };
        Assert.True(Await(Home.Unpack(heartBed)!));
        TakeFilling();
        Assert.Equal((0, 1), (Home.Layout.Builds.Count(static piece => piece.Itemid == bed), Home.Layout.Builds.Count(static piece => piece.Itemid == heartBed)));
        Until("the bag knows it", static () => PlayerController.Instance.GetHomeFurniture().Exists(static item => item is { id: heartBed, inUse: 1 }));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void What_finds_its_place_by_itself_leaves_that_of_the_piece_in_hand_free()
    {
        const int vase = 9105;
        GoHome();
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back, and the bag knows of them
        Select(OnTable);
        var before = Home.currentSelected!.Footprint;
        Home.MoveTo(Home.GetWorldPos(Home.GetFurnitureInfos()[2].Footprint));   // into the bed, where it may not stay
        Assert.False(Home.CanPlace);
        Assert.True(Await(Home.Unpack(vase)!));
        Until("the other one is in hand", static () => Home.currentSelected?.itemIndex > OnTable);
        Assert.Equal(before, Home.GetFurnitureInfos()[OnTable].Footprint);
        Assert.False(Home.currentSelected!.Footprint.Overlaps(before), "one stands in the other");

        HomeExport.ConfirmChanges();
        Until("it stands", static () => Home.currentSelected is null);
        Assert.True(Home.TryPlaceFurniture(Chair, out var free, out _));
        Select(OnTable);
        Home.MoveTo(Home.GetWorldPos(new(free.X, free.Y, 1, 1)));
        Assert.True(Home.TryPlaceFurniture(Chair, out var next, out _));
        Assert.False(new Footprint(next.X, next.Y, 2, 2).Overlaps(Home.currentSelected!.Footprint), "a chair would stand where the flowers land");
    }

    [Fact]
    public void Who_puts_something_on_a_full_table_hears_that_it_is_full()
    {
        const int teapot = 9134, bath = 9168;   // two cells wide, as the free edge around the first one isn't
        GoHome(36143, 36007);   // the groups that bring them
        HomeService.Instance.EnterAssembling();
        Pass(2);   // the camera steps back
        Assert.True(Await(Home.RemoveFurniture(OnTable)));
        var table = Home.GetFurnitureInfos()[Table];
        Assert.True(Await(HomeScene.PutFurniture(teapot, (table.TopLeft.X + 1, table.TopLeft.Y + 1), 0, carrier: table)));
        Assert.True(Await(Home.Unpack(bath)!));
        Until("the bath is in hand", static () => Home.currentSelected?.itemId == bath);
        Home.StartMove();
        Home.MoveTo(Home.GetWorldPos(new(table.TopLeft.X, table.TopLeft.Y, 2, 2)));
        Home.EndMove();
        Until("the player hears why", static () => Person.Reads().Contains("Round table: no room left on it!"));
    }

    [Fact]
    public void Furniture_all_around_the_player_does_not_keep_new_pieces_from_free_floor()
    {
        const int vase = 9105;
        GoHome();
        var walker = AgentService.Instance.MainAgent!;
        var bed = Home.GetFurnitureInfos()[2];
        walker.SetWorldPosition(bed.Obj.Transform.Position);
        Assert.True(Home.TryPlaceFurniture(vase, out var place, out _));
        Assert.True(Home.CanPlaceFurniture(new(place.X, place.Y, 1, 1)));
    }

    [Fact]
    public void The_camera_stays_where_it_is_while_pieces_are_moved_within_sight()
    {
        GoHome();
        HomeService.Instance.EnterAssembling();
        HomeInputManager.Instance!.worldController.Approach(0.3f);
        Pass(3);
        var eye = Camera.Main!.Transform.Position;
        Select(Table);
        Drag(2, -3);
        Assert.True(Await(Home.ConfirmChanges()));
        Pass(1);
        Assert.InRange(Vector3.Distance(eye, Camera.Main!.Transform.Position), 0, 0.01f);
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Who_has_furnished_sees_the_whole_home_or_in_narrow_windows_the_room_where_they_were_busy(int width, int height)
    {
        GoHome();
        Screen.Resize(width, height);
        HomeService.Instance.EnterAssembling();
        Pass(2);
        Select(Table);
        Drag(2, -3);
        Assert.True(Await(Home.ConfirmChanges()));
        HomeService.Instance.ExitAssembling();
        Pass(3);
        Assert.Equal(width > height, SeesAll());   // narrow windows stay with one room, which is seen larger

        Person.Click(Camera.Main!.WorldToScreen(Home.GetWorldPos(new(50, 2, 1, 1))).AsVector2());
        Pass(4);
        Assert.Equal(width > height, SeesAll());

        static bool SeesAll() => Array.TrueForAll((Vector3[])[new(-26, 0, -13), new(6, 0, -13), new(-26, 4, 8), new(6, 4, 8)], static corner => Camera.Main!.WorldToView(corner) is { X: > 0 and < 1, Y: > 0 and < 1 });
    }

    [Fact]
    public void The_door_opens_for_who_comes_in_and_closes_behind_them()
    {
        GoHome();
        var leaf = Scenes.FindAll<SwingDoor>().Single().Leaf;
        HomeService.Instance.SetMainAgentOnDoor();
        Until("it opens", () => leaf.Forward.Z < 0.2f);
        Until("it is shut", () => leaf.Forward.Z > 0.999f);
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void The_whole_room_fills_upright_windows_and_while_the_player_furnishes_what_is_above_the_bag(int width, int height)
    {
        const float bag = 0.2f;
        GoHome();
        Screen.Resize(width, height);
        Pass(5);   // who comes in is seen from nearby first
        if (width < height) Fills(bottom: 0);
        HomeService.Instance.EnterAssembling();
        Pass(2);
        Fills(bag);

        static void Fills(float bottom)
        {
            var (low, high) = (Vector2.One, Vector2.Zero);
            foreach (var corner in (Vector3[])[new(Screen.Width < Screen.Height ? -6 : -26, 0, -13), new(6, 0, -13), new(-6, 4, 8), new(6, 4, 8), new(6, 4, -8)])
            {
                var seen = Camera.Main!.WorldToScreen(corner).AsVector2() / new Vector2(Screen.Width, Screen.Height);
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
            Assert.True(low.X > 0 && low.Y > bottom && high.X < 1 && high.Y < 1, $"it is cut: {low} {high}");
            Assert.True(high.X - low.X > 0.85f || high.Y - low.Y > 0.85f * (1 - bottom), $"it is small: {low} {high}");
        }
    }

    [Theory]
    [InlineData(540, 960, true)]
    [InlineData(1280, 720, false)]
    public void Who_furnishes_draws_any_part_of_the_floor_near_and_what_the_finger_holds_stays_under_it(int width, int height, bool hasPiece)
    {
        GoHome();
        Screen.Resize(width, height);
        HomeService.Instance.EnterAssembling();
        Pass(2);
        if (hasPiece) Until("the bed is in hand", static () => Home.SetSelected(Home.GetFurnitureInfos()[2]).IsCompleted && Home.currentSelected is not null);
        Pass(1);
        var (high, terrace) = (Camera.Main!.Transform.Position.Y, new Vector3(-1, 0, -11));
        foreach (var (way, leeway) in ((float, float)[])[(0.2f, 0.1f), (0.08f, 0.06f)])   // from afar, the room's middle stays near the screen's; and a finger goes some way before it counts
        {
            var from = Camera.Main.WorldToScreen(terrace).AsVector2();
            var to = from + new Vector2(0, height * way);
            Person.Drag(from, to, 0.4f);
            Pass(1);
            Assert.InRange(Vector2.Distance(to, Camera.Main.WorldToScreen(terrace).AsVector2()), 0, height * leeway);
        }
        Assert.True(Camera.Main.Transform.Position.Y < high * 0.8f);
    }

    [Fact]
    public void A_finger_takes_the_piece_that_it_sees_through_the_air_around_another()
    {
        const int lamp = 9104;
        GoHome();
        HomeService.Instance.EnterAssembling();
        Pass(2);
        var bed = Home.GetFurnitureInfos()[2];
        Assert.True(Await(HomeScene.PutFurniture(lamp, (bed.TopLeft.X + 1, bed.TopLeft.Y - 2), 0)));
        Until("the lamp is in hand", static () => Home.currentSelected?.itemId == lamp);
        Await(Home.ConfirmChanges());
        Pass(1);
        var shown = Home.GetFurnitureInfos().Values.Last().Obj.Get<Furniture>()!;
        var beside = Enumerable.Range(0, 30).Select(step => Camera.Main!.WorldToScreen(bed.Obj.Transform.Position + new Vector3(-0.95f + step * 0.08f, 0.3f, -1.35f)).AsVector2())
            .First(at => shown.Collider!.Meets(Camera.Main!.Ray(at), out _) && !shown.IsSeenAlong(Camera.Main.Ray(at), out _));
        Person.Click(beside);
        Until("a piece is in hand", static () => Home.currentSelected is not null);
        Assert.Equal(bed, Home.currentSelected);
    }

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

    [Fact]
    public void What_was_unpacked_last_is_in_hand_and_all_before_it_stands_where_it_was_put()
    {
        const int lamp = 9104, vase = 9105;
        GoHome();
        HomeService.Instance.EnterAssembling();
        Assert.True(HomeExport.PutFurniture(Chair));
        Until("the chair is in hand", static () => Home.currentSelected?.itemId == Chair);
        var chair = Home.currentSelected!;
        Drag(1, 0);
        var put = chair.TopLeft;

        Assert.True(HomeExport.PutFurniture(lamp));
        Assert.True(HomeExport.PutFurniture(vase));
        Until("the vase is in hand", static () => Home.currentSelected?.itemId == vase);
        Assert.Equal(put, chair.TopLeft);
        HomeExport.CancelChanges();
        Until("the vase is back in the bag", static () => Home.currentSelected is null);
        Assert.Equal([(Chair, 1), (lamp, 1), (vase, 0)], ((int[])[Chair, lamp, vase]).Select(static item => (item, Home.GetFurnitureInfos().Values.Count(piece => piece.itemId == item && piece.itemIndex > OnTable))));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void What_is_pulled_out_of_the_bag_lands_where_it_is_let_go_and_stays_in_the_bag_if_that_is_there()
    {
        const int vase = 9105;
        GoHome();
        Person.Click("Furnish");
        Until("the server has told what is in the bag", static () => Person.Reads().Contains("Garden flowers"));
        Person.Wait(2);
        var (before, flowers) = (Home.GetFurnitureInfos().Count, Person.PlaceOf("Garden flowers"));
        Person.Drag(flowers, flowers + new Vector2(Screen.Width * 0.4f, 10), 0.2f);   // still over the bag
        Until("the server has given it", static () => Home.currentSelected is not null);
        Until("the bag has it again", () => Home.currentSelected is null && Home.GetFurnitureInfos().Count == before);
        Assert.Equal("", Await(HomePlayer.FindFault()));

        var table = Home.GetFurnitureInfos()[Table].Footprint;
        var corner = Home.GetWorldPos(new(table.X + table.Width - 1, table.Y, 1, 1), 0.35f);
        Person.Drag(flowers, Camera.Main!.WorldToScreen(corner).AsVector2(), 0.3f);
        Until("it stands", () => Home.currentSelected is null && Home.GetFurnitureInfos().Count > before);
        var put = Home.GetFurnitureInfos().Values.Last();
        Assert.Equal((vase, Table, (table.X + table.Width - 1, table.Y)), (put.itemId, put.ParentIndex, put.TopLeft));

        var bed = Home.GetFurnitureInfos()[2];
        Person.Drag(Person.PlaceOf("Coral chair"), Camera.Main!.WorldToScreen(bed.Obj.Transform.Position).AsVector2(), 0.3f);
        Until("the chair stands beside the bed", () => Home.currentSelected is null && Home.GetFurnitureInfos().Count > before + 1);
        Assert.InRange(Vector3.Distance(bed.Obj.Transform.Position, Home.GetFurnitureInfos().Values.Last().Obj.Transform.Position), 1, 4);
        Until("the player knows why", static () => Person.Reads().Contains("No room there, so it stands here."));
        Assert.Equal("", Await(HomePlayer.FindFault()));
    }

    [Fact]
    public void New_furniture_comes_first_in_the_bag_until_the_player_has_had_it_in_hand_and_is_marked_until_they_have_seen_it()
    {
        const int lamp = 9104, vase = 9105, royal = 9107, throne = 9108;
        GoHome();
        Assert.True(HomeService.HasNewFurniture);
        LookIntoBag();
        Assert.False(HomeService.HasNewFurniture);

        PlayerDataHelper.AddItemWithResult(lamp, 1, PlayerDataOpType.ReciveReward);
        PlayerDataHelper.AddItemWithResult(Chair, 1, PlayerDataOpType.ReciveReward);
        Assert.True(HomeService.HasNewFurniture);
        Assert.Equal([(lamp, true), (Chair, false), (vase, false)], Bag());   // one like the chair stands there
        LookIntoBag();
        Assert.False(HomeService.HasNewFurniture);

        Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.First(static piece => piece.itemId == Chair).itemIndex)));
        Assert.Equal([(lamp, false), (Chair, false), (vase, false)], Bag());
        var before = Home.GetFurnitureInfos().Count;
        Assert.True(HomeExport.PutFurniture(lamp));
        Until("it stands there", () => Home.GetFurnitureInfos().Count > before);
        Assert.True(Await(Home.RemoveFurniture(Home.GetFurnitureInfos().Values.Last().itemIndex)));
        Assert.Equal([(lamp, false), (Chair, false), (vase, false)], Bag());

        foreach (var item in (int[])[Chair, Chair, royal]) MergeTwo(item);
        Assert.Equal((throne, true), Bag()[0]);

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
            return [.. Enumerable.Range(1, items.ArrayLength).Select(place => items.Get<LuaTable>(place)!).Select(static card => (card.Get<int>("id"), card.Get<bool>("isNew")))];
        }
    }

    [Fact]
    public void The_players_character_steps_out_from_behind_what_is_placed_before_it()
    {
        GoHome();
        Pass(5);
        var walker = AgentService.Instance.MainAgent!;
        var (bed, place) = (Home.GetFurnitureInfos()[2], walker.GetWorldPosition());
        Assert.Null(Home.SpotInSight(place));
        HomeService.Instance.EnterAssembling();
        _ = Home.SetSelected(bed);
        Until("the bed is in hand", () => Home.currentSelected == bed);
        Home.MoveTo(place + new Vector3(1, 0, -2.3f));
        Assert.True(Await(Home.ConfirmChanges()));
        Assert.NotNull(Home.SpotInSight(place));
        Until("it is seen again", () => Home.SpotInSight(walker.GetWorldPosition()) is null && walker.navMeshAgent is not { HasPath: true });
    }

    [Fact]
    public void Who_has_something_new_invites_shows_it_and_has_a_present_for_the_way_home()
    {
        const int notes = 9206, balloon = 9157;
        GoHome();
        foreach (var (host, answer) in (ReadOnlySpan<(string, string)>)[("Hazel", "No"), ("Iris", "Yes")])
        {
            Person.Click("Visit");
            Until(host + " invites", () => Person.Reads().Contains(host + " invites you"));
            Person.Wait(0.5f);
            Person.Click(answer);
            Person.Wait(0.5f);
        }
        Until("the player is there", static () => HomeService.Instance.isOtherHome && !Person.Sees("Cover"));
        Until("Iris speaks", static () => Person.Reads().Contains("You're in time for the second verse!"));
        var shown = Home.GetFurnitureInfos().Values.First(static piece => piece.itemId == balloon).Obj.Transform.Position;
        Until("Iris stands beside the balloon", () => Vector3.Distance(AgentService.Instance.GetAgent("Visited")!.GetWorldPosition(), shown) < 2);
        Person.Click("Leave");
        Until("the player hears of the stars that are left", static () => Person.Reads().Any(static words => words.EndsWith("more for a treat!")));
        Person.Wait(0.5f);
        Person.Click("Leave");
        Until("Iris has something for the way home", static () => Person.Reads().Contains("From Iris"));
        Until("the player has seen it", static () => Person.Reads().Contains("Lovely!"));
        Person.Wait(0.5f);
        Person.Click("Thanks");
        Until("the player is home again", static () => !HomeService.Instance.isOtherHome && !Person.Sees("Cover"));
        Assert.Equal((1, 0), (Player.BagData.GetItemCountWithId(notes), Player.BagData.GetItemCountWithId(601)));   // no star was touched, so no chest

        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal("Hazel", HomeExport.FreeEnterName());   // who still waits
        Assert.NotEqual(0, HomeExport.TakeLeave());
        Assert.Equal((0, false), (HomeExport.TakeLeave(), HomeExport.HasInvitation()));
    }

    [Fact]
    public void Who_never_says_goodbye_gets_what_they_have_earned_in_the_garden()
    {
        GoHome();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        FollowMarks();
        Run("require('loading').go('Login')");
        Until("the game begins anew", static () => Person.Sees("Title(Clone)/Play") && !Person.Sees("Cover"));
        Person.Click("Play");
        Until("the chest for who touches all is there", static () => Player.BagData.GetItemCountWithId(601) == 1);
        Assert.Null(Hosts.NewsOf("Hazel"));   // it isn't given twice
    }

    [Fact]
    public void Each_host_has_something_once_a_day_for_who_touches_all_stars()
    {
        GoHome();
        for (var hosts = 0; hosts < 2; hosts++) Assert.NotEqual(0, Leave(touches: false));   // something new
        Assert.Equal(0, Leave(touches: false));
        for (var hosts = 0; hosts < 2; hosts++)
        {
            var given = Leave(touches: true);
            Assert.Equal(Hosts.Find(Hosts.Last)!.treats[hosts], given);   // the first of a day has more, and each something of their own
        }
        Assert.Equal(0, Leave(touches: true));

        static int Leave(bool touches)
        {
            Assert.True(Await(HomeService.Instance.FreeEnterHome()));
            if (touches) FollowMarks();
            var given = HomeExport.TakeLeave();
            Return();
            return given;
        }
    }

    [Theory]
    [InlineData(5, 2)]   // only two neighbours invite
    [InlineData(20, 4)]
    [InlineData(80, 4)]
    public void No_two_visits_after_each_other_have_the_same_game(int level, int different)
    {
        const int visits = 30, days = 5;
        BeginAndLogIn();
        GameLevelExport.ChooseLevel(level);
        var games = new List<string>();
        for (var visit = 0; visit < visits; visit++)
        {
            var host = Hosts.Next("");
            games.Add(Hosts.Visit(Hosts.Last = host).Kind);
            if (Hosts.NewsOf(host) is null) Hosts.GiveTreat(host);
            else Hosts.Give(host);
        }
        Assert.DoesNotContain(games.Zip(games.Skip(1)), static pair => pair.First == pair.Second);
        Assert.All(Enumerable.Range(0, visits - days), first => Assert.InRange(games.Skip(first).Take(days).Distinct().Count(), different, days));
    }

    [Fact]
    public void Who_was_put_off_asks_again_the_next_time()
    {
        GoHome();
        foreach (var host in (string[])["Hazel", "Iris"])
        {
            Person.Click("Visit");
            Until(host + " invites", () => Person.Reads().Contains(host + " invites you"));
            Person.Wait(0.5f);
            Person.Click("No");
            Person.Wait(0.5f);
        }
        End();
        GoHome();
        Person.Click("Visit");
        Until("Iris invites again", static () => Person.Reads().Contains("Iris invites you"));
    }

    [Theory]
    [InlineData(1.5f)]
    [InlineData(-1.5f)]
    public void A_finger_on_a_star_means_its_own_thing_whatever_is_seen_behind_or_before_it(float away)
    {
        GoHome();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        HomeExport.ShowNews();
        Until("a mark is seen", static () => Marked.Any());
        var bed = Home.GetFurnitureInfos().Values.First(static piece => piece.itemId == 9103).Obj;
        var (eye, star) = (Camera.Main!.Transform.Position, MarkOn(Marked.First())!.Transform.Position);
        bed.Transform.Position = star + away * Vector3.Normalize(star - eye) - 0.5f * Vector3.UnitY;
        Pass(0.1f);
        Person.Click(Camera.Main.WorldToScreen(star).AsVector2());
        Pass(0.1f);
        Assert.Equal((1, 6), HomeService.Instance.Seen);
    }

    [Fact]
    public void Furniture_stays_quiet_while_a_hosts_game_runs_and_answers_again_afterwards()
    {
        GoHome();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        HomeExport.ShowNews();
        Until("all but the last are marked", static () => Marked.Count() == HomeExport.CountSights() - 1);
        var others = Home.GetFurnitureInfos().Values.Where(static piece => piece.Obj.Get<Furniture>() is { Answers: true } && !Marked.Any(marked => marked.itemId == piece.itemId)).ToList();
        foreach (var piece in others) HomeService.Instance.OnTapped(piece);
        Assert.Equal(0, HomeExport.CountTouchedSights());
        Assert.DoesNotContain(others, static piece => piece.Obj.Get<Furniture>()!.Enabled);

        FollowMarks();
        HomeService.Instance.OnTapped(others[0]);
        Assert.True(others[0].Obj.Get<Furniture>()!.Enabled);
    }

    [Fact]
    public void Who_comes_again_finds_stars_on_other_things_and_hears_other_words()
    {
        const int aquarium = 9154;   // what the host shows both times
        GoHome();
        var before = Visit();
        foreach (var piece in before.OrderBy(static piece => piece.itemId == aquarium)) HomeService.Instance.Touch(piece);
        Pass(3);
        FollowMarks();
        Return();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal("Iris", HomeExport.FreeEnterName());   // nobody is visited twice in a row, whatever is new there
        Return();

        var again = Visit();
        Assert.Equal([aquarium], again.Select(static piece => piece.itemId).Intersect(before.Select(static piece => piece.itemId)));
        Until("Hazel has greeted", static () => !AgentService.Instance.GetAgent("Visited")!.Get<PopupChat>()!.IsTalking);
        HomeService.Instance.Touch(again.First(static piece => piece.itemId == aquarium));
        Until("Hazel has something else to say", static () => Person.Reads().Contains("They've seen you before. They told the snail."));

        static List<FurnitureInfo> Visit()
        {
            PlayerNotesExport.Set("Plan_Hazel", "0");   // a game in which all marks are seen together
            Assert.True(Await(HomeService.Instance.FreeEnterHome()));
            Assert.Equal("Hazel", HomeExport.FreeEnterName());
            HomeExport.ShowNews();
            Until("all but the last are marked", static () => Marked.Count() == HomeExport.CountSights() - 1);
            return [.. Marked];
        }
    }

    [Fact]
    public void Who_leaves_a_hosts_game_is_invited_to_the_same_one_until_it_is_done()
    {
        GoHome();
        PlayerNotesExport.Set("Plan_Hazel", "0");
        var (host, game) = Visit();
        Until("something is marked", static () => Marked.Any());
        HomeService.Instance.Touch(Marked.First());
        Assert.Equal(1, HomeExport.CountTouchedSights());
        Return();
        Assert.Equal((host, game), Visit());
        FollowMarks();
        Return();
        Assert.NotEqual(host, Visit().Host);

        static (string Host, string Game) Visit()
        {
            Assert.True(Await(HomeService.Instance.FreeEnterHome()));
            var game = HomeExport.GetSightsWords();
            HomeExport.ShowNews();
            return (HomeExport.FreeEnterName(), game);
        }
    }

    static void Return()
    {
        var back = HomeService.Instance.BackHome();
        Until("the player is home", () => back.IsCompleted);
    }

    /// <summary>What a guest sees marks on.</summary>
    static IEnumerable<FurnitureInfo> Marked => Home.GetFurnitureInfos().Values.Where(static piece => MarkOn(piece) is not null);

    static SceneObject? MarkOn(FurnitureInfo piece) =>
        piece.Obj.GetAllBelow<EffectComponent>().Select(static effect => effect.Object).FirstOrDefault(mark => mark.Name.StartsWith("Glint") && mark.Transform.Parent == piece.Obj.Transform);

    [Fact]
    public void The_camera_comes_near_at_a_neighbours_home_but_leaves_stars_where_they_are()
    {
        const int aquarium = 9154;
        GoHome();
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Pass(1);
        Assert.Equal(0, HomeExport.CountSights());   // the host shows what is new first, unless the guest can't wait
        var all = Home.GetFurnitureInfos().Values;
        HomeService.Instance.Touch(all.First(static piece => piece.itemId == aquarium));
        Pass(1);
        Assert.Equal((1, 6), (HomeExport.CountTouchedSights(), HomeExport.CountSights()));
        var eye = Camera.Main!.Transform.Position;
        for (var left = 5; left > 0; left--)   // the last one appears when the others are gone
        {
            HomeService.Instance.Touch(all.First(static piece => piece.itemId == aquarium));
            Pass(3);
            Until("marks are seen again", () => Marked.Count(static piece => Camera.Main!.WorldToView(MarkOn(piece)!.Transform.Position) is { X: > 0 and < 1, Y: > 0 and < 1 }) == Math.Max(left - 1, 1));
            Assert.Equal(eye, Camera.Main!.Transform.Position);
            HomeService.Instance.Touch(Marked.First());
        }
        HomeService.Instance.Touch(all.First(static piece => piece.itemId == aquarium));
        Until("the camera comes near", () => Camera.Main!.Transform.Position.Y < eye.Y - 1);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Who_follows_the_marks_touches_everything_at_each_neighbours_and_each_time(int visits)
    {
        GoHome();
        foreach (var host in (string[])["Hazel", "Iris"])
        {
            PlayerNotesExport.Set("Visits_" + host, visits.ToString());
            Assert.True(Await(HomeService.Instance.FreeEnterHome()));
            Assert.Equal(host, HomeExport.FreeEnterName());
            FollowMarks();
            Assert.NotEqual(0, HomeExport.TakeLeave());
            Return();
        }
    }

    [Fact]
    public void Who_errs_in_a_tune_hears_it_again_and_only_then_sees_what_comes_next()
    {
        GoHome();
        Hosts.Last = "Hazel";
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal("Iris", HomeExport.FreeEnterName());
        HomeExport.ShowNews();
        Until("the tune begins", static () => Marked.Any());
        var first = Marked.Single();
        HomeService.Instance.OnTapped(first);
        Assert.Equal(0, HomeExport.CountTouchedSights());   // the guest listens

        HearAll();
        var (later, size) = (Marked.First(piece => piece.itemId != first.itemId), Size());
        HomeService.Instance.OnTapped(later);
        Assert.Empty(Marked);
        HearAll();
        Assert.Equal(size, Size(), 0.01f);
        HomeService.Instance.OnTapped(later);
        Assert.True(Size() > size);
        HomeService.Instance.OnTapped(first);
        Assert.Equal(1, HomeExport.CountTouchedSights());

        static void HearAll()
        {
            Until("all but the last are played", static () => Marked.Count() == HomeExport.CountSights() - 1);
            Pass(1);
        }

        float Size() => MarkOn(first)!.GetAllBelow<ParticleSystem>()[0].Transform.LocalScale.X;
    }

    [Fact]
    public void What_runs_waits_for_a_guest_who_has_missed_it_often()
    {
        const int misses = 4, lasting = 20;   // the second in seconds: nothing that runs rests for so long
        GoHome();
        Hosts.Last = "Hazel";
        PlayerNotesExport.Set("Plan_Iris", "4");
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Assert.Equal("Home_Sights_Chase", HomeExport.GetSightsWords());
        HomeExport.ShowNews();
        Until("a note is out", static () => Marked.Any());
        for (var miss = 0; miss < misses; miss++) HomeService.Instance.OnTapped(Home.GetFurnitureInfos().Values.First(static piece => MarkOn(piece) is null));
        Until("it hears that", static () => Person.Reads().Contains("It's out of breath. Now!"));
        Pass(6);
        var note = Marked.Single();
        Pass(lasting);
        Assert.Equal(note, Marked.Single());
        HomeService.Instance.OnTapped(note);
        Assert.Equal(1, HomeExport.CountTouchedSights());
    }

    [Fact]
    public void What_was_seen_for_a_moment_is_shown_again_to_who_errs_asks_or_hesitates()
    {
        GoHome();
        Hosts.Last = "Hazel";
        PlayerNotesExport.Set("Plan_Iris", "3");
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        HomeExport.ShowNews();
        var goal = AgentService.Instance.MainAgent!.navMeshAgent!.Destination;
        HomeService.Instance.OnTapped(Home.GetFurnitureInfos().Values.Where(static piece => piece.Obj.Get<Furniture>() is { Answers: true }).MaxBy(piece => Vector3.Distance(piece.Obj.Transform.Position, goal))!);
        Assert.NotEqual(goal, AgentService.Instance.MainAgent.navMeshAgent.Destination);   // before anything is shown, a tap counts
        var seen = Watch();
        HomeService.Instance.OnTapped(Home.GetFurnitureInfos().Values.First(piece => piece.Obj.Get<Furniture>() is { Answers: true } && !seen.Contains(piece)));
        Assert.Equal(seen, Watch());

        var iris = AgentService.Instance.GetAgent("Visited")!.Transform.Position + Vector3.UnitY;
        HomeService.Instance.AnswerTap(new Ray(Camera.Main!.Transform.Position, Vector3.Normalize(iris - Camera.Main.Transform.Position)));
        Assert.Equal(seen, Watch());
        Assert.Equal(seen, Watch());   // after a while, by itself

        for (var found = 0; found < seen.Count; found++)   // in any order
        {
            HomeService.Instance.OnTapped(seen[^(found + 1)]);
            Assert.Equal(found + 1, HomeExport.CountTouchedSights());
        }
        Until("the last one is seen", static () => Marked.Any());
        HomeService.Instance.OnTapped(Marked.Single());
        Assert.Equal(HomeExport.CountSights(), HomeExport.CountTouchedSights());

        static List<FurnitureInfo> Watch()
        {
            var seen = new List<FurnitureInfo>();
            Until("all but the last were seen, one at a time", () =>
            {
                if (Marked.SingleOrDefault() is { } piece && !seen.Contains(piece)) seen.Add(piece);
                return seen.Count == HomeExport.CountSights() - 1 && !Marked.Any();
            });
            return seen;
        }
    }

    /// <summary>Does at a neighbour's what there is to do.</summary>
    static void FollowMarks()
    {
        HomeExport.ShowNews();
        while (HomeExport.CountTouchedSights() < HomeExport.CountSights())
        {
            if (HomeExport.GetSightsWords() is "Home_Sights_Mice" or "Home_Sights_Lost") Search();
            else
            {
                Until("something is marked", static () => Marked.Any());
                var before = (HomeExport.CountTouchedSights(), HomeExport.CountTapsLeft());
                foreach (var piece in Marked.ToList())   // where they have an order, one that is touched too early only stirs
                    if (before == (HomeExport.CountTouchedSights(), HomeExport.CountTapsLeft())) HomeService.Instance.Touch(piece);
            }
            Pass(1);
        }

        static void Search()   // what has no mark is found by touching one thing after the other
        {
            var found = HomeExport.CountTouchedSights();
            if (found == 0) Assert.Empty(Marked);   // later one may have come out
            foreach (var piece in Home.GetFurnitureInfos().Values)
                if (HomeExport.CountTouchedSights() == found) HomeService.Instance.Touch(piece);
            Assert.Equal(found + 1, HomeExport.CountTouchedSights());
        }
    }

    [Fact]
    public void Each_search_in_vain_helps_more_until_what_hides_comes_out()
    {
        const int visits = 3, calm = 12;   // until the host has shown everything, in seconds
        GoHome();
        PlayerNotesExport.Set("Visits_Hazel", visits.ToString());
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        HomeExport.ShowNews();
        Pass(calm);
        var pieces = Home.GetFurnitureInfos().Values;
        var empty = pieces.Last(static piece => piece.Obj.Get<Furniture>() is { Answers: true });
        HomeService.Instance.Touch(empty);
        Until("the host says that it was cold", static () => Person.Reads().Exists(static text => text.StartsWith("Cold.")));

        HomeService.Instance.Touch(empty);
        var hint = "";
        Until("the host says where to look", () => (hint = Person.Reads().Find(static text => text.Contains(". Look ") || text.Contains(". Somebody breathes ")) ?? "") != "");
        var named = Assert.Single(pieces, piece => hint.StartsWith(ItemBaseUtility.Instance.Get(piece.itemId)!.name + ".")).Obj.Transform.Position;
        Assert.Empty(Marked);

        HomeService.Instance.Touch(empty);
        Assert.Equal(0, HomeExport.CountTouchedSights());
        var seen = Assert.Single(Marked);
        Assert.True(IsMeant(seen.Obj.Transform.Position));
        HomeService.Instance.Touch(seen);
        Assert.Equal(1, HomeExport.CountTouchedSights());
        HomeService.Instance.Touch(empty);
        Until("the host begins anew", static () => Person.Reads().Exists(static text => text.StartsWith("Cold.") || text.StartsWith("Warm") || text.StartsWith("Hot.")));

        bool IsMeant(Vector3 place)   // as the player sees it
        {
            var way = Camera.Main!.WorldToScreen(place) - Camera.Main.WorldToScreen(named);
            return hint.Contains("left") ? -way.X > MathF.Abs(way.Y) : hint.Contains("right") ? way.X > MathF.Abs(way.Y) : (hint.Contains("behind") ? way.Y : -way.Y) > MathF.Abs(way.X);
        }
    }

    [Fact]
    public void What_fame_has_brought_is_in_the_bag_only_when_somebody_has_handed_it_over()
    {
        const int aSnow = 18006, snow = 9281;   // the group that brings it
        GoHome();
        LuaRewardExport.ReqLevelReward(aSnow, new(), needSend: true);
        Until("the server has heard of it", static () => !DataSyncController.Instance.AnyValidationData());
        Until("the player can furnish", static () => Person.Sees("Doings/Furnish"));
        Person.Wait(1);
        Person.Click("Doings/Furnish");
        Until("it is in the bag", static () => Person.Reads().Contains("Snow that stays"));
        Run($"require('events').raise('OnShowPopuItemLevelTips', {{ level = 2, items = {{ {{ itemid = {snow}, num = 1 }} }} }})");
        Run("require('events').raise('OnNotifyRefreshBagItems')");
        Pass(1);
        Assert.DoesNotContain("Snow that stays", Person.Reads());
        Person.Click("Sheet/Done");
        Until("it is handed over", static () => Person.Reads().Contains("Lovely!") && Person.Reads().Contains("Snow that stays"));
    }

    [Fact]
    public void A_furnished_home_becomes_known_and_people_bring_a_present_once()
    {
        const int lamp = 9104, vase = 9105, present = 9135;
        GoHome();
        Assert.False(PopularityExport.IsUnlockHangUpSystem());
        foreach (var item in (int[])[Chair, Chair, Chair, lamp, vase])
        {
            var before = Home.GetFurnitureInfos().Count;
            Assert.True(HomeExport.PutFurniture(item));
            Until("it stands there", () => Home.GetFurnitureInfos().Count > before);
        }
        Until("people have heard of it", static () => PopularityExport.GetCurLevel() == 2);
        Assert.True(PopularityExport.IsUnlockHangUpSystem());
        PopularityExport.ShowLevelTips();
        Until("a present has come", static () => Player.BagData.GetItemCountWithId(present) > 0);
        Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());
        Assert.Equal("", Await(HomePlayer.FindFault()));

        End();
        GoHome();
        PopularityExport.ShowLevelTips();
        Pass(0.5f);
        Assert.Equal(1, Player.BagData.GetItemCountWithId(present));

        var fan = Scenes.FindAll<HomeFan>().First(static fan => fan.Since == 2);
        AIUnitUtility.Instance.Get(fan.Says)!.random_popup_text_json = """["Is this the one?"]""";
        bool IsThere() => fan.Guest.Object.ActiveSelf && Vector3.Distance(fan.Guest.Shown!.Transform.Position, fan.Transform.Position) == 0;
        Until("who has come for it stands there", IsThere);
        Pass(5);   // until they have said who they are, and what they wish for
        Until("they are silent", () => IsThere() && !fan.Guest.Shown!.Get<PopupChat>()!.IsTalking);   // they may have come in for a moment
        Person.Click(Camera.Main!.WorldToScreen(fan.Transform.Position + Vector3.UnitY).AsVector2());
        static bool IsWished() => Person.Reads().Exists(static text => text.Contains("Crescent lamp"));
        Until("who has come for it has a word", static () => Person.Reads().Contains("Is this the one?") || IsWished());   // if it was them who wished for something

        Until("they are silent again", () => IsThere() && !fan.Guest.Shown!.Get<PopupChat>()!.IsTalking);
        HomeExport.Wish(present);
        Person.Wait(1);
        var asks = Scenes.FindAll<HomeFan>().First(static fan => fan.Guest.Shown?.Get<PopupChat>() is { HasPicture: true });
        Until("nobody wishes for anything", static () => !IsWished());
        Person.Click(Camera.Main!.WorldToScreen(asks.Transform.Position + Vector3.UnitY).AsVector2());
        Person.Wait(1);
        Assert.True(IsWished());   // who missed it hears it again
        Person.Click(Person.Reads().Find(static text => text.Contains("Crescent lamp"))!);   // the words, not only the picture
        Until("it stands there", () => Home.GetFurnitureInfos().Values.Any(piece => piece.itemId == present));
        Person.Wait(2);
        Person.Click("Put");
        Person.Wait(1);
        Person.Click("Done");
        Until("they have come in for it", () => Vector3.Distance(fan.Guest.Shown!.Transform.Position, Home.GetFurnitureInfos().Values.First(piece => piece.itemId == present).Obj.Transform.Position) < 4);
        Assert.True(Await(HomeService.Instance.FreeEnterHome()));
        Until("others have fans of their own", () => !fan.Guest.Object.ActiveSelf);
    }
}
