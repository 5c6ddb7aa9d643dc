/*
 * Checks that a frame animation shows its sprites in turn and raises Completed in the right frame.
 * After each step the name on show is written down, with a mark if the end was told, and the whole
 * run is compared as one text.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class FrameAnimationTests : WorldTest
{
    [Theory]
    [InlineData(false, "a a b b c c c! c c")]
    [InlineData(true, "a a b b c c a! a b")]
    public void Sprites_show_in_turn_and_the_end_is_told(bool loop, string expected)
    {
        var screen = new SceneObject("Screen").Add<SpriteRenderer>();
        var animation = screen.Object.Add<FrameAnimation>();
        (animation.Rate, animation.Loop) = (30, loop);
        foreach (var name in "abc") animation.Sprites.Add(new Sprite(Texture.White, $"{name}", Vector2.Zero, Vector2.One, Vector2.One));
        animation.Play();
        var seen = screen.Sprite!.Name;
        var told = "";
        animation.Completed += () => told = "!";
        // At 30 pictures a second and 60 steps, a sprite stays for two steps, so the sixth step
        // ends the round of three.
        for (var i = 0; i < 8; i++)
        {
            Step();
            seen += $" {screen.Sprite.Name}{told}";
            told = "";
        }
        Assert.Equal(expected, seen);
        Assert.Equal(loop, animation.IsPlaying);
    }
}
