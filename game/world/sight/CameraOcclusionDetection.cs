using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Physics;

/// <summary>Keeps the main character in sight: trees and houses that hide it from the camera above this object, and people before it, fade until it has passed.</summary>
/// <remarks>
/// Only people and what has a collider on the layer "DitherCollider" give way, and only while the camera follows the main character:
/// scenes and choices show what they want. Fingers reach through things meanwhile.
/// </remarks>
public sealed class CameraOcclusionDetection : Component
{
    const float BackSeconds = 0.25f, PersonSeconds = 0.4f, PersonLeft = 0.25f, ThingLeft = 0.3f;   // one still sees that somebody or something is there
    const float SecondsToPass = 1.5f;
    const float FarAway = 30;
    const int MostHidden = 2, LeastHidden = 1;   // of the places below; between the two things stay as they are
    static readonly Mesh Sight = MakeSight();

    /// <summary>Places on a person, to the side and upwards.</summary>
    static readonly Vector2[] Body = [new(0, 1.05f), new(-0.25f, 0.75f), new(0.25f, 0.75f), new(0, 0.5f), new(0, 0.2f)], Face = [new(0, 1.9f), new(-0.35f, 1.4f), new(0.35f, 1.4f)];

    /// <summary>From ear to ear, close enough to each other that no lamp post is missed.</summary>
    static readonly Vector2[] Cheeks = [new(-0.6f, 1.4f), new(-0.45f, 1.4f), new(-0.17f, 1.4f), new(0, 1.4f), new(0.17f, 1.4f), new(0.45f, 1.4f), new(0.6f, 1.4f)];

    readonly HashSet<SceneObject> faded = [], close = [];
    readonly HashSet<Renderer> belongings = [];   // of people who aren't seen at all: shadows, tools, what glitters on them
    readonly List<Collider> between = [];   // what may hide the main character
    readonly List<Renderer> renders = [];
    Transform? target;
    MeshCollider bc = null!;
    float cameraTargetPos = 5;

    /// <summary>In how many seconds things fade.</summary>
    [Authored] public float changeTime = 1.5f;

    /// <summary>How wide and high the view is that is kept free, as factors. The length follows the character.</summary>
    [Authored] public Vector3 ColliderScale = Vector3.One;

    /// <summary>How far before the character it ends.</summary>
    [Authored] public float Zoffset = 0.1f;

    /// <summary>How far the camera is away from the main character.</summary>
    public static float CameraTargetDistance => Sole<CameraOcclusionDetection>.Instance?.cameraTargetPos ?? 5;

    /// <summary>Somebody has come so close to the eye that a hat would fill the picture, or is no longer there.</summary>
    /// <param name="atOnce">Nobody has seen them yet.</param>
    public static void ShowClose(SceneObject person, bool isClose, bool atOnce)
    {
        if (Sole<CameraOcclusionDetection>.Instance is { } sight && (isClose ? sight.close.Add(person) : sight.close.Remove(person))) sight.ShowPerson(person, atOnce);
    }

    /// <summary>Whether a tree or a house would have to give way for somebody who stands there.</summary>
    /// <param name="isPartly">Whether it hides any of them at all.</param>
    /// <param name="isFromHere">The camera won't come along: away from the middle of its picture, trees hide something else.</param>
    public static bool IsHidden(Vector3 place, bool isPartly = false, bool isFromHere = false)
    {
        if (Camera.Main is not { } camera) return false;
        var eye = isFromHere ? camera.Transform.Position : place - camera.Transform.Forward * FarAway;
        return HiddenBy(null, place, eye) > (isPartly ? 0 : MostHidden) || isPartly && HiddenBy(null, place, eye, Cheeks) > 0;
    }

    /// <summary>Whether trees or houses stand between an eye and a good part of a box; what is in the box hides nothing.</summary>
    public static bool IsHidden(in Bounds box, Vector3 eye)
    {
        const int across = 3, up = 2, most = 1;
        var hidden = 0;
        for (var i = 0; i < across * up; i++)
        {
            var way = box.Min + box.Size * new Vector3((i % across + 0.5f) / across, (i / across + 0.5f) / up, 0.5f) - eye;
            var sight = new Ray(eye, Vector3.Normalize(way));
            if (box.Meets(sight, out var near) && Rays.Cast(sight, out _, 1 << LayerUtil.Dithering, near)) hidden++;
        }
        return hidden > most;
    }

    protected override void OnCreate()
    {
        Sole<CameraOcclusionDetection>.Instance = this;
        bc = Object.GetOrAdd<MeshCollider>();
        bc.IsTrigger = true;
        bc.Mesh ??= Sight;
        bc.Entered += Meet;
        bc.Left += Leave;
    }

    protected override void OnLateUpdate()
    {
        target = WorldSurroundings.Current.MainCharacter;   // another one after each change of clothes
        bc.Notices = WorldInputManager.Instance?.worldController.IsIncinematic == false ? 1 << LayerUtil.Dithering | 1 << LayerUtil.NPC : 0;
        if (target is null || Transform.Parent is not { } eye) return;
        var way = target.Position - eye.Position;
        cameraTargetPos = way.Length();
        (Transform.Position, Transform.Forward) = (eye.Position, way);
        Transform.LocalScale = ColliderScale with { Z = MathF.Max(cameraTargetPos - Zoffset, Zoffset) };
        foreach (var thing in between)
        {
            var hidden = thing.Transform == target ? 0 : HiddenBy(thing, target.Position, eye.Position);
            if (hidden > MostHidden) FadeOut(thing.Object);
            else if (hidden < LeastHidden) FadeIn(thing.Object);
        }
    }

    /// <summary>How many places on somebody's body or face are hidden, whichever are more.</summary>
    /// <param name="thing">What hides them; null for any tree or house.</param>
    static int HiddenBy(Collider? thing, Vector3 place, Vector3 eye) => Math.Max(HiddenBy(thing, place, eye, Body), HiddenBy(thing, place, eye, Face));

    static int HiddenBy(Collider? thing, Vector3 place, Vector3 eye, Vector2[] spots)
    {
        var hidden = 0;
        foreach (var spot in spots)
        {
            var way = PlaceOf(spot, place, eye) - eye;
            var sight = new Ray(eye, Vector3.Normalize(way));
            if (thing?.Meets(sight, out _, way.Length()) ?? Rays.Cast(sight, out _, 1 << LayerUtil.Dithering, way.Length())) hidden++;
        }
        return hidden;
    }

    static Vector3 PlaceOf(Vector2 spot, Vector3 place, Vector3 eye)
    {
        var way = place - eye;
        return place + Vector3.Normalize(new Vector3(way.Z, 0, -way.X)) * spot.X + Vector3.UnitY * spot.Y;
    }

    protected override void OnDisable() => Clear();

    /// <summary>Brings all that has faded back.</summary>
    void Clear()
    {
        SceneObject[] hidden = [.. faded, .. close];
        faded.Clear();
        close.Clear();
        between.Clear();
        foreach (var thing in hidden)
            if (thing.Alive()) Show(thing);
    }

    void Meet(Collider other) => between.Add(other);

    void Leave(Collider other)
    {
        between.Remove(other);
        FadeIn(other.Object);
    }

    void FadeOut(SceneObject thing)
    {
        if (!faded.Add(thing)) return;
        ShowPerson(thing);
        foreach (var render in RenderersOf(thing))
        {
            if (render is not MeshRenderer shape) continue;
            Tween.KillAll(shape);
            shape.Object.Tag = LayerUtil.TagDithering;
            Tween.Fade(shape, ThingLeft, changeTime).With(Ease.Linear);   // its shadow stays
        }
    }

    void FadeIn(SceneObject thing)
    {
        if (faded.Remove(thing) && thing.Alive()) Show(thing);
    }

    void ShowPerson(SceneObject person, bool atOnce = false)
    {
        var (left, seconds, patience) = close.Contains(person) ? (0, BackSeconds, 0) : faded.Contains(person) ? (PersonLeft, PersonSeconds, SecondsToPass) : (1, BackSeconds, 0);
        foreach (var render in RenderersOf(person))
        {
            if (render is SkinnedMeshRenderer body)
            {
                Tween.KillAll(body);
                Tween.Fade(body, left, atOnce ? 0 : seconds).After(patience);
            }
            else if (left == 0 ? render.Enabled && belongings.Add(render) : belongings.Remove(render)) render.Enabled = left > 0;
        }
    }

    void Show(SceneObject thing)
    {
        ShowPerson(thing);
        foreach (var render in RenderersOf(thing))
        {
            if (render is not MeshRenderer shape || shape.Object.Tag != LayerUtil.TagDithering) continue;
            shape.Object.Tag = LayerUtil.Untagged;
            Tween.KillAll(shape);
            Tween.Fade(shape, 1, BackSeconds);
        }
    }

    List<Renderer> RenderersOf(SceneObject thing)
    {
        renders.Clear();
        thing.GetAllBelow(renders, inactiveToo: true);
        return renders;
    }

    /// <summary>A pyramid from the eye, a unit long, whose far side is as large as a person.</summary>
    static Mesh MakeSight()
    {
        const float side = 0.4f, low = 0.3f, high = 1.7f;
        var mesh = new Mesh { Name = nameof(Sight) };
        mesh.Fill([At(0, 0, 0), At(-side, low, 1), At(-side, high, 1), At(side, high, 1), At(side, low, 1)], [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 1, 1, 4, 3, 1, 3, 2]);
        return mesh;

        static MeshVertex At(float x, float y, float z) => new(new Vector3(x, y, z), Vector3.UnitZ, default, uint.MaxValue);
    }
}
