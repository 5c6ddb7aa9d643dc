/*
 * Checks components that accompany pieces and effects, on objects built by hand: part of a clip,
 * the shadow of a flying piece, a fading picture and an animator that is hidden and shown. Time
 * passes through Step, and the expected numbers fit 60 frames to a second. Slide and Figure supply
 * a tiny clip and skeleton, so that positions and animation names can be checked exactly.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Drawing;
using Engine.Motion;
using Tests.Engine;
using VX.Game.Effect;
using Xunit;

namespace Tests.Game.Ui.Effects;

public class EffectPartTests : WorldTest
{
    /// <summary>
    /// X runs evenly from 0 to 2 in two seconds, so X reads as the clip's time.
    /// </summary>
    static Clip Slide() => Clip.Read(XElement.Parse("""<Clip Name="Slide"><Track Member="Transform.LocalPosition" Keys="0: 0 0 0 Linear; 2: 2 0 0" /></Clip>"""), (_, _) => null);

    static Skeleton Figure(SceneObject on)
    {
        var figure = on.Add<Skeleton>();
        figure.Data = SkeletonReader.Read(XElement.Parse("""
            <Skeleton>
              <Bone Name="a" />
              <Animation Name="Wave" Length="1" />
            </Skeleton>
            """), (_, _) => null);
        return figure;
    }

    [Fact]
    public void A_part_of_a_clip_ends_for_its_own_player_alone()
    {
        var clip = Slide();
        ClipPlayer[] players = [.. Enumerable.Range(0, 2).Select(_ => new SceneObject("Player").Add<ClipPlayer>())];
        foreach (var player in players) player.Clips.Add(clip);
        var part = players[0].Object.Add<AnimationPlay>();
        (part.ani, part.from, part.to) = (players[0], 0.25f, 0.75f);
        // The fractions 0.25 and 0.75 of two seconds give X from 0.5 to 1.5. That part lasts 60
        // frames and is over by frame 90, while the other player, on the same clip object, runs
        // its full 120.
        part.PlayAnimation();
        players[1].Play();
        Assert.Equal(0.5f, players[0].Transform.LocalPosition.X);
        Step(90);
        Assert.Equal((1.5f, false), (players[0].Transform.LocalPosition.X, players[0].IsPlaying));
        Step(40);
        Assert.Equal(2, players[1].Transform.LocalPosition.X);
    }

    [Theory]
    [InlineData(15, -0.5f)]
    [InlineData(60, -1)]
    [InlineData(130, 0)]
    public void A_shadow_lies_lower_the_higher_its_piece_flies(int frames, float expected)
    {
        var piece = new SceneObject("Piece");
        var root = new SceneObject("Flying", piece.Transform);
        var body = new SceneObject("Body", root.Transform);
        var shadow = new SceneObject("Shadow", body.Transform);
        Figure(shadow);
        var controller = shadow.Add<ShadowController>();
        (controller.Parent, controller.Root, controller.OffsetY) = (Figure(body), root.Transform, -1);
        Step();
        controller.Parent.Play("Wave");
        controller.Fly();
        // The root moves after the take-off: the shadow must follow it sideways while OffsetY sets
        // how far it sinks, here one unit at most.
        root.Transform.Position = new Vector3(3, 0, 0);
        Step(frames);
        Assert.Equal(3, shadow.Transform.Position.X);
        Assert.Equal(expected, shadow.Transform.Position.Y, 0.01f);
        // Wave was started on the body's skeleton only, so the shadow must have taken it over.
        Assert.Equal("Wave", shadow.Get<Skeleton>()!.Playing()!.Name);
        controller.Reset();
        Assert.Equal((body.Transform, false), (shadow.Transform.Parent, shadow.Get<Skeleton>()!.IsRunning));
    }

    [Fact]
    public void What_fades_begins_anew_whenever_it_appears()
    {
        var shown = new SceneObject("Shown") { ActiveSelf = false };
        var picture = shown.Add<SpriteRenderer>();
        picture.Color = new Color(1, 0, 0, 0.8f);
        var fade = shown.Add<FadeMesh>();
        (fade.fadeInTime, fade.fadeWaitTime, fade.fadeOutTime) = (0.5f, 1, 0.5f);
        fade.renders.Add(picture);
        // The second round starts from the alpha 0 left by the first and must still climb to the
        // picture's own 0.8.
        for (var time = 0; time < 2; time++)
        {
            shown.ActiveSelf = true;
            List<float> alphas = [];
            // These add up to 15, 45, 105 and 135 frames: half faded in, waiting, half faded out
            // and gone.
            foreach (var frames in new[] { 15, 30, 60, 30 })
            {
                Step(frames);
                alphas.Add(MathF.Round(picture.Color.A, 2));
            }
            Assert.Equal([0.4f, 0.8f, 0.4f, 0], alphas);
            shown.ActiveSelf = false;
        }
    }

    [Fact]
    public void An_animator_comes_back_in_the_state_in_which_it_was_hidden()
    {
        var shown = new SceneObject("Shown");
        var animator = shown.Add<Animator>();
        animator.Data = AnimatorData.Read(XElement.Parse("""<Animator><State Name="Shut" Clip="Slide"/><State Name="Open" Clip="Slide"/></Animator>"""), (_, _) => Slide());
        shown.Add<StateBehaviourPersisted>();
        shown.Add<AnimatorStatePersisted>();
        Step();
        animator.Play("Open");
        shown.ActiveSelf = false;
        shown.ActiveSelf = true;
        Step();
        // One step of a restarted Slide would give X near 0.02, so 2 shows that Open came back at
        // its end.
        Assert.Equal(("Open", 2), (animator.Layers[0].State.Name, shown.Transform.LocalPosition.X));
    }
}
