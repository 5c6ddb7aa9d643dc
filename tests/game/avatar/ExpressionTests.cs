/*
 * Steps two Expression components through a line of dialogue and checks that the listener's Mood
 * follows the speaker's Joy until it gets a Joy of its own.
 */
using Xunit;

namespace Tests.Game.Avatar;

public class ExpressionTests : GameTest
{
    [Fact]
    public void Whoever_listens_is_silent_and_feels_with_the_speaker_but_may_answer_with_a_smile()
    {
        var (speaker, listener) = (new SceneObject("Speaker").Add<Expression>(), new SceneObject("Listener").Add<Expression>());
        (listener.Joy, speaker.Joy) = (1, -1);   // a joy from the line before, which ends
        listener.Talk(9);
        World.Current.Step(0.1f);
        listener.Listen(speaker);
        World.Current.Step(0.1f);
        listener.Joy = 0;
        World.Current.Step(0.1f);
        Assert.False(listener.IsTalking);
        Assert.True(listener.Mood < 0);

        listener.Joy = 1;
        World.Current.Step(0.1f);
        listener.Joy = 0;
        Assert.Equal(0, listener.Mood);

        // Listen alone, without a step, makes the speaker's -1 count again.
        listener.Listen(speaker);   // the next line
        Assert.True(listener.Mood < 0);
    }
}
