using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using tbl;

/// <summary>A character with a life of its own: it decides what to do, walks, and gives way to the story and to the player.</summary>
public sealed partial class Agent : Component, ITappedCharacter
{
    /// <summary>Who decides what the character does.</summary>
    public enum State
    {
        None,

        /// <summary>The character itself.</summary>
        Auto,

        /// <summary>Nobody for a while: a scene has left it there.</summary>
        Stay,

        /// <summary>A scene of the story.</summary>
        Possessed,

        /// <summary>It leaves a scene on foot.</summary>
        Cinematic,

        /// <summary>It walks for a staged scene of its day.</summary>
        AiSequence,

        /// <summary>It goes where the player has tapped, then decides again.</summary>
        ClickFloor,
    }

    Renderer[] renderers = [];
    Animator? animator;
    string lastTrigger = "";

    /// <summary>Characters of a kind share the names of their animations.</summary>
    [Authored] public string npcType = "";

    /// <summary>Shows the character's name above it.</summary>
    [Authored] public Transform? NameBillboard;
    [Authored] public Engine.Ui.Text? NameText;

    /// <summary>Groups to do before any chosen by chance, the next one first.</summary>
    [Authored] public List<int> priorityAIGroups = [];

    /// <summary>Tells characters apart.</summary>
    public string npcName = "";

    public State state = State.Auto;

    public NavAgent? navMeshAgent { get; private set; }
    public NavObstacle? navMeshObstacle { get; private set; }
    public GoalThink Brain { get; private set; } = null!;

    /// <summary>The group that a visitor was sent to.</summary>
    public int LastAIGroup { get; set; }

    /// <summary>The character does something at all.</summary>
    public bool EnableUpdate { get; set; } = true;

    public bool Started { get; private set; }

    /// <summary>It finds something to do when it has nothing left.</summary>
    public bool Decides => state is State.Auto or State.ClickFloor;

    /// <summary>Degrees a second.</summary>
    public float TurnSpeed => navMeshAgent?.AngularSpeed ?? 360;

    protected override void OnCreate()
    {
        Brain = new GoalThink(this);
        animator = Object.GetBelow<Animator>();
        (navMeshAgent, navMeshObstacle) = (Get<NavAgent>(), Get<NavObstacle>());
        Object.GetOrAdd<InteractWithTouch>();
        Object.GetOrAdd<FacePlayer>();
        Object.GetOrAdd<StepAside>();
        var found = new List<Renderer>();
        Object.GetAllBelow(found, inactiveToo: true);
        renderers = [.. found];
        if (Body is not { } body) return;
        body.Object.GetOrAdd<AnimationPart>();
        AgentAnimationService.AddFadeToAllParts(body);
    }

    protected override void OnEnable()
    {
        if (Body is { } body) AgentAnimationService.HideAllParts(body);
    }

    /// <summary>Whoever stands in a scene from the beginning joins the others now; guests, whom the story passes by, never do. Who is only shown does nothing and is in nobody's way.</summary>
    protected override void OnStart()
    {
        Started = true;
        if (Transform.Parent?.Object.Get<Vxf.DressedCharacter>() is { } dressed)
        {
            ShowPartsOf(dressed.Does);
            EnableUpdate = false;
            navMeshAgent?.Enabled = false;
            return;
        }
        npcName = Object.Name;
        if (!IgnoreTakePossessionByCinematic && AgentService.Instance.GetAgent(npcName) is null) AgentService.Instance.AddAgent(this);
    }

    protected override void OnDisable() => Brain.RemoveAllSubgoals();

    protected override void OnDestroy()
    {
        if (AgentService.IsCreated) AgentService.Instance.RemoveAgent(this);
    }

    protected override void OnUpdate()
    {
        if (!EnableUpdate) return;
        if (state == State.Stay && Time.Now >= stayUntil) ChangeStateToAuto();
        if (state is State.Auto or State.Cinematic or State.AiSequence or State.ClickFloor) Brain.Update();
        if (NameBillboard.Alive() && Camera.Main is { } camera) NameBillboard.Forward = camera.Transform.Position with { Y = Transform.Position.Y } - NameBillboard.Position;
    }

    /// <summary>What moves: the object with the animator.</summary>
    Transform? Body => animator.OrNone()?.Transform;

    /// <summary>Starts an animation by its trigger, with the tools and effects that belong to it. Those of the last one go.</summary>
    public void SetTrigger(string triggerName)
    {
        ShowPartsOf(triggerName);
        animator?.Trigger(triggerName);
    }

    /// <summary>Shows the tools and effects of an animation in place of those of the last one.</summary>
    void ShowPartsOf(string triggerName)
    {
        if (lastTrigger != "") LeaveTrigger(lastTrigger);
        lastTrigger = triggerName;
        var clipName = $"{npcType}_{triggerName}";
        if (CharacterAnimationEffectMapUtility.Instance.Get(clipName) is null || Body is not { } body) return;
        animator!.Prepare(triggerName);
        AgentAnimationService.Instance.OnStateEnter(body.Object, clipName);
    }

    /// <summary>The animation of a trigger is over, and its effects with it.</summary>
    internal void LeaveTrigger(string triggerName)
    {
        var clipName = $"{npcType}_{triggerName}";
        if (CharacterAnimationEffectMapUtility.Instance.Get(clipName) is not null && Body is { } body) AgentAnimationService.Instance.OnStateExit(body.Object, clipName);
    }

    /// <summary>How often the animation has played, if it is the one that is playing.</summary>
    internal float? CurrentState(string name) => animator is { Layers: [var whole, ..] } && whole.State.Name == name ? whole.Progress : null;

    public void ResetAllAnimatorTriggers() => animator?.ResetTriggers();

    /// <summary>Puts tools away.</summary>
    public void ResetAnimation(bool triggerIdle)
    {
        if (Body is { } body) AgentAnimationService.HideAllParts(body);
        ResetAllAnimatorTriggers();
        if (triggerIdle) animator?.Trigger("Idle");
    }

    public Vector3 GetDirection() => Transform.Forward;
    public void SetDirection(Vector3 direction) => Transform.Forward = direction;
    public Quaternion GetRotation() => Transform.Rotation;
    public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    public void SetDirectionType(AgentDirectionType directionType)
    {
        if (directionType != AgentDirectionType.None) Transform.Forward = AgentDirection.GetDirection(directionType);
    }

    public Vector3 GetWorldPosition() => Transform.Position;

    public void SetWorldPosition(Vector3 worldPosition)
    {
        if (navMeshAgent is not null) navMeshAgent.Warp(worldPosition);
        else Transform.Position = worldPosition;
    }

    public void SetVisible(bool visible)
    {
        foreach (var renderer in renderers) renderer.OrNone()?.Enabled = visible;
    }

    public void OnTapped() => Get<InteractWithTouch>()!.OnTapped();

    /// <param name="isSelf">The player's own character.</param>
    public void setName(string name, bool isSelf)
    {
        if (NameBillboard is null || NameText is null) return;
        NameBillboard.Object.ActiveSelf = true;
        (NameText.Content, NameText.Color) = (name, isSelf ? new Color(0.7607f, 0.9294f, 1) : new Color(1, 0.9451f, 0.6902f));
    }

    /// <summary>One that stands is in the way of others; one that walks goes around them.</summary>
    public void TurnToObstacle(bool turnToObstacle)
    {
        if (navMeshAgent is null || navMeshObstacle is null) return;
        (navMeshAgent.Enabled, navMeshObstacle.Enabled) = (!turnToObstacle, turnToObstacle);
    }
}
