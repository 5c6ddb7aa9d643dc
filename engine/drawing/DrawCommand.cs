using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>One draw call: a batch of flat geometry, or a mesh in one or more places.</summary>
struct DrawCommand
{
    public Material Material;
    public Mesh? Mesh;

    /// <summary>Corner numbers of flat geometry, or places of the mesh.</summary>
    public int First, Count;

    /// <summary>The corner numbers of the mesh that are drawn.</summary>
    public Range Part;

    /// <summary>Where the mesh's bones stand in the list of all bones; -1 for shapes without.</summary>
    public int Pose;

    /// <summary>Another part of the same mesh in the same pose follows.</summary>
    public bool GoesOn;

    /// <summary>How many corners of flat geometry came with it.</summary>
    public int Corners;
    public TextureSlots Textures;
    public Depth Depth;

    /// <summary>Neither it nor what follows asks how near the things before it are.</summary>
    public bool StartsAnew;

    /// <summary>A solid shape fades: it must not show its own far side.</summary>
    public bool Fades;
    public MaskState Mask;

    /// <summary>The page of clips that its vertices name; -1 while none of them is clipped.</summary>
    public int ClipPage;

    /// <summary>To do before it: forget how near the things below are, and these bits of old masks.</summary>
    public bool WipesDepth;
    public byte WipesMasks;

    /// <summary>It covers all but the shapes of masks.</summary>
    public readonly bool CutsHoles => Mesh is null && Mask is { Shapes: 0, Heeds: not 0, Inside: 0 };

    /// <summary>It takes nothing but colour: no depth, and no samples for the edges of solid shapes.</summary>
    public readonly bool IsPlain => Mesh is null && Depth == Depth.Ignore;
}

[InlineArray(Count)]
struct TextureSlots
{
    public const int Count = 8;
    Texture? first;

    /// <param name="most">How many slots may be taken.</param>
    public bool TryPlace(Texture texture, int most, out byte slot)
    {
        for (slot = 0; slot < most; slot++)
        {
            if (this[slot] == texture) return true;
            if (this[slot] is not null) continue;
            this[slot] = texture;
            return true;
        }
        return false;
    }
}

/// <summary>An instance of a mesh, where it stands and how it is tinted: the columns of its matrix, as the shader reads them.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
readonly struct MeshPlace(in Matrix4x4 placement, uint color, int clip)
{
    public readonly Vector4 X = new(placement.M11, placement.M21, placement.M31, placement.M41);
    public readonly Vector4 Y = new(placement.M12, placement.M22, placement.M32, placement.M42);
    public readonly Vector4 Z = new(placement.M13, placement.M23, placement.M33, placement.M43);
    public readonly uint Color = color;
    public readonly int Clip = clip;
}

/// <summary>Where a bone has taken the corners that it holds: the columns of its matrix, as the shader reads them.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
readonly struct BonePlace(in Matrix4x4 placement)
{
    public readonly Vector4 X = new(placement.M11, placement.M21, placement.M31, placement.M41);
    public readonly Vector4 Y = new(placement.M12, placement.M22, placement.M32, placement.M42);
    public readonly Vector4 Z = new(placement.M13, placement.M23, placement.M33, placement.M43);
}
