using System.Numerics;
using Engine.Content;

namespace Engine.Drawing;

/// <summary>Shows a shape whose corners follow bones, wherever its own object is.</summary>
public sealed class SkinnedMeshRenderer : Renderer, IColored
{
    const float Reach = 0.4f;   // how far a pose may leave the resting shape, as a part of its height

    Mesh? mesh;
    ShapedMesh? near, far;
    Transform[]? bones;
    Matrix4x4[] pose = [];
    float[] weights = [];

    [Authored]
    public Mesh? Mesh
    {
        get => far?.Shown ?? mesh;
        set
        {
            (mesh, bones, near, far) = (value, null, null, null);
            weights = new float[value?.Skin?.Shapes.Length ?? 0];
            pose = new Matrix4x4[value?.Skin?.Bones.Length ?? 0];
        }
    }

    /// <summary>What each part is made of; the last one also serves the parts behind it. Neighbours in one material are drawn together.</summary>
    [Authored] public List<Material> Materials { get; set; } = [];

    /// <summary>Multiplies the shape's colours; with a lower alpha it fades.</summary>
    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>The bones in the order of the mesh. Those that nobody gave are found by their names, below the object or near it, and made where they are missing.</summary>
    public Transform[] Bones
    {
        get => bones ??= [.. (mesh?.Skin?.Bones ?? []).Select((_, i) => FindBone(mesh!.Skin!.Bones, i))];
        set => bones = value;
    }

    /// <summary>The bone that the whole shape goes with; the first one where none is given.</summary>
    public Transform? RootBone { get; set; }

    internal override bool IsSolid => Color.A >= 1;

    internal override bool HasBody => true;

    /// <summary>How far the mesh has taken on a shape, from 0 to 1; below 0 it goes the other way.</summary>
    public float Shape(string name) => NumberOf(name) is >= 0 and var number ? weights[number] : 0;

    /// <summary>Sets that; a shape that the mesh doesn't have is ignored, as faces differ.</summary>
    public void SetShape(string name, float weight)
    {
        if (NumberOf(name) is not (>= 0 and var number) || weights[number] == weight) return;
        weights[number] = weight;
        near?.IsStale = true;
        far?.IsStale = true;
    }

    protected internal override void Draw(DrawList list)
    {
        if (!Mesh.Alive() || mesh!.Skin is not { Bones.Length: > 0 } skin || Materials.Count == 0 || (Color.A <= 0 && list.Camera.Surface is null)) return;
        var places = Bones;
        var root = Math.Max(Array.IndexOf(places, RootBone), 0);
        var rootPlace = PlacementOf(skin, root);
        var reach = new Vector3((mesh.Max.Y - mesh.Min.Y) * Reach);
        if (!list.Sees(mesh.Min - reach, mesh.Max + reach, rootPlace)) return;

        var fitting = list.Fit(mesh, rootPlace.Translation);
        ref var form = ref fitting == mesh ? ref far : ref near;
        var shown = (form ??= new ShapedMesh(fitting)).With(weights);
        for (var i = 0; i < pose.Length; i++) pose[i] = places[i].Alive() ? PlacementOf(skin, i) : rootPlace;
        var number = list.AddPose(pose);
        var parts = shown.Skin!.Parts;
        for (int part = 0, from = 0, end = 0; part < parts.Length; part++)
        {
            end += parts[part];
            if (part + 1 < parts.Length && MaterialOf(part + 1) == MaterialOf(part)) continue;
            if (end > from) list.AddSkinned(shown, from..end, number, MaterialOf(part), Color);
            from = end;
        }
    }

    /// <summary>The way from the resting shape to where the bone has taken it.</summary>
    Matrix4x4 PlacementOf(Skin skin, int bone) => Matrix4x4.CreateTranslation(-skin.Bones[bone].Place) * Bones[bone].WorldMatrix;

    Material MaterialOf(int part) => Materials[Math.Min(part, Materials.Count - 1)];

    int NumberOf(string name)
    {
        var shapes = mesh?.Skin?.Shapes ?? [];
        for (var i = 0; i < shapes.Length; i++)
            if (shapes[i].Name == name) return i;
        return -1;
    }

    Transform FindBone(SkinBone[] all, int number)
    {
        var bone = all[number];
        if (Search.From(Transform, bone.Name) is { } found) return found;
        var parent = bone.Parent < 0 ? Transform : FindBone(all, bone.Parent);
        var made = new SceneObject(bone.Name).Transform;
        made.SetParent(parent, keepWorld: false);
        made.LocalPosition = bone.Place - (bone.Parent < 0 ? default : all[bone.Parent].Place);
        return made;
    }
}

/// <summary>A mesh that takes on shapes.</summary>
sealed class ShapedMesh(Mesh rest)
{
    readonly Range moving = Reach(rest.Skin!.Shapes);
    Mesh? shown;

    /// <summary>The mesh as it was last shown.</summary>
    public Mesh Shown => shown ?? rest;

    /// <summary>It hasn't taken on the latest weights yet.</summary>
    public bool IsStale { get; set; } = true;

    /// <param name="weights">How far it takes on each of its shapes.</param>
    public Mesh With(float[] weights)
    {
        if (!IsStale || moving.Equals(default)) return Shown;
        IsStale = false;
        if (shown is null)
        {
            shown = new Mesh { Name = rest.Name, Skin = rest.Skin, Finer = rest.Finer };   // others may show the same mesh
            shown.Fill(rest.Vertices, rest.Indices);
            shown.Move(moving.Start.Value, new MeshVertex[moving.End.Value - moving.Start.Value]);
        }
        var (first, corners) = shown.Moved;
        rest.Vertices.AsSpan(moving).CopyTo(corners);
        for (var i = 0; i < weights.Length; i++)
        {
            if (weights[i] == 0) continue;
            var (moved, moves) = (rest.Skin!.Shapes[i].Corners, rest.Skin.Shapes[i].Moves);
            for (var at = 0; at < moved.Length; at++) corners[moved[at] - first].Position += moves[at] * weights[i];
        }
        shown.Move(first, corners);
        return shown;
    }

    /// <summary>The corners that shapes move, and those between them: of a person the face, which lies together.</summary>
    static Range Reach(MorphShape[] shapes)
    {
        var (first, end) = (int.MaxValue, 0);
        foreach (var shape in shapes)
            foreach (var corner in shape.Corners) (first, end) = (Math.Min(first, corner), Math.Max(end, corner + 1));
        return end == 0 ? default : first..end;
    }
}
