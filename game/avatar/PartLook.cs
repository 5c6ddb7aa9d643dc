using Engine.Content;
using Engine.Drawing;
using tbl;

namespace Vxf;

/// <summary>Gives a part of a character the colours of its look.</summary>
static class PartLook
{
    /// <summary>One material for all that shares a plain material and a texture, so that it is drawn together.</summary>
    sealed class Shared : Dictionary<(Material Plain, Texture Picture), Material>;

    /// <summary>Lays the look's picture on the part, and the skin where there is skin.</summary>
    public static void Apply(SkinnedMeshRenderer part, ClothingTexture? look, Color skin)
    {
        if (part.Mesh is not { } mesh) return;
        var picture = string.IsNullOrEmpty(look?.path) ? null : Assets.Load<Sprite>(look.path);
        part.Mesh = Colored(mesh);
        if (picture is not null) part.Materials = [.. part.Materials.Select(plain => With(plain, picture.Texture))];

        Mesh Colored(Mesh mesh)
        {
            var own = new Mesh { Name = mesh.Name, Skin = mesh.Skin, Finer = mesh.Finer is { } finer ? new(() => Colored(finer.Value)) : null };
            own.Fill(PartColors.Lay(mesh.Vertices, skin, picture is null ? null : (picture.UvMin, picture.UvMax)), mesh.Indices);
            return own;
        }
    }

    /// <summary>Parts without a picture take the material of their neighbours.</summary>
    public static void ShareMaterials(List<SkinnedMeshRenderer> parts)
    {
        foreach (var ((plain, _), shared) in PerWorld<Shared>.Current)
            foreach (var part in parts)
                if (part.Materials[0] == plain && parts.Exists(other => other.Materials[0] == shared)) part.Materials = [shared];
    }

    static Material With(Material plain, Texture picture)
    {
        var all = PerWorld<Shared>.Current;
        if (all.TryGetValue((plain, picture), out var shared)) return shared;
        shared = plain.Copy();
        shared.Set("_BaseMap", picture);
        return all[(plain, picture)] = shared;
    }
}
