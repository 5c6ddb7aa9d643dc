using System.Xml.Linq;
using Engine.Content;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>Makes meshes of recipes: a <c>Model</c> holds shapes, a <c>Group</c> of them can be placed as one, and <c>Use</c> takes over a model from the folder of parts.</summary>
static class Models
{
    public const string Parts = "models/parts/**.xml";

    static readonly Dictionary<string, Func<Shape>> Shapes = new()
    {
        ["Box"] = static () => new Box(),
        ["Cylinder"] = static () => new Cylinder(),
        ["Ball"] = static () => new Ball(),
        ["Lathe"] = static () => new Lathe(),
        ["Plate"] = static () => new Plate(),
        ["Blob"] = static () => new Blob(),
        ["Ribbon"] = static () => new Ribbon(),
        ["Group"] = static () => new Group(),
    };

    public static void Run(Job job)
    {
        var mesh = Make(job.Source);
        job.Write("mesh", job.Source.Path, job.Source.Path + ".mesh", MeshFile.Write(mesh.Vertices, mesh.Indices));
    }

    public static Mesh Make(Source source)
    {
        var root = source.Xml;
        if (root.Name.LocalName != "Model") throw new ContentException(root, "A model begins with <Model>.");
        var (vertices, indices) = Read(source, root, new Group()).Make().ToMesh();
        var mesh = new Mesh { Name = source.Name };
        mesh.Fill(vertices, indices);
        return mesh;
    }

    static Shape Read(Source source, XElement element) => element.Name.LocalName switch
    {
        "Use" => Use(source, element),
        var name when Shapes.TryGetValue(name, out var shape) => Read(source, element, shape()),
        var name => throw new ContentException(element, $"There is no shape \"{name}\". Use {string.Join(", ", Shapes.Keys)}, Use."),
    };

    static Shape Read(Source source, XElement element, Shape shape)
    {
        new MemberMarkup(source).SetAttributes(shape, element);
        if (shape is Group group) group.Parts = [.. element.Elements().Select(inner => Read(source, inner))];
        else if (element.Elements().FirstOrDefault() is { } inner) throw new ContentException(inner, "Only a <Group> holds other shapes.");
        return shape;
    }

    /// <summary>A model of <see cref="Parts"/> as a group in another one.</summary>
    static Group Use(Source source, XElement element)
    {
        var name = element.Given("part") ?? throw new ContentException(element, "<Use> needs the attribute \"part\".");
        var part = source.Beside($"models/parts/{name.Value}.xml");
        if (!File.Exists(part.Location)) throw new ContentException(name, $"There is no model \"{name.Value}\" in models/parts.");
        name.Remove();
        var group = (Group)Read(source, element, new Group());
        group.Parts.Add(Read(part, part.Xml, new Group()));
        return group;
    }
}
