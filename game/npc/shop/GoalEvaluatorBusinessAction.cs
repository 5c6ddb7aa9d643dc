/*
 * Leads one guest through the visit as a small state machine: join the queue, walk to a place in
 * it, wait for coffee, sit and drink, leave. Each SetGoal call takes one step and usually adds
 * subgoals to the guest's brain. The queue, the seats and the finished coffee are shared through
 * BusinessAiSystem, so whatever a guest takes there it must hand back.
 */
using System.Numerics;
using Engine.Motion;
using static BusinessAiSystem;

/// <summary>What a guest of the coffee shop does next, each time when nothing is left to do.</summary>
public sealed class GoalEvaluatorBusinessAction(float characterBias) : GoalEvaluator(characterBias)
{
    const string Walk = "Walk", Take = "A_TakeTheCoffee", SitDown = "S_StandToSit", Drink = "A_Old_Chair_Drink";
    const float QueueGap = 0.8f;

    State _currentState;
    SitPosition _curSitPosition;

    enum State { None, JoinQueue, Queueing, Enjoy, Leave }

    static BusinessAiSystem Shop => BusinessAiSystem.Instance;

    public override float CalculateDesirability(Agent agent) => CharacterBias;

    /// <summary>
    /// Keeps the state, so a reset doesn't start the visit again.
    /// </summary>
    public override void Reset(Agent agent) { }

    public override void SetGoal(Agent agent)
    {
        switch (_currentState)
        {
            // With a full queue this guard fails and None falls to the case shared with Enjoy: the
            // guest walks straight out.
            case State.None when Shop.CanJoinQueue():
                Shop.JoinQueue(agent);
                _currentState = State.JoinQueue;
                break;
            case State.JoinQueue:
                // The first stands at the bar itself, the third (index 2) 1.6 further along z.
                Go(agent, Shop.CoffeeBarPos + new Vector3(0, 0, QueueGap * Shop.QueueList.IndexOf(agent)));
                agent.Brain.AddSubgoal(new GoalRotateToDirection(agent, AgentDirection.GetDirection(AgentDirectionType.LeftDown)));
                _currentState = State.Queueing;
                break;
            case State.Queueing:
                // Adds no goal while waiting; the state stays, and the next call looks again.
                if (Shop.isCoffeeOk && Shop.QueueList is [var first, ..] && first == agent) Serve(agent);
                break;
            case State.None or State.Enjoy:
                Carry(agent, false);
                Go(agent, Shop.DestroyPos);
                // The seat is free again as soon as the guest sets off, not on arrival at the
                // exit.
                if (_curSitPosition.DirectionType != AgentDirectionType.None) Shop.AddSitPosition(_curSitPosition);
                _currentState = State.Leave;
                break;
            case State.Leave:
                Shop.CustomerList.Remove(agent);
                agent.Object.Destroy();   // at the end of the frame: it is still thinking
                break;
        }
    }

    /// <summary>
    /// Without a free seat the guest takes no cup, but still leaves the queue and goes home on the
    /// next call.
    /// </summary>
    void Serve(Agent agent)
    {
        Shop.isCoffeeOk = false;
        if (Shop.HasSitPos())
        {
            // Drawing a seat also removes it from the shop's list, so no two guests get the same
            // one.
            _curSitPosition = Shop.GetRandomSitPos();
            Do(agent, Take, AgentDirectionType.None);
            Carry(agent, true);
            Go(agent, _curSitPosition.Pos);
            Do(agent, SitDown, _curSitPosition.DirectionType);
            Do(agent, Drink, _curSitPosition.DirectionType);
        }
        // Whoever stood behind is now first and may be served.
        Shop.QueueList.Remove(agent);
        _currentState = State.Enjoy;
    }

    /// <summary>With a cup in the hand one stands and walks another way.</summary>
    static void Carry(Agent agent, bool hasCup) => agent.Object.GetBelow<Animator>()?.Set("HasCup", hasCup);

    static void Go(Agent agent, Vector3 place) => agent.Brain.AddSubgoal(new GoalMoveToPosition(agent, place, null, Walk));

    static void Do(Agent agent, string action, AgentDirectionType way) => agent.Brain.AddSubgoal(new GoalSimpleAction(agent, action, action, null, way));
}
