using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>The built form of a solid shape: its number of corners, the corners, and three corner numbers for each triangle.</summary>
public static class MeshFile
{
    public static byte[] Write(MeshVertex[] vertices, int[] indices) =>
        [.. BitConverter.GetBytes(vertices.Length), .. MemoryMarshal.AsBytes(vertices.AsSpan()), .. MemoryMarshal.AsBytes(indices.AsSpan())];

    public static Mesh Read(ContentFile file)
    {
        var bytes = file.Bytes.AsSpan();
        var verticesEnd = sizeof(int) + BitConverter.ToInt32(bytes) * Marshal.SizeOf<MeshVertex>();
        var mesh = new Mesh { Name = file.Name };
        mesh.Fill(MemoryMarshal.Cast<byte, MeshVertex>(bytes[sizeof(int)..verticesEnd]).ToArray(), MemoryMarshal.Cast<byte, int>(bytes[verticesEnd..]).ToArray());
        return mesh;
    }
}
