using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Engine.Content;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuild;

/// <summary>Draws the SVG pictures of a folder in pixels and packs them onto few pages, the texture atlases.</summary>
/// <remarks>
/// A picture is as large in the game as its width and height say. The root element can say more: <c>data-border</c>, what stays
/// unstretched when it is sliced (left, bottom, right, top); <c>data-pivot</c>, the point that stands on the object's position
/// (0, 0 is the lower left); <c>data-density</c>, pixels per unit; <c>data-page</c>, "own" for a texture of its own and "repeat"
/// for one that starts over beyond its edge; <c>data-looks</c>, "lv0, lv1" for two pictures with these endings, whose
/// <c>var(--*-face)</c> is <c>--lv0-face</c> in the first and <c>--lv1-face</c> in the second. An <c>image</c> element with
/// href="tree.svg" shows another picture of the same folder, in the same look.
/// </remarks>
static partial class Art
{
    /// <summary>Pixels for each interface unit: what a screen of 1440 pixels can show.</summary>
    public const float Density = 0.75f;

    /// <summary>For what lies on people and things in the world, where the camera comes close.</summary>
    const float CloseDensity = 1.5f;
    static readonly string[] CloseFolders = ["art/people/", "art/outfits/", "art/world/"];

    const int LargestOnPage = 1024;   // interface units
    const int SmallPixels = 256 * 256;   // up to here every colour is kept as it is
    const int DeepestPicture = 8;

    public static readonly Step Step = new("art/**.svg", Run) { By = Grouping.Folder, Reads = Palette.File, Code = [] };

    static void Run(Job job)
    {
        var pictures = new Picture[job.Sources.Count][];
        Parallel.For(0, pictures.Length, i =>
        {
            pictures[i] = [];
            try
            {
                pictures[i] = DrawAll(job.Sources[i]);
            }
            catch (ContentException mistake)
            {
                job.Report(mistake);
            }
        });
        var drawn = pictures.SelectMany(static looks => looks).ToList();
        foreach (var single in drawn.Where(static picture => picture.OwnPage)) WritePage(job, single.Path, [(single, default)], single.Bitmap, single.Repeats);
        WriteAtlas(job, job.Name, [.. drawn.Where(static picture => !picture.OwnPage)]);
        foreach (var picture in drawn) picture.Bitmap.Dispose();
    }

    /// <summary>A picture in each of its looks.</summary>
    public static Picture[] DrawAll(Source source) => (string?)source.Xml.Attribute("data-looks") is { } looks
        ? [.. looks.Split(',', StringSplitOptions.TrimEntries).Select(look => Draw(source, $"{source.Path}_{look}", picture => picture.TextIn(look)))]
        : [Draw(source, source.Path, static picture => picture.Text)];

    static Picture Draw(Source source, string path, Func<Source, string> textOf)
    {
        var root = source.Xml;
        var size = new Vector2(Number(root, "width"), Number(root, "height"));
        var density = root.Attribute("data-density") is not null ? Number(root, "data-density") : IsClose(source.Path) ? CloseDensity : Density;
        var page = (string?)root.Attribute("data-page");

        var bitmap = Pixels(source, WithOthers(source, Path.GetDirectoryName(source.Relative)!, textOf), size, (int)MathF.Ceiling(size.X * density), (int)MathF.Ceiling(size.Y * density));
        return new Picture(path, bitmap, size, Numbers(root, "data-border", "0, 0, 0, 0"), Numbers(root, "data-pivot", "0.5, 0.5"))
        {
            OwnPage = page is not null || Math.Max(size.X, size.Y) > LargestOnPage,
            Repeats = page == "repeat",
        };
    }

    /// <summary>Draws SVG text of a size in as many pixels as wanted.</summary>
    public static SKBitmap Pixels(Source source, string text, Vector2 size, int width, int height)
    {
        using var svg = new SKSvg();
        var drawing = svg.FromSvg(text) ?? throw source.Error(1, "This is no SVG picture that can be drawn.");
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(width / size.X, height / size.Y);
        canvas.DrawPicture(drawing);
        return bitmap;
    }

    /// <summary>The text of something that shows pictures of a folder, with these put into it.</summary>
    public static string WithOthers(Source source, string folder) => WithOthers(source, folder, static picture => picture.Text);

    static string WithOthers(Source source, string folder, Func<Source, string> textOf, int depth = 0)
    {
        var text = textOf(source);
        return Other().Replace(text, link =>
        {
            var other = source.Beside(Path.Combine(folder, link.Groups[1].Value));
            if (!File.Exists(other.Location)) throw source.Error(text.AsSpan(0, link.Index).Count('\n') + 1, $"There is no picture \"{link.Groups[1].Value}\" in {folder}.");
            if (depth > DeepestPicture) throw source.Error(1, "This picture and others show one another in a circle.");
            return $"href=\"data:image/svg+xml;base64,{Convert.ToBase64String(Encoding.UTF8.GetBytes(WithOthers(other, folder, textOf, depth + 1)))}\"";
        });
    }

    [GeneratedRegex("href=\"([^\"#:/]+[.]svg)\"")]
    private static partial Regex Other();

    /// <summary>Writes pictures onto as few textures as they need.</summary>
    /// <param name="folder">Where the textures are found.</param>
    /// <param name="largest">How wide and high these get at most: whoever shows one picture needs its whole page.</param>
    public static void WriteAtlas(Job job, string folder, List<Picture> pictures, int largest = Packing.LargestPage)
    {
        var pages = Packing.Pack(pictures, static picture => (picture.Bitmap.Width, picture.Bitmap.Height), largest);
        for (var i = 0; i < pages.Count; i++)
        {
            using var bitmap = new SKBitmap(new SKImageInfo(pages[i].Width, pages[i].Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                foreach (var (picture, place) in pages[i].Items) DrawWithMargin(canvas, picture.Bitmap, place);
            }
            WritePage(job, $"{folder}/page-{i + 1}", pages[i].Items, bitmap, repeats: false);
        }
    }

    /// <summary>The outermost pixels go on into the margin, so that a picture shown smaller doesn't fade at its edge.</summary>
    static void DrawWithMargin(SKCanvas canvas, SKBitmap bitmap, SKPointI place)
    {
        using var shader = bitmap.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKMatrix.CreateTranslation(place.X, place.Y));
        using var paint = new SKPaint { Shader = shader, IsAntialias = false };
        var area = SKRect.Create(place.X, place.Y, bitmap.Width, bitmap.Height);
        area.Inflate(Packing.Margin, Packing.Margin);
        canvas.DrawRect(area, paint);
    }

    static void WritePage(Job job, string path, IReadOnlyList<(Picture Picture, SKPointI Place)> items, SKBitmap bitmap, bool repeats)
    {
        var isPhoto = bitmap.Width * bitmap.Height > SmallPixels && IsOpaque(bitmap);
        var (ending, encoded) = isPhoto ? (".jpg", bitmap.Encode(SKEncodedImageFormat.Jpeg, 93)) : Smallest(bitmap);
        using var content = encoded;
        var file = path + ending;
        job.Write("texture", path, file, content.AsSpan(), details: (IsClose(path) ? "world " : "") + (repeats ? "repeat " : "") + (IsWhite(bitmap) ? "white" : ""));
        var (width, height) = (bitmap.Width, bitmap.Height);
        foreach (var (picture, place) in items)
        {
            var (right, low) = (place.X + picture.Bitmap.Width, place.Y + picture.Bitmap.Height);
            float[] facts =
            [
                (float)place.X / width, 1 - (float)low / height, (float)right / width, 1 - (float)place.Y / height,
                picture.Size.X, picture.Size.Y, .. picture.Border, .. picture.Pivot,
            ];
            job.Add("sprite", picture.Path, file, $"{path} {string.Join(' ', facts)}", [new Reference("texture", path, picture.Path, 0)]);
        }
    }

    /// <summary>Without loss. Pictures of few shapes are smaller as PNG, most others as WebP.</summary>
    static (string Ending, SKData Encoded) Smallest(SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        var (png, webp) = (pixels.Encode(SKPngEncoderOptions.Default)!, pixels.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, 100))!);
        return png.Size <= webp.Size ? (".png", png) : (".webp", webp);
    }

    static bool IsClose(string path) => Array.Exists(CloseFolders, path.StartsWith);

    static bool IsOpaque(SKBitmap bitmap)
    {
        var bytes = bitmap.GetPixelSpan();
        for (var i = 3; i < bytes.Length; i += 4)
            if (bytes[i] < byte.MaxValue) return false;
        return true;
    }

    /// <summary>With the alpha multiplied in, all four parts of each pixel are alike.</summary>
    static bool IsWhite(SKBitmap bitmap)
    {
        foreach (var pixel in MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan()))
            if (pixel != (pixel & byte.MaxValue) * 0x01010101) return false;
        return true;
    }

    static float Number(XElement root, string name) => Numbers(root, name, "")[0];

    static float[] Numbers(XElement root, string name, string otherwise)
    {
        var attribute = root.Attribute(name);
        var parts = (attribute?.Value ?? otherwise).Split(',');
        var numbers = new float[otherwise.Split(',').Length];
        for (var i = 0; i < numbers.Length; i++)
            if (parts.Length != numbers.Length || !float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                throw new ContentException(attribute ?? (XObject)root, $"The picture needs {name}=\"...\" with {(numbers.Length == 1 ? "a number" : $"{numbers.Length} numbers")}.");
        return numbers;
    }

    /// <param name="Size">In interface units.</param>
    public sealed record Picture(string Path, SKBitmap Bitmap, Vector2 Size, float[] Border, float[] Pivot)
    {
        public bool OwnPage { get; init; }
        public bool Repeats { get; init; }
    }
}
