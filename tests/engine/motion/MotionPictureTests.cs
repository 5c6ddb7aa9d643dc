/*
 * Checks what skeletons, sprite fields, ground shadows, particles, lines and trails look like once
 * drawn. A test builds a small scene, takes a picture with Look and compares single points of it
 * with colours through Sees. Points count from the lower left of a picture 100 wide, and ten of
 * them make one world unit, so the world's origin is at 50,50 and x = -3 is at 20.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Engine.Motion;

public class MotionPictureTests : PictureTest
{
    const float Unit = Sprite.UnitsPerWorldUnit;

    /// <summary>
    /// Makes a one-colour sprite from a single pixel. Width and height are in world units and are
    /// multiplied by Unit, because a sprite's size is counted in its own smaller units.
    /// </summary>
    static Sprite Plain(string color, float width, float height)
    {
        Color.TryParse(color, out var parsed);
        var texture = new Texture(1, 1, color);
        texture.Write(0, 0, 1, 1, BitConverter.GetBytes(parsed.Pack()));
        return new Sprite(texture, color, Vector2.Zero, Vector2.One, new Vector2(width, height) * Unit);
    }

    [PictureFact]
    public void A_skeleton_shows_skins_and_looks_in_their_order()
    {
        var skeleton = new SceneObject("Figure").Add<Skeleton>();
        skeleton.Data = SkeletonReader.Read(XElement.Parse("""
            <Skeleton>
              <Bone Name="root" />
              <Slot Name="body" Bone="root" Sprite="00f" />
              <Slot Name="eyes" Bone="root" Shows="open"><Look Name="open" Sprite="fff" /><Look Name="shut" Sprite="888" /></Slot>
              <Skin Name="red"><Look Slot="body" Sprite="f00" /></Skin>
              <Animation Name="Blink" Length="0.1"><Slot Name="eyes" Shows="0: shut; 0.05: open" Order="-1" /></Animation>
            </Skeleton>
            """), static (_, name) => name is "fff" or "888" ? Plain(name, 8, 1) : Plain(name, 4, 4));
        // The body covers 30 to 70 both ways, the eyes 10 to 90 across but only 45 to 55 upwards.
        // So 50,50 tells which of them is in front, while 50,65 shows the body alone and 15,50 the
        // eyes alone.
        Sees(Look(), "50,50 fff", "50,65 00f", "15,50 fff");
        skeleton.Skin = "red";
        Sees(Look(), "50,50 fff", "50,65 f00");
        skeleton.Play("Blink");
        // Order -1 puts the eyes behind the body, so the middle turns red and the shut look is
        // seen only at the side.
        Sees(Look(), "50,50 f00", "15,50 888");
        // Four steps are 0.067 seconds, past the key at 0.05 that opens the eyes again.
        Step(4);
        Sees(Look(), "50,50 f00", "15,50 fff");
        skeleton.Clear();
        skeleton.Rest();
        // A skin that isn't there brings back the slot's own sprite, blue instead of red. Half the
        // alpha over black then halves the colours.
        skeleton.Skin = "unknown";
        skeleton.Color = Color.White.WithAlpha(0.5f);
        Sees(Look(), "50,65 00007f", "15,50 7f7f7f");
    }

    [PictureFact]
    public void A_field_strews_pictures_evenly_and_stands_them_up_before_the_eye()
    {
        var field = new SceneObject("Field").Add<SpriteField>();
        field.Sprites.Add(Plain("f00", 1, 1));
        field.Points.AddRange([new Vector2(-3, 0), new Vector2(3, 4)]);
        // The second number of a point is depth and not height: both pictures stand at 50,
        // although one has 4 there.
        Sees(Look(), "20,50 f00", "80,50 f00", "50,50 000");

        field.Points.Clear();
        (field.Count, field.Area) = (100, new Vector2(10, 10));
        field.Strew();
        Camera.Transform.Position = new Vector3(0, 10, 0);
        Camera.Transform.Rotation = Turns.Euler(90, 0, 0);
        var picture = Look();
        // Each of the 16 squares has 625 points, and more than 250 must be red. Purely random
        // places could leave a square bare. Seen from straight above, the pictures would also
        // vanish if they didn't turn to the camera.
        for (var square = 0; square < 16; square++)
            Assert.True(Red(picture, square % 4 * 25, square / 4 * 25) > 250, "a corner is nearly empty");

        static int Red(Pixels picture, int left, int low) =>
            Enumerable.Range(0, 625).Count(i => picture[left + i % 25, low + i / 25].R > 0.5f);
    }

    [PictureFact]
    public void What_moves_has_a_shadow_that_lies_away_from_the_sun()
    {
        new SceneObject("Sun").Add<Light>().Transform.Forward = new Vector3(1, -1, 0);
        var shadow = new SceneObject("Thing").Add<GroundShadow>();
        (shadow.Sprite, shadow.Size) = (Plain("f00", 1, 1), new Vector2(2, 3));
        Camera.Transform.Position = new Vector3(0, 10, 0);
        Camera.Transform.Rotation = Turns.Euler(90, 0, 0);
        // The light falls at 45 degrees towards positive x, so the shadow stretches to the right,
        // past 85 but not to 95. It is 2 wide, which leaves 50,65 outside, 1.5 from its middle
        // line.
        Sees(Look(), "45,50 f00", "85,50 f00", "95,50 000", "35,50 000", "50,65 000");
        Camera.InOwnLight = true;   // whatever the hour in the world outside
        // With the camera's own light the shadow points up the picture instead of to the right.
        Sees(Look(), "50,65 f00", "85,50 000");
    }

    [PictureFact]
    public void Particles_fly_as_the_object_is_turned_and_may_stay_behind_in_the_world()
    {
        foreach (var inWorld in new[] { false, true })
        {
            var system = new SceneObject("Sparks").Add<ParticleSystem>();
            (system.InWorld, system.Life, system.StartSpeed, system.Loop) = (inWorld, 5, 2, false);
            system.Bursts = Curve.Parse("1");
            system.Sprites.Add(Plain("f00", 1, 1));
            system.Transform.LocalEuler = new Vector3(0, 0, -90);   // upwards is to the right now
            // The burst has to come out while the system is still at the origin; only then does
            // moving it show whether the particles go along.
            Step();
            system.Transform.Position = new Vector3(0, 3, 0);
            Step(30);
            // Half a second at speed 2 is one unit to the right, from 50 to 60. Particles in the
            // world keep their height of 50, the others are carried up to 80.
            Sees(Look(), inWorld ? "60,50 f00" : "60,80 f00", inWorld ? "60,80 000" : "60,50 000");
            // Otherwise the first system would still be in the picture of the second round.
            system.Object.DestroyNow();
        }
    }

    [PictureFact]
    public void Lines_keep_their_width_around_corners_and_trails_follow()
    {
        var line = new SceneObject("Line").Add<LineRenderer>();
        (line.Points, line.Width) = ([new(-4, -4, 0), new(-4, 0, 0), new(0, 0, 0)], 1);
        var trail = new SceneObject("Trail").Add<TrailRenderer>();
        (trail.Width, trail.WidthAlong, trail.Color) = (1, Curve.Constant(1), new Color(0, 1, 0));
        // The trail is moved in small parts with a step after each, so that it can take up the way
        // between. It goes from 10 to 90 at a height of 80.
        for (var i = 0; i <= 20; i++)
        {
            trail.Transform.Position = new Vector3(-4 + i * 0.4f, 3, 0);
            Step();
        }
        // Half the width is five points: 9,51 lies within the line at its corner, 40,51 within its
        // level part, and 40,57 just above it.
        Sees(Look(), "9,51 fff", "9,30 fff", "3,50 000", "40,51 fff", "40,57 000", "30,80 0f0", "80,81 0f0", "95,80 000");
        trail.Clear();
        Sees(Look(), "30,80 000");
    }
}
