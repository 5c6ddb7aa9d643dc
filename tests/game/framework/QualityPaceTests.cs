/*
 * Checks how a graphics quality follows the measured frame times. Each test plays a series of
 * frames into Follow, giving the length and the work of each in seconds, and feeds the returned
 * quality into the next call. A pace object remembers earlier frames, so each test needs a fresh
 * one.
 */
using Xunit;

namespace Tests.Framework;

public class QualityPaceTests
{
    [Theory]
    [InlineData(2, 60, 50, 6, 0)]     // too slow for any
    [InlineData(2, 150, 150, 3, 0)]   // so slow that it cannot wait
    [InlineData(2, 34, 30, 20, 2)]    // thirty pictures a second are smooth
    [InlineData(0, 33, 8, 20, 2)]     // an easy life
    [InlineData(0, 33, 25, 60, 0)]    // on time, with nothing to spare
    [InlineData(2, 100, 0, 60, 2)]    // nobody sees the window
    public void Quality_settles_where_frames_come_in_time(int quality, float length, float work, float seconds, int expected)
    {
        var pace = new QualityPace();
        // The table holds milliseconds, hence the division: 60 ms over 6 seconds makes about 100
        // frames.
        for (var gone = 0f; gone < seconds; gone += length / 1000) quality = pace.Follow(quality, length / 1000, work / 1000);
        Assert.Equal(expected, quality);
    }

    [Fact]
    public void A_change_waits_for_a_moment_in_which_nobody_sees_it()
    {
        var (pace, quality, gone) = (new QualityPace(), 2, 0f);
        for (; gone < 1.5f; gone += 0.05f) quality = pace.Follow(quality, 0.05f, 0.05f);
        Assert.Equal(2, quality);
        // After 1.5 seconds of slow frames the drop is due but held back; the first unseen frame
        // lets it through, by one step.
        Assert.Equal(1, pace.Follow(quality, 0.05f, 0.05f, isUnseen: true));
    }

    [Fact]
    public void The_first_pictures_of_a_place_tell_nothing()
    {
        var (pace, quality) = (new QualityPace(), 2);
        _ = pace.Follow(quality, 0.5f, 0);   // the player waits for the place
        // Twelve frames of 80 ms, nearly a second, directly after the long wait must not count
        // against the quality.
        for (var i = 0; i < 12; i++) quality = pace.Follow(quality, 0.08f, 0.08f);
        for (var i = 0; i < 60; i++) quality = pace.Follow(quality, 0.033f, 0.03f);
        Assert.Equal(2, quality);
    }

    [Fact]
    public void A_quality_that_was_too_much_is_not_tried_again_soon()
    {
        var (pace, quality, changes) = (new QualityPace(), 2, 0);
        for (var gone = 0f; gone < 50;)
        {
            // Quality 2 is too slow at 50 ms, while 1 leaves plenty to spare. Without a memory of
            // the failure the quality would swing between them; one change in 50 seconds is
            // allowed.
            var length = quality == 2 ? 0.05f : 0.033f;
            gone += length;
            var next = pace.Follow(quality, length, quality == 2 ? 0.05f : 0.01f);
            if (next != quality) changes++;
            quality = next;
        }
        Assert.Equal((1, 1), (quality, changes));
    }
}
