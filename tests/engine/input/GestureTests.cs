/*
 * Puts one finger on the world for a given time and distance and checks which recognizers answer,
 * and in which order. The constructor adds all of them side by side, each noting its start and end
 * in one list, and runs a frame before the finger comes. A test then drags and compares the list.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine;

/// <summary>What a finger on the world means.</summary>
public class GestureTests : WorldTest
{
    readonly List<string> told = [];

    public GestureTests()
    {
        Note(new PanRecognizer(), "pan");
        Note(new FlickRecognizer(), "flick");
        Note(new TapRecognizer(), "tap");
        Note(new TapRecognizer { Taps = 2 }, "two taps");
        Note(new PressRecognizer { Duration = 0.2f }, "hold");
        Note(new PressRecognizer(), "press");
        Note(new TouchRecognizer(), "touch");
        Step();
    }

    void Note(Recognizer recognizer, string name)
    {
        recognizer.Recognized += () => Tell(name);
        recognizer.Completed += () => Tell(name + " ends");
        Gestures.Add(recognizer);
    }

    void Tell(string what)
    {
        // Noted the first time only, so a recognizer that reports in many frames still gives one
        // entry.
        if (!told.Contains(what)) told.Add(what);
    }

    /// <param name="centimetres">How far it goes.</param>
    static void Drag(float seconds, float centimetres) =>
        Person.Drag(new Vector2(100, 100), new Vector2(100 + centimetres / 2.54f * Screen.Dpi, 100), seconds - 2 * Time.FixedStep);

    /// <summary>
    /// Holding beyond 0.2 seconds adds the hold but still allows a tap, until the longer press
    /// takes its place. Speed alone makes no flick: 0.3 cm in 0.1 seconds is one, 5 cm in 0.6
    /// seconds is faster and is none.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 0, "touch, tap, touch ends")]
    [InlineData(0.3f, 0, "touch, hold, tap, hold ends, touch ends")]
    [InlineData(0.7f, 0, "touch, hold, press, hold ends, press ends, touch ends")]
    [InlineData(0.1f, 0.3f, "touch, flick, tap, touch ends")]   // fingers are never quite still
    [InlineData(0.1f, 3, "touch, pan, pan ends, flick, touch ends")]
    [InlineData(0.6f, 5, "touch, pan, pan ends, touch ends")]
    public void Time_and_distance_tell_gestures_apart(float seconds, float centimetres, string expected)
    {
        Drag(seconds, centimetres);
        Step();
        Assert.Equal(expected, string.Join(", ", told));
    }

    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(1, false)]
    public void Two_taps_belong_together_when_they_follow_quickly(float pause, bool expected)
    {
        Drag(0.1f, 0);
        Person.Wait(pause);
        Drag(0.1f, 0);
        Assert.Equal(expected, told.Contains("two taps"));
    }
}
