using System.Numerics;
using Engine.Drawing;

namespace Vxf;

/// <summary>Makes one skinned mesh of the parts of a character, on the bones of its body: one mesh to pose, and few draw calls.</summary>
public sealed class UCombineSkinnedMgr
{
    const string Pelvis = "Bip001 Pelvis";

    /// <summary>More shapes than a face has mean that a part doesn't name them as others do: then their order counts.</summary>
    const int ManyShapes = 50;

    /// <summary>What faces can do: brows up and down, eyes shut, smile, three ways to speak, wink.</summary>
    public static readonly string[] blendshapeNames = ["mei_up", "mei_down", "biyan", "xiao", "mouth_D", "mouth_F", "mouth_A", "wink"];

    /// <summary>Replaces the object's skinned mesh by one that has all parts, each with its own material.</summary>
    /// <param name="skeleton">The body; bones that it lacks are added to it.</param>
    /// <param name="addSux">Stands behind the names of the shapes.</param>
    /// <param name="index">0 lets the whole go with the pelvis, more with the bone that leads the first part.</param>
    public void CombineObject(SceneObject skeleton, SceneObject obj, IReadOnlyList<SkinnedMeshRenderer> meshes, string addSux = "", int index = 0)
    {
        var (materials, bones, places) = (new List<Material>(), new List<SkinBone>(), new List<Transform>());
        var parts = new List<(Mesh Mesh, byte[] Bones)>();
        foreach (var part in meshes)
        {
            if (part.Mesh is not { Skin: { } skin } mesh)
            {
                VXDebug.LogWarning($"{part.Object.Name} has no mesh.");
                continue;
            }
            parts.Add((mesh, [.. skin.Bones.Select((bone, i) => Number(bone, Place(part, i)))]));
            for (var i = 0; i < skin.Parts.Length; i++) materials.Add(part.Materials[Math.Min(i, part.Materials.Count - 1)]);
        }

        obj.Get<SkinnedMeshRenderer>()?.DestroyNow();
        var made = obj.Add<SkinnedMeshRenderer>();
        (made.Mesh, made.Bones, made.Materials) = (Join(skeleton.Name, parts, [.. bones], addSux), [.. places], materials);
        made.RootBone = index == 0 ? Below(skeleton, Pelvis) : parts is [var (first, _), ..] ? Below(skeleton, first.Skin!.Bones[0].Name) : null;

        // Parts share most of their bones, and each one costs time in every frame.
        byte Number(SkinBone bone, Transform place)
        {
            for (var i = 0; i < places.Count; i++)
                if (places[i] == place && bones[i].Place == bone.Place) return (byte)i;
            if (places.Count == Skin.MostBones) throw new InvalidOperationException($"{skeleton.Name} has more than {Skin.MostBones} bones.");
            bones.Add(bone with { Parent = -1 });
            places.Add(place);
            return (byte)(places.Count - 1);
        }

        Transform Place(SkinnedMeshRenderer part, int bone)
        {
            var name = part.Mesh!.Skin!.Bones[bone].Name;
            return Below(skeleton, name) ?? AddBone(skeleton, part, bone) ?? Below(skeleton, Pelvis) ?? skeleton.Transform;
        }
    }

    /// <summary>One mesh of many; it has a finer form if a part has one.</summary>
    /// <param name="parts">Each with the numbers that its bones have among all.</param>
    static Mesh Join(string name, List<(Mesh Mesh, byte[] Bones)> parts, SkinBone[] bones, string addSux)
    {
        var joined = new Mesh
        {
            Name = name,
            Skin = new Skin
            {
                Bones = bones,
                Holds = JoinHolds(parts),
                Parts = [.. parts.SelectMany(static part => part.Mesh.Skin!.Parts)],
                Shapes = parts is [{ Mesh.Skin.Shapes.Length: > 0 }, ..] ? [.. blendshapeNames.Select((_, i) => JoinShape(parts, i, addSux))] : [],
            },
            Finer = parts.Exists(static part => part.Mesh.Finer is not null) ? new(() => Join(name, parts.ConvertAll(Refine), bones, addSux)) : null,
        };
        joined.Fill(JoinVertices(parts), JoinIndices(parts));
        return joined;

        static (Mesh, byte[]) Refine((Mesh Mesh, byte[] Bones) part) => (part.Mesh.Finer?.Value ?? part.Mesh, part.Bones);
    }

    // Arrays of the right size: lists that grow would leave much more behind than the mesh takes.
    static MeshVertex[] JoinVertices(List<(Mesh Mesh, byte[] Bones)> parts)
    {
        var (vertices, start) = (new MeshVertex[CountVertices(parts)], 0);
        foreach (var (mesh, _) in parts)
        {
            mesh.Vertices.CopyTo(vertices, start);
            start += mesh.Vertices.Length;
        }
        return vertices;
    }

    static int[] JoinIndices(List<(Mesh Mesh, byte[] Bones)> parts)
    {
        var indices = new int[parts.Sum(static part => part.Mesh.Indices.Length)];
        var (start, next) = (0, 0);
        foreach (var (mesh, _) in parts)
        {
            foreach (var corner in mesh.Indices) indices[next++] = corner + start;
            start += mesh.Vertices.Length;
        }
        return indices;
    }

    static BoneHold[] JoinHolds(List<(Mesh Mesh, byte[] Bones)> parts)
    {
        var (holds, start) = (new BoneHold[CountVertices(parts)], 0);
        foreach (var (mesh, numbers) in parts)
        {
            var own = mesh.Skin!.Holds;
            for (var i = 0; i < own.Length; i++) holds[start + i] = own[i] with { First = numbers[own[i].First], Second = numbers[own[i].Second] };
            start += mesh.Vertices.Length;
        }
        return holds;
    }

    static int CountVertices(List<(Mesh Mesh, byte[] Bones)> parts) => parts.Sum(static part => part.Mesh.Vertices.Length);

    /// <param name="number">Of <see cref="blendshapeNames"/>.</param>
    static MorphShape JoinShape(List<(Mesh Mesh, byte[] Bones)> parts, int number, string addSux)
    {
        var (name, start) = (blendshapeNames[number], 0);
        var (corners, moves) = (new List<int>(), new List<Vector3>());
        foreach (var (mesh, _) in parts)
        {
            var shapes = mesh.Skin!.Shapes;
            var shape = shapes.Length < ManyShapes ? Array.Find(shapes, shape => shape.Name == name) : shapes[number];
            corners.AddRange(shape?.Corners.Select(corner => corner + start) ?? []);
            moves.AddRange(shape?.Moves ?? []);
            start += mesh.Vertices.Length;
        }
        return new(name + addSux, [.. corners], [.. moves]);
    }

    /// <summary>Gives the body a bone that only the part has, with all below it; null where the body lacks its parent too.</summary>
    static Transform? AddBone(SceneObject skeleton, SkinnedMeshRenderer part, int bone)
    {
        var own = part.Bones[bone];
        return own.Parent is { } parent && Below(skeleton, parent.Object.Name) is { } holder ? AddTranfrom(holder, own) : null;
    }

    static Transform AddTranfrom(Transform parent, Transform bone)
    {
        var made = new SceneObject(bone.Object.Name, parent).Transform;
        (made.LocalPosition, made.LocalScale, made.LocalRotation) = (bone.LocalPosition, bone.LocalScale, bone.LocalRotation);
        foreach (var child in bone.Children) AddTranfrom(made, child);
        return made;
    }

    static Transform? Below(SceneObject skeleton, string name) => ExtensionTransForm.FindTheChildNode(skeleton.Transform, name);
}
