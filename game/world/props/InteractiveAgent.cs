using Engine.Motion;
using static GameEventDefine;

namespace VX.Scene;

/// <summary>Lets a character take props in hand and let go of them. Events of its clips call what they need, with words between blanks.</summary>
public sealed class InteractiveAgent : Component
{
    readonly HashSet<string> open = [];   // the props in hand, until a new motion ends it

    string eventName = "";
    AnimatorState? currentClip;   // the motion in which it began
    bool skipCurrent;

    /// <summary>Another motion of the character ends it all.</summary>
    [Authored] public bool changeAnimationAutoEnd = true;

    Animator? agentAnimator;

    /// <summary>The last part of a path.</summary>
    public static string NameOf(string path) => path.Trim()[(path.Trim().LastIndexOf('/') + 1)..];

    protected override void OnEnable()
    {
        agentAnimator = Get<Animator>();
        if (agentAnimator is null) VXDebug.LogWarning("InteractiveAgent Animator is null");
    }

    protected override void OnDisable()
    {
        currentClip = null;
        open.Clear();
    }

    /// <param name="arg">The prop's path, and perhaps the part of the character on which it hangs.</param>
    public void BeginInteractive(string arg)
    {
        if (arg == "")
        {
            VXDebug.LogError("BeginInteractive event is empty");
            return;
        }
        VXDebug.Log("BeginInteractive :" + arg);
        var parts = arg.Split(' ');
        eventName = NameOf(parts[0]);
        TakeProp(Object, parts[0].Trim(), parts.Length > 1 ? parts[1].Trim() : "");
        if (!changeAnimationAutoEnd || agentAnimator is null) return;
        open.Add(eventName);
        (currentClip, skipCurrent) = (agentAnimator.Layers[0].State, true);
    }

    /// <summary>Asks the prop to come. One that isn't there is loaded.</summary>
    public static void TakeProp(SceneObject by, string path, string part) => GameEventManager.Instance.RaiseEvent(NameOf(path),
        new InterativeEventArgs { Parent = by, name = NameOf(path), effect_parent_path = part, objPath = path }, UnHandleInterativeAnimation);

    public static void LetGo(SceneObject by, string prop) => GameEventManager.Instance.RaiseEvent("break" + prop, new InterativeEventArgs { Parent = by });

    public static void Animate(string prop, string clip) => GameEventManager.Instance.RaiseEvent(prop + "Animation", new StringArg { value = clip });

    /// <param name="arg">The prop; the last one without it.</param>
    public void EndInteractive(string arg = "")
    {
        if (arg != "") eventName = NameOf(arg.Split(' ')[0]);
        VXDebug.Log("EndInteractive :break" + eventName);
        LetGo(Object, eventName);
        if (open.Remove(eventName)) VXDebug.Log($"currentEventName :{eventName}== false");
    }

    /// <param name="arg">A clip of the prop in hand, or a prop and its clip.</param>
    public void PlayerInteractiveAnimation(string arg)
    {
        if (arg == "")
        {
            VXDebug.LogError("PlayerInteractiveAnimation clipName is empty");
            return;
        }
        var (prop, clip) = arg.Split(' ') switch { [var one, var other] => (one.Trim(), other.Trim()), [var only] => (eventName, only.Trim()), _ => ("", "") };
        VXDebug.Log($"{prop} PlayerInteractiveAnimation :{clip}");
        Animate(prop, clip);
    }

    protected override void OnUpdate()
    {
        if (skipCurrent)
        {
            skipCurrent = false;
            return;
        }
        if (!changeAnimationAutoEnd || open.Count == 0 || agentAnimator is not { } animator || animator.Layers[0].State == currentClip) return;
        foreach (var prop in open.ToArray()) EndInteractive(prop);
        currentClip = null;
    }
}
