/*
 * Plays the dressing room as a person would, from the garden and back. OpenInGarden logs in, goes
 * to the garden and opens the room by script; tests that must prepare something in between call
 * ComeToGarden and OpenAgain themselves. Room is the open dressing room, and GetClothingIds tells
 * what the character in it wears. Done keeps the clothes and Close drops them, and after either a
 * test must wait until the room is gone before it looks at the garden. Many waits give loading and
 * movement time to finish.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Ui;
using tbl;
using Tests.Login;
using Xunit;

namespace Tests.Dressing;

/// <summary>The player dresses their character, in the garden and at home.</summary>
public class WardrobeTests : LoginTest
{
    /// <summary>
    /// The character whose saved outfit the tests read and write.
    /// </summary>
    const int Tansy = 2004;

    /// <summary>
    /// Looked up each time, since every opening makes another room. It may be used only while one
    /// is open.
    /// </summary>
    static MakeUpBase Room => MakeUpService.Instance.MakeupBase!;

    void OpenInGarden()
    {
        ComeToGarden();
        OpenAgain();
    }

    void ComeToGarden()
    {
        BeginAndLogIn();
        // The title can be there while the cover still lies over it, and a click would be lost, so
        // both are awaited.
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        // This must be set before Play is clicked, as the arrival in the garden depends on it.
        DataSyncController.Instance.GetLogicData<TaskServiceClientData>().LastFinishedTask = TaskService.INIT_TASK_ID;   // no scene plays on arrival
        Person.Click("Play");
        Until("the garden is the player's", GameTest.HasSeenStory);
        Pass(1);   // the buttons come to rest
    }

    void OpenAgain()
    {
        // The script opens the room directly, so tests don't depend on where its button stands.
        Run("require('wardrobe').enter()");
        // The room can exist before its sheet can be used, so both are asked for.
        Until("the dressing room is open", static () => MakeUpService.Instance.MakeupBase.Alive() && Person.Sees("Sheet/Done"));
        Pass(0.6f);
    }

    /// <summary>Puts on something else of the first kind; tells what.</summary>
    static int Change()
    {
        // The difference between before and after is the new piece. Single throws if nothing
        // changed or if more than one piece did, so the check shirt mustn't be worn yet.
        var before = Room.GetClothingIds();
        Person.Click("Check shirt");
        Person.Wait(0.2f);
        return Room.GetClothingIds().Except(before).Single();
    }

    [Theory]
    [InlineData("Sheet/Done", true)]
    [InlineData("Sheet/Close", false)]
    public void What_is_tried_on_is_kept_only_when_the_player_says_so(string button, bool isKept)
    {
        OpenInGarden();
        Assert.False(AgentService.Instance.MainAgent!.Object.ActiveInHierarchy);   // whoever dresses in the room doesn't stand in the garden, too
        // Kept to show afterwards that the garden looks through its own camera again and not
        // through this one.
        var eye = Camera.Main;
        var shirt = Change();
        Person.Click(button);
        Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
        // One comparison for both buttons: after Done the saved top is the new shirt, and after
        // Close it must be another.
        Assert.Equal(isKept, MakeUpService.Instance.GetMakeUpData(Tansy).topBody == shirt);
        Assert.NotSame(eye, Camera.Main);
        // The main agent is missing for a while after the room closes, so its visibility can't be
        // asked at once.
        Until("the player's character has dressed, too", static () => AgentService.Instance.MainAgent is not null);
        Assert.True(AgentService.Instance.MainAgent!.Object.ActiveInHierarchy);
    }

    [Fact]
    public void Whoever_comes_back_from_the_wardrobe_is_seen_wholly()
    {
        OpenInGarden();
        // Several rounds, because a fault in fading could show only from the second visit on.
        for (var i = 0; i < 3; i++)
        {
            // Key down and key up come in different frames, as from a real keyboard. This is also
            // the way out without any button.
            Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
            Pass(0.1f);
            Input.Post(new InputEvent(InputKind.KeyUp, Key: Key.Escape));
            Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
            Pass(2);
            // Every skinned part must be fully opaque, since a single one left below 1 would be
            // seen through.
            Assert.All(AgentService.Instance.MainAgent!.Object.GetAllBelow<SkinnedMeshRenderer>(), static body => Assert.Equal(1, body.Color.A));
            OpenAgain();
        }
    }

    [Fact]
    public void Each_time_the_wardrobe_opens_its_clothes_are_within_reach()
    {
        OpenInGarden();
        for (var i = 0; i < 2; i++)
        {
            // Close throws the shirt away, so the same click finds something new in each round,
            // and Change can rely on exactly one difference.
            Change();
            Person.Click("Sheet/Close");
            Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
            Pass(1);
            OpenAgain();
        }
        Change();
        Assert.Empty(Errors);
    }

    [Fact]
    public void She_turns_with_the_finger_and_the_game_keeps_its_pace()
    {
        // Set before the room opens, so that a rate which the room sets for itself and doesn't put
        // back would be noticed at the end.
        Time.TargetFrameRate = 60;
        OpenInGarden();
        var middle = Screen.Size * new Vector2(0.3f, 0.6f);
        // An eighth of the screen's height to the right is meant to turn her by a quarter, about
        // 1.57.
        Person.Drag(middle, middle + new Vector2(Screen.Height / 8f, 0), 0.3f);
        // Where her front points now. Dragging to the right turns it towards negative X, hence the
        // minus in the angle, which is 0 when she hasn't turned.
        var front = Vector3.Transform(Vector3.UnitZ, Room.preson!.Transform.LocalRotation);
        Assert.InRange(MathF.Atan2(-front.X, front.Z), 1.4f, 1.6f);   // a quarter of a turn, but for the first pixels, which might be a tap
        Person.Click("Sheet/Done");
        Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
        Assert.Equal(60, Time.TargetFrameRate);
    }

    [Fact]
    public void Whoever_changes_clothes_leaves_nobody_behind()
    {
        OpenInGarden();
        // One change comes before counting, so that the number already includes whatever a first
        // change adds for good.
        Change();
        var people = Room.charactorPos.Children.Length;
        for (var i = 0; i < 20; i++)
        {
            // It begins with the star shirt because the check shirt is already on, so each click
            // is a real change. The pause is shorter than the one in Change, to let changes follow
            // closely on each other.
            Person.Click(i % 2 == 0 ? "Star shirt" : "Check shirt");
            Person.Wait(0.1f);
        }
        Assert.Equal(people, Room.charactorPos.Children.Length);
    }

    [Fact]
    public void New_make_up_comes_bit_by_bit()
    {
        const int hearts = 15102, makeUpTask = 2;
        OpenInGarden();
        Room.OnlyChangePartData(hearts);
        Room.LoadOtherThings("dressing/NewLook", 0.3f, makeUpTask, 1);
        // The effect isn't there at once. It comes while time passes, which is why it is fetched
        // only after the wait.
        Assert.Null(Room.preson!.GetBelow<QmSetVector4Effect>());
        Person.Wait(1);
        var change = Room.preson!.GetBelow<QmSetVector4Effect>()!;
        // After one second the value is on its way, and after two it has arrived at 1. The range
        // is wide because frames don't fall on exact times.
        Assert.InRange(change.vectorValue.X, 0.2f, 0.8f);
        Person.Wait(1);
        Assert.Equal(1, change.vectorValue.X);
        // The effect must work on the very material that the renderer shows. On a copy the value
        // would rise and nobody would see it.
        Assert.Same(change.qm, change.Get<SkinnedMeshRenderer>()!.Materials[0]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Other_hair_keeps_the_colour_that_was_chosen()
    {
        const int flowerCrown = 11022, black = 1015;
        OpenInGarden();
        // A colour is chosen by its place in the textureId list of the hair that is worn, so the
        // place has to be looked up.
        Room.ChangePartTexture(Hair().id, Hair().textureId.IndexOf(black));
        Room.OnlyChangePartData(flowerCrown);
        Assert.Equal(flowerCrown, Hair().id);
        // Another piece may have black at another place in its list. So the colours are compared,
        // not the indices.
        Assert.Equal(black, Hair().textureId[Room.ClothingTextureIndexForId(flowerCrown)]);

        // Hair is of type 110 or 111. It is read from what is worn now, so it gives the flower
        // crown after the change.
        static ClothingConfig Hair() => Room.GetClothingIds().Select(ClothingConfigUtility.Instance.Get).First(static thing => thing?.type is 110 or 111)!;
    }

    void ChooseKind(string picture)
    {
        // The kinds are found by their picture instead of by a text. The search takes only images
        // that are running, and fails the test if there is none.
        Person.Click(Person.PlaceOf(Scenes.FindAll<Image>().Find(image => image.IsRunning && image.Sprite?.Name == picture)!.Object));
        Pass(0.6f);
    }

    [Fact]
    public void Of_a_costume_only_what_is_chosen_anew_gives_way()
    {
        const int costume = 10002, crown = 11102, cape = 22152, trousers = 23152, shoes = 24102, shortHair = 11006, shirt = 22004;
        OpenInGarden();
        // The costume brings several pieces at once, among them the crown, cape, trousers and
        // shoes below.
        Room.OnlyChangePartData(costume);
        ChooseKind("wear_hair");
        Person.Click("Short hair");
        Pass(0.6f);
        Assert.DoesNotContain(crown, Room.GetClothingIds());
        // Except leaves what is expected but not worn, so empty means that all four are there.
        // Further pieces don't matter.
        Assert.Empty(new[] { shortHair, cape, trousers, shoes }.Except(Room.GetClothingIds()));
        ChooseKind("wear_top");
        Person.Click("Check shirt");
        Pass(0.6f);
        // The cape is no longer asked for, as the shirt is chosen anew. Trousers and shoes of the
        // costume must stay, and so must the hair chosen before.
        Assert.Empty(new[] { shortHair, shirt, trousers, shoes }.Except(Room.GetClothingIds()));
    }

    [Fact]
    public void A_hat_that_is_somebody_elses_by_now_becomes_ones_own()
    {
        const int boys = 11002, girls = 11047;   // the same straw hat
        ComeToGarden();
        // A copy is changed, so that the new hat reaches the service only through SaveMakeUp.
        var outfit = MakeUpService.Instance.GetMakeUpDataCopy(Tansy);
        outfit.hair = boys;
        // Saved before the room opens and kept from the server: the room has to find the boys' id
        // in the outfit and put the girls' in its place.
        MakeUpService.Instance.SaveMakeUp(Tansy, outfit, [], Tansy, sendServ: false);
        OpenAgain();
        Assert.Contains(girls, Room.GetClothingIds());
    }

    [Fact]
    public void Grass_hides_no_shoes()
    {
        ComeToGarden();
        var lawn = Scenes.FindAll<SpriteField>().Find(static field => !field.IsLying && field.Area.X > 8)!;
        var main = AgentService.Instance.MainAgent!.Transform;
        // The tuft nearest to the character, who is then put half a unit from it, so that it would
        // stand before the shoes.
        var tuft = lawn.Standing.Select(static tuft => tuft.Foot).MinBy(foot => Vector3.Distance(foot, main.Position));
        main.Position = tuft + new Vector3(0, 0, 0.5f);
        OpenAgain();
        // If there is no clearing at all, the value is null and this fails, too. Once the room is
        // closed the clearing must be gone, or the lawn would keep a gap.
        Assert.True(lawn.Clearing?.Contains(tuft));
        Person.Click("Sheet/Close");
        Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
        Assert.Null(lawn.Clearing);
    }

    [Fact]
    public void No_lamp_grows_out_of_a_hat()
    {
        OpenInGarden();
        var lamp = Scenes.FindObject("Lamp")!.GetBelow<MeshRenderer>()!;
        // The lamp is put 5 units behind the room on the Z axis, where it would be seen over the
        // character. It is only switched off, and must be on again afterwards.
        lamp.Transform.Position = Room.Transform.Position + new Vector3(0, 0, 5);
        Pass(0.1f);
        Assert.False(lamp.Enabled);
        Person.Click("Sheet/Close");
        Until("the garden is back", static () => Person.Sees("Ways/Signpost") && !MakeUpService.Instance.MakeupBase.Alive());
        Assert.True(lamp.Enabled);
    }

    [Fact]
    public void Nobody_goes_without_clothes()
    {
        OpenInGarden();
        // Types 220 and 221 exclude each other, and 230 goes together with 220 only. Changes among
        // these three are the ones that could leave somebody half dressed.
        var things = ClothingConfigUtility.Instance.Data.Values.Where(static thing => thing.type is 220 or 221 or 230).ToList();
        for (var i = 0; i < 40; i++)
        {
            // Steps of seven mix the kinds more than the order of the table would, and each run
            // takes the same path, so a failure can be repeated.
            Room.OnlyChangePartData(things[i * 7 % things.Count].id);
            var worn = Room.GetClothingIds().Select(static id => ClothingConfigUtility.Instance.Get(id)?.type ?? 0).ToList();
            Assert.Equal(1, worn.Count(static type => type is 220 or 221));
            // With 220 exactly one 230 must be worn, and with 221 none. An id that isn't in the
            // table counts as type 0 and disturbs neither sum.
            Assert.Equal(worn.Contains(220) ? 1 : 0, worn.Count(static type => type == 230));
        }
    }
}
