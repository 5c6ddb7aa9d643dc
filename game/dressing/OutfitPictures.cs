using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using tbl;

/// <summary>The stage on which the player's character has pictures taken in whole outfits, and of its head in hats, for cards and presents. One is taken in a frame, and each only once.</summary>
public sealed class OutfitPictures : Component
{
    const int Size = 256;        // in pixels
    const float Turned = -16;    // degrees

    sealed record Wish(string Look, Camera Camera, int Who, ClothingDefault Outfit, Dictionary<int, int> Looks);

    readonly Dictionary<string, RenderTexture> taken = [];
    readonly OrderedDictionary<Graphic, Wish> waiting = [];

    [Authored(Required = true)] public Camera Camera = null!;
    [Authored(Required = true)] public Camera Heads = null!;
    [Authored(Required = true)] public Camera Hair = null!;
    [Authored(Required = true)] public SceneObject Sun = null!;

    protected override void OnCreate() => Hair.Target = Heads.Target = Camera.Target = new RenderTexture(Size, Size, nameof(OutfitPictures));

    protected override void OnDestroy()
    {
        Camera.Target?.Destroy();
        foreach (var picture in taken.Values) picture.Destroy();
    }

    /// <param name="image">A raw one is empty until the picture is there. Of several wishes only the last one counts.</param>
    /// <param name="isHead">What is in the hands would be cut off there.</param>
    public void Show(Graphic image, int who, ClothingDefault outfit, Dictionary<int, int> looks, bool isHead)
    {
        if (isHead) outfit.hand = 0;
        var (look, camera) = (MakeUpService.LookOf(outfit, looks), !isHead ? Camera : ClothingRules.IsA(ClothingRules.Hat, outfit.hair) ? Heads : Hair);
        if (isHead) look += " head";
        waiting.Remove(image);
        Put(image, taken.GetValueOrDefault(look));
        if (!taken.ContainsKey(look)) waiting[image] = new(look, camera, who, outfit, looks);
    }

    /// <summary>The image shows something else by now.</summary>
    public void Forget(Graphic image) => waiting.Remove(image);

    static void Put(Graphic image, Texture? picture)
    {
        if (image is RawImage raw) raw.Texture = picture;
        else if (picture is not null) ((Image)image).Show(Pictures.Of(picture), inItsSize: false);
    }

    protected override void OnUpdate()
    {
        if (waiting.Count == 0) return;
        var (image, wish) = waiting.GetAt(0);
        waiting.RemoveAt(0);
        if (!image.Alive()) return;
        if (!taken.TryGetValue(wish.Look, out var picture)) taken[wish.Look] = picture = Take(wish);
        Put(image, picture);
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
