using System.Numerics;

/// <summary>The object is carried from stop to stop, and stays at the last one.</summary>
public sealed class QmEntityElevatorState : QmEntityState
{
    int _currentIndex;
    float _currentTime;   // seconds since the last stop

    public override void OnEnter() => (_currentIndex, _currentTime) = (0, 0);

    public override void Update()
    {
        if (_currentIndex >= controller.ElevatorData.Count) return;
        var (from, to, time) = controller.ElevatorData[_currentIndex];
        _currentTime += Time.Delta;
        controller.PositionV3 = Vector3.Lerp(from, to, time > 0 ? Math.Min(_currentTime / time, 1) : 1);
        if (_currentTime < time) return;
        _currentTime -= time;
        _currentIndex++;
    }
}

/// <summary>A way between two stops.</summary>
/// <param name="Time">Seconds that it takes.</param>
public readonly record struct ElevatorStateData(Vector3 From, Vector3 To, float Time);

/// <summary>The object changes between a cell and a train; it is there when the state ends.</summary>
public abstract class BoardingState : QmEntityState
{
    public override void OnLeave()
    {
        (controller.Pos, controller.PositionV3) = (controller.TargetVec2, controller.TargetPos);
        (controller.TargetVec2, controller.TargetPos) = (default, default);
    }
}

public sealed class QmEntityGetOnTrainState : BoardingState;
public sealed class QmEntityGetOffTrainState : BoardingState;
