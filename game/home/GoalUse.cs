using System.Numerics;

/// <summary>Somebody uses a piece of furniture: they sit or lie on it and move as it does, or they dance beside it. They are back on the floor before they do anything else.</summary>
sealed class GoalUse(Agent owner, Furniture thing) : GoalAction(GoalType.GoalLoopAction, owner, unit: null)
{
    public const string Sitting = "Sit", Sleeping = "Sleep";

    const float Leaping = 0.4f, High = 0.55f;   // seconds, and units above the straight way to the seat
    const float Snoring = 3;                    // seconds from one snore to the next
    const float Standing = 7;                   // seconds until who stands beside it has had enough

    static readonly Quaternion About = Turns.Euler(new Vector3(0, 180, 0));   // furniture looks the other way
    static readonly Quaternion Aside = Turns.Euler(new Vector3(0, 90, 0));

    Vector3 floor, size;
    Quaternion came;
    float elapsed;
    int snores;

    bool IsOnIt => thing.Seat != default;

    /// <summary>It goes on for as long as they like; seats and beds are quiet again after a moment.</summary>
    bool IsRide => IsOnIt && thing.Use is not (Sitting or Sleeping);

    public override void Activate()
    {
        base.Activate();
        floor = Owner.GetWorldPosition();
        size = Owner.Transform.LocalScale;
        came = Owner.GetRotation();
        elapsed = snores = 0;
        if (!IsOnIt) Owner.SetDirectionType(AgentDirectionType.Camera);
        Owner.SetTrigger(thing.IsCosy ? "Nap" : thing.Use);
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        elapsed += Time.Delta;
        if (!thing.Alive() || HomeService.Instance.CurrentState == HomeService.HomeState.Assembling || !IsOnIt && elapsed > Standing) State = GoalState.Completed;
        else if (IsOnIt) Settle(MathF.Min(elapsed / Leaping, 1));
        if (State == GoalState.Active && IsRide) thing.Move();
        if (State == GoalState.Active && thing.IsForSleep && elapsed >= Leaping + snores * Snoring)
        {
            snores++;
            thing.Rise();
        }
        return State;
    }

    void Settle(float part)
    {
        var carrier = thing.Carrier ?? thing.Look;
        var seat = Vector3.Lerp(floor, thing.SeatNow, part);
        Owner.Transform.LocalScale = size * float.Lerp(1, thing.Sitter, part);
        Owner.Transform.Position = seat with { Y = seat.Y + High * 4 * part * (1 - part) };
        Owner.SetRotation(Quaternion.Slerp(came, carrier.Rotation * (thing.IsSideways ? Aside : About), part));
    }

    public override void Terminate()
    {
        base.Terminate();
        if (State == GoalState.Inactive || !Owner.Alive()) return;
        if (IsOnIt) (Owner.Transform.Position, Owner.Transform.LocalScale) = (floor, size);
        Owner.SetTrigger("Idle");
    }
}
