using System.Numerics;
using Engine;

namespace ContentBuild;

enum Axis { None, X, Y, Z }

/// <summary>A part of a model. It stands on its place, in the middle of it; every part takes what is listed here.</summary>
abstract class Shape : IAuthoredValue
{
    const float LeastLined = 0.09f, LeastLine = 0.25f;

    /// <summary>Units by which a shape may be out of true where a whole room is in view: one or two pixels there.</summary>
    protected const float Slack = 0.06f;

    [Authored] public Vector3 At;
    [Authored] public Vector3 Turn;
    [Authored] public Vector3 Scale = Vector3.One;

    /// <summary>The colour, and the one that it runs into towards the top. A group colours those of its parts that have none.</summary>
    [Authored] public Color? Color;
    [Authored] public Color? TopColor;

    /// <summary>How wide the top is beside the foot.</summary>
    [Authored] public float Taper = 1;

    /// <summary>How far the top leans over to the right, in degrees.</summary>
    [Authored] public float Bend;

    /// <summary>How wide the line around it is; a group decides for those of its parts that don't.</summary>
    [Authored] public float? Line;

    /// <summary>Parts that touch get one line around all. One that is fixed to others, as a window is, keeps its own where this says how thick it is; it must lie on them, not in them.</summary>
    [Authored] public float Attached;

    /// <summary>How far it is lit as one round thing, from 0 to 1, whatever its surface does.</summary>
    [Authored] public float Round;

    /// <summary>How much of the material's own picture shows on it, from 0 to 1: leaves grow on crowns but not on trunks.</summary>
    [Authored] public float? Grain;

    /// <summary>For people: what holds it, from the body outwards, such as "ArmL, ForearmL".</summary>
    [Authored] public List<string> Bones = [];

    /// <summary>For people: what goes over its colours.</summary>
    [Authored] public Dye? Dye;

    /// <summary>False shows every face with its edges.</summary>
    [Authored] public bool Smooth = true;

    /// <summary>Adds the mirror image on the other side of the origin.</summary>
    [Authored] public Axis Mirror;

    /// <summary>How often it stands there; each further one is turned about the origin and moved on from the one before.</summary>
    [Authored] public int Repeat = 1;
    [Authored] public Vector3 StepTurn;
    [Authored] public Vector3 Step;

    public Solid Make()
    {
        var solid = Draw(Paint(Form(Build())));
        if (!Smooth) solid.Sharpen();
        solid = solid.Moved(Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Turns.Euler(Turn)) * Matrix4x4.CreateTranslation(At));
        if (Mirror != Axis.None) solid.Add(Mirrored(solid));

        var all = new Solid();
        var step = Matrix4x4.CreateFromQuaternion(Turns.Euler(StepTurn)) * Matrix4x4.CreateTranslation(Step);
        for (var i = 0; i < Repeat; i++)
        {
            all.Add(solid);
            solid = solid.Moved(step);
        }
        return all;
    }

    /// <summary>Makes it of more faces, for views from close by.</summary>
    public virtual void Refine() { }

    /// <summary>Leaves out what nobody misses from far away, for shapes that have a finer form, too: here the lines around small things, which are thicker than these, and lines that are thinner than a pixel there.</summary>
    public virtual void Simplify()
    {
        if (Line < LeastLine || Breadth * Math.Max(Scale.X, Scale.Y) < LeastLined) (Line, Attached) = (0, 0);
    }

    /// <summary>Goes further, for what is only seen from so far away that a whole room is in view.</summary>
    public virtual void Coarsen() { }

    /// <summary>As many sides as something round needs to be out of true by no more than the <see cref="Slack"/>.</summary>
    protected static int EnoughSides(int sides, float radius) =>
        Math.Min(sides, Math.Max((int)MathF.Ceiling(MathF.PI / MathF.Acos(1 - Math.Min(Slack / radius, 1))), 5));

    /// <summary>Small round things look round with few sides.</summary>
    protected static int FewSides(int sides, float radius) => Math.Min(sides, radius switch { < 0.1f => 6, < 0.2f => 8, _ => sides });

    /// <summary>How broad it looks where that is little.</summary>
    protected virtual float Breadth => float.PositiveInfinity;

    protected abstract Solid Build();

    Solid Form(Solid solid)
    {
        if (Taper == 1 && Bend == 0) return solid;
        var (low, high) = solid.Heights;
        var height = high - low;
        var angle = Bend * MathF.PI / 180;
        return solid.Changed(corner =>
        {
            var place = corner.Place;
            var up = (place.Y - low) / height;
            var width = float.Lerp(1, Taper, up);
            (place.X, place.Z) = (place.X * width, place.Z * width);
            if (angle == 0) return corner with { Place = place };
            var (sin, cos) = MathF.SinCos(angle * up);
            var radius = height / angle;   // the axis becomes an arc of the same length
            return corner with { Place = new Vector3(radius * (1 - cos) + place.X * cos, low + radius * sin - place.X * sin, place.Z) };
        });
    }

    Solid Paint(Solid solid)
    {
        if ((Color ?? TopColor) is not { } foot) return solid;
        var top = TopColor ?? foot;
        var (low, high) = solid.Heights;
        return solid.Changed(corner => corner with { Color = corner.Color ?? Engine.Color.Lerp(foot, top, (corner.Place.Y - low) / Math.Max(high - low, 1e-6f)) });
    }

    Solid Draw(Solid solid)
    {
        if (Line is not null || Attached > 0)
        {
            var stroke = new Stroke(Line ?? 1, Attached > 0 ? Attached * 0.7f : Stroke.Around.Nearer);
            solid = solid.Changed(corner => corner with { Stroke = corner.Stroke ?? stroke });
        }
        if (Grain is { } grain) solid = solid.Changed(corner => corner with { Grain = corner.Grain ?? grain });
        if (Dye is { } dye) solid = solid.Changed(corner => corner with { Dye = corner.Dye ?? dye });
        if (Bones.Count > 0)
        {
            string[] bones = [.. Bones];
            solid = solid.Changed(corner => corner with { Bones = corner.Bones ?? bones });
        }
        if (Round == 0) return solid;
        var middle = solid.Middle;
        return solid.Changed(corner => corner with { Bent = Vector3.Normalize(corner.Place - middle) * Round });
    }

    Solid Mirrored(Solid solid)
    {
        var sides = new Vector3(Mirror == Axis.X ? -1 : 1, Mirror == Axis.Y ? -1 : 1, Mirror == Axis.Z ? -1 : 1);
        var mirrored = solid.Moved(Matrix4x4.CreateScale(sides), turnedInsideOut: true);
        return Mirror == Axis.X ? mirrored.Changed(static corner => corner with { Bones = corner.Bones?.Select(OtherSide).ToArray() }) : mirrored;
    }

    static string OtherSide(string bone) => bone.EndsWith('L') ? bone[..^1] + 'R' : bone.EndsWith('R') ? bone[..^1] + 'L' : bone;
}
