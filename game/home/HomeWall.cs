using System.Numerics;
using Engine.Drawing;

/// <summary>What a wall of the home has: paper, or a door or window with cloth. Somebody who is visited has their own, and so have some carpets.</summary>
public sealed class HomeWall : Component
{
    const string Cloth = "_Cloth", Hung = "_Hung";   // its colour, and between which heights paper is seen
    const float High = 4, Seconds = 0.9f;
    static readonly Vector4 Coral = new(1, 0, 0, 1);

    [Authored] public bool IsCloth { get; set; }

    /// <summary>Where one looks out, or through.</summary>
    public Vector3 Middle => PointAt(default);

    /// <summary>A point of it: 0 is the middle, and 0.5 the right and the upper edge.</summary>
    public Vector3 PointAt(Vector2 part) => Get<MeshRenderer>()!.LocalBounds is var shape ? Transform.ToWorld(shape.Center + shape.Size * new Vector3(part, 0)) : default;

    Material? own, wanted;
    MeshRenderer? before;   // the old paper, below the end of the new one
    Vector4 dye;   // the colour that cloth had
    float since = Seconds;

    /// <param name="theirs">None for what the wall has by itself.</param>
    /// <param name="isSoft">New paper rolls down from the ceiling, and cloth changes its colour meanwhile.</param>
    /// <returns>Whether it is another one than before.</returns>
    public bool Show(Material? theirs, bool isSoft)
    {
        if (Get<MeshRenderer>() is not { } wall) return false;
        own ??= wall.Material;
        var (old, next) = (wanted ?? own, theirs ?? own);
        if (next == old) return false;
        End(wall);
        wanted = next;
        if (isSoft) Begin(wall, old);
        else wall.Material = next;
        return true;
    }

    void Begin(MeshRenderer wall, Material old)
    {
        (since, dye, Enabled) = (0, DyeOf(old), true);
        wall.Material = (IsCloth && wanted == own ? old : wanted!).Copy();
        if (IsCloth) return;
        before = Object.Add<MeshRenderer>();
        (before.Mesh, before.Material) = (wall.Mesh, old.Copy());
    }

    void End(MeshRenderer wall)
    {
        if (wanted is not null) wall.Material = wanted;
        before?.DestroyNow();
        (before, Enabled) = (null, false);
    }

    static Vector4 DyeOf(Material cloth) => cloth.Value(Cloth) is var dye && dye == default ? Coral : dye;

    protected override void OnUpdate()
    {
        var wall = Get<MeshRenderer>()!;
        since += Time.Delta;
        if (since >= Seconds)
        {
            End(wall);
            return;
        }
        var way = Ease(since / Seconds);
        if (IsCloth) wall.Material.Set(Cloth, Vector4.Lerp(dye, DyeOf(wanted!), way));
        else
        {
            var end = High * (1 - way);
            wall.Material.Set(Hung, new Vector4(end, High, 0, 0));
            before!.Material.Set(Hung, new Vector4(0, end, 0, 0));
        }
    }

    static float Ease(float part) => part * part * (3 - 2 * part);
}
