using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>The built form of a solid shape: its corners, three corner numbers for each triangle, and the address of its finer form. What follows bones also tells how.</summary>
public static class MeshFile
{
    public static byte[] Write(MeshVertex[] vertices, int[] indices, Skin? skin = null, string finer = "", int lineOnly = 0)
    {
        var bytes = new MemoryStream();
        var file = new BinaryWriter(bytes);
        Write(file, vertices);
        Write(file, indices);
        file.Write(finer);
        file.Write(lineOnly);
        if (skin is null) return bytes.ToArray();

        Write(file, skin.Holds);
        Write(file, skin.Parts);
        file.Write(skin.Bones.Length);
        foreach (var bone in skin.Bones)
        {
            file.Write(bone.Name);
            file.Write(bone.Parent);
            Write(file, [bone.Place]);
        }
        file.Write(skin.Shapes.Length);
        foreach (var shape in skin.Shapes)
        {
            file.Write(shape.Name);
            Write(file, shape.Corners);
            Write(file, shape.Moves);
        }
        return bytes.ToArray();
    }

    public static Mesh Read(ContentFile from)
    {
        using var file = new BinaryReader(File.OpenRead(from.Location));
        var ((vertices, indices), finer, lineOnly) = (ReadForm(file), file.ReadString(), file.ReadInt32());
        var mesh = new Mesh
        {
            Name = from.Name,
            Source = () => ReadForm(from.Location),
            Finer = finer == "" ? null : new(() => Assets.Load<Mesh>(finer)!),
            Skin = file.BaseStream.Position < file.BaseStream.Length ? ReadSkin(file) : null,
        };
        mesh.Fill(vertices, indices, lineOnly);
        return mesh;
    }

    static MeshForm ReadForm(string location)
    {
        using var file = new BinaryReader(File.OpenRead(location));
        return ReadForm(file);
    }

    static MeshForm ReadForm(BinaryReader file) => new(Read<MeshVertex>(file), Read<int>(file));

    static Skin ReadSkin(BinaryReader file) => new()
    {
        Holds = Read<BoneHold>(file),
        Parts = Read<int>(file),
        Bones = [.. Enumerable.Range(0, file.ReadInt32()).Select(_ => new SkinBone(file.ReadString(), file.ReadInt32(), Read<Vector3>(file)[0]))],
        Shapes = [.. Enumerable.Range(0, file.ReadInt32()).Select(_ => new MorphShape(file.ReadString(), Read<int>(file), Read<Vector3>(file)))],
    };

    static void Write<T>(BinaryWriter file, T[] all) where T : unmanaged
    {
        file.Write(all.Length);
        file.Write(MemoryMarshal.AsBytes(all.AsSpan()));
    }

    static T[] Read<T>(BinaryReader file) where T : unmanaged
    {
        var all = new T[file.ReadInt32()];
        file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(all.AsSpan()));
        return all;
    }
}
