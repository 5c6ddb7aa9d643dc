using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using tbl;

/// <summary>The stage on which whoever dresses has pictures taken in whole outfits, and of their head in hats, for the cards. One is taken in a frame, and each only once.</summary>
public sealed class OutfitPictures : Component
{
    const int Size = 256;        // in pixels
    const float Turned = -16;    // degrees

    sealed record Wish(string Look, Camera Camera, int Who, ClothingDefault Outfit, Dictionary<int, int> Looks);

    readonly Dictionary<string, RenderTexture> taken = [];
    readonly OrderedDictionary<RawImage, Wish> waiting = [];

    [Authored(Required = true)] public Camera Camera = null!;
    [Authored(Required = true)] public Camera Heads = null!;
    [Authored(Required = true)] public SceneObject Sun = null!;

    protected override void OnCreate() => Heads.Target = Camera.Target = new RenderTexture(Size, Size, nameof(OutfitPictures));

    protected override void OnDestroy()
    {
        Camera.Target?.Destroy();
        foreach (var picture in taken.Values) picture.Destroy();
    }

    /// <param name="image">Empty until the picture is there. Of several wishes only the last one counts.</param>
    public void Show(RawImage image, int who, ClothingDefault outfit, Dictionary<int, int> looks, bool isHead)
    {
        var (look, camera) = (MakeUpService.LookOf(outfit, looks), isHead ? Heads : Camera);
        if (isHead) look += " head";
        waiting.Remove(image);
        image.Texture = taken.GetValueOrDefault(look);
        if (image.Texture is null) waiting[image] = new(look, camera, who, outfit, looks);
    }

    protected override void OnUpdate()
    {
        if (waiting.Count == 0) return;
        var (image, wish) = waiting.GetAt(0);
        waiting.RemoveAt(0);
        if (!image.Alive()) return;
        if (!taken.TryGetValue(wish.Look, out var picture)) taken[wish.Look] = picture = Take(wish);
        image.Texture = picture;
    }

    RenderTexture Take(Wish wish)
    {
        var person = MakeUpService.Instance.GetMakeUpCharacterSyn(wish.Who, isMakeup: true, wish.Outfit, wish.Looks);
        person.Transform.SetParent(Transform, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(person, Object.Layer);
        (person.Transform.LocalPosition, person.Transform.LocalEuler, person.Transform.LocalScale) = (Vector3.Zero, new Vector3(0, Turned, 0), Vector3.One);
        if (person.GetBelow<Animator>() is { } animator && animator.Play("Guide_Idle")) animator.Advance(0);   // else it would stand there as it was made
        Sun.ActiveSelf = true;
        wish.Camera.Render();
        Sun.ActiveSelf = false;
        person.DestroyNow();
        var picture = new RenderTexture(Size, Size, "Outfit") { Samples = 1 };
        picture.Paint(Camera.Target!);
        return picture;
    }
}
