/*
 * Plays a scene with one talk of three lines, of which the second can't be skipped, and checks
 * which events reach scripts. Handlers in Lua write names and arguments to a table that Told
 * reads. The tests let the scene run in frames of different lengths, resume it after the wait,
 * leap ahead and stop it.
 */
using tbl;
using Xunit;

namespace Tests.Cinematics;

/// <summary>When scripts are told of which line.</summary>
public class DialogueTests : GameTest
{
    const int Talk = 990, First = 991, Waits = 992, Last = 993;

    readonly FSequence sequence;

    public DialogueTests()
    {
        var talk = new DialogueGroup { group_id = Talk };
        talk.dialogue_ids.AddRange([First, Waits, Last]);
        DialogueGroupUtility.Instance.Data[Talk] = talk;
        // Only the waiting line gets a row here.
        DialogueEventBaseUtility.Instance.Data[Waits] = new DialogueEventBase { id = Waits, skippable = false };
        // The handlers must be registered before the scene plays. Arguments are joined by spaces,
        // as in "ShowDialogueGroup 990 991 0".
        Run("""
            told = {}
            for _, name in ipairs { "EnableMovieStyle", "ShowDialogueGroup", "HideDialogueGroup", "DisableMovieStyle" } do
                require("events").on(name, function(...) told[#told + 1] = table.concat({ name, ... }, " ") end)
            end
            """);
        sequence = new SceneObject("Scene").Add<FSequence>();
        sequence.Lasts = 10;
        var timeline = new SceneObject("Talk", sequence.Transform);
        timeline.Add<FTimeline>();
        var happening = timeline.Add<FShowDialogueGroupEvent>();
        (happening.At, happening.DialogueGroupID) = (1, Talk);
        sequence.Play();
    }

    /// <summary>
    /// Reading also empties the table, so each check sees only what came since the last one.
    /// </summary>
    static string Told() => LuaService.Instance.Call(LuaService.Instance.LuaEnv!.Load("local all = table.concat(told, ', ') told = {} return all", "test")).Run<string>()!;

    [Theory]
    [InlineData(1f / 60)]
    [InlineData(0.1f)]
    [InlineData(0.7f)]   // a frame in which two lines would come
    public void A_line_that_waits_is_never_overtaken(float frame)
    {
        for (var i = 0; i < 10 / frame; i++) World.Current.Step(frame);
        // The scene holds at frame 164, one short of the 165 announced with the waiting line,
        // whatever the frame length.
        Assert.Equal((true, 164), (sequence.IsPaused, sequence.CurrentFrame));
        Assert.Equal($"EnableMovieStyle, ShowDialogueGroup {Talk} {First} 0, ShowDialogueGroup {Talk} {Waits} 165", Told());

        sequence.Play(sequence.CurrentFrame);
        for (var i = 0; i < 10 / frame; i++) World.Current.Step(frame);
        Assert.Equal($"ShowDialogueGroup {Talk} {Last} 0, HideDialogueGroup, DisableMovieStyle, HideDialogueGroup {Talk}", Told());
    }

    [Fact]
    public void Whoever_leaps_over_lines_sees_only_the_one_he_comes_to()
    {
        World.Current.Step(1.6f);
        Told();
        // Frame 170 lies beyond the waiting line, so the last line is told without it.
        sequence.SetCurrentTime(170);
        Assert.Equal($"ShowDialogueGroup {Talk} {Last} 0", Told());
        sequence.Stop();
        Assert.Equal($"DisableMovieStyle, HideDialogueGroup {Talk}", Told());
    }
}
