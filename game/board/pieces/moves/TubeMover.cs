using System.Numerics;

/// <summary>Moves a piece to its next cell. Through a tube to a far cell it fades out before the one end and in behind the other.</summary>
public sealed class TubeMover(QMEntityController _controller)
{
    const int startEndPercent = 3;   // going in takes a third of the move, and so does coming out

    Vector3 SourcePos, TargetPos, TrueSourcePos;   // where it starts, vanishes and appears again
    float alphaTime1, alphaMiddleTime, alphaTime2;   // when it has vanished, appears again and has arrived
    bool _isSpecial;   // a tube to a far cell

    /// <param name="time">Ticks.</param>
    /// <param name="copyNextPos">Just behind the entrance.</param>
    /// <param name="truePrePos">Just before the exit.</param>
    public void Init(int time, Vector3 position, bool isNeighour, Vector3 copyNextPos, Vector3 truePrePos)
    {
        if (!isNeighour)
        {
            var start = _controller.PositionV3;
            (SourcePos, TargetPos, TrueSourcePos) = (start, (start + copyNextPos) / 2, (position + truePrePos) / 2);
            var part = time / startEndPercent;
            (alphaTime1, alphaMiddleTime, alphaTime2) = (part * Time.FixedStep, (time - part) * Time.FixedStep, time * Time.FixedStep);
            _isSpecial = true;
        }
        (_controller.TickDuration, _controller.TargetPos, _controller.AudioEnable) = (time, position, false);
    }

    /// <param name="v">How much of the move is over, 0 to 1.</param>
    /// <param name="currentTime">Seconds since it began.</param>
    public void UpdateMove(float v, Vector3 srcPos, float currentTime)
    {
        if (!_isSpecial)
        {
            _controller.PositionV3 = Vector3.Lerp(srcPos, _controller.TargetPos, Math.Clamp(v, 0, 1));
            return;
        }
        var (goesIn, comesOut) = (currentTime <= alphaTime1, currentTime > alphaMiddleTime);
        _controller.GameObject?.ActiveSelf = goesIn || comesOut;
        if (goesIn) Pass(SourcePos, TargetPos, currentTime / alphaTime1, fades: true);
        else Pass(TrueSourcePos, _controller.TargetPos, (currentTime - alphaMiddleTime) / (alphaTime2 - alphaMiddleTime), fades: false);
    }

    void Pass(Vector3 from, Vector3 to, float part, bool fades)
    {
        part = part > 0 ? Math.Min(part, 1) : 0;   // a part of no time counts as not begun
        _controller.PositionV3 = Vector3.Lerp(from, to, part);
        EntityUtil.SetAlpha(_controller, fades ? 1 - part : part);
    }

    public void LeaveMove() => Reset();

    public void Reset()
    {
        if (!_isSpecial) return;
        _isSpecial = false;
        _controller.GameObject?.ActiveSelf = true;
        EntityUtil.SetAlpha(_controller, 1);
    }
}
