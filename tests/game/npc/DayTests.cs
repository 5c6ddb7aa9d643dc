/*
 * Checks in which order an Agent works through its groups of behaviour, and when. Group writes
 * small rows into the static tables, Step lets 60 frames pass for each second, and the handler
 * registered in the constructor notes each finished group with its time in done. The expected
 * texts are therefore whole timelines: each time is the sum of the steps, pauses and interruptions
 * before it.
 */
using tbl;
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>What a character does all day long. Here its groups are made of steps in which it only stands.</summary>
public class DayTests : WorldTest
{
    readonly Agent ann;
    readonly List<string> done = [];

    public DayTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        ann = new SceneObject("Ann").Add<Agent>();
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnAIGroupCompleted, args =>
        {
            var finished = (GameEventDefine.AIGroupCompletedEventArgs)args!;
            // Rounding to whole seconds hides the frame or so that passes between one group and
            // the next.
            done.Add($"{finished.aiGroupId} at {MathF.Round((float)Time.Now)}");
        });
    }

    /// <param name="seconds">How long each of its steps lasts; below 0 there is no such step.</param>
    static AIGroup Group(int id, int type, params int[] seconds)
    {
        // Group 7 with three steps gets the rows 70 to 72 and the behaviour "70-72". Each step
        // needs an animation, a unit and a behaviour, which share its number. A negative length
        // leaves a gap in that range. More than ten steps would run into the numbers of the next
        // group.
        for (var i = 0; i < seconds.Length; i++)
        {
            var step = id * 10 + i;
            if (seconds[i] < 0) continue;
            AIAnimationUtility.Instance.Data[step] = new() { id = step, play_length = seconds[i] };
            AIUnitUtility.Instance.Data[step] = new() { id = step, animation_type = 2, animation_ids = { step } };
            AIBehaviourUtility.Instance.Data[step] = new() { id = step, unit = step };
        }
        return AIGroupUtility.Instance.Data[id] = new() { id = id, type = type, weight = 1, npc = { "Ann" }, behaviour = $"{id * 10}-{id * 10 + seconds.Length - 1}" };
    }

    /// <summary>
    /// Steps of 2, 3 and 4 seconds end at 9. A gap after the first step ends the group at 2, while
    /// a gap at the start is passed over, so 3 and 4 end at 7. Either gap logs one error.
    /// </summary>
    [Theory]
    [InlineData("2 3 4", "7 at 9")]
    [InlineData("2 -1 4", "7 at 2")]   // the missing step ends it
    [InlineData("-1 3 4", "7 at 7")]
    public void The_steps_of_a_group_follow_each_other(string steps, string expected)
    {
        ann.AddPriorityAIGroup(Group(7, -2, [.. steps.Split(' ').Select(int.Parse)]).id);
        Step(60 * 10);
        Assert.Equal([expected], done);
        Assert.Equal(steps.Contains("-1") ? 1 : 0, Errors.Count);
    }

    [Fact]
    public void What_was_asked_for_comes_before_chance_and_pauses_come_between()
    {
        // The pause of one second, which is not noted itself. Group 6 ends at 3, then come a pause
        // and two seconds of group 5 until 6, a pause and one second of group 4 until 8, and so
        // on.
        Group(1, -1, 1);
        Group(4, -2, 1);   // follows each choice by chance
        Group(5, 0, 2);
        Group(6, -2, 3);
        ann.AddPriorityAIGroup(6);
        Step(60 * 14);
        Assert.Equal(["6 at 3", "5 at 6", "4 at 8", "5 at 11", "4 at 13"], done);
    }

    [Fact]
    public void A_job_interrupts_the_day_and_what_was_interrupted_comes_after_it()
    {
        Group(5, 0, 4);
        Group(6, -2, 2);
        Step(60 * 2);
        ann.SetLaborAIGroup(6);
        Step(60 * 5);
        // The job has run from 2 to 4 and from 4 to 6, and its third round is cut off here at 7.
        // Group 5 then starts anew and takes its full 4 seconds, until 11.
        ann.SetLaborAIGroup(0);
        Step(60 * 5);
        Assert.Equal(["6 at 4", "6 at 6", "5 at 11"], done);
    }

    [Fact]
    public void Somebody_who_is_tapped_answers_and_then_goes_on()
    {
        ann.Get<InteractWithTouch>()!.aiGroupForInterrupt = Group(6, -2, 2).id;
        // The tap at 1 cuts off the step of 4 seconds. The answer lasts until 3, and the group
        // goes on with its second step, until 4. A second answer from the second tap would move
        // these times.
        Group(5, 0, 4, 1);
        Step(60);
        ann.OnTapped();
        ann.OnTapped();   // it answers already
        Step(60 * 5);
        Assert.Equal(["6 at 3", "5 at 4"], done);   // what it did is cut short
    }

    [Fact]
    public void Whoever_stays_after_a_scene_goes_on_by_itself_even_if_it_was_hidden_meanwhile()
    {
        Group(5, 0, 1);
        ann.TakePossession();
        (ann.StayAfterExorcise, ann.StayTimeInSeconds) = (true, 5);
        Step(60);
        // From here, at 1, it stays for 5 seconds until 6, and then group 5 takes one second until
        // 7. Being hidden from 2 to 3 neither stops nor lengthens the wait.
        ann.Exorcise();
        Step(60);
        AgentService.Instance.HideAllAgents();
        Step(60);
        AgentService.Instance.ShowAllAgents();
        Step(60 * 2);
        Assert.Empty(done);
        Step(60 * 2 + 30);
        Assert.Equal(["5 at 7"], done);
    }

    /// <summary>
    /// Each pair is a start task and an end task, with 0 for no limit. A group fits once its start
    /// task is done and as long as its end task is not; without any pair it fits too.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("0-0", true)]
    [InlineData("1-0", true)]
    [InlineData("1-2", false)]
    [InlineData("3-0", false)]
    [InlineData("3-0 1-3", true)]   // one is enough
    public void A_group_belongs_to_a_part_of_the_story(string conditions, bool expected)
    {
        WorldSurroundings.Current = new Story();
        var group = new AIGroup();
        foreach (var ends in conditions.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            group.task_conditions.Add(new() { start_task = ends[0] - '0', end_task = ends[2] - '0' });
        Assert.Equal(expected, GoalEvaluatorSimpleAction.IsMeetTaskConditions(group));
    }

    /// <summary>The first two tasks are done.</summary>
    sealed class Story : WorldSurroundings
    {
        public override bool IsTaskComplete(int task) => task is 1 or 2;
    }

    [Fact]
    public void A_staged_group_lasts_as_long_as_its_scene()
    {
        var sequence = new SceneObject("Scene").Add<FSequence>();
        sequence.Lasts = 2;
        // For this type the behaviour is the name of a scene. Group 7 gets none, so it ends in the
        // same second as group 6 instead of holding up the day.
        AgentService.Instance.SequenceLoader = path => path == "Chess" ? sequence : null;
        AIGroupUtility.Instance.Data[6] = new() { id = 6, type = -4, behaviour = "Chess" };
        AIGroupUtility.Instance.Data[7] = new() { id = 7, type = -4, behaviour = "Nothing" };
        ann.AddPriorityAIGroup(6);
        ann.AddPriorityAIGroup(7);
        Step(60 * 3);
        Assert.Equal(["6 at 2", "7 at 2"], done);
        Assert.True(sequence.Object.IsDestroyed);
    }

    [Fact]
    public void Neighbours_meet_when_all_are_there_and_none_of_their_scenes_comes_again_before_the_others()
    {
        // Makes a new scene for each meeting, since a scene's object is destroyed when it is over.
        AgentService.Instance.SequenceLoader = static _ =>
        {
            var chat = new SceneObject("Chat").Add<FSequence>();
            chat.Lasts = 1;
            return chat;
        };
        // Removes the loaded groups, so that only the ones added here can be chosen.
        AIGroupUtility.Instance.Data.Clear();
        for (var id = 11; id <= 15; id++) AIGroupUtility.Instance.Data[id] = new() { id = id, type = -3, weight = 1, npc = { "Ann", "Ben" }, behaviour = "Chat" };
        AIGroupUtility.Instance.Data[16] = new() { id = 16, type = -3, weight = 1, npc = { "Ann", "Ben" }, behaviour = "Chat", task_conditions = { new() { start_task = 9 } } };   // the story has not come so far
        Step(60 * 5);
        Assert.Empty(done);

        AgentService.Instance.IsQuiet = true;   // a panel lies over the garden
        new SceneObject("Ben").Add<Agent>();
        Step(60 * 5);
        Assert.Empty(done);

        AgentService.Instance.IsQuiet = false;
        Step(60 * 30);
        // Cuts "11 at 7" down to "11" and keeps only numbers of two digits.
        List<string> told = [.. done.Select(static group => group.Split(' ')[0]).Where(static group => group.Length == 2)];
        // The first five meetings are the five groups once each, in any order; 16 is missing
        // because its start task is not done.
        Assert.Equal(["11", "12", "13", "14", "15"], told.Take(5).Order());
        // Takes the fifth to the ninth, across the border of two rounds: the last scene of one
        // round must not come again before the other four.
        Assert.Equal(5, told.Skip(4).Take(5).Distinct().Count());   // and again
    }
}
