using System.Numerics;
using QmCore.Data;
using VX.Common.Curve;
using VX.Core.QmCore.Data;

/// <summary>One piece's way when the whole board flies off: through its place in a smaller picture of the board.</summary>
public sealed class ShuffleCurve
{
    public int Index;   // its start slot
    public ShuffleSharedParam? Param;
    public readonly CertainPointBezier Curve = new();

    static QmConfigReloadConfig Config => QmConfig.Instance.ReloadConfig;

    /// <param name="totalTime">Seconds until all have to be there.</param>
    /// <returns>Whether it can start in time.</returns>
    public bool Init(Vector3 src, Vector3 middle, Vector3 trg, ShuffleSharedParam param, float totalTime)
    {
        (Index, Param) = (Random.Shared.Next(param.MaxDeltas), param);
        Curve.Init(src, trg, middle, Config.Ratio, Config.Ratio, trg - src);
        var left = totalTime - GetDeltaTime();
        if (left <= 0) return false;
        param.Speed = Math.Max(param.Speed, Curve.GetLength() / left);
        return true;
    }

    /// <summary>Seconds that it waits before it starts.</summary>
    public float GetDeltaTime() => Config.DeltaTime * Index;

    /// <summary>How much of its way lies behind it after so many seconds, from 0 to 1.</summary>
    public float GetWay(float time) => time < GetDeltaTime() ? 0 : Math.Min((time - GetDeltaTime()) * Param!.Speed / Math.Max(Curve.GetLength(), float.Epsilon), 1);

    /// <summary>A point's place on the board, brought into the rectangle between two corners.</summary>
    public static Vector3 CreateMiddle(Vector3 pos, IMapController controller, Vector3 tl, Vector3 br) =>
        tl + (br - tl) * controller.GetMap().Grid.GetRatio(pos);
}

/// <summary>What all pieces that fly off together share: the speed of the one that has to hurry most.</summary>
public sealed class ShuffleSharedParam
{
    public float Speed;   // world units a second
    public int MaxDeltas;   // start slots
    public Vector3 TopLeft, BottomRight;   // the smaller picture of the board
}
