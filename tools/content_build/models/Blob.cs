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

    float Distance(Vector3 place) => -Melt * MathF.Log(Balls.Sum(ball => MathF.Exp((ball.W - Vector3.Distance(Middle(ball), place)) / Melt)));

    static Vector3 Middle(Vector4 ball) => new(ball.X, ball.Y, ball.Z);
}
