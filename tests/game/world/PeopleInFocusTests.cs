using Engine.Drawing;
using Tests.Engine;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Gardens;

/// <summary>What is sharp when the story shows people from close by.</summary>
public class PeopleInFocusTests : WorldTest
{
    [PictureFact]
    public void People_are_sharp_and_in_close_views_nothing_else_is()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        foreach (var (people, ahead, isSharp) in ((float[], float, bool)[])
        [
            ([10], 10, true), ([10], 13, false), ([10, 11], 11, true), ([10, 11], 14, false),
            ([10, 30], 10, true), ([10, 30], 30, false),   // who stands far behind doesn't belong to them
            ([20, 21], 40, true), ([], 40, true),          // a wide view
        ])
        {
            var camera = new SceneObject("Camera").Add<Camera>();
            (camera.Orthographic, camera.FieldOfView) = (false, 30);
            var focus = camera.Object.Add<PeopleInFocus>();
            var shown = people.Select(static place => new SceneObject("Somebody") { Transform = { Position = new(0, -1, place) } }).ToList();
            foreach (var person in shown) person.Add<FakeIKController>().Enabled = person != shown[0];   // who looks straight ahead is sharp, too
            Step();
            Assert.True(isSharp == (focus.Strength == 0 || MathF.Abs(ahead - focus.Focus) <= focus.Sharp), $"People at {string.Join(", ", people)}: {ahead} is wrong.");
            foreach (var thing in shown.Append(camera.Object)) thing.DestroyNow();
        }
    }
}
