using System.Xml.Linq;
using Engine.Content;

namespace ContentBuild;

/// <summary>Makes meshes of recipes: a <c>Model</c> holds shapes, and a <c>Group</c> of them can be placed as one.</summary>
static class Models
{
    static readonly Dictionary<string, Func<Shape>> Shapes = new()
    {
        ["Box"] = static () => new Box(),
        ["Cylinder"] = static () => new Cylinder(),
        ["Ball"] = static () => new Ball(),
        ["Lathe"] = static () => new Lathe(),
        ["Plate"] = static () => new Plate(),
        ["Group"] = static () => new Group(),
    };

    public static void Run(Job job)
    {
        var root = job.Source.Xml;
        if (root.Name.LocalName != "Model") throw new ContentException(root, "A model begins with <Model>.");
        var (vertices, indices) = Fill(new Group(), job.Source, root).Make().ToMesh();
        job.Write("mesh", job.Source.Path, job.Source.Path + ".mesh", MeshFile.Write(vertices, indices));
    }

    static Shape Read(Source source, XElement element) =>
        Shapes.TryGetValue(element.Name.LocalName, out var shape) ? Fill(shape(), source, element)
            : throw new ContentException(element, $"There is no shape \"{element.Name.LocalName}\". Use {string.Join(", ", Shapes.Keys)}.");

    static Shape Fill(Shape shape, Source source, XElement element)
    {
        new MemberMarkup(source).SetAttributes(shape, element);
        if (shape is Group group) group.Parts = [.. element.Elements().Select(inner => Read(source, inner))];
        else if (element.Elements().FirstOrDefault() is { } inner) throw new ContentException(inner, "Only a <Group> holds other shapes.");
        return shape;
    }
}
