using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

/// <summary>Draws each surface of a scene once, as small as a stamp and where nobody looks. A graphics card gets a shader ready when it first draws with it, and a slow one takes as long as a frame for some: so each comes in a frame of its own.</summary>
static class Rehearsal
{
    static readonly Vector3 Aside = new(0, -5000, 0);
    static readonly Material Shadow = new("Depths") { Blend = Blend.Opaque };

    /// <summary>First the scene, then what a press may open over it at any time: panels with masks and a shade, portraits, people close to the eye, the home. Those go on in the scene if they must.</summary>
    /// <param name="camera">The template of the one that will show them.</param>
    /// <param name="people">Those who will be there, too. One stands for all.</param>
    /// <param name="isWanted">Ends the first part when it is too late for that.</param>
    public static async Task Of(SceneObject[] things, SceneObject camera, int[] people, Func<bool> isWanted)
    {
        var isLit = things.SelectMany(static thing => thing.GetAllBelow<Light>()).Any(Shines);
        await OfScene(things, isLit, isWanted);
        await Calm();
        if (people.Length > 0) await OfPerson(people[0], isLit);
        foreach (var change in ChangesOf(camera))
        {
            await Calm();
            Paint(change);
        }
        foreach (var quality in (int[])(Screen.Quality > 0 ? [Screen.Quality] : [0, GameQualityLevel.CloseUp]))
        {
            await OfRefinements(camera, quality, isLit, isClose: false);
            await OfRefinements(camera, quality, isLit, isClose: true);
        }
        foreach (var part in Sample.Parts)
        {
            await Calm();
            ShowOnce(Sample.Of(part), camera, isLit, isClose: true);
        }
    }

    static async Task OfScene(SceneObject[] things, bool isLit, Func<bool> isWanted)
    {
        var shown = new List<Renderer>();
        foreach (var thing in things) thing.GetAllBelow(shown);
        foreach (var surface in shown.Where(static one => SurfaceOf(one) is not null).DistinctBy(static one => (one.GetType(), SurfaceOf(one))))
        {
            if (!isWanted()) return;
            await ShowWithShadow(Double(surface), isLit);
            await Frames.Next;
        }
    }

    static async Task OfPerson(int id, bool isLit)
    {
        var person = MakeUpService.Instance.GetMakeUpCharacterSyn(id);
        person.Transform.Position = Aside;
        await Calm();
        await ShowWithShadow(person, isLit);
    }

    static async Task OfRefinements(SceneObject camera, int quality, bool isLit, bool isClose)
    {
        await Calm();
        (var own, Screen.Quality) = (Screen.Quality, quality);
        try
        {
            ShowOnce(new SceneObject(nameof(Rehearsal)), camera, isLit, isClose);
        }
        finally
        {
            Screen.Quality = own;
        }
    }

    /// <summary>Waits for a frame in which nobody is in a hurry.</summary>
    static async Task Calm()
    {
        do await Frames.Next;
        while (Time.IsHurried);
    }

    /// <summary>What changes whole pictures, or fills them, such as the clouds behind levels.</summary>
    static IEnumerable<Material> ChangesOf(SceneObject camera)
    {
        string[] shaders = ["Copy", "Blur", "Hidden/ExtractColor", "Soften", "Cloud"];
        if (Screen.Quality > 0) shaders = [.. shaders, "Shine"];
        foreach (var shader in shaders) yield return new(shader) { Blend = Blend.Opaque };
        if (camera.Get<Camera>()?.Sky is { } sky) yield return sky;
    }

    /// <summary>Changes a whole picture, and shades it as behind panels.</summary>
    static void Paint(Material change)
    {
        var (stamp, other) = (MakeStamp(), MakeStamp());
        other.Paint(stamp, change);
        other.Paint(Color.Black);
        stamp.Destroy();
        other.Destroy();
    }

    /// <summary>Whether it is a lamp that burns at this hour: where the processor draws, surfaces have other shaders then.</summary>
    static bool Shines(Light light)
    {
        light.Object.GetAbove<DayClip>()?.Pose();
        return light is { Kind: LightKind.Lamp, Brightness: > 0 };
    }

    static Material? SurfaceOf(Renderer shown) => shown switch { MeshRenderer solid => solid.Material, SpriteRenderer flat => flat.Material, SpriteField field => field.Material, _ => null };

    /// <summary>Something that looks the same and does nothing else.</summary>
    static SceneObject Double(Renderer shown)
    {
        var made = new SceneObject(nameof(Rehearsal));
        if (shown is MeshRenderer solid) (made.Add<MeshRenderer>().Mesh, made.Get<MeshRenderer>()!.Material) = (solid.Mesh, solid.Material);
        else if (shown is SpriteRenderer flat) (made.Add<SpriteRenderer>().Sprite, made.Get<SpriteRenderer>()!.Material) = (flat.Sprite, flat.Material);
        else if (shown is SpriteField field) (made.Add<SpriteField>().Sprites, made.Get<SpriteField>()!.Material) = (field.Sprites, field.Material);
        return made;
    }

    static RenderTexture MakeStamp() => new(16, 16, nameof(Rehearsal));

    static void ShowOnce(SceneObject thing, SceneObject camera, bool isLit, bool isClose)
    {
        Show(thing, isLit, refined: camera, isClose: isClose);
        thing.DestroyNow();
    }

    static async Task ShowWithShadow(SceneObject thing, bool isLit)
    {
        Show(thing, isLit);
        await Frames.Next;
        if (!thing.Alive()) return;
        Show(thing, isLit, Shadow);
        thing.DestroyNow();
    }

    /// <param name="surface">Takes the place of the thing's own.</param>
    /// <param name="refined">The sky and the refinements of this one's pictures are there, too.</param>
    /// <param name="isClose">Some of it is out of focus.</param>
    static void Show(SceneObject thing, bool isLit, Material? surface = null, SceneObject? refined = null, bool isClose = false)
    {
        var stamp = MakeStamp();
        var eye = new SceneObject(nameof(Rehearsal)).Add<Camera>();
        eye.Enabled = eye.Orthographic = false;
        eye.Target = stamp;
        eye.Mask = 1 << LayerUtil.Culling;
        eye.Surface = surface;
        eye.Transform.Position = Aside - new Vector3(0, 0, 20);
        if (isLit) eye.Object.Add<Light>().Kind = LightKind.Lamp;
        eye.Sky = refined?.Get<Camera>()?.Sky;
        if (refined?.Get<Bloom>() is { } bloom) eye.Object.Add<Bloom>().From = bloom.From;
        if (refined?.Get<ColorGrading>() is { } grading) eye.Object.Add<ColorGrading>().Lookup = grading.Lookup;
        if (isClose) eye.Object.Add<CloseView>();
        thing.Transform.Position = Aside;
        TransformUtil.SetLayerRecursively(thing.Transform, LayerUtil.Culling);
        eye.Render();
        eye.Object.DestroyNow();
        stamp.Destroy();
    }

    sealed class CloseView : DepthOfField
    {
        public CloseView() => FromQuality = 0;
    }

    /// <summary>What interfaces, gardens and homes are made of, a part at a time.</summary>
    sealed class Sample : Renderer
    {
        static readonly Texture Picture = new(1, 1, nameof(Rehearsal));
        static readonly Material InGarden = new("Toon"), Papered = new("Wallpaper") { Blend = Blend.Opaque };
        static readonly Mesh Wall = new();

        Action<DrawList> part = null!;

        static Sample() => Wall.Fill(new MeshVertex[3], [0, 1, 2]);

        public static Action<DrawList>[] Parts { get; } =
        [
            static list =>
            {
                list.PushMask();
                Add(list, Picture);
                list.UseMask();
                Add(list, Texture.White);
                list.PopMask();
            },
            static list => Add(list, Picture),
            static list => Add(list, Picture, InGarden),
            static list => list.AddMesh(Wall, Papered, Matrix4x4.CreateTranslation(Aside)),
        ];

        public static SceneObject Of(Action<DrawList> part)
        {
            var made = new SceneObject(nameof(Rehearsal));
            made.Add<Sample>().part = part;
            return made;
        }

        protected override void Draw(DrawList list) => part(list);

        static void Add(DrawList list, Texture texture, Material? material = null)
        {
            var corners = list.AddQuads(texture, 1, material);
            for (var i = 0; i < corners.Length; i++) corners[i] = new Vertex(Aside + new Vector3(i / 2, i % 3 == 0 ? 0 : 1, 0), Vector2.Zero, uint.MaxValue);
        }
    }
}
