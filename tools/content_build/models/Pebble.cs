using System.Numerics;
using Engine;

namespace ContentBuild;

/// <summary>A ball on its way to a box (superellipsoid), with cheeks: what heads are made of. Unless told otherwise it is the head that all people share.</summary>
sealed class Pebble : Shape
{
    [Authored] public Vector3 Size = new(0.64f, 0.56f, 0.55f);

    /// <summary>2 is a ball, more is nearer to a box.</summary>
    [Authored] public float Power = 2.35f;

    /// <summary>How much wider it is below its middle.</summary>
    [Authored] public float Cheeks = 0.07f;

    /// <summary>How finely it is made: 12 times the square of it are its triangles.</summary>
    [Authored] public int Detail = 6;

    /// <summary>Its back is left out: hair covers it on every head.</summary>
    [Authored] public bool Backless;

    public override void Refine() => Detail = Detail * 3 / 2;

    public override void Simplify() => Detail = Detail == 5 ? 4 : Detail;   // the head of people; whoever asks for more means it

    protected override Solid Build() => Cube.Cover(Detail, (x, y, z) => Surface(Cube.Way(Detail, x, y, z)), Backless);

    /// <summary>Where one gets to the surface from the middle.</summary>
    public Vector3 Surface(Vector3 way)
    {
        var place = way / MathF.Pow(Sum(way), 1 / Power);
        return new Vector3(place.X * Width(place.Y), place.Y + Size.Y / 2, place.Z);
    }

    /// <summary>The place on the front that one sees at a point, and which way the surface looks there.</summary>
    public (Vector3 Place, Vector3 Normal) Front(Vector2 at)
    {
        var place = new Vector3(at.X, at.Y, Depth(at));
        var (right, up) = (new Vector2(0.002f, 0), new Vector2(0, 0.002f));
        var across = new Vector3(0.004f, 0, Depth(at + right) - Depth(at - right));
        var along = new Vector3(0, 0.004f, Depth(at + up) - Depth(at - up));
        return (place, Vector3.Normalize(Vector3.Cross(along, across)));
    }

    float Depth(Vector2 at)
    {
        var y = at.Y - Size.Y / 2;
        var rest = 1 - Sum(new Vector3(at.X / Width(y), y, 0));
        return -Size.Z / 2 * MathF.Pow(Math.Max(rest, 0), 1 / Power);
    }

    float Sum(Vector3 place) =>
        MathF.Pow(Math.Abs(place.X) * 2 / Size.X, Power) + MathF.Pow(Math.Abs(place.Y) * 2 / Size.Y, Power) + MathF.Pow(Math.Abs(place.Z) * 2 / Size.Z, Power);

    float Width(float y)
    {
        var below = Math.Clamp(0.35f - y * 2 / Size.Y, 0, 1);
        return 1 + Cheeks * below * below * (3 - 2 * below);
    }
}

/// <summary>What is painted on the front of a head: the marks in it lie on that like paint.</summary>
sealed class Features : Group
{
    /// <summary>The head, where it isn't the one that all people share.</summary>
    [Authored] public Vector3 Size = new Pebble().Size;
    [Authored] public float Power = new Pebble().Power;
    [Authored] public float Cheeks = new Pebble().Cheeks;

    protected override Solid Build()
    {
        var head = new Pebble { Size = Size, Power = Power, Cheeks = Cheeks };
        foreach (var mark in Parts.OfType<Mark>()) mark.On = head;
        return base.Build();
    }
}

/// <summary>A painted mark between two arcs: an eye, a brow, a smile, a freckle. With arcs on the same side of its middle it is a line.</summary>
sealed class Mark : Shape
{
    /// <summary>Its middle on the face: to the right, and up from the chin.</summary>
    [Authored(Required = true)] public Vector2 Spot;
    [Authored(Required = true)] public float Width;

    /// <summary>How far the arcs reach from the middle, up or, below 0, down.</summary>
    [Authored(Required = true)] public float Top;
    [Authored(Required = true)] public float Bottom;

    /// <summary>1 has pointed corners, 0.5 is oval, less is nearer to a box.</summary>
    [Authored] public float Ends = 0.5f;

    /// <summary>How thick the paint is at the ends of a line.</summary>
    [Authored] public float Thin = 0.002f;

    /// <summary>Degrees by which it leans to the right.</summary>
    [Authored] public float Lean;

    /// <summary>What lies higher covers what lies lower.</summary>
    [Authored] public int Layer = 1;
    [Authored] public int Steps = 8;

    /// <summary>Whatever is larger needs corners in its middle, or the head looks through.</summary>
    [Authored] public bool IsSmall;

    /// <summary>What it is painted on.</summary>
    public Pebble On = new();

    public Mark() => Line = 0;

    public override void Refine() => (Steps, IsSmall) = (Steps * 2, false);

    public override void Simplify() => Steps = Math.Max(Steps * 3 / 4, Math.Min(Steps, 4));

    protected override Solid Build()
    {
        var solid = new Solid();
        for (var i = 0; i < Steps; i++)
        {
            var (a, b) = (Column(i), Column(i + 1));
            for (var row = 1; row < a.Length; row++)
            {
                solid.Add(a[row - 1], a[row], b[row]);
                solid.Add(a[row - 1], b[row], b[row - 1]);
            }
        }
        return solid;
    }

    /// <summary>From the lower arc to the upper one.</summary>
    Corner[] Column(int step)
    {
        var across = -MathF.Cos(MathF.PI * step / Steps);
        var arc = MathF.Pow(Math.Max(1 - across * across, 0), Ends);
        var (low, high) = (Bottom * arc - Thin / 2, Top * arc + Thin / 2);
        return IsSmall ? [Painted(across, low), Painted(across, high)] : [Painted(across, low), Painted(across, (low + high) / 2), Painted(across, high)];
    }

    Corner Painted(float across, float up)
    {
        var (sin, cos) = MathF.SinCos(Lean * MathF.PI / 180);
        var x = across * Width / 2;
        var (place, normal) = On.Front(Spot + new Vector2(x * cos + up * sin, up * cos - x * sin));
        return new Corner(place + normal * (0.004f + 0.003f * Layer), Bent: normal);
    }
}
