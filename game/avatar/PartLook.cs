using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Drawing;
using tbl;

namespace Vxf;

/// <summary>Gives a part of a character the colours of its look.</summary>
static class PartLook
{
    /// <summary>One material for all that shares a texture and a plain material, so that it is drawn together. It goes with the texture.</summary>
    sealed class Shared
    {
        public readonly ConditionalWeakTable<Texture, Dictionary<Material, Material>> Known = [];
    }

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
        foreach (var (plain, shared) in PerWorld<Shared>.Current.Known.SelectMany(static of => of.Value))
            foreach (var part in parts)
                if (part.Materials[0] == plain && parts.Exists(other => other.Materials[0] == shared)) part.Materials = [shared];
    }

    static Material With(Material plain, Texture picture)
    {
        var known = PerWorld<Shared>.Current.Known.GetOrCreateValue(picture);
        if (known.TryGetValue(plain, out var shared)) return shared;
        shared = plain.Copy();
        shared.Set("_BaseMap", picture);
        return known[plain] = shared;
    }
}
