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
        var size = parts.Sum(static part => part.Mesh.Vertices.Length);
        var (vertices, holds, lengths) = (new MeshVertex[size], new BoneHold[size], new List<int>());   // lists that grow would leave much more behind than the mesh takes
        var indices = new int[parts.Sum(static part => part.Mesh.Indices.Length)];
        var (start, first) = (0, 0);
        var shapes = blendshapeNames.Select(static _ => (Corners: new List<int>(), Moves: new List<Vector3>())).ToArray();
        var hasShapes = parts is [{ Mesh.Skin.Shapes.Length: > 0 }, ..];
        foreach (var (mesh, numbers) in parts)
        {
            var skin = mesh.Skin!;
            mesh.Vertices.CopyTo(vertices, start);
            foreach (var corner in mesh.Indices) indices[first++] = corner + start;
            for (var i = 0; i < skin.Holds.Length; i++) holds[start + i] = skin.Holds[i] with { First = numbers[skin.Holds[i].First], Second = numbers[skin.Holds[i].Second] };
            lengths.AddRange(skin.Parts);
            if (hasShapes) AddShapes(skin, start);
            start += mesh.Vertices.Length;
        }
        var joined = new Mesh
        {
            Name = name,
            Skin = new Skin
            {
                Bones = bones,
                Holds = holds,
                Parts = [.. lengths],
                Shapes = hasShapes ? [.. shapes.Select((shape, i) => new MorphShape(blendshapeNames[i] + addSux, [.. shape.Corners], [.. shape.Moves]))] : [],
            },
            Finer = parts.Exists(static part => part.Mesh.Finer is not null) ? new(() => Join(name, parts.ConvertAll(static part => (part.Mesh.Finer?.Value ?? part.Mesh, part.Bones)), bones, addSux)) : null,
        };
        joined.Fill(vertices, indices);
        return joined;

        void AddShapes(Skin skin, int start)
        {
            for (var i = 0; i < blendshapeNames.Length; i++)
            {
                var shape = skin.Shapes.Length < ManyShapes ? Array.Find(skin.Shapes, shape => shape.Name == blendshapeNames[i]) : skin.Shapes[i];
                shapes[i].Corners.AddRange(shape?.Corners.Select(corner => corner + start) ?? []);
                shapes[i].Moves.AddRange(shape?.Moves ?? []);
            }
        }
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
