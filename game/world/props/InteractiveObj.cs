/*
 * Moves a prop between its place in the scene and a character's hand, driven by events built from
 * its name: for a prop called Cup, "Cup" takes it, "breakCup" lets it go and "CupAnimation" plays
 * a clip on it. Taking reads the prop's row, finds the hand and the prop's own hang point, and
 * notes the place to go back to. The flag isLink says whether it is in hand; release and the
 * delayed removal both depend on it. When nobody hears the call, the manager loads a copy and
 * passes the same call to it.
 */
using System.Numerics;
using Engine.Motion;
using tbl;
using static ExtensionTransForm;
using static GameEventDefine;

/// <summary>A prop that characters take in hand, and that returns to its place afterwards. It hears its own name.</summary>
public sealed class InteractiveObj : Component
{
    /// <summary>
    /// Filled when the prop first hangs, and handed to the recovery at each release.
    /// </summary>
    readonly List<TransformSaveData> saveData = [];

    bool isLink, isHangPointInit, changeSceneDestory;
    float apperTime = -1;   // seconds that it stays after it was let go; below 0 for good
    Transform? parent, hangPoint, carried;
    Vector3 hangPointPos, oldPos;
    Quaternion hangPointRotate, oldRotation;
    string eventName = "";

    protected override void OnEnable()
    {
        // Callers raise the bare name from the path, so a copy that kept the suffix would listen
        // for events nobody sends.
        eventName = Object.Name.Replace("(Clone)", "");
        VXDebug.Log("InteractiveObj registerEvent:" + eventName);
        Listen(true);
    }

    protected override void OnDisable()
    {
        Listen(false);
        // Disabled while in hand, it still goes home; null will do, as the release doesn't read
        // its argument.
        HandleUnInterractiveEvent(null);
    }

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, eventName, HandleInterractiveEvent);
        events.Listen(isOn, "break" + eventName, HandleUnInterractiveEvent);
        events.Listen(isOn, eventName + "Animation", HandlePlayerAnimationEvent);
        events.Listen(isOn, GAME_LOADING_END, OnLoadingEnd);
    }

    /// <summary>Hangs on the part of the character that the call or the prop's row names, by its own hang point.</summary>
    public void HandleInterractiveEvent(GameEventArgs? args)
    {
        if (args is not InterativeEventArgs call) return;
        if (CharacterAnimationInteractiveMapUtility.Instance.Get(call.name) is not { } row)
        {
            VXDebug.LogWarning($"{call.name} CharacterAnimationInteractiveMap config null key:{call.name}");
            return;
        }
        (apperTime, changeSceneDestory) = (row.apperTime, row.changeSceneDestory);
        if (!call.Parent.Alive())
        {
            VXDebug.LogWarning(call.name + "HandleInterractiveEvent data arg is null");
            return;
        }
        // A part named in the call wins; when a clip gives only the prop, the part is empty and
        // the row decides.
        var path = call.effect_parent_path != "" ? call.effect_parent_path : row.effect_parent_path;
        if (FindTheChildNode(call.Parent.Transform, path) is not { } hand)
        {
            VXDebug.LogWarning($"{call.name}HandleInterractiveEvent ParentHangPoint is null ParentHangPoint:{path}");
            return;
        }
        hangPoint = FindTheChildNode(Transform, row.effect_point);
        if (hangPoint is null) VXDebug.LogWarning($"{call.name}HandleInterractiveEvent hangPoint is null hangPoint:{row.effect_point}");
        else HangOn(hand, hangPoint);
    }

    void HangOn(Transform hand, Transform point)
    {
        // Must be read before SetParent puts it under the hand, or the way home would be lost.
        if (!isLink) (parent, oldPos, oldRotation, isLink) = (Transform.Parent, Transform.Position, Transform.Rotation, true);   // passed from hand to hand it keeps its place
        Transform.SetParent(hand);
        // Gives the previous character's carried thing its size back, before the field is pointed
        // at the one beside the new hand.
        Carry(true);
        carried = hand.Parent?.Find("CarryR");
        Carry(false);
        // The hang point's own offset is noted once, before the reset can change it; later takings
        // reuse those numbers.
        if (isHangPointInit) ResetLocalPRSUtilNameOrNull(point, Object.Name);
        else
        {
            (isHangPointInit, hangPointPos, hangPointRotate) = (true, point.LocalPosition, point.LocalRotation);
            ResetLocalPRSUtilNameOrNullWithSaveList(point, Object.Name, saveData);
        }
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (hangPointPos, hangPointRotate, Vector3.One);
    }

    /// <summary>What the character carries anyway isn't seen as long as the hand shows something else.</summary>
    void Carry(bool isSeen) => carried.OrNone()?.LocalScale = isSeen ? Vector3.One : new Vector3(0.001f);

    void HandleUnInterractiveEvent(GameEventArgs? args)
    {
        // Release can come by event and again by disabling; only the first after a taking does
        // anything.
        if (!isLink) return;
        isLink = false;
        Carry(true);
        Transform.SetParent(parent.OrNone());
        RecoverLocalPRSUtilNameOrNullWithSaveList(hangPoint, Object.Name, saveData);
        (Transform.Position, Transform.Rotation) = (oldPos, oldRotation);
        // With a negative time no countdown starts, nor does one when the release comes from an
        // inactive object.
        if (apperTime >= 0 && Object.ActiveInHierarchy) StartRoutine(Leave());
    }

    System.Collections.IEnumerator Leave()
    {
        VXDebug.Log($"Destroy {Object.Name} after {apperTime}s");
        yield return Wait.Seconds(apperTime);
        // Taken again during the wait, it stays: let go with 3 seconds to live and taken after 2,
        // it finds isLink true at 3.
        if (!isLink) Object.Destroy();
    }

    void HandlePlayerAnimationEvent(GameEventArgs? args)
    {
        if (args is not StringArg { value: not "" and var clip }) VXDebug.LogError("AnimationName is empty");
        else if (Get<ClipPlayer>() is not { } player) VXDebug.LogError("Animation Component is null " + Object.Name);
        else player.Play(clip);
    }

    void OnLoadingEnd(GameEventArgs? args)
    {
        if (changeSceneDestory && args is LoadingEndArg) Object.Destroy();
    }
}

/// <summary>Loads the props that nobody has brought.</summary>
public sealed class InteractiveManager : Component
{
    protected override void OnEnable() => GameEventManager.Instance.RegisterUnHandleEvent(GameEventDefine.UnHandleInterativeAnimation, UnHandleInterativeAnimation);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterUnHandleEvent(GameEventDefine.UnHandleInterativeAnimation, UnHandleInterativeAnimation);

    static void UnHandleInterativeAnimation(GameEventArgs? arg)
    {
        if (arg is not HandlerUnHandleArg { Event: not "" and var name, arg: InterativeEventArgs call }) return;
        if (ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!.Load<SceneObject>(call.objPath) is not { } template)
        {
            VXDebug.LogWarning(name + " InteractiveObj Resource is null");
            return;
        }
        // The event that asked for the prop has already gone by unheard, so the new copy is given
        // the call directly.
        var made = template.Copy();
        if (made.Get<InteractiveObj>() is { } prop) prop.HandleInterractiveEvent(call);
        else VXDebug.LogWarning(name + " InteractiveObj Component is null");
    }
}
