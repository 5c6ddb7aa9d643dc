using System.Numerics;
using Engine.Drawing;

/// <summary>Has its children side by side on the ground, in as many columns as suit the window, and a camera where it sees all of them.</summary>
public sealed class GroundGrid : FitsScreen
{
    const float Margin = 1.04f;
    const float Front = 1.9f;   // as far before the things lie their names

    /// <summary>It looks down on them without turning aside.</summary>
    [Authored(Required = true)] public Camera Eye = null!;

    /// <summary>How wide and how high a thing may be without covering others and their names.</summary>
    [Authored] public Vector2 Cell = new(3.2f, 2.4f);

    int columns;

    float BetweenRows => Front + Cell.Y * Eye.Transform.Up.Y / Eye.Transform.Up.Z;

    protected override void OnCreate()
    {
        columns = BestColumns();
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var (row, column) = (i / columns, i % columns);
            var inRow = Math.Min(columns, Transform.ChildCount - row * columns);
            Transform.Child(i).LocalPosition = new((column - (inRow - 1) / 2f) * Cell.X, 0, Depth(columns) / 2 - row * BetweenRows);
        }
    }

    protected override void Fit()
    {
        if (BestColumns() != columns) _ = Scenes.Load(Scenes.Active.Name);   // much of what stands here remembers where it began
        else
        {
            var (distance, rise) = Look(columns);
            Eye.Transform.Position = Transform.Position - Eye.Transform.Forward * distance + Eye.Transform.Up * rise;
        }
    }

    /// <summary>Those that let the camera come closest.</summary>
    int BestColumns() => Enumerable.Range(1, Transform.ChildCount).MinBy(count => Look(count).Distance);

    /// <summary>From the first row to the last.</summary>
    float Depth(int columns) => (Transform.ChildCount - 1) / columns * BetweenRows;

    /// <summary>How far back and how far up a camera has to go from the middle until the front corners and the tops of the last row are in its picture.</summary>
    (float Distance, float Rise) Look(int columns)
    {
        var upright = MathF.Tan(float.DegreesToRadians(Eye.UprightAngle / 2)) / Margin;
        var corner = new Vector3(columns * Cell.X / 2, 0, -Depth(columns) / 2 - Front);
        var top = new Vector3(0, Cell.Y, Depth(columns) / 2);
        var (low, high) = (Vector3.Dot(corner, Eye.Transform.Up), Vector3.Dot(top, Eye.Transform.Up));
        var (near, far) = (Vector3.Dot(corner, Eye.Transform.Forward), Vector3.Dot(top, Eye.Transform.Forward));

        var distance = MathF.Max(corner.X / (upright * Eye.Aspect) - near, ((high - low) / upright - near - far) / 2);
        return (distance, (high - upright * (far + distance) + low + upright * (near + distance)) / 2);
    }
}
