using System.Numerics;

namespace Engine.Motion;

/// <summary>A bone of one skeleton, as it stands now.</summary>
public sealed class Bone(BoneData data, Bone? parent)
{
    Vector2 frozenAt, frozenScale;
    float frozenTurn;

    internal Vector2 At = data.At, Scale = data.Scale;
    internal float Turn = data.Turn;
    internal Matrix3x2 Placement;

    public string Name => data.Name;
    public Bone? Parent { get; } = parent;

    /// <summary>Stretches the bone on top of what animations do with it; 0 hides what hangs on it.</summary>
    public Vector2 ScaleBy { get; set; } = Vector2.One;

    /// <summary>Turns the bone on top of what animations do with it.</summary>
    public float TurnBy { get; set; }

    /// <summary>Moves the bone on top of what animations do with it.</summary>
    public Vector2 MoveBy { get; set; }

    /// <summary>Where it stands in the skeleton, in interface units.</summary>
    public Vector2 Position => Placement.Translation;

    /// <summary>How far it is turned in the skeleton, in degrees.</summary>
    public float Angle => MathF.Atan2(Placement.M12, Placement.M11) * 180 / MathF.PI;

    internal static Matrix3x2 Place(Vector2 at, float turn, Vector2 scale) =>
        Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(turn * MathF.PI / 180) * Matrix3x2.CreateTranslation(at);

    internal void Rest() => (At, Turn, Scale) = (data.At, data.Turn, data.Scale);

    internal void Follow(BoneCurves curves, float time)
    {
        if (curves.Every > 0) time %= curves.Every;
        if (curves.Move is { } move) At = data.At + move.VectorAt(time).AsVector2();
        if (curves.Turn is { } turn) Turn = data.Turn + turn.At(time);
        if (curves.Scale is { } scale) Scale = data.Scale * scale.VectorAt(time).AsVector2();
    }

    /// <summary>Makes the pose of now the one that a mix leaves.</summary>
    internal void Freeze() => (frozenAt, frozenTurn, frozenScale) = (At, Turn, Scale);

    internal void Mix(float part)
    {
        At = Vector2.Lerp(frozenAt, At, part);
        Turn = frozenTurn + MathF.IEEERemainder(Turn - frozenTurn, 360) * part;
        Scale = Vector2.Lerp(frozenScale, Scale, part);
    }

    internal void Place()
    {
        Placement = Place(At + MoveBy, Turn + TurnBy, Scale * ScaleBy);
        if (Parent is not null) Placement *= Parent.Placement;
    }
}
