/*
 * Plays three numbered pictures with ImageAnimation and writes down, frame by frame, which one
 * shows and when the start and end events come. The notes are joined to one line and compared for
 * a single run and for a loop.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using Tests.Framework;
using Xunit;

namespace Tests.Ui;

public class ImageAnimationTests : ScriptTest
{
    readonly List<string> seen = [];

    protected override void Fill()
    {
        for (var i = 1; i <= 3; i++)
            Write($"art/bee_{i}.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><rect width="8" height="8" fill="#fff"/></svg>""");
    }

    [Theory]
    [InlineData(ImageAnimation.State1.once, "start 1 2 3 1 end")]
    [InlineData(ImageAnimation.State1.loop, "2 3 1 2 3 1 2")]
    public void Pictures_play_in_turn(ImageAnimation.State1 condition, string expected)
    {
        Start();
        var image = new SceneObject("Image", rectangle: true).Add<RawImage>();
        var animation = image.Object.Add<ImageAnimation>();
        // Ten pictures a second are six frames each, so the 44 frames below have room for seven
        // changes, as the loop's result shows.
        animation.RefreshImage("bee", 3, 10, condition);
        animation.onStartEvent += () => seen.Add("start");
        animation.onCompleteEvent += () =>
        {
            // The picture on show at the end is noted first, as the loop below stops noting once
            // "end" is there.
            Note(image);
            seen.Add("end");
        };
        Step(3);
        animation.Play();
        for (var i = 0; i < 44; i++)
        {
            Step();
            if (image.Texture is not null && seen.LastOrDefault() != "end") Note(image);
        }
        Assert.Equal(expected, string.Join(" ", seen));
    }

    void Note(RawImage image)
    {
        // The pictures look alike, so the one on show is told by the corner of its UvRect. Single
        // throws if none or several match.
        var shown = Enumerable.Range(1, 3).Single(i => Assets.Load<Sprite>("bee_" + i)!.UvMin == new System.Numerics.Vector2(image.UvRect.X, image.UvRect.Y)).ToString();
        if (seen.LastOrDefault() != shown) seen.Add(shown);
    }
}
