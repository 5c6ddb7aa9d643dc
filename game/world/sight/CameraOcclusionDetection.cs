using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Physics;

/// <summary>Keeps the main character in sight: trees, houses and people between it and the camera above this object fade until it has passed.</summary>
/// <remarks>Only people and what has a collider on the layer "DitherCollider" give way. Fingers reach through things meanwhile.</remarks>
public sealed class CameraOcclusionDetection : Component
{
    const float BackSeconds = 0.25f, PersonSeconds = 0.4f, PersonLeft = 0.25f;   // one still sees that somebody is there
    const float Passing = 0.6f;   // seconds that somebody may take to pass without fading
    static readonly Mesh Sight = MakeSight();

    readonly HashSet<SceneObject> faded = [], close = [];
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

    /// <summary>Whether something is between the camera and the main character.</summary>
    public static bool IsInTheWay(SceneObject thing) => Sole<CameraOcclusionDetection>.Instance?.faded.Contains(thing) == true;

    /// <summary>Somebody has come so close to the eye that a hat would fill the picture, or is no longer there.</summary>
    public static void ShowClose(SceneObject person, bool isClose)
    {
        if (Sole<CameraOcclusionDetection>.Instance is { } sight && (isClose ? sight.close.Add(person) : sight.close.Remove(person))) sight.ShowPerson(person);
    }

    protected override void OnCreate()
    {
        Sole<CameraOcclusionDetection>.Instance = this;
        bc = Object.GetOrAdd<MeshCollider>();
        bc.IsTrigger = true;
        bc.Mesh ??= Sight;
        bc.Entered += FadeOut;
        bc.Left += FadeIn;
    }

    protected override void OnLateUpdate()
    {
        if (!target.Alive()) target = WorldSurroundings.Current.MainCharacter;
        bc.Notices = 1 << LayerUtil.Dithering | (WorldInputManager.Instance?.worldController.IsIncinematic == false ? 1 << LayerUtil.NPC : 0);   // scenes show whom they want
        if (target is null || Transform.Parent is not { } eye) return;
        var way = target.Position - eye.Position;
        cameraTargetPos = way.Length();
        (Transform.Position, Transform.Forward) = (eye.Position, way);
        Transform.LocalScale = ColliderScale with { Z = MathF.Max(cameraTargetPos - Zoffset, Zoffset) };
    }

    protected override void OnDisable() => Clear();

    /// <summary>Brings all that has faded back.</summary>
    void Clear()
    {
        SceneObject[] hidden = [.. faded, .. close];
        faded.Clear();
        close.Clear();
        foreach (var thing in hidden)
            if (thing.Alive()) Show(thing);
    }

    void FadeOut(Collider other)
    {
        if (other.Transform == target) return;
        faded.Add(other.Object);
        if (other.Object.Layer == LayerUtil.NPC)
        {
            ShowPerson(other.Object);
            return;
        }
        foreach (var render in RenderersOf(other.Object))
        {
            Tween.KillAll(render);
            render.Object.Tag = LayerUtil.TagDithering;
            if (render is MeshRenderer shape) Tween.Fade(shape, 0, changeTime).With(Ease.Linear);   // its shadow stays
            else Tween.Sequence().Wait(changeTime).WhenDone(() => render.Enabled = false).Of(render);
        }
    }

    void FadeIn(Collider other)
    {
        if (faded.Remove(other.Object) && other.Object.Alive()) Show(other.Object);
    }

    void ShowPerson(SceneObject person)
    {
        var (left, seconds, patience) = close.Contains(person) ? (0, BackSeconds, 0) : faded.Contains(person) ? (PersonLeft, PersonSeconds, Passing) : (1, BackSeconds, 0);
        foreach (var render in RenderersOf(person))
        {
            if (render is not SkinnedMeshRenderer body) continue;
            Tween.KillAll(body);
            Tween.Fade(body, left, seconds).After(patience);
        }
    }

    void Show(SceneObject thing)
    {
        ShowPerson(thing);
        foreach (var render in RenderersOf(thing))
        {
            if (render.Object.Tag != LayerUtil.TagDithering) continue;
            render.Object.Tag = LayerUtil.Untagged;
            Tween.KillAll(render);
            if (render is MeshRenderer shape) Tween.Fade(shape, 1, BackSeconds);
            else render.Enabled = true;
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
