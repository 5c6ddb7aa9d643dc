using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Puts pictures on interface elements by their names. An element alone keeps its picture in memory.</summary>
static class Pictures
{
    /// <summary>What each image waits for.</summary>
    static readonly ConditionalWeakTable<Image, object> Requests = [];

    /// <summary>The picture of that name, in whatever folder; none is no mistake. No frame waits for it.</summary>
    public static Sprite? Find(string name) =>
        string.IsNullOrEmpty(name) ? null : Kept(Assets.LoadOutline<Sprite>(ResourceService.Instance.GetResourceLoader(ResourceType.Texture)!.AddressOf<Sprite>(name)));

    /// <summary>All of a texture that was made while the game runs.</summary>
    public static Sprite Of(Texture texture) => new(texture, texture.Name, Vector2.Zero, Vector2.One, new Vector2(texture.Width, texture.Height));

    /// <summary>From here on it stays in memory only as long as something holds it.</summary>
    public static Sprite? Kept(Sprite? sprite)
    {
        if (sprite is not null) Assets.Release(sprite);
        return sprite;
    }

    public static void Show(this Image image, Sprite? sprite, bool inItsSize)
    {
        Requests.Remove(image);
        image.Sprite = sprite;
        if (inItsSize) image.SetNativeSize();
    }

    public static void Show(this RawImage image, Sprite sprite, bool inItsSize)
    {
        image.Texture = sprite.Texture;
        image.UvRect = new(sprite.UvMin, sprite.UvMax.X - sprite.UvMin.X, sprite.UvMax.Y - sprite.UvMin.Y);
        image.Enabled = true;
        if (inItsSize) image.Rect.Size = sprite.Size;
    }

    /// <summary>Shows a sprite once it is loaded, unless the image was given another meanwhile or is gone.</summary>
    /// <param name="address">An address, or "folder[name]".</param>
    /// <param name="loaded">Told whether there is such a sprite.</param>
    public static async Task ShowLater(this Image image, string address, bool inItsSize, Action<bool>? loaded = null)
    {
        var request = new object();
        Requests.AddOrUpdate(image, request);
        var sprite = Kept(await ResourceService.Instance.GetResourceLoader(ResourceType.Sprite)!.LoadAsyncAddressable<Sprite>(address.Replace('[', '/').TrimEnd(']')));
        if (!image.Alive() || !Requests.TryGetValue(image, out var last) || last != request) return;
        loaded?.Invoke(sprite is not null);
        image.Show(sprite, inItsSize);
    }
}
