using System.Numerics;
using Engine.Drawing;

/// <summary>Lets a thing fall to pieces, or come together again, while a clip moves <see cref="factor"/> between 0 and 1. The pieces are shapes two levels below; their shader moves them.</summary>
public sealed class FragmentEffectTool : Component
{
    const string MoveID = "indexAndMoveSpeedAndFactor", OffsetID = "offsetPosAndRotate", TurnID = "rotateAxisAndSpeed", ColorID = "mainColor", DelayID = "factorOffset";
    const int MostLead = 40;
    const float Scatter = 4;

    readonly List<MeshRenderer> mrs = [];
    float _maxOffset = 1;

    [Authored] public float moveSpeed = 1;
    [Authored] public float moveRange = 1;
    [Authored] public float offsetDistanceRange = 1.5f;
    [Authored] public float maxRotateSpeed = 1;
    [Authored] public float factor { get; set; } = 1;
    [Authored] public float colorAlpha { get; set; }

    /// <summary>The pieces fly away from here.</summary>
    [Authored] public Transform? distanceRoot;

    /// <summary>Else they fly along <see cref="assignDir"/>.</summary>
    [Authored] public bool usedistanceDir = true;
    [Authored] public Vector3 assignDir = Vector3.UnitY;

    /// <summary>Pieces are seen until their delay and the factor add up to this.</summary>
    [Authored] public float showThresholdValue = 1;

    protected override void OnStart()
    {
        assignDir = assignDir.Length() > 1e-5f ? Vector3.Normalize(assignDir) : default;
        foreach (var part in Transform.Children)
            if (part.Object.ActiveSelf) part.Object.GetAllBelow(mrs);
        foreach (var piece in mrs) _maxOffset = MathF.Max(_maxOffset, usedistanceDir && distanceRoot.Alive() ? Away(piece).Length() : Along(piece));
        for (var i = 0; i < mrs.Count; i++) Prepare(mrs[i], i);
    }

    Vector3 Away(MeshRenderer piece) => piece.Transform.Position - distanceRoot!.Position;

    float Along(MeshRenderer piece) => Vector3.Dot(piece.Transform.LocalPosition, assignDir);

    void Prepare(MeshRenderer piece, int index)
    {
        var (way, delay) = (Vector3.One, 0f);
        if (!usedistanceDir) (way, delay) = (assignDir, Along(piece) / _maxOffset);
        else if (distanceRoot.Alive()) (way, delay) = (Away(piece) is var away && away.Length() > 1e-5f ? Vector3.Normalize(away) : default, away.Length() / _maxOffset);

        var material = piece.Material = piece.Material.Copy();
        material.Set(MoveID, new Vector4(index, Random.Shared.NextSingle() * moveSpeed, moveRange, 1));
        material.Set(TurnID, new Vector4(OnBall(), Random.Shared.NextSingle() * maxRotateSpeed));
        var scattered = OnBall() * MathF.Cbrt(Random.Shared.NextSingle()) * Scatter;
        material.Set(OffsetID, material.Value(OffsetID) + new Vector4(way * offsetDistanceRange + scattered, delay + Random.Shared.Next(MostLead)));
        material.Set(DelayID, new Vector4(delay, 0, 0, 0));
        Show(piece);
    }

    static Vector3 OnBall()
    {
        var (up, around) = (Random.Shared.NextSingle() * 2 - 1, Random.Shared.NextSingle() * MathF.Tau);
        var wide = MathF.Sqrt(1 - up * up);
        return new Vector3(wide * MathF.Cos(around), up, wide * MathF.Sin(around));
    }

    protected override void OnUpdate()
    {
        foreach (var piece in mrs)
            if (piece.Alive()) Show(piece);
    }

    void Show(MeshRenderer piece)
    {
        var material = piece.Material;
        material.Set(MoveID, material.Value(MoveID) with { W = factor });
        material.Set(ColorID, material.Value(ColorID) with { W = colorAlpha });
        piece.Object.ActiveSelf = material.Value(DelayID).X + factor < showThresholdValue;
    }
}

/// <summary>Lets the pieces below it be drawn to a point, where they vanish, while a clip moves <see cref="factor"/> from 0 to 1.</summary>
public sealed class FragmentEffectTool2 : Component
{
    readonly List<(Transform Piece, Vector3 pos, float distanceNoise)> fragments = [];

    [Authored] public float factor { get; set; }

    /// <summary>By how much some pieces hurry ahead of others.</summary>
    [Authored] public float distanceNoiseSize = 2;
    [Authored] public float powerValue = 2;

    /// <summary>The point.</summary>
    [Authored(Required = true)] public Transform? o;

    /// <summary>Pieces are seen until they have come so far.</summary>
    [Authored] public float showLastRange = 0.2f;

    protected override void OnCreate()
    {
        foreach (var piece in Transform.Children) fragments.Add((piece, piece.Position, Random.Shared.NextSingle() * distanceNoiseSize));
    }

    protected override void OnUpdate()
    {
        if (!o.Alive()) return;
        var scale = new Vector3(MathF.Pow(1 - factor, powerValue));
        foreach (var (piece, start, noise) in fragments)
        {
            if (!piece.Alive()) continue;
            var way = o.Position - start;
            var distance = way.Length();
            var moved = distance > 1e-5f ? way / distance * (MathF.Pow(distance, powerValue) * factor * noise) : default;
            (piece.LocalScale, piece.Position, piece.Object.ActiveSelf) = (scale, start + moved, moved.Length() < showLastRange);
        }
    }
}
