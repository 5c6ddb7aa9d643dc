/*
 * Checks colliders on three questions: where a ray enters a shape, which shapes a ray through the
 * world finds, and which shapes touch a trigger. The tests build their scene with Put, work out
 * the answer by hand or by a plain formula, and compare it with Meets, Touches, Rays or the events
 * of a trigger. Rays can be asked as soon as the scene stands, but a trigger needs Step first,
 * because entering and leaving are told as frames pass. A capsule left at its defaults acts as a
 * ball of radius 0.5, and several expected numbers rest on that.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using Xunit;

namespace Tests.Engine.Physics;

public class ColliderTests : WorldTest
{
    /// <summary>
    /// Layer and position are set before the collider is added, so it begins its life in the right
    /// place.
    /// </summary>
    static T Put<T>(string name, Vector3 position = default, int layer = 0) where T : Collider, new()
    {
        var thing = new SceneObject(name) { Layer = layer };
        thing.Transform.Position = position;
        return thing.Add<T>();
    }

    /// <summary>A roof that is open below: two triangles that look up.</summary>
    static Mesh Roof()
    {
        var mesh = new Mesh();
        // The normals and the order of the corners agree on which side is up: for the first
        // triangle, (0, 0, 2) × (2, 0, 2) = (0, 4, 0). Keep them in step when you change either.
        mesh.Fill([.. new Vector3[] { new(-1, 1, -1), new(-1, 1, 1), new(1, 1, 1), new(1, 1, -1) }.Select(static at => new MeshVertex(at, Vector3.UnitY, default, 0))], [0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    /// <summary>
    /// The four numbers are the distances for box, capsule, ball and roof, and -1 is a miss. In the
    /// last row the centre of the cap lies at y = 4 / 2 - 1 = 1, so the ray passes 0.5 above it and
    /// enters at 10 - sqrt(1 - 0.25) = 9.134.
    /// </summary>
    [Theory]
    [InlineData("0, 0, -10", "0, 0, 1", 8, 9, 8, -1)]          // each is two units high, wide and deep
    [InlineData("0, 10, 0", "0, -1, 0", 9, 8, 9, 9)]
    [InlineData("0.9, 10, 0.9", "0, -1, 0", 9, -1, -1, 9)]       // past the round ones
    [InlineData("0, 0, 0", "0, 0, 1", -1, -1, -1, -1)]          // from within
    [InlineData("0, 0.5, 0", "0, 1, 0", -1, -1, -1, -1)]        // a roof is met from outside only
    [InlineData("0, 0, -10", "0, 0, -1", -1, -1, -1, -1)]
    [InlineData("0, 1.5, -10", "0, 0, 1", -1, 9.134f, -1, -1)]   // the cap of the capsule
    public void A_ray_finds_where_it_enters(string from, string way, float box, float capsule, float ball, float mesh)
    {
        var shapes = new Collider[] { Put<BoxCollider>("Box"), Put<CapsuleCollider>("Capsule"), Put<CapsuleCollider>("Ball"), Put<MeshCollider>("Roof") };
        ((BoxCollider)shapes[0]).Size = new Vector3(2, 2, 4);
        ((CapsuleCollider)shapes[1]).Radius = 1;
        ((CapsuleCollider)shapes[1]).Height = 4;
        ((CapsuleCollider)shapes[2]).Radius = 1;
        ((MeshCollider)shapes[3]).Mesh = Roof();
        // The ball now reaches 2 along z but still 1 along y, hence 8 from the front and 9 from
        // above. At x = z = 0.9 it is missed, since 0.81 + (0.9 / 2)² = 1.01 is more than 1.
        shapes[2].Transform.LocalScale = new Vector3(1, 1, 2);

        var ray = new Ray(Vector(from), Vector(way));
        Assert.Equal([box, capsule, ball, mesh], shapes.Select(shape => shape.Meets(ray, out var distance) ? MathF.Round(distance, 3) : -1));
    }

    /// <summary>
    /// Attribute arguments must be constants, so the vectors come in as text.
    /// </summary>
    static Vector3 Vector(string text) => new([.. text.Split(',').Select(float.Parse)]);

    [Fact]
    public void Distances_are_those_of_the_world_however_the_thing_is_turned_and_stretched()
    {
        var box = Put<BoxCollider>("Box", new Vector3(5, 0, 0));
        box.Size = Vector3.One;
        // The box is now 4 wide and begins at 5 - 2 = 3. After the quarter turn its depth of 2
        // lies along x and it begins at 5 - 1 = 4, which a ray of length 3.9 does not reach.
        box.Transform.LocalScale = new Vector3(4, 1, 2);
        Assert.True(box.Meets(new Ray(Vector3.Zero, Vector3.UnitX), out var distance));
        Assert.Equal(3, distance, 1e-4f);
        box.Transform.LocalEuler = new Vector3(0, 90, 0);
        Assert.True(box.Meets(new Ray(Vector3.Zero, Vector3.UnitX), out distance));
        Assert.Equal(4, distance, 1e-4f);
        Assert.False(box.Meets(new Ray(Vector3.Zero, Vector3.UnitX), out _, length: 3.9f));
    }

    [Fact]
    public void Rays_through_the_world_find_the_nearest_on_their_layers_and_pass_triggers()
    {
        var near = Put<CapsuleCollider>("Near", new Vector3(0, 0, 5), layer: 3);
        var far = Put<CapsuleCollider>("Far", new Vector3(0, 0, 9));
        // This one and the next stand in front of the right answer, so a cast that minds either of
        // them returns the wrong collider.
        Put<CapsuleCollider>("Trigger", new Vector3(0, 0, 2)).IsTrigger = true;
        Put<CapsuleCollider>("Off", new Vector3(0, 0, 3)).Enabled = false;
        var ray = new Ray(Vector3.Zero, Vector3.UnitZ);

        Assert.True(Rays.Cast(ray, out var hit));
        Assert.Equal((near, 4.5f), (hit.Collider, hit.Distance));
        // The mask has one bit for each layer; this one leaves out layer 3 and with it the nearer
        // ball.
        Assert.True(Rays.Cast(ray, out hit, layers: ~(1 << 3)));
        Assert.Equal(far, hit.Collider);
        Assert.False(Rays.Cast(ray, out _, length: 4));

        var hits = new List<RayHit>();
        Rays.CastAll(ray, hits);
        Assert.Equal([near, far], hits.Select(static found => found.Collider));
    }

    [Fact]
    public void A_trigger_tells_who_enters_and_leaves()
    {
        var told = new List<string>();
        var door = Put<BoxCollider>("Door");
        door.Size = new Vector3(2);
        door.IsTrigger = true;
        // Only layer 5 is noticed, so the chair on layer 0 is not told although it stands in the
        // middle of the door.
        door.Notices = 1 << 5;
        door.Entered += other => told.Add("+" + other.Object.Name);
        door.Left += other => told.Add("-" + other.Object.Name);
        var (rose, tim) = (Put<CapsuleCollider>("Rose", new Vector3(5, 0, 0), 5), Put<CapsuleCollider>("Tim", new Vector3(0.5f, 0, 0), 5));
        Put<CapsuleCollider>("Chair");

        Step(2);
        Says("+Tim");
        // The door ends at x = 1. At 1.4 the ball reaches back to 0.9 and touches; at 1.6 it
        // reaches 1.1 and has left.
        rose.Transform.Position = new Vector3(1.4f, 0, 0);
        Step(2);
        Says("+Rose");
        rose.Transform.Position = new Vector3(1.6f, 0, 0);
        Step();
        Says("-Rose");
        tim.Object.ActiveSelf = false;
        Step();
        Says("-Tim");
        tim.Object.ActiveSelf = true;
        Step();
        Says("+Tim");
        tim.Object.Destroy();
        Step(2);
        Says("-Tim");

        // Empties the list after the check, so each call sees just what was told since the one
        // before.
        void Says(string expected)
        {
            Assert.Equal(expected, string.Join(' ', told));
            told.Clear();
        }
    }

    [Fact]
    public void Two_shapes_touch_just_when_their_distance_is_used_up()
    {
        // The fixed seed makes every run try the same shapes, so a failure can be repeated by its
        // number.
        var random = new Random(7);
        var (box, ball) = (Put<BoxCollider>("Box"), Put<CapsuleCollider>("Ball"));
        for (var i = 0; i < 3000; i++)
        {
            box.Size = new Vector3(Some(), Some(), Some());
            box.Transform.LocalEuler = 360 * new Vector3(Some(), Some(), Some());
            ball.Radius = Some();
            ball.Transform.Position = 4 * new Vector3(Some() - 1, Some() - 1, Some() - 1);
            var local = box.Transform.ToLocal(ball.Transform.Position);
            // The box is turned but not scaled, so lengths in its space are those of the world.
            // Clamping the centre of the ball gives the nearest point of the box; with the centre
            // inside, the distance is 0 and the gap is minus the radius.
            var gap = Vector3.Distance(local, Vector3.Clamp(local, -box.Size / 2, box.Size / 2)) - ball.Radius;
            // Gaps within 0.001 of zero are left out, because rounding could decide them either
            // way.
            if (MathF.Abs(gap) > 0.001f) Assert.True(ball.Touches(box) == gap < 0, $"try {i}: a gap of {gap}");
        }

        float Some() => 0.1f + 1.8f * random.NextSingle();
    }

    [Fact]
    public void Rays_and_triggers_allocate_nothing()
    {
        for (var i = 0; i < 20; i++) Put<CapsuleCollider>("Thing", new Vector3(0, 0, i + 2));
        var room = Put<BoxCollider>("Room");
        (room.Size, room.IsTrigger) = (new Vector3(10), true);
        var hits = new List<RayHit>();
        // The first rounds may allocate while lists grow and code is compiled; the round that is
        // measured comes after them.
        for (var i = 0; i < 100; i++) Look();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Look();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Still 20 after 101 casts into one list, so a cast replaces what the list held. The room
        // is a trigger and is not counted.
        Assert.Equal(20, hits.Count);

        void Look()
        {
            Step();
            Rays.CastAll(new Ray(Vector3.Zero, Vector3.UnitZ), hits);
        }
    }
}
