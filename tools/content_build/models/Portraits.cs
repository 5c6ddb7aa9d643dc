using System.Numerics;
using Engine.Content;
using SkiaSharp;

namespace ContentBuild;

/// <summary>Draws the models of furniture, and of what is hidden in gardens, as pictures for panels: "home/chair" is both a shape and a picture.</summary>
static class Portraits
{
    const int Size = 200;   // interface units
    const int LargestPage = 1024;   // pixels; often only one of many is shown, as the present beside a button, and its whole page lies in players' memory

    static readonly Portrait Usual = Of(Size), Fine = Of(2 * Size);

    /// <summary>The eye looks down on their front from the left.</summary>
    static Portrait Of(int size) => new(size, Matrix4x4.CreateRotationY(-0.62f) * Matrix4x4.CreateRotationX(-0.5f), line: 0.0075f) { StretchesSlim = true };

    static Portrait For(Source model) => (bool?)model.Xml.Attribute("isShownLarge") is true ? Fine : Usual;

    public static readonly Step Step = new("models/home/**.xml models/eggs/**.xml", Run) { By = Grouping.Folder, Reads = $"{Palette.File} {Models.Parts}", Code = [] };

    static void Run(Job job) => Write(job, job.Name, [.. job.Sources.Select(static model => Square(model.Path, Size, () => For(model).Draw(new Portrait.Thing(Models.Make(model, MakeRound)))))]);

    /// <summary>One looks at them from nearer than at the thing in its room.</summary>
    static void MakeRound(Shape model)
    {
        model.Refine();
        model.Refine();
    }

    /// <summary>A picture that is still to be drawn, as wide and high as so many interface units.</summary>
    public static Func<Art.Picture> Square(string path, int size, Func<SKBitmap> draw) => () => new(path, draw(), new Vector2(size), new float[4], [0.5f, 0.5f]);

    /// <summary>Draws many pictures at once and puts them onto few textures of a folder.</summary>
    public static void Write(Job job, string folder, IReadOnlyList<Func<Art.Picture>> orders, int largestPage = LargestPage)
    {
        var pictures = new Art.Picture?[orders.Count];
        Parallel.For(0, pictures.Length, i =>
        {
            try
            {
                pictures[i] = orders[i]();
            }
            catch (ContentException mistake)
            {
                job.Report(mistake);
            }
        });
        List<Art.Picture> drawn = [.. pictures.OfType<Art.Picture>()];
        Art.WriteAtlas(job, folder, drawn, largestPage);
        foreach (var picture in drawn) picture.Bitmap.Dispose();
    }
}
