using Engine.Motion;
using static GameEventDefine;

/// <summary>The host of a level, who follows what happens: one animation at a time, and reactions that must not be missed wait for their turn.</summary>
/// <remarks>Names of animations begin with what they are: "Process" an outcome, "Action" a reaction, "Idle" what fills the time.</remarks>
public sealed class BattleNpcController : Component
{
    const string Process = "Process", Action = "Action", Idle = "Idle";
    const string Idle_head1 = "Idle_head1", Idle_head2 = "Idle_head2", Idle_5step = "Idle_5step";
    const string Process_win = "Process_win", Process_loss = "Process_Loss";
    const int CalmRounds = 5, FewSteps = 5;
    const float AlmostOver = 1;   // seconds

    readonly Queue<string> AnimationQueue = new();
    string currentAnimation = "";
    float currentAnimTime;
    int Idle_head1_Time;   // rounds in a row
    string? outcome;

    [Authored(Required = true)] public Skeleton HeadGraphic = null!;

    /// <summary>The moves that are left; few of them worry her.</summary>
    public int Steps { get; set; } = int.MaxValue;

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, InteractiveAgent, OnAsked);
        events.Listen(isOn, GAME_RESULT, OnResult);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnSteps);
    }

    /// <summary>A level begins.</summary>
    public void Begin(int steps)
    {
        (Steps, outcome) = (steps, null);
        AnimationQueue.Clear();
        PlayNextAnimation();
    }

    void OnAsked(GameEventArgs? argument)
    {
        if (argument is InteractiveAgentArgs asked) PlayHeadAnimation(asked.AnimName);
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: var isWon }) outcome = isWon ? Process_win : Process_loss;
    }

    /// <summary>Bought moves also take back a loss.</summary>
    void OnSteps(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg steps) return;
        Steps = steps.Step;
        if (outcome == Process_loss && steps.Step > 0) outcome = null;
    }

    public void PlayHeadAnimation(string name)
    {
        if (name.StartsWith(Process)) PlayHeadSkeleton(name);
        else if (!name.StartsWith(Action)) return;
        else if (currentAnimation.StartsWith(Idle) || currentAnimation.StartsWith(Action) && currentAnimTime > AlmostOver) PlayHeadSkeleton(name);
        else if (currentAnimation != "") AnimationQueue.Enqueue(name);
    }

    void PlayHeadSkeleton(string name)
    {
        if (HeadGraphic.Play(name) is not { } play) return;
        (currentAnimation, currentAnimTime) = (name, play.Animation.Length);
        Idle_head1_Time = name == Idle_head1 ? Idle_head1_Time + 1 : 0;
    }

    protected override void OnUpdate()
    {
        currentAnimTime -= Time.Delta;
        if (currentAnimTime <= 0) PlayNextAnimation();
    }

    void PlayNextAnimation()
    {
        if (AnimationQueue.TryDequeue(out var waiting)) PlayHeadSkeleton(waiting);
        else PlayHeadSkeleton(outcome ?? (Steps <= FewSteps ? Idle_5step : Idle_head1_Time < CalmRounds ? Idle_head1 : Idle_head2));
    }
}
