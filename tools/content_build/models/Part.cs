using System.Numerics;
using System.Text;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Vxf;

namespace ContentBuild;

/// <summary>Something that people are put together from: a head, hair, a coat. It follows their bones, and becomes a mesh, also in finer form, and a template that shows it.</summary>
sealed class Part : Group
{
    const float Joint = 0.045f;   // how far around a joint both bones hold

    /// <summary>The template that has the bones.</summary>
    [Authored] public string Rig = "people/Person";

    /// <summary>The bone that holds what names no other. Its joint is the place from which all others are measured.</summary>
    [Authored(Required = true)] public string Bone = "";
    [Authored] public string Material = "Person";

    public static void Run(Job job)
    {
        if (job.Source.Xml is { Name.LocalName: not "Part" } other) throw new ContentException(other, "A part of a person begins with <Part>.");
        var path = job.Source.Path;
        WriteMesh(job, path + Models.Finer, isFine: true);
        WriteMesh(job, path, isFine: false);
        var material = Read(job.Source, null, isFine: false).Material;
        job.Write("template", path, path + ".xml", Encoding.UTF8.GetBytes($"<Object><SkinnedMeshRenderer mesh=\"{path}\" materials=\"{material}\"/></Object>"),
            references: [new("mesh", path, job.Source.Location, 1), new("material", material, job.Source.Location, 1)]);
    }

    static void WriteMesh(Job job, string path, bool isFine)
    {
        var part = Read(job.Source, null, isFine);
        var bones = new Rig(job.Source, part.Rig);
        var resting = part.Make();
        var corners = resting.Corners.ToArray();
        if (corners.SelectMany(static corner => corner.Bones!).FirstOrDefault(bone => !bones.Has(bone)) is { } unknown) throw job.Source.Error(1, $"{part.Rig} has no bone \"{unknown}\".");
        var shapes = UCombineSkinnedMgr.blendshapeNames.Select(name => Read(job.Source, name, isFine).Make().Corners.Select((corner, i) => corner.Place - corners[i].Place).ToArray()).ToList();

        var (vertices, indices) = resting.ToMesh(Uv(corners, bones), Kind, out var sources);
        var used = corners.SelectMany(static corner => corner.Bones!).Distinct().ToList();   // both forms follow the same
        var skin = new Skin
        {
            Holds = [.. sources.Select(at => bones.Hold(corners[at].Place, corners[at].Bones!, used, Joint))],
            Bones = [.. bones.List(used)],
            Parts = [indices.Length],
            Shapes = [.. UCombineSkinnedMgr.blendshapeNames.Zip(shapes, (name, moves) => Shape(name, sources, moves)).Where(static shape => shape.Corners.Length > 0)],
        };
        job.Write("mesh", path, path + ".mesh", MeshFile.Write(vertices, indices, skin, isFine ? "" : path + Models.Finer));

        int Kind(int at)
        {
            var kind = new HashCode();
            foreach (var bone in corners[at].Bones!) kind.Add(bone);
            foreach (var shape in shapes) kind.Add(shape[at]);
            return kind.ToHashCode();
        }
    }

    /// <summary>The part at rest, in its finer form, for a picture of it.</summary>
    public static Mesh AtRest(Source source)
    {
        var part = Read(source, null, isFine: true);
        var solid = part.Make();
        var (vertices, indices) = solid.ToMesh(Uv([.. solid.Corners], new Rig(source, part.Rig)), static _ => 0, out _);
        var mesh = new Mesh { Name = source.Name };
        mesh.Fill(vertices, indices);
        return mesh;
    }

    static Part Read(Source source, string? morph, bool isFine)
    {
        var part = (Part)Models.Read(source, source.Xml, new Part(), morph);
        if (isFine) part.Refine();
        else part.Simplify();
        if (part.Bones.Count == 0) part.Bones = [part.Bone];
        part.At += new Rig(source, part.Rig).PlaceOf(part.Bone);
        return part;
    }

    /// <summary>Pictures lie on a part as it is seen: the left half from the front, the right half from behind. Faces have no back.</summary>
    static Func<Corner, Vector3, Vector2> Uv(Corner[] corners, Rig bones)
    {
        var places = corners.Where(static corner => corner.Dye is ContentBuild.Dye.Picture or ContentBuild.Dye.Face).Select(static corner => corner.Place).DefaultIfEmpty().ToList();
        var (low, high) = (places.Aggregate(Vector3.Min), places.Aggregate(Vector3.Max));
        var size = Vector3.Max(high - low, new Vector3(1e-5f));
        return (corner, way) => corner.Dye switch
        {
            ContentBuild.Dye.Picture when way.Z <= 0 => Across(bones.Beside(corner.Place, corner.Bones!)) * new Vector2(0.5f, 1),
            ContentBuild.Dye.Picture => new Vector2(1, 0) + Across(bones.Beside(corner.Place, corner.Bones!)) * new Vector2(-0.5f, 1),
            ContentBuild.Dye.Face when way.Z <= 0 => Across(corner.Place) + PartColors.Face,
            ContentBuild.Dye.Skin or ContentBuild.Dye.Face => PartColors.Skin,
            _ => PartColors.Own,
        };

        Vector2 Across(Vector3 place) => new((place.X - low.X) / size.X, (place.Y - low.Y) / size.Y);
    }

    static MorphShape Shape(string name, int[] sources, Vector3[] moves)
    {
        int[] moved = [.. Enumerable.Range(0, sources.Length).Where(i => moves[sources[i]].LengthSquared() > 1e-9f)];
        return new MorphShape(name, moved, [.. moved.Select(i => moves[sources[i]])]);
    }
}
