using System.Numerics;

/// <summary>Whoever stands about with nothing in hand and nobody to look at turns to the player, at least by three quarters: backs tell nothing.</summary>
sealed class FacePlayer : Component
{
    const float MostDegreesAside = 38, LeastTurn = 6;
    const float Speed = 5;

    Agent owner = null!;
    FakeIKController? gaze;

    protected override void OnAttach() => (owner, gaze) = (Get<Agent>()!, Get<FakeIKController>());

    protected override void OnUpdate()
    {
        if (!IsIdle) return;
        var toPlayer = Turns.Apply(Quaternion.Inverse(Transform.Rotation), AgentDirection.GetDirection(AgentDirectionType.Camera));
        var turn = MathF.Atan2(toPlayer.X, toPlayer.Z) * 180 / MathF.PI;
        if (MathF.Abs(turn) <= MostDegreesAside) return;
        var left = turn - MathF.CopySign(MostDegreesAside - LeastTurn, turn);
        Transform.Turn(new Vector3(0, left * (1 - MathF.Exp(-Speed * Time.Delta)), 0));
    }

    /// <summary>In the dressing room fingers turn people.</summary>
    bool IsIdle => owner is { EnableUpdate: true, Decides: true } && Object.Layer != LayerUtil.MakeUp && owner.Brain.FindCurrentGoal() is not (GoalMoveToPosition or GoalRotateToDirection)
        && owner.CurrentState("Idle") is not null && !(gaze?.lookTarget).Alive();
}
