using System.Globalization;
using System.Numerics;
using Engine.Navigation;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine.Navigation;

/// <summary>A test on a piece of ground, built from a scene that it writes.</summary>
public abstract class GroundTest : ContentTest
{
    protected static NavSurface Surface => NavSurface.Current!;

    /// <summary>Builds and loads a scene around the surface, with the boxes and whatever else stands there.</summary>
    /// <param name="boxes">The middle of the foot and the size: "x, y, z, width, height, depth; ...".</param>
    protected void Load(string size, string boxes = "", string others = "", string surface = "")
    {
        Write("models/box.xml", "<Model><Box size='1' bevel='0.001'/></Model>");
        var things = boxes.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(static box =>
        {
            var numbers = box.Split(',', StringSplitOptions.TrimEntries);
            return $"<Object name='Box' position='{string.Join(',', numbers[..3])}' scale='{string.Join(',', numbers[3..])}'><MeshRenderer mesh='box'/></Object>";
        });
        Write("scenes/Place.xml", $"<Scene><Object name='Floor'><NavSurface map='Place' size='{size}' {surface}/></Object>{string.Concat(things)}{others}</Scene>");
        Assert.Equal("", Mistakes(Build()));
        var load = Scenes.Load("Place");
        for (var i = 0; i < 100 && !load.IsDone; i++) Step();
        Assert.NotNull(NavSurface.Current);
    }

    protected static NavAgent Agent(float x, float z, float speed = 4)
    {
        var agent = new SceneObject($"Agent at {x}, {z}").Add<NavAgent>();
        (agent.Speed, agent.Acceleration) = (speed, 4 * speed);
        agent.Warp(new Vector3(x, 0, z));
        return agent;
    }

    /// <summary>Lets it walk to the end of its path, and tells how long that took.</summary>
    protected static float Arrive(NavAgent agent, float longest, Action? eachFrame = null)
    {
        var seconds = 0f;
        for (; agent.IsPathPending || agent.HasPath; seconds += 1 / 30f)
        {
            Assert.True(seconds < longest, $"{agent.Object.Name} is still at {agent.Transform.Position} after {seconds:0} seconds, on its way to {agent.Destination}");
            Step(seconds: 1 / 30f);
            eachFrame?.Invoke();
        }
        return seconds;
    }

    protected static string Place(NavAgent agent) => string.Create(CultureInfo.InvariantCulture, $"{agent.Transform.Position.X:0.#}, {agent.Transform.Position.Z:0.#}");
}
