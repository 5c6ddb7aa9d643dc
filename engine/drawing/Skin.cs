using System.Numerics;

namespace Engine.Drawing;

/// <summary>How the corners of a mesh follow bones, which parts it has and which shapes it can take on.</summary>
public sealed class Skin
{
    /// <summary>As many bones can move one mesh.</summary>
    public const int MostBones = 128;

    public required SkinBone[] Bones { get; init; }

    /// <summary>For every corner the bones that hold it.</summary>
    public required BoneHold[] Holds { get; init; }

    /// <summary>How many of the mesh's corner numbers belong to each part (sub-mesh); every part has a material of its own.</summary>
    public required int[] Parts { get; init; }

    public MorphShape[] Shapes { get; init; } = [];
}

/// <param name="Parent">The number of the bone that carries it, -1 for none.</param>
/// <param name="Place">Where it is while the mesh rests; no bone is turned then.</param>
public sealed record SkinBone(string Name, int Parent, Vector3 Place);

/// <summary>Two bones that hold a corner, by number, and how much the second one does, of 255.</summary>
public readonly record struct BoneHold(byte First, byte Second, byte Share, byte Rest = 0);

/// <summary>A shape that a mesh can take on in part (blend shape): which corners go where.</summary>
public sealed record MorphShape(string Name, int[] Corners, Vector3[] Moves);
