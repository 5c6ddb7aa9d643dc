using System.Numerics;
using Engine.Motion;
using tbl;
using static ExtensionTransForm;

/// <summary>Something that characters take and put back, such as a watering can. It is asked for by its name, and the table <see cref="CharacterAnimationInteractiveMap"/> says how it is held.</summary>
public sealed class InteractiveObj : Component
{
    /// <summary>The prop of the name that follows is let go.</summary>
    public const string BreakEvent = "break";

    /// <summary>What follows a prop's name when it is to play a clip.</summary>
    public const string AnimationEvent = "Animation";

    readonly List<TransformSaveData> saveData = [];   // how the way from the hang point up to the prop stood
    string prop = "";
    Transform? parent, hangPoint;
    Vector3 oldPos, oldScale, hangPointPos;
    Quaternion oldRotation, hangPointRotate;
    float apperTime = -1;   // seconds that it stays after it was let go; below 0 for good
    bool changeSceneDestory, isHangPointInit, isLink;

    protected override void OnEnable()
    {
        prop = Object.Name.Replace("(Clone)", "");
        Listen(true);
    }

    protected override void OnDisable()
    {
        Listen(false);
        HandleUnInterractiveEvent(null);
    }

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, prop, HandleInterractiveEvent);
        events.Listen(isOn, BreakEvent + prop, HandleUnInterractiveEvent);
        events.Listen(isOn, prop + AnimationEvent, HandlePlayerAnimationEvent);
        events.Listen(isOn, GameEventDefine.GAME_LOADING_END, OnLoadingEnd);
    }

    /// <summary>Hangs itself onto the character.</summary>
    public void HandleInterractiveEvent(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.InterativeEventArgs args) return;
        if (CharacterAnimationInteractiveMapUtility.Instance.Get(args.name) is not { } row)
        {
            VXDebug.LogWarning($"{args.name} CharacterAnimationInteractiveMap config null key:{args.name}");
            return;
        }
        (apperTime, changeSceneDestory) = (row.apperTime, row.changeSceneDestory);
        if (!args.Parent.Alive())
        {
            VXDebug.LogWarning(args.name + "HandleInterractiveEvent data arg is null");
            return;
        }
        var path = args.effect_parent_path != "" ? args.effect_parent_path : row.effect_parent_path;
        if (FindTheChildNode(args.Parent.Transform, path) is not { } node)
        {
            VXDebug.LogWarning($"{args.name}HandleInterractiveEvent ParentHangPoint is null ParentHangPoint:{path}");
            return;
        }
        if (FindTheChildNode(Transform, row.effect_point) is not { } point)
        {
            VXDebug.LogWarning($"{args.name}HandleInterractiveEvent hangPoint is null hangPoint:{row.effect_point}");
            return;
        }
        Attach(node, point);
    }

    void Attach(Transform node, Transform point)
    {
        if (!isLink) (parent, oldPos, oldRotation, oldScale) = (Transform.Parent, Transform.Position, Transform.Rotation, Transform.LocalScale);   // from hand to hand, its place stays the first one
        (isLink, hangPoint) = (true, point);
        Transform.SetParent(node);
        if (isHangPointInit) ResetLocalPRSUtilNameOrNull(point, Object.Name);
        else
        {
            (isHangPointInit, hangPointPos, hangPointRotate) = (true, point.LocalPosition, point.LocalRotation);
            ResetLocalPRSUtilNameOrNullWithSaveList(point, Object.Name, saveData);
        }
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (hangPointPos, hangPointRotate, Vector3.One);
    }

    /// <summary>Goes back to its place.</summary>
    void HandleUnInterractiveEvent(GameEventArgs? arg)
    {
        if (!isLink) return;
        isLink = false;
        RecoverLocalPRSUtilNameOrNullWithSaveList(hangPoint, Object.Name, saveData);
        Transform.SetParent(parent.OrNone(), keepWorld: false);
        (Transform.Position, Transform.Rotation, Transform.LocalScale) = (oldPos, oldRotation, oldScale);
        if (apperTime < 0) return;
        Tween.Sequence().Wait(apperTime).WhenDone(Object.Destroy).Of(this);
        VXDebug.Log($"Destroy {Object.Name} after {apperTime}s");
    }

    void HandlePlayerAnimationEvent(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.StringArg { value: not "" and var clip }) VXDebug.LogError("AnimationName is empty");
        else if (Get<ClipPlayer>() is { } player) player.Play(clip);
        else VXDebug.LogError("Animation Component is null " + Object.Name);
    }

    void OnLoadingEnd(GameEventArgs? arg)
    {
        if (changeSceneDestory && arg is GameEventDefine.LoadingEndArg) Object.Destroy();
    }
}

/// <summary>Brings props that a character asks for and that aren't there yet.</summary>
public sealed class InteractiveManager : Component
{
    protected override void OnEnable() => GameEventManager.Instance.RegisterUnHandleEvent(GameEventDefine.UnHandleInterativeAnimation, UnHandleInterativeAnimation);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterUnHandleEvent(GameEventDefine.UnHandleInterativeAnimation, UnHandleInterativeAnimation);

    /// <summary>Asks for a prop by its path; its name is the last part of it.</summary>
    /// <param name="node">The part of the character that takes it; empty for the one that the table names.</param>
    public static string Ask(SceneObject? character, string path, string node)
    {
        var name = NameOf(path);
        var wish = new GameEventDefine.InterativeEventArgs { Parent = character, name = name, effect_parent_path = node.Trim(), objPath = path.Trim() };
        GameEventManager.Instance.RaiseEvent(name, wish, GameEventDefine.UnHandleInterativeAnimation);
        return name;
    }

    public static void Break(SceneObject? character, string name) =>
        GameEventManager.Instance.RaiseEvent(InteractiveObj.BreakEvent + name, new GameEventDefine.InterativeEventArgs { Parent = character });

    public static void PlayClip(string name, string clip) =>
        GameEventManager.Instance.RaiseEvent(name + InteractiveObj.AnimationEvent, new GameEventDefine.StringArg { value = clip });

    /// <summary>The name of a prop, from its name or path.</summary>
    public static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..].Trim();

    static void UnHandleInterativeAnimation(GameEventArgs? arg)
    {
        if (arg is not HandlerUnHandleArg { Event: not "" and var name, arg: GameEventDefine.InterativeEventArgs wish }) return;
        if (ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!.Load<SceneObject>(wish.objPath) is not { } template)
        {
            VXDebug.LogWarning(name + " InteractiveObj Resource is null");
            return;
        }
        if (template.Copy().Get<InteractiveObj>() is { } prop) prop.HandleInterractiveEvent(wish);
        else VXDebug.LogWarning(name + " InteractiveObj Component is null");
    }
}
