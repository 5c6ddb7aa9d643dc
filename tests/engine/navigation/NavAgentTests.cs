/*
 * Checks agents that walk on a built surface: arriving, going around obstacles and each other,
 * obeying orders, and doing so without allocating. A test loads a piece of ground with boxes, puts
 * agents on it, sends them off with GoTo and steps until they have arrived. Arrive fails when this
 * takes too long, and can check a condition in each frame on the way. Place gives the end to a
 * tenth of a unit, as "x, z".
 */
using System.Numerics;
using Engine.Navigation;
using Xunit;

namespace Tests.Engine.Navigation;

public class NavAgentTests : GroundTest
{
    /// <summary>
    /// A long wall at x = 0 cuts the ground of 12 by 12 in two. Its one gap goes from z = -4 to -2,
    /// so whoever changes sides has to pass there; the other boxes stand in the way.
    /// </summary>
    const string Rooms = "0, 0, 2, 0.2, 2, 8; 0, 0, -5, 0.2, 2, 2; 4, 0, 1, 4, 1, 0.2; -4, 0, 0, 2, 1, 2; -3, 0, -3, 1, 3, 1; 4, 0, -3, 0.3, 1, 3";

    [Fact]
    public void Agents_arrive_at_a_thousand_places_or_the_nearest_and_never_walk_through_things()
    {
        // The four boxes added here close a ring around 3, 4.75. The checks below hold only if
        // Nearest gives no place inside it that can't be walked to.
        Load("12, 12", Rooms + "; 3, 0, 4, 2, 1, 0.2; 3, 0, 5.5, 2, 1, 0.2; 2, 0, 4.75, 0.2, 1, 1.7; 4, 0, 4.75, 0.2, 1, 1.7");
        // The fixed seed makes a failing walk come again in the next run.
        var (random, agent, map) = (new Random(5), Agent(-5, -5, speed: 8), Surface.Map!);
        for (var i = 0; i < 1000; i++)
        {
            // Places go up to 7 although the ground ends at 6, so some lie outside. Each walk
            // begins where the one before ended.
            var (from, wanted) = (agent.Transform.Position, new Vector3(random.NextSingle() * 14 - 7, 0, random.NextSingle() * 14 - 7));
            Assert.True(agent.GoTo(wanted));
            Arrive(agent, 15, () => Assert.True(map.Kinds[map.Grid.At(agent.Transform.Position)] != NavMap.Closed, $"walk {i} from {from} to {wanted} leads through {agent.Transform.Position}"));
            Assert.True(Surface.Nearest(wanted, out var nearest));
            Assert.True(Vector3.Distance(agent.Transform.Position, nearest) < 0.05f, $"walk {i} from {from} to {wanted} ends at {agent.Transform.Position}, not at {nearest}");
            // A place off the surface still gives a path, to the nearest point, but its status
            // must say that it is partial.
            Assert.Equal(Vector3.Distance(wanted, nearest) < 0.025f ? PathStatus.Complete : PathStatus.Partial, agent.Status);
        }
    }

    [Fact]
    public void A_hole_can_be_cut_into_a_path_and_filled_again()
    {
        Load("12, 12", Rooms);
        // 2.4 deep where the gap has 2, so the door closes it fully.
        var door = new SceneObject("Door").Add<NavObstacle>();
        (door.Size, door.Transform.Position) = (new Vector3(1, 1, 2.4f), new Vector3(0, 0, -3));
        var agent = Agent(-2, -5);
        agent.GoTo(new Vector3(2, 0, -5));
        Arrive(agent, 20);
        // The agent goes as far as it can on its own side of the wall and stops there.
        Assert.Equal((PathStatus.Partial, true), (agent.Status, agent.Transform.Position.X < 0));

        door.Enabled = false;
        agent.Warp(new Vector3(-2, 0, -5));
        agent.GoTo(new Vector3(2, 0, -5));
        // A third of a second, so that it is already on a path through the gap when the door
        // closes.
        Step(20);
        door.Enabled = true;   // just before it gets there
        Arrive(agent, 20);
        Assert.Equal((PathStatus.Partial, true), (agent.Status, agent.Transform.Position.X < 0));

        agent.Warp(new Vector3(-5, 0, 5));
        agent.GoTo(new Vector3(2, 0, -5));
        Step(20);
        // Moving the obstacle must open the gap behind it and cut a hole at the new place, and the
        // agent has to find its way anew.
        door.Transform.Position = new Vector3(-3, 0, 4);   // while it comes to the closed door
        Arrive(agent, 20);
        Assert.Equal("2, -5", Place(agent));
    }

    [Fact]
    public void Who_stands_in_a_hole_walks_out_of_it()
    {
        Load("12, 12");
        var agent = Agent(0, 0);
        // An obstacle on the agent's own object, so the agent stands in the hole that it cuts.
        var own = agent.Object.Add<NavObstacle>();
        Step();
        own.Transform.Position = new Vector3(0, 0, 0.2f);
        // Moved and turned off between two steps: its hole has to go although no step saw it at
        // the new place.
        own.Enabled = false;
        var others = new SceneObject("Others").Add<NavObstacle>();
        others.Size = new Vector3(2);
        agent.GoTo(new Vector3(4, 0, 0));
        // Four units at speed 4 take at least a second; the upper bound leaves no time for getting
        // stuck.
        Assert.InRange(Arrive(agent, 5), 1, 2.5f);
        Assert.Equal("4, 0", Place(agent));
    }

    [Fact]
    public void Who_is_put_beside_the_surface_steps_onto_it_and_who_finds_a_place_taken_stays_beside_it()
    {
        Load("12, 12", "0, 0, 0, 2, 1, 2");
        var (agent, other) = (Agent(4, 0), Agent(-4, 0));
        // The box ends at z = 1, so 1.1 is too near to it to be walked on. Warp says so, but puts
        // the agent there all the same.
        Assert.False(agent.Warp(new Vector3(0.2f, 0, 1.1f)));
        Assert.Equal("0.2, 1.1", Place(agent));
        foreach (var one in new[] { agent, other })
        {
            one.GoTo(new Vector3(-3, 0, 3));
            Arrive(one, 5);
        }
        Assert.Equal("-3, 3", Place(agent));
        // The first has the place, so the other must end close by, neither inside it nor far off.
        Assert.InRange(Vector3.Distance(agent.Transform.Position, other.Transform.Position), 0.6f, 1.4f);
    }

    [Theory]
    [InlineData(3, 0.6f, 5)]        // there is room on one side
    [InlineData(1.2f, 0, 6)]        // none: they squeeze past, or who looks at the water would close a bridge
    public void Who_stands_in_a_passage_is_walked_around_where_there_is_room(float width, float nearest, float seconds)
    {
        var wall = (12 - width) / 2;
        // For a width of 3 each wall is 4.5 deep with its middle at 3.75, which leaves z from -1.5
        // to 1.5 free. The numbers are written invariantly because a decimal comma would split
        // them.
        Load("12, 12", FormattableString.Invariant($"0, 0, {(width + wall) / 2}, 4, 2, {wall}; 0, 0, {-(width + wall) / 2}, 4, 2, {wall}"));
        // In the wide passage the other stands 0.6 off the middle. In the narrow one the sign of 0
        // puts it right in the middle, and the distance check asks for nothing there.
        var (agent, other) = (Agent(-4, 0), Agent(0, 0.6f * MathF.Sign(nearest)));
        agent.GoTo(new Vector3(4, 0, 0));
        Arrive(agent, seconds, () => Assert.True(Vector3.Distance(agent.Transform.Position, other.Transform.Position) >= nearest, $"it walks through who stands there, at {agent.Transform.Position}"));
        Assert.Equal("4, 0", Place(agent));
    }

    [Fact]
    public void Nobody_goes_around_whom_they_do_not_notice()
    {
        const int hidden = 3;
        Load("12, 12");
        // The mask has all bits but that of the other's layer. Walking on as if nobody were there
        // means that z stays 0.
        var (agent, other) = (Agent(-3, 0), Agent(0, 0));
        (other.Object.Layer, agent.Notices) = (hidden, ~(1 << hidden));
        agent.GoTo(new Vector3(3, 0, 0));
        Arrive(agent, 5, () => Assert.Equal(0, agent.Transform.Position.Z, 0.01f));
        Assert.Equal("3, 0", Place(agent));
    }

    [Fact]
    public void Nobody_passes_between_somebody_and_who_looks_at_them()
    {
        Load("12, 12");
        var (agent, seen) = (Agent(-4, -1), Agent(0, 0));
        // The look goes from the origin to z = -2.2, right across the straight way at z = -1, so
        // the agent must walk around one end of it.
        seen.Sight = new Vector3(0, 0, -2.2f);
        agent.GoTo(new Vector3(4, 0, -1));
        Arrive(agent, 12, () => Assert.False(MathF.Abs(agent.Transform.Position.X) < 0.3f && agent.Transform.Position.Z is > -2.2f and < 0, $"it passes at {agent.Transform.Position}"));
        Assert.Equal("4, -1", Place(agent));
    }

    [Fact]
    public void Ten_agents_change_sides_through_a_door_and_all_arrive()
    {
        Load("12, 12", "0, 0, 3.8, 0.2, 2, 4.4; 0, 0, -3.8, 0.2, 2, 4.4");
        var agents = Enumerable.Range(0, 10).Select(static i => Agent(i < 5 ? -4 : 4, i % 5 * 2 - 4, speed: 2.5f)).ToList();
        // Turning the sign of x sends each to the place opposite, through a door 3.2 wide.
        foreach (var agent in agents) agent.GoTo(agent.Transform.Position * new Vector3(-1, 1, 1));
        var (inside, seconds) = (0, 0f);
        for (; agents.Exists(static agent => agent.IsPathPending || agent.HasPath); seconds += 1 / 60f)
        {
            Assert.True(seconds < 20, "somebody doesn't arrive");
            Step();
            // Counts agents whose middles are closer than one radius. A pair counts twice in a
            // frame, once from either side.
            foreach (var agent in agents) inside += agents.Count(other => other != agent && Vector3.Distance(other.Transform.Position, agent.Transform.Position) < agent.Radius);
        }
        foreach (var (i, agent) in agents.Index()) Assert.Equal($"{(i < 5 ? 4 : -4)}, {i % 5 * 2 - 4}", Place(agent));
        Assert.True(inside < 100, $"they walk through each other, for {inside} frames in all");
    }

    [Fact]
    public void An_agent_does_as_it_is_told()
    {
        Load("12, 12");
        var agent = Agent(0, 0, speed: 2);
        agent.StoppingDistance = 1;
        Assert.True(agent.GoTo(new Vector3(5, 0, 0)));
        // GoTo only asks for the path; it is there after a step.
        Assert.True(agent.IsPathPending);
        Step(60);
        Assert.Equal((false, true), (agent.IsPathPending, agent.HasPath));
        Assert.Equal(2, agent.Velocity.X, 0.01f);
        // The distance goes to the place asked for, not to the point one unit before it where the
        // agent will stop.
        Assert.Equal(5 - agent.Transform.Position.X, agent.RemainingDistance, 0.01f);
        Assert.Equal(90, agent.Transform.Euler.Y, 0.5f);

        agent.IsStopped = true;
        Step(60);
        // Stopping takes the speed but keeps the path, so the agent can go on later.
        Assert.Equal((Vector3.Zero, true), (agent.Velocity, agent.HasPath));
        agent.IsStopped = false;
        Arrive(agent, 4);
        Assert.Equal("4, 0", Place(agent));
        // On arrival nothing remains, although the place itself is still the stopping distance
        // away.
        Assert.Equal((0, Vector3.Zero), (agent.RemainingDistance, agent.Velocity));

        agent.GoTo(Vector3.Zero);
        Step(5);
        agent.Enabled = false;
        agent.ResetPath();
        Assert.False(agent.GoTo(Vector3.Zero));
        Assert.False(agent.HasPath);
        agent.Enabled = true;
        Assert.False(agent.GoTo(new Vector3(float.NaN)));
        Step(5);
        // The five steps before it was turned off move it about 0.03, which Place rounds away;
        // neither refused call may move it further.
        Assert.Equal("4, 0", Place(agent));
    }

    [Fact]
    public void Walking_allocates_nothing()
    {
        Load("12, 12", Rooms);
        for (var i = 0; i < 10; i++)
        {
            var stroll = Agent(i - 5, -5.5f).Object.Add<Stroll>();
            (stroll.Reach, stroll.Rest) = (12, 0.1f);
        }
        Step(2000);
        Assert.Contains(0, Enumerable.Range(0, 5).Select(static _ => Walk()));   // the longest path so far may still need more room
        Assert.Empty(Errors);

        // Reads the counter right around the steps, so what the query and the assertion allocate
        // isn't counted.
        static long Walk()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Step(600);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
