/*
 * Checks that a scene full of skeletons, clips, tweens, followers, particles and a trail runs
 * without allocating memory. The scene first runs for two seconds, so that lists and stores can
 * grow to their size, and then the bytes allocated during one more second are counted. The checks
 * after that make sure that the scene was really at work and that no error was swallowed.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Engine.Motion;

public class QuietTests : PictureTest
{
    [PictureFact]
    public void A_busy_scene_allocates_nothing()
    {
        // All sprites share the one white texture, which lets the whole scene be drawn in so few
        // calls.
        var dot = new Sprite(Texture.White, "dot", Vector2.Zero, Vector2.One, new Vector2(10));
        var data = SkeletonReader.Read(XElement.Parse("""
            <Skeleton>
              <Bone Name="a"><Bone Name="b" At="10 0" /></Bone><Slot Name="x" Bone="a" Sprite="x" /><Slot Name="y" Bone="b" Sprite="y" />
              <Animation Name="Go" Length="0.5"><Bone Name="b" Turn="0: 0; 0.5: 90" /><Slot Name="y" Shows="0: y; 0.2: none" Order="-1" Color="0: #fff; 0.5: #f00" /></Animation>
            </Skeleton>
            """), (_, _) => dot);
        var clip = Clip.Read(XElement.Parse("""
            <Clip Name="Go" Wrap="Loop"><Track Member="Transform.LocalPosition" Keys="0: 0; 1: 5" /><Track Member="Transform.LocalRotation" Keys="0: 0 0 0; 1: 0 0 90" /></Clip>
            """), (_, _) => dot);
        for (var i = 0; i < 20; i++)
        {
            var thing = new SceneObject("Thing");
            var skeleton = thing.Add<Skeleton>();
            skeleton.Data = data;
            // The animation loops, as do the clip and the tweens below, so there is still movement
            // while the bytes are counted.
            skeleton.Play("Go", loop: true);
            var child = new SceneObject("Child", thing.Transform);
            child.Add<BoneFollower>().Bone = "b";
            Tween.Scale(child.Transform, 2, 0.3f).PingPong();
            Tween.Sequence().Then(Tween.Spin(thing.Transform, new Vector3(0, 0, 360), 0.2f)).Wait(0.1f).Repeat();
            var player = thing.Add<ClipPlayer>();
            player.Clips.Add(clip);
            player.Play();
        }
        var particles = new SceneObject("Particles").Add<ParticleSystem>();
        (particles.Rate, particles.Limit, particles.SizeOverLife) = (4000, 2000, Curve.Parse("0: 0; 0.5: 1; 1: 0"));
        particles.Sprites.Add(dot);
        new SceneObject("Trail").Add<TrailRenderer>();

        Step(120);
        // The counter knows this thread only, and nothing but the steps may stand between the two
        // readings, since an assertion could allocate too.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Step(60);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(2000, particles.Count);
        Assert.InRange(Screen.DrawCalls, 1, 2);   // a software card takes a texture at a time
        Assert.Empty(Errors);
    }
}
