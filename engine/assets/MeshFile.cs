/*
 * Packs a mesh into compressed bytes and makes a mesh of them again. Write and Read go through the
 * same fields in the same order: corners, triangle numbers, finer address, lineOnly, a flag and,
 * if it is true, the skin. Nothing in the bytes names a field, so a change of order or of a stored
 * struct's layout concerns both sides and calls for building the meshes again. Arrays go through
 * generic helpers that split them into columns of bytes.
 */
using System.IO.Compression;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>The built form of a solid shape: its corners, three corner numbers for each triangle, and the address of its finer form. What follows bones also tells how.</summary>
public static class MeshFile
{
    public static byte[] Write(MeshVertex[] vertices, int[] indices, Skin? skin = null, string finer = "", int lineOnly = 0)
    {
        var bytes = new MemoryStream();
        // The writer must be closed before the bytes are taken, since the compressor puts out its
        // last block only then.
        using (var file = new BinaryWriter(new DeflateStream(bytes, CompressionLevel.SmallestSize)))
        {
            Write(file, vertices);
            Write(file, indices);
            file.Write(finer);
            file.Write(lineOnly);
            file.Write(skin is not null);
            if (skin is not null) Write(file, skin);
        }
        return bytes.ToArray();
    }

    public static Mesh Read(ContentFile from)
    {
        using var file = Open(from.Location);
        var ((vertices, indices), finer, lineOnly) = (ReadForm(file), file.ReadString(), file.ReadInt32());
        // Neither delegate uses the open reader, which is closed on return: Source opens the file
        // again, so the file has to stay where it is.
        var mesh = new Mesh
        {
            Name = from.Name,
            Source = () => ReadForm(from.Location),
            Finer = finer == "" ? null : new(() => Assets.Load<Mesh>(finer)!),
            Skin = file.ReadBoolean() ? ReadSkin(file) : null,
        };
        mesh.Fill(vertices, indices, lineOnly);
        return mesh;
    }

    static BinaryReader Open(string location) => new(new DeflateStream(File.OpenRead(location), CompressionMode.Decompress));

    static MeshForm ReadForm(string location)
    {
        using var file = Open(location);
        return ReadForm(file);
    }

    static MeshForm ReadForm(BinaryReader file) => new(Read<MeshVertex>(file), Read<int>(file));

    static void Write(BinaryWriter file, Skin skin)
    {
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
    }

    /// <summary>
    /// The initializers run from top to bottom and the items one by one, so their order here is the
    /// order in the file.
    /// </summary>
    static Skin ReadSkin(BinaryReader file) => new()
    {
        Holds = Read<BoneHold>(file),
        Parts = Read<int>(file),
        Bones = [.. Enumerable.Range(0, file.ReadInt32()).Select(_ => new SkinBone(file.ReadString(), file.ReadInt32(), Read<Vector3>(file)[0]))],
        Shapes = [.. Enumerable.Range(0, file.ReadInt32()).Select(_ => new MorphShape(file.ReadString(), Read<int>(file), Read<Vector3>(file)))],
    };

    /// <summary>First the first byte of each, then the second and so on, as differences: neighbours are alike, and so pack to half of what they would otherwise.</summary>
    static void Write<T>(BinaryWriter file, T[] all) where T : unmanaged
    {
        file.Write(all.Length);
        var bytes = MemoryMarshal.AsBytes(all.AsSpan());
        var (size, differences) = (Unsafe.SizeOf<T>(), new byte[all.Length]);
        for (var part = 0; part < size; part++)
        {
            // The cast wraps around: after 250, a 4 is stored as 10, and 250 + 10 gives 4 again in
            // a byte. The ints 5, 6, 8 give 5, 1, 2 for their lowest bytes and zeros for the rest.
            for (var i = 0; i < all.Length; i++) differences[i] = (byte)(bytes[i * size + part] - (i == 0 ? 0 : bytes[(i - 1) * size + part]));
            file.Write(differences);
        }
    }

    static T[] Read<T>(BinaryReader file) where T : unmanaged
    {
        var all = new T[file.ReadInt32()];
        // A view of the array's own memory: filling the bytes fills the items.
        var bytes = MemoryMarshal.AsBytes(all.AsSpan());
        var (size, differences) = (Unsafe.SizeOf<T>(), new byte[all.Length]);
        for (var part = 0; part < size; part++)
        {
            // The stream may hand out less than asked for at a time; ReadExactly goes on until the
            // column is full, or throws if the file ends before.
            file.BaseStream.ReadExactly(differences);
            byte last = 0;
            for (var i = 0; i < differences.Length; i++) bytes[i * size + part] = last += differences[i];
        }
        return all;
    }
}
