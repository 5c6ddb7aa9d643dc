using System.Numerics;
using Engine;

namespace ContentBuild;

/// <summary>Balls that have melted into one shape without anything inside: the crown of a tree, a bush, a cloud, a rock.</summary>
sealed class Blob : Shape
{
    /// <summary>Where each ball has its middle, and its radius. All must be seen from the middle of the first.</summary>
    [Authored(Required = true)] public List<Vector4> Balls = [];

    /// <summary>How far the melting reaches: small values leave deep creases.</summary>
    [Authored] public float Melt = 0.12f;

    /// <summary>How finely it is made: 12 times the square of it are its triangles.</summary>
    [Authored] public int Detail = 5;

    public override void Refine() => Detail = Detail * 3 / 2;

    public override void Simplify() => Detail = Detail is 4 or 6 ? Detail - 1 : Detail;   // whoever asks for more means it

    public override void Coarsen() => Detail = Math.Min(Detail, EnoughSides(int.MaxValue, Balls.Max(static ball => ball.W)) / 4 + 1);   // there are four times as many edges around it

    protected override Solid Build()
    {
        var heart = Middle(Balls[0]);
        return Cube.Cover(Detail, (x, y, z) => Surface(heart, Cube.Way(Detail, x, y, z)));
    }

    /// <summary>Goes in from far outside until it touches, each time by as much as is surely free (sphere tracing).</summary>
    Vector3 Surface(Vector3 heart, Vector3 way)
    {
        var far = Balls.Max(ball => Vector3.Distance(Middle(ball), heart) + ball.W) + Melt;
        for (var step = 0; step < 100; step++) far -= Distance(heart + way * far);
        return heart + way * far;
    }

    /// <summary>How far it is to the melted surface: about as far as to the nearest ball, and less where others are near, too (a smooth minimum).</summary>
    float Distance(Vector3 place)
    {
        var nearest = Balls.Min(Way);
        return nearest - Melt * MathF.Log(Balls.Sum(ball => MathF.Exp((nearest - Way(ball)) / Melt)));

        float Way(Vector4 ball) => Vector3.Distance(Middle(ball), place) - ball.W;
    }

    static Vector3 Middle(Vector4 ball) => new(ball.X, ball.Y, ball.Z);
}
