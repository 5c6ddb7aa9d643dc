using System.Numerics;
using Engine.Effects;
using Engine.Physics;

/// <summary>Outlines the box around an object of a garden, once as the garden lies and once turned to the map, for whoever lays out a garden.</summary>
public sealed class GardenBoundary : Component
{
    const float Turn = -MathF.PI / 4, LineWidth = 0.05f;

    protected override void OnStart()
    {
        if (App.IsDevelopment) DrawBounds();
    }

    void DrawBounds()
    {
        if (Get<BoxCollider>() is not { Bounds: var box }) return;
        var (middle, half) = (Transform.Position with { Y = 0 }, (box.Max - box.Min) / 2);
        Vector3[] corners = [new(-half.X, 0, -half.Z), new(-half.X, 0, half.Z), new(half.X, 0, half.Z), new(half.X, 0, -half.Z)];
        DrawVertices(corners.Select(corner => middle + Vector3.Transform(corner, Matrix4x4.CreateRotationY(Turn))));
        DrawVertices(corners.Select(corner => middle + corner));
    }

    void DrawVertices(IEnumerable<Vector3> vertices)
    {
        var line = new SceneObject(nameof(GardenBoundary), Transform).Add<LineRenderer>();
        line.Points = [.. vertices];
        line.InWorld = true;
        line.IsClosed = true;
        line.Width = LineWidth;
        line.Color = new(1, 0, 1);
    }
}
