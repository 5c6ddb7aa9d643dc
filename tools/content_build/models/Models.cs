using System.Xml.Linq;
using Engine.Content;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>Makes meshes of recipes: a <c>Model</c> holds shapes, a <c>Group</c> of them can be placed as one, and <c>Use</c> takes over a model from the folder of parts. What is only drawn as a picture may also take over whole models (<see cref="Landmarks"/>).</summary>
static class Models
{
    public const string Parts = "models/parts/**.xml";

    /// <summary>Stands behind the name of a mesh that is made of more faces, for views from close by.</summary>
    public const string Finer = "_finer";

    const float Large = 2.5f;

    static readonly Dictionary<string, Func<Shape>> Shapes = new()
    {
        ["Box"] = static () => new Box(),
        ["Cylinder"] = static () => new Cylinder(),
        ["Ball"] = static () => new Ball(),
        ["Lathe"] = static () => new Lathe(),
        ["Plate"] = static () => new Plate(),
        ["Blob"] = static () => new Blob(),
        ["Ribbon"] = static () => new Ribbon(),
        ["Scalp"] = static () => new Scalp(),
        ["Pebble"] = static () => new Pebble(),
        ["Features"] = static () => new Features(),
        ["Mark"] = static () => new Mark(),
        ["Group"] = static () => new Group(),
    };

    public static void Run(Job job) => Write(job, job.Source.Path, Make(job.Source));

    /// <summary>For what stands where scenes of the story play: they show it from close by, too.</summary>
    public static void RunForScenes(Job job) => Write(job, Make(job.Source, static model => model.Simplify()), Make(job.Source, static model => model.Refine()));

    /// <summary>For furniture: a room may be full of small things, and is mostly seen as a whole, from above. Of what is large it holds a few.</summary>
    public static void RunForHome(Job job)
    {
        var mesh = Make(job.Source);
        var size = mesh.Max - mesh.Min;
        if (Math.Max(size.X, size.Z) > Large) Write(job, job.Source.Path, mesh);
        else Write(job, Make(job.Source, static model => { model.Simplify(); model.Coarsen(); }, isSeenFromAbove: true), mesh);
    }

    static void Write(Job job, Mesh mesh, Mesh fine)
    {
        var path = job.Source.Path;
        var isFiner = fine.Length > mesh.Length;
        if (isFiner) Write(job, path + Finer, fine);
        Write(job, path, mesh, isFiner ? path + Finer : "");
    }

    static void Write(Job job, string path, Mesh mesh, string finer = "") =>
        job.Write("mesh", path, path + ".mesh", MeshFile.Write(mesh.Vertices, mesh.Indices, finer: finer, lineOnly: mesh.Indices.Length - mesh.Length));

    /// <param name="change">Makes it of more or fewer faces than its recipe says.</param>
    public static Mesh Make(Source source, Action<Shape>? change = null, bool isSeenFromAbove = false)
    {
        var root = source.Xml;
        if (root.Name.LocalName != "Model") throw new ContentException(root, "A model begins with <Model>.");
        var model = Read(source, root, new Group());
        change?.Invoke(model);
        var solid = model.Make();
        var undersides = isSeenFromAbove ? solid.TurnToSky() : 0;
        var (vertices, indices) = solid.ToMesh();
        var mesh = new Mesh { Name = source.Name };
        mesh.Fill(vertices, indices, undersides * 3);
        return mesh;
    }

    static Shape Read(Source source, XElement element, string? morph) => element.Name.LocalName switch
    {
        "Use" => Use(source, element, morph),
        var name when Shapes.TryGetValue(name, out var shape) => Read(source, element, shape(), morph),
        var name => throw new ContentException(element, $"There is no shape \"{name}\". Use {string.Join(", ", Shapes.Keys)}, Use."),
    };

    /// <param name="morph">The name of a shape that the model can take on: its parts are as their <c>Morph</c> elements of that name say.</param>
    public static Shape Read(Source source, XElement element, Shape shape, string? morph = null)
    {
        new MemberMarkup(source).SetAttributes(shape, element);
        foreach (var change in element.Elements("Morph").Where(change => change.Given("name")?.Value == morph)) Change(source, shape, change);
        var inner = element.Elements().Where(static inner => inner.Name.LocalName != "Morph").ToList();
        if (shape is Group group) group.Parts = [.. inner.Select(part => Read(source, part, morph))];
        else if (inner.Count > 0) throw new ContentException(inner[0], "Only a <Group> holds other shapes.");
        return shape;
    }

    static void Change(Source source, Shape shape, XElement change)
    {
        var attributes = new XElement(change);
        attributes.Attribute("name")!.Remove();
        new MemberMarkup(source).SetAttributes(shape, attributes, isNew: false);
    }

    /// <summary>Another model as a group in this one: one of <see cref="Parts"/>, or in landmarks any.</summary>
    static Group Use(Source source, XElement element, string? morph)
    {
        var whole = Landmarks.Has(source) ? element.Given("model") : null;
        var name = whole ?? element.Given("part") ?? throw new ContentException(element, "<Use> needs the attribute \"part\".");
        var folder = whole is null ? "models/parts" : "models";
        var part = source.Beside($"{folder}/{name.Value}.xml");
        if (!File.Exists(part.Location)) throw new ContentException(name, $"There is no model \"{name.Value}\" in {folder}.");
        name.Remove();
        var group = (Group)Read(source, element, new Group());
        group.Parts.Add(Read(part, part.Xml, new Group(), morph));
        return group;
    }
}
