/*
 * Checks which object a ray or a tap reaches when several lie behind one another, either by
 * PrefabPhysics directly or by a click that goes through the input manager. Put builds the scene
 * from a short text, and the components at the end write their object's name into one shared list,
 * so the list holds who was touched and in which order. Things and the ground have shapes that
 * PrefabPhysics finds, while persons and buttons carry a BoxCollider, so the tap tests also cover
 * the choice between the two.
 */
using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>Who is touched where several lie behind a finger.</summary>
public class PickingTests : WorldTest
{
    /// <summary>
    /// Put hands this same list to each component it adds; with lists of their own, the order
    /// between objects would be lost.
    /// </summary>
    readonly List<string> answers = [];

    public PickingTests()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        camera.Add<Camera>().Orthographic = false;
        // The camera has to stay at the origin and look along Z, because Put lays its things out
        // on that line.
        camera.Add<NewWorldCameraController>().Enabled = false;
        camera.Add<WorldInputManager>().onTapEmptyEvent += _ => answers.Add("empty");
    }

    /// <summary>Puts things before the camera: "name distance", with what else there is to say of each.</summary>
    void Put(string things)
    {
        // Things are parted by a semicolon and a space, and the distance has to be the second
        // word; further words may stand in any order.
        foreach (var words in things.Split("; ").Select(static thing => thing.Split(' ')))
        {
            var distance = float.Parse(words[1], CultureInfo.InvariantCulture);
            var thing = new SceneObject(words[0]);
            // The boxes are one unit deep and lie around their centre, so half a unit more puts
            // the near side at the distance that was written.
            thing.Transform.Position = new Vector3(0, 0, distance + 0.5f);
            if (words[0] is "person" or "button")
            {
                thing.Add<BoxCollider>();
                if (words[0] == "button") thing.Add<Bell>().Answers = answers;
                else (thing.Layer, thing.Add<Somebody>().Answers) = (LayerUtil.NPC, answers);
                continue;
            }
            var shape = thing.Add<PrefabBoxCollider>();
            (shape.bounds, shape.propagation) = (Bounds.Around(thing.Transform.Position, Vector3.One), words.Contains("pass"));
            shape._priority = words.Contains("first") ? 1 : words.Contains("never") ? -1 : 0;
            if (words[0] == "ground") thing.Add<Ground>().Answers = answers;
            else thing.Add<Thing>().Answers = answers;
        }
        // The new components get a step to start before a ray is cast at them.
        Step();
    }

    /// <summary>
    /// Things are looked at in the order in which they were put there. With "b 6; a 3 pass", b is
    /// the best so far when a is crossed, so a is noted with b's distance of 6; the other way round
    /// there is no best yet, and a is noted as far.
    /// </summary>
    [Theory]
    [InlineData("a 6; b 3; c 4", "b")]
    [InlineData("a 5; b 5", "b")]   // the later one
    [InlineData("a 3; b 6 first", "b")]
    [InlineData("a 3 never", "")]
    [InlineData("a 3 pass", "")]
    [InlineData("a 3 pass; b 6", "b through a far")]   // nothing was found before it
    [InlineData("b 6; a 3 pass", "b through a 6")]
    [InlineData("b 6; a 7 pass", "b")]
    [InlineData("b 6; a 3 pass; c 9 first; d 8 first", "d")]   // what lay before the unimportant doesn't count
    public void The_most_important_is_touched_then_the_nearest(string things, string expected)
    {
        Put(things);
        var hit = PrefabPhysics.Raycast(new Ray(Vector3.Zero, Vector3.UnitZ));
        // A crossing noted before any hit carries a huge distance, written as "far". Without a hit
        // both parts are empty, which equals the expected "".
        var crossed = hit?.propagations.Select(static one => $" through {one.collider.Object.Name} {(one.distance > 1e6f ? "far" : one.distance.ToString("0", CultureInfo.InvariantCulture))}") ?? [];
        Assert.Equal(expected, hit?.gameObject.Name + string.Concat(crossed));
    }

    /// <summary>
    /// The words expected are in the order of the touches: with glass in front, the thing answers
    /// first, then the ground, and the glass last. A thing's priority counts among shapes but
    /// doesn't let it win against a nearer person, and at equal distance the thing wins over the
    /// person.
    /// </summary>
    [Theory]
    [InlineData("thing 5; person 3", "person")]
    [InlineData("thing 3; person 5", "thing")]
    [InlineData("thing 5; person 5", "thing")]
    [InlineData("thing 5 first; person 3", "person")]   // nobody finds what they can't see
    [InlineData("thing 3; person 5; button 6", "button")]   // it is drawn over all else
    [InlineData("thing 3; ground 9", "thing ground")]   // people go there, too
    [InlineData("keeper 3; ground 9", "keeper")]
    [InlineData("glass 3 pass; thing 5; ground 9", "thing ground glass")]
    [InlineData("ground 9", "ground empty")]
    public void A_tap_reaches_whoever_is_nearer(string things, string expected)
    {
        Put(things);
        Person.Click(new Vector2(Screen.Width, Screen.Height) / 2);
        Assert.Equal(expected, string.Join(' ', answers));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nothing_is_touched_through_the_map()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        Put("thing 3; ground 9");
        var map = new SceneObject("Map").Add<VX.Game.MapHandle>();
        // While the map can be operated it takes the tap; the same click afterwards reaches the
        // thing and the ground, which proves that they were in reach.
        map.CanOperation = true;
        Person.Click(new Vector2(Screen.Width, Screen.Height) / 2);
        Assert.Empty(answers);
        map.CanOperation = false;
        Person.Click(new Vector2(Screen.Width, Screen.Height) / 2);
        Assert.Equal(["thing", "ground"], answers);
    }

    [Fact]
    public void What_an_object_hides_is_not_touched()
    {
        var thing = new SceneObject("Site");
        // The parent has no bounds of its own here: what can be hit comes from the child's
        // collider.
        thing.Add<PrefabBoxCollider>().useChildCollider = true;
        var old = new SceneObject("Old", thing.Transform);
        old.Transform.Position = new(0, 0, 4);
        old.Add<MeshRenderer>();
        old.Add<BoxCollider>();
        Step();
        var ray = new Ray(Vector3.Zero, Vector3.UnitZ);
        Assert.NotNull(PrefabPhysics.Raycast(ray));
        // No step lies between this and the next ray, so hiding the child has to count at once.
        old.ActiveSelf = false;
        Assert.Null(PrefabPhysics.Raycast(ray));
    }

    /// <summary>Notes that it was touched.</summary>
    abstract class Touched : Component
    {
        public List<string> Answers = [];

        public void OnClick() => Answers.Add(Object.Name);
    }

    sealed class Bell : Touched, ISceneButton;

    sealed class Somebody : Touched, ITappedCharacter
    {
        public void OnTapped() => OnClick();
    }

    sealed class Ground : Touched, IFloor
    {
        /// <summary>
        /// Floors are told where they were touched; the place is dropped, and the name is noted as
        /// for the others.
        /// </summary>
        public void OnClick(Vector3 worldPos) => OnClick();
    }

    sealed class Thing : Touched, ILogicObject
    {
        /// <summary>
        /// A thing that keeps taps stops the ground behind it from answering too, as "keeper 3;
        /// ground 9" shows.
        /// </summary>
        public bool KeepsTaps => Object.Name == "keeper";
        public void SetPointPos(Vector3 worldPos) { }
        public void OnLongPress() { }
        public void OnLongPressComplete() { }
        public void OnMidLongPressBegin(Vector3 worldPos) { }
    }
}
