/*
 * Checks the looks a placed thing can take on and what hangs on them: films, animations, effects,
 * companions and sounds, besides a few components tried on bare objects. Most tests begin with
 * MeetFlowers, which sets the progress of the story, enters the garden and returns the flowers at
 * the brook. Add then hangs a component under test on a thing, and the test drives it by clicks,
 * events, script calls or the player's finger. Waits between the steps let animations and panels
 * catch up.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Physics;
using Xunit;

namespace Tests.Gardens;

/// <summary>Things of the garden that do more than look different.</summary>
public class LooksTests : GameTest
{
    /// <summary>
    /// The first two are ids of placed things, the other two ids of looks for the flowers at the
    /// brook.
    /// </summary>
    const int Brook = 3009, LetterBox = 3001, Mixed = 101, Tulips = 102;

    /// <summary>The flowers at the brook are there, and the player stands before them.</summary>
    static SceneObject MeetFlowers()
    {
        // The handler has to be registered before the garden is entered, since the event comes on
        // the way in and the progress set here decides what is placed.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => TaskService.Instance.ClientData.LastFinishedTask = 10004);
        EnterGarden();
        AgentService.Instance.MainAgent!.SetWorldPosition(new(3.9f, 0, -2.4f));
        Person.Wait(2);
        return Placed(Brook);
    }

    /// <summary>
    /// What isn't placed gives null from the lookup, and the test then fails right here. Ask
    /// IsThere-like questions through the service itself instead.
    /// </summary>
    static SceneObject Placed(int id) => TaskObjectService.Instance!.GetTableTaskPrefabById(id)!.Object;

    /// <summary>
    /// Inactive children are searched too, so a highlight that is merely hidden still counts as
    /// shining.
    /// </summary>
    static bool Shines(int id) => Placed(id).GetBelow<Highlight>(inactiveToo: true) is not null;

    /// <summary>Components read what their content says when they wake.</summary>
    static T Add<T>(SceneObject parent, string name, Action<T> content) where T : Component, new()
    {
        // Created inactive, so that adding the component doesn't wake it before its content is
        // set.
        var thing = new SceneObject(name, parent.Transform) { ActiveSelf = false };
        var made = thing.Add<T>();
        content(made);
        // Now the component wakes and finds its content, along with whatever other components the
        // content has added.
        thing.ActiveSelf = true;
        return made;
    }

    [Fact]
    public void A_ring_closes_around_what_is_held()
    {
        // The point is moved off the middle of the flowers, and is turned into a place on the
        // screen only after MeetFlowers has let the camera settle for 2 seconds.
        var flowers = MeetFlowers().Transform.Position + new Vector3(-0.7f, 0.1f, 0);
        var seen = Camera.Main!.WorldToScreen(flowers);
        var finger = new Vector2(seen.X, seen.Y);
        Input.Post(new InputEvent(InputKind.PointerMove, finger));
        Input.Post(new InputEvent(InputKind.PointerDown, finger));
        // The ring is already there after 0.35 seconds. The finger rests for 0.35 + 0.4 = 0.75
        // seconds in all, which is long enough for the looks to open.
        Person.Wait(0.35f);
        Assert.True(Vector2.Distance(finger, Person.PlaceOf("Ring")) < 2);
        Person.Wait(0.4f);
        Input.Post(new InputEvent(InputKind.PointerUp, finger));
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Ring"));
        Assert.Contains("Violet haze", Person.Reads());
        Assert.False(Person.Sees("NPC/Tansy"));   // nobody stands before it
        Assert.True(Shines(Brook));

        // Taking a look closes the sheet, which brings the character back and puts out the
        // highlight.
        Person.Click("Looks(Clone)/Sheet/Take");
        Person.WaitUntil("the player's character is back", static () => Person.Sees("NPC/Tansy"));
        Assert.False(Shines(Brook));
        Assert.Empty(Errors);
    }

    /// <summary>The stage: a tap offers its musician, a finger that rests its roofs.</summary>
    [Fact]
    public void What_somebody_can_be_called_to_has_looks_as_well()
    {
        const int stage = 3062, stageTask = 10016, circus = 163;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => TaskService.Instance.ClientData.LastFinishedTask = stageTask);
        EnterGarden();
        var touched = Placed(stage).GetBelow<LogicAnimation>()!;
        // The long press opens the looks first, so that the tap after it comes while they are open
        // and must not bring the offer.
        touched.OnLongPress();
        Person.Wait(0.5f);
        touched.OnClick();
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Offer"));     // not now
        Person.Click("A very small circus");
        Person.Click("Looks(Clone)/Sheet/Take");
        Person.Wait(1);
        Assert.Equal(circus, TaskService.Instance.SkinOf(stage));

        // The same tap as before, but with the looks closed it does bring the offer. So it was the
        // open sheet that held it back, and not a missing musician.
        touched.OnClick();
        Person.Wait(0.5f);
        Assert.True(Person.Sees("Offer"));
        Assert.Empty(Errors);
    }

    /// <summary>It is in the way of other looks, and comes back when one is chosen or none.</summary>
    [Fact]
    public void A_look_can_show_a_film()
    {
        var flowers = MeetFlowers();
        var film = Add<LogicObjectPrefabSkinVideoPlayer>(flowers, "Screen", static player =>
        {
            // This ties the film to the flowers, whose looks it has to make way for.
            player.prefabId = Brook;
            // Renderer, film and controller are added while the object is still inactive, so they
            // are in place when the player wakes.
            player.Object.Add<MeshRenderer>().Material = new Material("Toon");
            player.Object.Add<FilmPlayer>().Film = Assets.Load<Film>("samples/Match");
            player.Object.Add<VideoController>();
        });
        Person.Wait(0.1f);
        film.OnClick();
        Person.WaitUntil("the film is seen", () => film.Get<MeshRenderer>()!.Enabled);

        film.OnLongPress();
        // The film and the flowers are both pressed, as they share the place. The film has to
        // vanish while the looks are open.
        flowers.GetBelow<LogicObjectPrefabSkin>()!.OnLongPress();
        Person.Wait(0.5f);
        Assert.False(film.Object.ActiveSelf);
        Person.Click("All tulips");
        Person.Click("Take");
        Person.Wait(0.5f);
        // The screen is back, but the film doesn't go on by itself; it would need another tap.
        Assert.True(film.Object.ActiveSelf && !film.Get<FilmPlayer>()!.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Things_move_along_with_others_and_follow_a_look_that_an_item_has_brought()
    {
        var (flowers, box) = (MeetFlowers(), Placed(LetterBox));
        // One with nothing configured has to survive waking and being destroyed. It is gone at
        // once, so only the one added next answers to the flowers.
        Add<PrefabObjectBroadcastAni>(flowers, "None", static _ => { }).Object.DestroyNow();
        var tells = flowers.Add<PrefabObjectBroadcastAni>();
        // A tap on the flowers sends Browse on to the letter box as well, within the same call,
        // which is why the assertion below needs no wait.
        tells.configs.Add(new() { parameter = "Browse", taskPrefabIds = [LetterBox, Brook] });
        tells.timelines.Add(new() { skinId = Mixed, events = { new() { prefabId = LetterBox, time = 0.5f } } });
        var moves = box.GetBelow<PrefabAnimationEngine>()!;
        // The parameter ItemSkin plays the state Browse. The start event reports the parameter and
        // not the state, so the two can be told apart in the list at the end.
        moves.data.parameters.Add(new() { parameter = "ItemSkin", state = "Browse" });
        var played = new List<string>();
        moves.AnimationStartEvent += played.Add;
        Person.Wait(0.1f);
        flowers.GetBelow<LogicObjectPrefabSkin>()!.OnClick();
        Assert.Equal(["Browse"], played);

        var follows = box.Add<PrefabObjectNewDAN>();
        follows.itemIds = [1];
        // Init hides the box until the animation of the item's look reaches it.
        follows.Init(box.Get<PrefabObject>()!);
        Assert.False(box.ActiveSelf);
        // The timeline has its event for the box at 0.5 seconds. After 0.3 seconds the box is
        // still on the culled layer; after 0.3 + 0.4 = 0.7 seconds it is on the default one and
        // has played ItemSkin.
        TaskService.Instance.EventManager.RaiseEventOfPrefab(TaskEvents.AnimationWithName, Brook, new EventArgsPrefabPlayAnimationWithName("ItemSkin"));
        Person.Wait(0.3f);
        Assert.Equal(LayerUtil.Culling, box.Layer);
        Person.Wait(0.4f);
        Assert.Equal((LayerUtil.Default, "ItemSkin"), (box.Layer, played[^1]));
    }

    /// <summary>It is told once. Who wore it when nothing was asked for keeps it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_look_is_earned_and_told(bool wears)
    {
        const int hives = 3058, toadstools = 155, hiveTask = 10014, level = 60;
        static kSkinStatus Status() => TaskService.Instance.skins.GetSkinStatus(toadstools);
        static bool IsTold() => Person.Reads().Contains("Toadstools for the bees");
        // The look has to be chosen as soon as the data is loaded, before the garden works out
        // which looks are earned. Later it would no longer count as worn from the beginning.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnAllClientDataLoaded, _ =>
        {
            if (wears) DataSyncController.Instance.GetLogicData<PrefabSkinClientData>().OnSkinSelected(hives, toadstools);
        });
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => TaskService.Instance.ClientData.LastFinishedTask = hiveTask);
        EnterGarden();
        Person.Wait(1);
        // Who wears the look has it unlocked without being told. For anybody else its condition is
        // still open, so there is nothing to tell either.
        Assert.Equal((wears ? kSkinStatus.Unlocked : kSkinStatus.SkinConditionNotSatisfied, false), (Status(), IsTold()));
        if (wears) return;

        // One level beyond the 60 is reached, here index 61, and the garden is loaded again so
        // that it notices.
        PlayerController.Instance.CurrentLevel = GameLevelExport.GetIDByIndex(level + 1);
        Run("require('loading').go('Garden')");
        Person.WaitUntil("it is shown", IsTold, 30);
        Assert.Equal(kSkinStatus.Unlocked, Status());
        Person.Wait(1);     // it has arrived
        // Stays 0 until a look is tried on the hives. The handler is registered before the tap on
        // the button, or the event would be missed.
        var tried = 0;
        TaskService.Instance.EventManager.RegisterEventOfPrefab(TaskEvents.SetSelectedSkin, hives, args => tried = ((EventArgsPrefabSelectedSkin)args!).skinId);
        Person.Click("Show me!");
        Person.WaitUntil("its looks can be chosen", static () => Person.Reads().Contains("Toadstools"), 30);
        Person.Wait(0.5f);
        Assert.Equal(toadstools, tried);
        Person.Click("Looks(Clone)/Sheet/Take");
        Person.Wait(0.5f);
        Assert.Equal(toadstools, TaskService.Instance.SkinOf(hives));
        // Another visit to the garden must not tell it again. The 6 seconds give the message time
        // to appear if it were to.
        Run("require('loading').go('Garden')");
        Person.Wait(6);
        Assert.False(IsTold());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_look_can_have_an_effect_that_comes_with_its_animations()
    {
        var flowers = MeetFlowers();
        var moves = flowers.GetBelow<PrefabAnimationEngine>()!.Object;
        // The effect is tied to the look named Tulips, so the start of Browse alone must not bring
        // it under the other look.
        moves.Add<AnimEffectComponent>().EffectParams.Add(new()
        {
            Event = AnimEffectData.EventType.Start, AnimationParameter = "Browse", skin = true,
            selectSkinDatas = { new() { skinName = "Tulips", effectId = 10001, skinOccurance = AnimEffectData.SelectSkinOccurance.Garden } },
        });
        // Each call taps the flowers anew and then looks for the effect among the children of the
        // animated object, so it both causes and checks.
        bool Sparkles()
        {
            flowers.GetBelow<LogicObjectPrefabSkin>()!.OnClick();
            Person.Wait(0.2f);
            return moves.Transform.Find("Treasure(Clone)") is not null;
        }
        Assert.False(Sparkles());
        TaskObjectExport.SelectSkin(Tulips, Brook);
        Person.Wait(1);
        Assert.True(Sparkles());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Each_look_has_its_companion()
    {
        // Both ids must belong to things that are not placed yet, or their presence would say
        // nothing about the companions.
        const int jetty = 3052, bench = 3054;   // whatever isn't there yet
        var flowers = MeetFlowers();
        Add<NodePrefabSkinDynamicEffect>(flowers, "Companions", static companions =>
        {
            companions.prefabId = Brook;
            companions.skinEffects.Add(new() { skinId = Mixed, effectPrefabId = jetty, taskId = 10004 });
            companions.skinEffects.Add(new() { skinId = Tulips, effectPrefabId = bench, taskId = 10004 });
        });
        bool IsThere(int id) => TaskObjectService.Instance!.GetTableTaskPrefabById(id) is not null;
        // The refresh makes the companions follow the present look, which is the mixed one, so
        // only the jetty comes.
        TaskObjectExport.RefreshTaskStatus(10004);
        Assert.Equal((true, false), (IsThere(jetty), IsThere(bench)));
        TaskObjectExport.SelectSkin(Tulips, Brook);
        // The swap is done when SelectSkin returns: the bench has come and the jetty has gone,
        // without a wait.
        Assert.Equal((false, true), (IsThere(jetty), IsThere(bench)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_treasure_box_opens_once_when_scripts_say_so()
    {
        var garden = MeetFlowers().Transform.Parent!.Object;
        var box = Add<NodePrefabObjectSkinTicket>(garden, "Box", static box =>
        {
            // The id picks out this box when scripts report that one has been dealt with.
            box.id = 7;
            box.skinCouponBoxCollider = box.Object.Add<BoxCollider>();
        });
        // A box can't be touched until the first event. That event switches its collider on and
        // puts one child into it.
        Assert.False(box.skinCouponBoxCollider!.Enabled);
        Run("GameEventManagerExport.SendEvent('OnSkinCouponTreasureBoxGet')");
        Assert.Equal((true, 1), (box.skinCouponBoxCollider.Enabled, box.Transform.Children.Length));
        // The event names another box, 8 instead of 7, so this one has to stay open to touch.
        Run("GameEventManagerExport.SendEvent('OnSkinCouponTreasureBoxProcessed', { id = 8 })");
        Assert.True(box.skinCouponBoxCollider.Enabled);
        Run("GameEventManagerExport.SendEvent('OnSkinCouponTreasureBoxProcessed', { id = 7 })");
        Person.Wait(1.2f);
        // Both have to be off: the collider, and after the wait the object itself.
        Assert.False(box.skinCouponBoxCollider.Enabled || box.Object.ActiveSelf);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Camera")]
    [InlineData("EffectCamera")]
    public void Rain_falls_wherever_the_player_looks(string whom)
    {
        MeetFlowers();
        var rain = new SceneObject("Rain");
        PrefabObjectFollowTarget.Follow(rain, whom);
        Person.Wait(0.1f);
        // Whichever of the two names is given, the rain ends up exactly where the main camera is.
        Assert.Equal(Camera.Main!.Transform.Position, rain.Transform.Position);
    }

    [Fact]
    public void What_a_task_has_made_is_heard_from_then_on()
    {
        MeetFlowers();
        var water = new SceneObject("Water");
        var heard = Add<NodePrefabObjectAudio>(water, "Sounds", sounds =>
        {
            // The sounds come from the audio component of this object, which the test reads below.
            sounds.audioGameObject = water;
            // Task 10004 is the one MeetFlowers reports as finished last, so its sound is heard as
            // soon as the component wakes.
            sounds.audios.Add(new() { taskId = 10004, audioId = 10031 });
            sounds.audios.Add(new() { taskId = 10003, audioId = 10012 });
        });
        Assert.Equal("Collect", water.Get<AudioComponent>()!.stayEvent);
        // The task is marked as complete first and announced after that, and its sound then takes
        // the place of the earlier one.
        TaskService.Instance.SetTaskDataComplete(10003, true);
        TaskObjectExport.OnTaskCancelOrComplete(10003, true);
        Assert.Equal("Notice", water.Get<AudioComponent>()!.stayEvent);
        Assert.True(heard.IsRunning);
    }

    [Fact]
    public void Parts_of_a_thing_move_as_its_task_says()
    {
        var thing = new SceneObject("Thing");
        var part = new SceneObject("TaskEffect", thing.Transform);
        // Player and clips sit on the child, while Play is called on the parent's component, which
        // has to find them there.
        var (player, clips) = (part.Add<ClipPlayer>(), part.Add<PrefabEffectTaskAnimationConfig>());
        clips.configs.Add(new() { stateName = "New", clip = new Clip("Glow", 9) });
        var effects = thing.Add<PrefabEffectTask>();
        // No clip is configured for Old, so the call does nothing and the player stays empty.
        effects.Play("Old");
        Assert.Null(player.Current);
        effects.Play("New");
        Assert.Equal("Glow", player.Current?.Clip.Name);
    }
}
