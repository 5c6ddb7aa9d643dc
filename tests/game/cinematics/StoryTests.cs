/*
 * Plays scenes of the garden through the same buttons, keys and texts that a player has, and
 * checks that the game is whole afterwards. The constructor enters the garden, Play starts a scene
 * as the main cinematic, and Person waits for texts and clicks. Scene gives the running sequence,
 * or null once there is none. Many tests finish with IsBackInTheGarden, which also demands an
 * empty error list, so expected errors must be checked and cleared first. Some tests read the
 * tables and scene templates without playing them.
 */
using System.Numerics;
using Engine.Drawing;
using tbl;
using Xunit;

namespace Tests.Cinematics;

/// <summary>Scenes of the story in the garden, as players see them.</summary>
public class StoryTests : GameTest
{
    const int TaskScene = 2;

    static GameCinematicService Player => GameCinematicService.Instance;

    static FSequence? Scene => Player.Find(Player.MainCinematicId);

    public StoryTests()
    {
        EnterGarden();
        Gather();
    }

    /// <summary>
    /// A result above 0 means that the scene has started; anything else fails the test at once.
    /// </summary>
    static void Play(string path) => Assert.True(GameCinematicExport.PlayMainCinematic(1, path, TaskScene, false) > 0);

    /// <summary>Passes over the way that the scene asks the player to go.</summary>
    static bool HasWalked()
    {
        // The result is always true, so the call can stand in front of a real condition and is
        // repeated each time that condition is polled.
        if (Person.Reads().Contains("Tap where to walk")) GameCinematicExport.SetGoalSkip();
        return true;
    }

    /// <summary>The player has the garden again, with everything that lives in it.</summary>
    void IsBackInTheGarden()
    {
        // The hall has to be visible and the skip button gone before the rest is worth checking.
        // An agent that is still possessed would stay under the control of a scene that is over.
        Person.WaitUntil("the hall is there again", static () => Person.Sees("Levels") && !Person.Sees("Skip"));
        Assert.False(Player.IsPlayingMainSequence());
        Assert.Equal([], AgentService.Instance.Agents.Where(static agent => agent.state == Agent.State.Possessed).Select(static agent => agent.npcName));
        Assert.Equal([], Errors);
    }

    [Fact]
    public void A_talk_waits_for_the_player_and_leads_on()
    {
        Play("cinematics/LanternTulip");
        Person.WaitUntil("Tansy speaks", static () => HasWalked() && Person.Reads().Exists(static text => text.StartsWith("Basil!")));
        Person.Wait(5);
        // The wait before this shows that time alone does not carry the talk on.
        Assert.True(Scene!.IsPaused);
        Person.Click("Touch");
        Person.WaitUntil("Basil answers", static () => Person.Sees("Speech") && Person.Reads().Contains("Basil"));
        Person.Wait(0.3f);
        Person.Click("Touch");   // he may say it all at once
        Person.Wait(0.1f);
        // The second tap completes the line instead of passing over it, so the last words of the
        // same line must now be there.
        Assert.Contains(Person.Reads(), static text => text.EndsWith("home</color>."));
        for (var i = 0; i < 3; i++)
        {
            Person.WaitUntil("the next line is read", static () => Person.Sees("Speech/Next"));
            Person.Click("Touch");
            Person.Wait(0.2f);
        }
        IsBackInTheGarden();
    }

    /// <summary>Whoever began to talk a moment too early would do so for as long as the player reads what another says.</summary>
    [Fact]
    public void While_a_line_waits_to_be_read_nobody_but_its_speaker_talks()
    {
        // Several rows may name the same scene, so each path is checked once.
        foreach (var path in TableCinematicInfoUtility.Instance.Data.Values.Select(static row => row.sequence_name).Distinct())
        {
            var scene = ResourceService.Instance.GetResourceLoader(ResourceType.Cinematic)!.Load<SceneObject>(path)!;
            var gestures = scene.GetAllBelow<FSetAnimatorTriggerEvent>().FindAll(static gesture => gesture.TriggerName == "Talk");
            foreach (var talk in scene.GetAllBelow<FShowDialogueGroupEvent>())
                foreach (var (i, line) in DialogueGroupUtility.Instance.Get(talk.DialogueGroupID)!.dialogue_ids.Index())
                {
                    // A line is stored as "Speaker: words", and the part before the colon is the
                    // name to compare.
                    var speaker = Texts.Of($"Line_{line}").Split(':')[0];
                    // A line waits on the last frame of its share of time. For example, with a
                    // talk at 1, a fade of 0.5, 2 for each line and 30 frames a second, the first
                    // line waits at 1 + 0.5 + 2 - 1/30, about 3.47.
                    var waits = talk.At + (talk.EnableMovieSytle ? talk.FadeInTime : 0) + (i + 1) * talk.EventTime - 1f / scene.Get<FSequence>()!.FrameRate;
                    // A gesture counts while it has begun and not yet ended at that moment. Owners
                    // are paths such as "NPC/Tansy", of which only the last part is the name.
                    var others = gestures.FindAll(gesture => gesture.At <= waits && waits < gesture.At + gesture.Lasts).Select(static gesture => gesture.Get<FTimeline>()!.Owner.Split('/')[^1]).Where(who => who != speaker);
                    // Path and line stand on both sides only so that a failure says where it
                    // happened.
                    Assert.Equal((path, line, ""), (path, line, string.Join(", ", others)));
                }
        }
    }

    [Fact]
    public void Nothing_opens_over_a_line_that_waits_to_be_read()
    {
        foreach (var path in TableCinematicInfoUtility.Instance.Data.Values.Select(static row => row.sequence_name).Distinct())
        {
            var scene = ResourceService.Instance.GetResourceLoader(ResourceType.Cinematic)!.Load<SceneObject>(path)!;
            // These are the kinds of events that count as opening something over the talk. A new
            // kind has to be added here to be checked.
            var opened = scene.GetAllBelow<FEvent>().FindAll(static happening => happening is Interlude or FTaskObjectEraseBlack or FMailPanel);
            foreach (var talk in scene.GetAllBelow<FShowDialogueGroupEvent>())
            {
                var begins = talk.At + (talk.EnableMovieSytle ? talk.FadeInTime : 0);
                var ends = begins + DialogueGroupUtility.Instance.Get(talk.DialogueGroupID)!.dialogue_ids.Count * talk.EventTime;
                // The end is not included: a talk at 1 with three lines of 2 and no fade runs to
                // 7, and a panel that opens at exactly 7 is allowed.
                Assert.Equal((path, talk.DialogueGroupID, ""), (path, talk.DialogueGroupID, string.Join(", ", opened.FindAll(panel => begins <= panel.At && panel.At < ends).Select(static panel => $"{panel.GetType().Name} at {panel.At}"))));
            }
        }
    }

    /// <summary>Also what was carved before the player could read; jokes about a letter are told to those whose name has it.</summary>
    [Theory]
    [InlineData("Tansy", "M + T", "Monday and Tuesday. Post days.")]
    [InlineData("Rosie", "M + R", "A <color=#d9317f>sum</color>. Nobody ever finished it.")]
    public void Everybody_calls_the_player_by_name(string name, string carved, string joke)
    {
        // The name is set before the scene starts, so that its texts can use it. Both the carved
        // letters and the joke depend on its first letter.
        PlayerController.Instance.PlayerDataService.PlayerName = name;
        Play("cinematics/Bench");
        var read = new HashSet<string>();
        Person.WaitUntil("the joke is told", () =>
        {
            // Texts vanish again, so whatever is visible at each poll is gathered and compared at
            // the end.
            read.UnionWith(Person.Reads());
            if (Person.Sees("Speech/Next")) Person.Click("Touch");
            return read.Contains(joke);
        }, 60);
        // The first set must be contained in the second; other texts that were read do no harm.
        Assert.Superset(new HashSet<string> { name, carved }, read);
    }

    /// <summary>Here they may turn it by 60 degrees to either side.</summary>
    [Theory]
    [InlineData(0, -90)]
    [InlineData(-40, -50)]
    [InlineData(160, -150)]
    public void After_a_scene_the_camera_looks_where_players_could_have_turned_it(float turn, float angle)
    {
        Play("cinematics/LanternTulip");
        Person.Wait(1);
        Camera.Main!.Transform.LocalEuler = new(20, turn, 0);
        GameCinematicExport.Stop(GameCinematicExport.GetCurSequenceID(), 0, false);
        IsBackInTheGarden();
        Person.Wait(2);
        // The angle shown is -90 minus the turn, kept within -150 and -30. A turn of -40 gives
        // -50. A turn of 160 gives -250, which is the same as 110, and the nearer limit to that is
        // -150.
        Assert.Equal(angle, WorldInputManager.Instance!.worldController.camera_show_angle, 0.1f);
    }

    [Theory]
    [InlineData("cinematics/Swing")]
    [InlineData("cinematics/Fence")]   // nobody can stand where she sits
    public void Who_has_no_part_in_a_scene_is_not_seen_and_who_rides_comes_down_again(string path)
    {
        static Transform Who(string name) => Scenes.FindObject("NPC/" + name)!.Transform;
        // The layer is remembered before the scene hides Willow. It also serves as the expected
        // layer of Clover, who takes part and stays visible.
        var layer = Who("Willow").Object.Layer;
        Play(path);
        Person.Wait(5);
        Assert.True(Who("Clover").Position.Y > 0.2f);
        Assert.Equal((layer, LayerUtil.Culling), (Who("Clover").Object.Layer, Who("Willow").Object.Layer));
        Press(Key.Escape);
        IsBackInTheGarden();
        // Skipping must undo both changes: Clover is down on the ground again and Willow is on her
        // old layer.
        Assert.Equal((0, layer), (Who("Clover").Position.Y, Who("Willow").Object.Layer));
    }

    [Fact]
    public void Who_is_made_anew_with_other_clothes_is_still_seen()
    {
        Play("cinematics/Swing");
        // While the line waits the scene stands still, so the exchange below can't be mixed up
        // with its end.
        Person.WaitUntil("a line waits to be read", static () => Scene is { IsPaused: true });
        var old = Scenes.FindObject("NPC/Clover")!;
        // The new figure has the same name and parent as the old one, so a scene that looks people
        // up by name can find her again.
        var dressed = new SceneObject("Clover", old.Transform.Parent);
        old.DestroyNow();
        Person.Wait(0.1f);
        Assert.NotEqual(LayerUtil.Culling, dressed.Layer);
    }

    [Fact]
    public void Who_visits_the_garden_during_a_scene_is_neither_seen_nor_heard()
    {
        Play("cinematics/Swing");
        Person.WaitUntil("a line waits to be read", static () => Scene is { IsPaused: true });
        var visitor = RandomNPCUtility.Instance.Data.Values.First(static row => row.garden == 1).npc_pool[0];
        _ = RandomAgentService.LoadRandomNpc(visitor);
        // The visitor is not there at once after loading, so the test has to wait until the name
        // is known.
        Person.WaitUntil("the visitor has come", () => NPCHolders.Instance.GetTarget(visitor.npc_name) is not null);
        Person.Wait(0.1f);
        var guest = NPCHolders.Instance.GetTarget(visitor.npc_name)!;
        Assert.Equal(LayerUtil.Culling, guest.Layer);
        // Any unit with popup texts will do, since the bubble must stay away whatever it would
        // say.
        guest.Get<PopupChat>()!.ShowPopup(AIUnitUtility.Instance.Data.Values.First(static unit => unit.random_popup_text_json is { Length: > 0 }));
        Person.Wait(0.1f);
        Assert.False(Person.Sees("All/Bubble"));
        Press(Key.Escape);
        IsBackInTheGarden();
        // Being hidden lasts only as long as the scene, also for someone who arrived after it had
        // begun.
        Assert.Equal(LayerUtil.NPC, guest.Layer);
    }

    [Fact]
    public void A_walk_ends_at_its_mark_however_slow_the_walker()
    {
        Play("cinematics/LanternTulip");
        var walk = Scene!.Object.GetAllBelow<FNpcMoveEvent>().Find(static walk => walk.Get<FTimeline>()!.Actor!.Object.Name == "Basil")!;
        var walker = AgentService.Instance.GetAgent("Basil")!;
        // At this speed he can't cover the distance in the time of the event, so the event itself
        // has to bring him to his mark.
        walker.navMeshAgent!.Speed = 0.2f;
        Person.WaitUntil("the walk is over", () => HasWalked() && walk.HasFinished);
        Assert.True(Vector3.Distance(walk.endPosition, walker.GetWorldPosition()) < 0.01f, $"{walker.GetWorldPosition()}");
    }

    [Fact]
    public void Who_is_only_shown_stays_there()
    {
        var people = AgentService.Instance.Agents.Count;
        // The object stays inactive until the character number is set, so the component is
        // complete when it becomes active.
        var place = new SceneObject("Cat") { ActiveSelf = false };
        place.Transform.Position = new(3, 0, 1);
        var cat = place.Add<Vxf.DressedCharacter>();
        cat.Character = 2102;
        place.ActiveSelf = true;
        Person.Wait(20);
        // The cat must not be counted as an agent, and it must not have moved during the long
        // wait.
        Assert.Equal((people, place.Transform.Position), (AgentService.Instance.Agents.Count, cat.Shown!.Transform.Position));
    }

    [Fact]
    public void Who_was_hidden_during_a_scene_comes_back_beside_those_whom_it_has_left_there()
    {
        var (clover, bruno) = (AgentService.Instance.GetAgent("Clover")!, AgentService.Instance.GetAgent("Bruno")!);
        var place = new Vector3(9, 0, 0.2f);   // beside the fountain on which she sits
        bruno.SetWorldPosition(place);
        Play("cinematics/Fountain");
        Person.Wait(1);
        Press(Key.Escape);
        Person.WaitUntil("the scene is over", static () => Scene is null);
        Assert.True(Vector3.Distance(place, clover.GetWorldPosition()) < 0.1f);
        // Clover is left where Bruno had stood, so he comes back at least 0.8 away from that place
        // but no further than 4.
        Assert.InRange(Vector3.Distance(place, bruno.GetWorldPosition()), 0.8f, 4);
    }

    [Theory]
    [InlineData("cinematics/LanternTulip")]
    [InlineData("samples/Stagecraft")]
    public void A_scene_can_be_skipped_at_any_moment(string path)
    {
        // The fixed seed gives the same moments in each run, so a failure can be repeated.
        var moments = new Random(5);
        for (var i = 0; i < 12; i++)
        {
            Play(path);
            // The loop ends when up to 18 of waiting is used up or when the scene is over by
            // itself, whichever comes first.
            for (var until = moments.NextSingle() * 18; Scene is { } scene && until > 0; until -= 0.1f)
            {
                Person.Wait(0.1f);
                // Without this a line that waits for the reader would hold the scene, and later
                // moments would never be reached.
                if (scene.IsPaused) GameCinematicExport.ResumeMain();
            }
            // The key is pressed only while there is still a scene to skip.
            if (Scene is not null) Press(Key.Escape);
            Person.WaitUntil("nothing holds the scene", static () =>
            {
                if (Person.Sees("Ok")) Person.Click("Ok");   // the question for a name can't be skipped
                return Scene is null;
            });
            // Each round has to leave the garden in order, or the next scene would start from what
            // this one left behind.
            IsBackInTheGarden();
        }
    }

    [Theory]
    [InlineData("cinematics/Homecoming", "Sheet/Cards", "Sheet/Frame", "Sheet/Paragraph")]
    [InlineData("cinematics/Supper", "Sheet/Cards", "Sheet/Frame")]
    public void Who_skips_the_talk_still_gets_photographs_and_letters(string path, params string[] gifts)
    {
        Play(path);
        Person.Wait(1);
        // The gifts are listed in the order in which the scene gives them, and each press of
        // Escape leads only as far as the next one.
        foreach (var gift in gifts)
        {
            if (Person.Sees("Sheet/Frame")) Person.Click("Touch");   // the photograph has been seen
            Person.Wait(0.5f);
            Press(Key.Escape);   // also while the photograph is taken
            Person.WaitUntil(gift, () => Person.Sees(gift));
            Person.Wait(1);
            // After a further wait the gift must still be open and the scene still paused, so the
            // skip has not run past it.
            Assert.True(Scene is { IsPaused: true } && Person.Sees(gift));
        }
        GameCinematicExport.SkipMainToFrameEnd();
    }

    [Fact]
    public void Who_skips_the_film_of_the_beginning_still_sees_the_scene_behind_it()
    {
        Play("cinematics/LetterBox");
        Person.WaitUntil("the film is there", static () => Person.Sees("Film"));
        Press(Key.Escape);
        Person.Wait(0.2f);
        // The first skip takes away only the film. The scene behind it has to go on to its first
        // question.
        Assert.False(Person.Sees("Film"));
        Person.WaitUntil("the player is asked who comes", static () => Person.Reads().Contains("Who is coming?"));
        // This skip passes over the question but must stop at the next, which needs an answer.
        Person.Click("Skip");
        Person.WaitUntil("the next question comes all the same", static () => Person.Reads().Exists(static text => text.EndsWith("And what do your friends call you?")));
        Press(Key.Enter);   // as whoever has typed a name
        Person.WaitUntil("the letter can be read", static () => Person.Reads().Contains("Come home. The garden remembers you."));
        Person.ClickAway("Sheet/Salutation");
        Person.WaitUntil("the scene goes on with Tansy", static () => Scene!.IsPlaying);
        // The range shows that she has reached her mark although parts of the scene were skipped.
        Assert.InRange(AgentService.Instance.MainAgent!.Transform.Position.X, 2.9f, 3.4f);   // she has come to the letter box
        Press(Key.Escape);
        IsBackInTheGarden();
    }

    [Fact]
    public void What_the_player_answers_decides_how_a_talk_goes_on()
    {
        Play("samples/Stagecraft");
        Person.WaitUntil("Basil asks", static () => Person.Sees("Speech/Next"));
        Person.Click("Touch");
        Person.WaitUntil("there is a choice", static () => Person.Sees("Answers"));
        Person.Click("Roses!");   // whoever was still tapping to read on
        Person.Wait(1.2f);
        // The answer was clicked the moment it appeared. It must still be on offer, so that tap
        // did not choose it.
        Assert.Contains("Roses!", Person.Reads());
        // By now a click counts, and the reply must belong to this answer and not to the one
        // tapped too early.
        Person.Click("Something that glows!");
        Person.WaitUntil("Basil answers to that", static () => Person.Reads().Exists(static text => text.StartsWith("I wish I knew")));
    }

    /// <summary>One of them can't come: the others must not wait for ever.</summary>
    [Fact]
    public void A_scene_goes_on_when_everybody_who_walks_has_come_or_is_gone()
    {
        // The scene is built by hand, so it contains nothing but the walk.
        var sequence = new SceneObject("Walks").Add<FSequence>();
        sequence.Lasts = 1;
        var timeline = new SceneObject("Tansy", sequence.Transform);
        timeline.Add<FTimeline>().Owner = "NPC/Tansy";
        // Names and places are matched by position in their lists. Tansy walks as the owner of the
        // timeline, Basil and Nobody go along with her.
        var walk = timeline.Add<FNpcMoveInAiSequence>();
        (walk.targetPosition, walk.npcName, walk.npcPos) = (new(-1, 0, 1), ["Basil", "Nobody"], [new(-8, 0, 1), default]);
        sequence.Play();
        // The event pauses the sequence as soon as it begins, until the walkers are dealt with.
        Assert.True(sequence.IsPaused);
        Person.Wait(0.5f);
        // Basil is sent as far as x = -8, so he is removed while still on his way.
        AgentService.Instance.GetAgent("Basil")!.Object.DestroyNow();
        Person.WaitUntil("Tansy has come and the scene is over", () => sequence.IsFinished);
        Assert.True(System.Numerics.Vector3.Distance(AgentService.Instance.GetAgent("Tansy")!.Transform.Position, walk.targetPosition) < 1);
        // Only the name that could never be found is an error; Basil's disappearance is not.
        Assert.Contains("Nobody", Assert.Single(Errors));
    }

    /// <summary>Whoever leaves in the middle finds neither the scene nor its panel elsewhere.</summary>
    [Fact]
    public void A_scene_ends_with_the_place()
    {
        Play("cinematics/LanternTulip");
        Person.Wait(4);
        // The place is changed directly, without skipping or stopping the scene first.
        SceneManagerExport.LoadScene("Login");
        WaitFor("Login");
        Assert.False(Player.IsPlayingMainSequence());
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Skip"));
    }

    [Fact]
    public void Who_leaves_in_the_middle_of_a_talk_is_heard_at_once_where_he_comes()
    {
        Play("cinematics/LanternTulip");
        Person.WaitUntil("Tansy speaks", static () => HasWalked() && Person.Sees("Speech/Next"));
        Person.Click("Touch");
        Run("require('loading').go('Login')");
        WaitFor("Login");
        // There is no pause before this click: whatever is left of the talk must not catch it or
        // delay the way back to the garden.
        Person.Click("Play");
        WaitFor("Garden");
    }

    /// <summary>The story has only one way on: a task whose scene can't be played is done without it.</summary>
    [Fact]
    public void A_lost_scene_keeps_nobody_from_the_next_task()
    {
        const int kennel = 10010;
        var tasks = TaskService.Instance;
        Step();   // what is begun before the first frame belongs to the test, which then would wait for it in vain
        // The tasks that stand before this one in the garden's list are marked as done, so that it
        // is the next in turn.
        foreach (var earlier in tasks.taskInfos.gardens[1].taskIds.TakeWhile(static id => id != kennel)) tasks.SetTaskDataComplete(earlier, true);
        // The player gets just the stars that the task costs, so 0 at the end proves that it was
        // paid for once.
        PlayerController.Instance.AddStar(TableTaskUtility.Instance.Get(kennel)!.consume_star, PlayerDataOpType.GM);
        // The path in the loaded table now leads nowhere, which makes loading the scene fail.
        TableCinematicInfoUtility.Instance.Get(TableTaskUtility.Instance.Get(kennel)!.cinematic)!.sequence_name = "cinematics/Lost";
        TaskExport.StartTask(kennel);
        Person.WaitUntil("the task is done", static () => TaskService.GetTaskStatus(kennel) == (int)kTaskStatus.Complete);
        Assert.Equal(0, PlayerController.Instance.Star);
        // Errors are expected here, but each has to be about the lost scene. They are cleared
        // because the check below accepts none.
        Assert.All(Errors, static error => Assert.Contains("cinematics/Lost", error));
        Errors.Clear();
        IsBackInTheGarden();
        // The agents must be running again, even though no scene was there to end and release
        // them.
        Assert.True(AgentService.Instance.EnableUpdate);
    }

    [Fact]
    public void Every_line_has_words_and_a_speaker()
    {
        foreach (var group in DialogueGroupUtility.Instance.Data.Values)
            foreach (var line in group.dialogue_ids.Concat(DialogueBranches.Of(group).SelectMany(static branch => branch)))
                Assert.Matches(@"^\w+: .+", Texts.Of("Line_" + line));
    }
}
