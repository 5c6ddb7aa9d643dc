using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using tbl;

namespace Vxf;

/// <summary>A stage on which the player's character has its pictures taken, with several faces: drawn figures are put together from them. It is there as long as that takes.</summary>
/// <remarks>Each outfit is taken once, a picture in a frame, and all who show the player share them.</remarks>
public sealed class PlayersPortrait : Component
{
    /// <summary>In units of a figure, whose head is 200 wide.</summary>
    const float Unit = 326;

    /// <summary>What is seen around the neck, in units of the character; its eyes and mouth lie in parts of it.</summary>
    static readonly (Vector2 Low, Vector2 High) All = (new(-0.62f, -0.24f), new(0.62f, 0.96f)), Eyes = (new(-0.27f, 0.163f), new(0.27f, 0.45f)), Mouth = (new(-0.15f, 0.03f), new(0.15f, 0.163f));

    static readonly Vector2 Seen = All.High - All.Low;

    const float Away = 6;

    /// <summary>The first face is that of the whole picture; of the others only eyes and mouth are shown, in any mixture.</summary>
    static readonly (string Eyes, string Mouth, (string Shape, float Weight)[] Shapes)[] Faces =
    [
        ("", "", []),
        ("shut", "laugh", [("biyan", 1), ("xiao", 1), ("mouth_A", 0.8f)]),
        ("glad", "oh", [("mei_up", 1), ("mouth_F", 1)]),
        ("worried", "sad", [("mei_up", 1.4f), ("xiao", -0.6f)]),
    ];

    /// <summary>What was taken last, and of which outfit.</summary>
    sealed class Album
    {
        public string Of = "";
        public Dictionary<string, Look>? Looks;
        public Task UnderWay = Task.CompletedTask;
    }

    [Authored(Required = true)] public Camera Camera = null!;
    [Authored(Required = true)] public SceneObject Sun = null!;

    /// <summary>The looks "head" and "hand", and those of the faces; none before the first outfit was taken.</summary>
    public static IReadOnlyDictionary<string, Look>? Latest => PerWorld<Album>.Current.Looks;

    /// <summary>Sees to it that they show what the player wears now.</summary>
    public static Task Renew()
    {
        var album = PerWorld<Album>.Current;
        if (album.UnderWay.IsCompleted && Device.GraphicsName != "") album.UnderWay = Renew(album);   // without a card nobody looks
        return album.UnderWay;
    }

    static async Task Renew(Album album)
    {
        var who = MakeUpService.GetMainNPCId();
        var height = (int)(Math.Clamp(Screen.Height / 1150f, 0.5f, 1.5f) * Seen.Y * Unit);
        var outfit = MakeUpService.Instance.GetClothesWithFreeHands(who);
        var look = $"{MakeUpService.GetCharacterId(who)} {MakeUpService.LookOf(outfit, MakeUpService.Instance.GetClothingTextureIndex(who))} {height}";
        if (album.Of == look || await Assets.Load<SceneObject>("people/PlayersPortrait")!.Copy().Get<PlayersPortrait>()!.Take(who, outfit, height) is not { } taken) return;
        (album.Of, album.Looks) = (look, taken);   // figures that are seen keep the old ones, which go with them
    }

    /// <returns>None when the place has changed meanwhile.</returns>
    async Task<Dictionary<string, Look>?> Take(int who, ClothingDefault outfit, int height)
    {
        var person = await MakeUpService.Instance.GetMakeUpCharacter(who, isMakeup: true, outfit, isWhole: true);
        if (!this.Alive())
        {
            person.DestroyNow();
            return null;
        }
        var face = Place(person);
        await MakeUpService.Refine(person);
        if (!this.Alive()) return null;
        Camera.Target = new RenderTexture((int)(height * Seen.X / Seen.Y), height, "Portrait");
        var looks = new Dictionary<string, Look>
        {
            ["hand"] = new("hand", Assets.Load<Sprite>("host_hand"), new(0, 40), 0, Vector2.One) { Color = MakeUpService.Instance.SkinOf(who) },
        };
        foreach (var (eyes, mouth, shapes) in Faces)
        {
            await Frames.Next;
            if (!this.Alive()) return null;
            foreach (var name in UCombineSkinnedMgr.blendshapeNames) face?.SetShape(name, 0);
            foreach (var (shape, weight) in shapes) face?.SetShape(shape, weight);
            var picture = TakePicture();
            if (eyes == "") looks["head"] = Cut("head", picture, All);
            else
            {
                looks[eyes] = Cut(eyes, picture, Eyes);
                looks[mouth] = Cut(mouth, picture, Mouth);
            }
        }
        Object.DestroyNow();
        return looks;
    }

    RenderTexture TakePicture()
    {
        Sun.ActiveSelf = true;
        Camera.Render();
        Sun.ActiveSelf = false;
        var picture = new RenderTexture(Camera.Target!.Width, Camera.Target.Height, "Player") { Samples = 1 };
        picture.Paint(Camera.Target);
        return picture;
    }

    static Look Cut(string name, Texture picture, (Vector2 Low, Vector2 High) part)
    {
        var size = part.High - part.Low;
        var sprite = new Sprite(picture, name, (part.Low - All.Low) / Seen, (part.High - All.Low) / Seen, size * Unit) { Pivot = -part.Low / size };
        return new Look(name, sprite, Vector2.Zero, 0, Vector2.One);
    }

    /// <summary>Puts the character before the camera, where it holds still.</summary>
    SkinnedMeshRenderer? Place(SceneObject person)
    {
        person.Transform.SetParent(Transform, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(person, Object.Layer);
        ExtensionTransForm.ResetLocalPRS(person.Transform);
        if (person.GetBelow<Animator>() is { } animator)
        {
            if (animator.Play("Guide_Idle")) animator.Advance(0);
            animator.Enabled = false;
        }
        foreach (var life in (Component?[])[person.Get<Expression>(), person.Get<FakeIKController>()]) life?.Enabled = false;
        var neck = ExtensionTransForm.FindTheChildNode(person.Transform, "Bip001 Head")!.Position;
        var middle = (All.High.Y + All.Low.Y) / 2;
        Camera.Transform.Position = neck + new Vector3(0, middle, Away);
        Camera.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan((All.High.Y - middle) / Away));
        return person.GetAllBelow<SkinnedMeshRenderer>().Find(static part => part.Mesh?.Skin?.Shapes.Length > 0);
    }

    protected override void OnDestroy() => Camera.Target?.Destroy();
}
