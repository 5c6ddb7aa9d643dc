using System.Numerics;
using MatchCore;
using QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A special that a series of won levels has earned: it comes out of the middle of the board and flies to its cell. What the player does meanwhile waits for it.</summary>
sealed class WinStreakGift
{
    const int FlightOrder = 501, TrailOrder = 101;
    [RowOf(typeof(QmEffectInfo))] const int TrailEffect = 1194, StartEffect = 1195;
    const float TimePerCell = 0.15f, LeastTime = 0.2f, MostScale = 1.3f, GrowingPart = 0.8f;

    /// <summary>When each kind comes, in seconds, so that they follow one another.</summary>
    static readonly Dictionary<int, float> Waits = new()
    {
        [PieceIds.Area] = 2.04f,
        [PieceIds.Rainbow] = 2.26f,
        [PieceIds.Plane] = 1.6f,
        [PieceIds.Column] = 1.82f,
        [PieceIds.Row] = 1.82f,
    };

    readonly EntityRepeatWinFlyBezierCurve flyCurve = new();
    readonly List<float> values = new(2);
    float wait, updateTime, totalTime;
    EffectItem trail;

    public bool IsUnderWay { get; private set; }

    public void Begin(QMEntityController piece)
    {
        var grid = piece.Controller!.GetMap().Grid;
        var (from, to) = (grid.GetCenter(), piece.PositionV3);
        values.Clear();
        values.AddRange(grid.Step, 1.2f);
        flyCurve.Init(QmFlyCurveHelper.InitCurveVector3Params(from, to), values);
        (IsUnderWay, updateTime, wait) = (true, 0, Waits.GetValueOrDefault(piece.EntityID));
        totalTime = Math.Max(LeastTime, TimePerCell * Vector3.Distance(from, to) / grid.Step);
        piece.PositionV3 = from;
        piece.SetSortingOrder(FlightOrder);
        piece.SkeletonActive = false;
        SetInput(false);
    }

    /// <returns>Whether it has landed.</returns>
    public bool Step(QMEntityController piece)
    {
        SetInput(false);
        if (wait > 0)
        {
            wait -= Time.Delta;
            if (wait <= 0) Start(piece);
            return false;
        }
        updateTime += Time.Delta;
        var part = Math.Min(updateTime / totalTime, 1);
        piece.PositionV3 = flyCurve.GetPosition(part);
        trail.EffectComp?.Transform.Position = piece.PositionV3;
        var grown = part < GrowingPart ? part / GrowingPart : (1 - part) / (1 - GrowingPart);
        piece.Skeleton?.LocalScale = new Vector3(float.Lerp(1, MostScale, grown));
        return part >= 1;
    }

    void Start(QMEntityController piece)
    {
        piece.SkeletonActive = true;
        GameHelper.EntityPlayAnimation(piece, Shrink_Idle4);
        trail = EffectItem.Play(new EffectParams(TrailEffect, piece) { Order = TrailOrder });
        EffectItem.Play(new EffectParams(StartEffect, piece.GameObject, 1000, piece.Controller!));
    }

    /// <summary>Also for one that something else has stopped.</summary>
    public void End(QMEntityController piece)
    {
        if (!IsUnderWay) return;
        IsUnderWay = false;
        trail.Recycle();
        trail = default;   // it would hold the effect's object for as long as this state waits for its next use
        piece.SkeletonActive = true;
        piece.Skeleton?.LocalScale = Vector3.One;
        SetInput(true);
    }

    static void SetInput(bool enabled)
    {
        if (QmInputManager.Instance is not { } input) return;
        input.AwaitsGifts = true;   // so that a swipe goes on while it changes
        input.EnableInput = enabled;
        input.AwaitsGifts = !enabled;
    }
}
