using System.Numerics;
using System.Xml.Linq;
using Engine;
using Engine.Content;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>The bones of a template, at rest: the first object in it and all below. What holds that object, and how it is turned, doesn't matter to them.</summary>
sealed class Rig
{
    readonly Dictionary<string, (string? Parent, Vector3 Place, List<string> Inner)> bones = [];
    readonly Source file;

    public Rig(Source asking, string template)
    {
        file = asking.Beside($"templates/{template}.xml");
        if (!File.Exists(file.Location)) throw asking.Error(1, $"There are no bones templates/{template}.xml.");
        Add(file.Xml.Element("Object") ?? throw file.Error(1, "There is no bone here."), null);

        void Add(XElement element, string? parent)
        {
            var bone = new Bone();
            new MemberMarkup(file).SetAttributes(bone, element);
            bones[bone.Name] = (parent, bone.Position + (parent is null ? default : bones[parent].Place), []);
            if (parent is not null) bones[parent].Inner.Add(bone.Name);
            foreach (var inner in element.Elements("Object")) Add(inner, bone.Name);
        }
    }

    public bool Has(string bone) => bones.ContainsKey(bone);

    public Vector3 PlaceOf(string bone) =>
        bones.TryGetValue(bone, out var found) ? found.Place : throw file.Error(1, $"There is no bone \"{bone}\".{Guess.Of(bone, bones.Keys)}");

    /// <summary>How a place is held by a chain of bones: around each joint it passes from one to the next.</summary>
    /// <param name="used">The bones of the mesh so far; those that are new to it are added.</param>
    public BoneHold Hold(Vector3 place, IReadOnlyList<string> chain, List<string> used, float joint)
    {
        var hold = new BoneHold(Number(chain[0]), Number(chain[0]), 0);
        foreach (var bone in chain.Skip(1))
        {
            var start = bones[bone].Place;
            var past = Math.Clamp(Vector3.Dot(place - start, Through(bone)) / joint / 2 + 0.5f, 0, 1);
            if (past == 0) break;
            var before = hold.Share > 127 ? hold.Second : hold.First;
            hold = past == 1 ? new BoneHold(Number(bone), Number(bone), 0) : new BoneHold(before, Number(bone), (byte)(past * past * (3 - 2 * past) * 255));
        }
        return hold;

        byte Number(string bone)
        {
            if (!used.Contains(bone)) used.Add(bone);
            return (byte)used.IndexOf(bone);
        }
    }

    /// <summary>
    /// The way through a joint: halfway between that of the bone before it and its own. An arm that hangs down begins at the side of the
    /// shoulder all the same; were it cut off across its own way, what lies in the body below the shoulder would come out as soon as it is raised.
    /// </summary>
    Vector3 Through(string bone)
    {
        var (parent, start, inner) = bones[bone];
        var before = start - (parent is null ? default : bones[parent].Place);
        var after = inner.Count > 0 ? bones[inner[0]].Place - start : default;
        if (before == default || after == default) return Vector3.Normalize(before + after);   // a bone may lie at the joint of the one before it
        return Vector3.Normalize(Vector3.Normalize(before) + Vector3.Normalize(after));
    }

    /// <summary>Sleeves begin within the body, and a raised arm shows some of that: it is painted as the sleeve is on the other side of the joint, not as the chest before it.</summary>
    public Vector3 Beside(Vector3 place, IReadOnlyList<string> chain)
    {
        const float aside = 0.9f;   // through hips and knees the way leads down
        if (chain.FirstOrDefault(bone => Math.Abs(Through(bone).X) > aside) is not { } shoulder) return place;
        var side = bones[shoulder].Place.X;
        return place with { X = side + MathF.CopySign(place.X - side, side) };
    }

    /// <summary>The bones that were used, and behind them those that carry them.</summary>
    public IEnumerable<SkinBone> List(List<string> used)
    {
        for (var i = 0; i < used.Count; i++)
            if (bones[used[i]].Parent is { } parent && !used.Contains(parent)) used.Add(parent);
        return used.Select(name => new SkinBone(name, bones[name].Parent is { } parent ? used.IndexOf(parent) : -1, bones[name].Place));
    }

    /// <summary>What the markup of a template says of a bone.</summary>
    sealed class Bone : IAuthoredValue
    {
        [Authored(Required = true)] public string Name = "";
        [Authored] public Vector3 Position;
        [Authored] public Vector3 Rotation;
    }
}
