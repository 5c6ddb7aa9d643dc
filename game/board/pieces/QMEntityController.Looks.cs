using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using VX.Game.Effect;
using static QmCore.Data.QmPieceInfo;

// What is seen of an object: skeletons, order, colour, effects.
public sealed partial class QMEntityController
{
    public const float ANI_LEN_MIN = 0.01f;

    /// <summary>Children of a piece template that stand in front of the rest of it.</summary>
    static readonly string[] FrontParts = ["fire", "fire1", "fire2", "Icon"];

    Color _skeletonColor = Color.White, _shadowColor = Color.White;
    HpEffectController? hpEffectController;
    int baseOrder;

    /// <summary>The order without the board's own; what a state has raised goes back to it.</summary>
    public int RenderOrder;

    // The parts of the template by name; all may be missing.
    public Transform? Skeleton, SkeletonShadow, SkeletonItemKey;
    public Engine.Motion.Skeleton? Graphic, GraphicShadow;
    public ClipPlayer? Animation, AnimationShadow;
    public Text? Number;

    public AnimationEventController? Event { get; private set; }

    /// <summary>What plays, and whether the object may rest when it is over.</summary>
    public string StopAnimName { get; private set; } = "";
    public bool StopAnimationUpdate { get; private set; }

    /// <summary>The lasting effect. A new one ends the one before.</summary>
    public EffectItem? EffectObj
    {
        get;
        set
        {
            field?.ForceRecycle();
            field = value;
        }
    }

    /// <summary>The colour that the template gives the skeleton.</summary>
    public Color Color => _skeletonColor;

    public static int GetRenderOrder(QmEnumLayer layer) => layer switch
    {
        <= QmEnumLayer.LayerConveyor => (int)layer + 9,
        QmEnumLayer.LayerFloor => 23,
        QmEnumLayer.LayerPiece => 41,
        QmEnumLayer.LayerWall => 62,
        _ => (int)layer + 56,
    };

    public static int GetRenderOrder(RenderOrderType type) => type switch
    {
        RenderOrderType.TypeTopObstacle => 90,
        RenderOrderType.TypeTopActor => 95,
        RenderOrderType.TypeTopObstacle2 => 91,
        _ => 41,
    };

    void BindParts()
    {
        _transform = _gameObject!.Transform;
        (Skeleton, SkeletonShadow, SkeletonItemKey) = (_transform.Find("Skeleton"), _transform.Find("Shadow"), _transform.Find("Key"));
        if (SkeletonItemKey is not null)
        {
            SkeletonItemKey.Object.ActiveSelf = false;
            Skeleton?.Object.ActiveSelf = true;
        }
        (Graphic, Animation) = (Skeleton?.Get<Skeleton>(), Skeleton?.Get<ClipPlayer>());
        (GraphicShadow, AnimationShadow) = (SkeletonShadow?.Get<Skeleton>(), SkeletonShadow?.Get<ClipPlayer>());
        (_skeletonColor, _shadowColor) = (Graphic?.Color ?? Color.White, GraphicShadow?.Color ?? Color.White);
        Number = _transform.Object.GetBelow<Text>();
        HideNumberText();
        SkeletonActive = true;
        SetSkeletonUpdateEnable(true);
        SetSkin(GetRealSkin());
        _gameObject.ActiveSelf = true;
    }

    /// <summary>The piece is gone, and what it held takes its place.</summary>
    public void UpdateItemKeySkeleton()
    {
        if (SkeletonItemKey is null) return;
        Event?.Release();
        Tidy(Skeleton, Graphic, _skeletonColor);
        Skeleton?.Object.ActiveSelf = false;
        SkeletonItemKey.Object.ActiveSelf = true;
        (Skeleton, SkeletonItemKey) = (SkeletonItemKey, null);
        (Graphic, Animation) = (Skeleton.Get<Skeleton>(), Skeleton.Get<ClipPlayer>());
        _skeletonColor = Graphic?.Color ?? Color.White;
        Event?.Init();
    }

    /// <summary>Leaves the scene object as the template has it, for its next user.</summary>
    void ReleaseParts()
    {
        SkeletonActive = true;
        SetSkeletonUpdateEnable(true);
        Tidy(Skeleton, Graphic, _skeletonColor);
        Tidy(SkeletonShadow, GraphicShadow, _shadowColor);
        HideNumberText();
        if (_transform is null) return;
        foreach (var name in FrontParts) _transform.Find(name)?.Get<BoneFollower>()?.Rebind();
        if (_transform.Find("Move") is { } trail)
        {
            trail.Get<BoneFollower>()?.Rebind();
            trail.Object.ActiveSelf = false;
        }
        _transform.Find("fire")?.Object.ActiveSelf = true;
        if (IsRocket) _transform.Find("fire1")?.Object.ActiveSelf = false;
        _transform.Find("tailing")?.Object.ActiveSelf = false;
        (_transform.LocalPosition, _transform.LocalRotation) = (default, Quaternion.Identity);
    }

    static void Tidy(Transform? part, Skeleton? skeleton, Color color)
    {
        if (part is null) return;
        (part.LocalRotation, part.LocalScale) = (Quaternion.Identity, Vector3.One);
        if (skeleton is null) return;
        skeleton.Clear();
        skeleton.Rest();
        (skeleton.Speed, skeleton.Color) = (1, color);
    }

    void ResetLooks()
    {
        EffectObj = null;
        (RenderOrder, baseOrder) = (0, 0);
        (Skeleton, SkeletonShadow, SkeletonItemKey) = (null, null, null);
        (Graphic, GraphicShadow, Animation, AnimationShadow) = (null, null, null, null);
        (Number, hpEffectController) = (null, null);
        (StopAnimName, StopAnimationUpdate, Skin) = ("", false, "");
        (_skeletonColor, _shadowColor) = (Color.White, Color.White);
    }

    public void SetSortingOrder(int newOrder)
    {
        RenderOrder = newOrder;
        GameHelper.SetSortingOrder(_transform, newOrder + baseOrder, includeDeactive: true);
        if (_transform is null) return;
        foreach (var name in FrontParts) GameHelper.AddSortingOrder(_transform.Find(name), 1);
        Looks?.Order();
    }

    public void SetRotation(Quaternion rotation)
    {
        Skeleton?.LocalRotation = rotation;
        SkeletonShadow?.LocalRotation = rotation;
    }

    public void SetColor(Color colour)
    {
        SetSkeletonUpdateEnable(true);
        Graphic?.Color = colour;
    }

    /// <summary>Whether the skeletons are seen.</summary>
    public bool SkeletonActive
    {
        set
        {
            Graphic?.Object.ActiveSelf = value;
            GraphicShadow?.Object.ActiveSelf = value;
        }
    }

    /// <summary>Lets the skeletons move, or keep their pose.</summary>
    public void SetSkeletonUpdateEnable(bool enable)
    {
        Graphic?.IsStill = !enable;
        GraphicShadow?.IsStill = !enable;
    }

    public void HideNumberText() => Number?.Content = "";

    public void ChangeIcon(string sprite)
    {
        if (_transform?.Find("Icon")?.Get<IShowsSprite>() is { } icon) icon.Sprite = ResourceService.Instance.GetResourceLoader(ResourceType.Sprite)?.Load<Sprite>(sprite);
        else VXDebug.LogError(_gameObject?.Name + "没有icon节点");
    }

    /// <summary>Plays an animation on the object and its shadow.</summary>
    /// <param name="defaultSpeed">Keeps its own speed instead of filling the time.</param>
    /// <param name="time">Seconds that it shall take; next to nothing stands for its own length.</param>
    /// <returns>Seconds that it takes; 0 when the object has no such animation.</returns>
    public float PlayAnimation(string name, bool loop = false, bool defaultSpeed = false, bool stopUpdateAfterAnim = false, float time = 0)
    {
        (StopAnimationUpdate, StopAnimName) = (stopUpdateAfterAnim, name);
        SetSkeletonUpdateEnable(true);
        var length = GetAnimationLength(name);
        if (time < ANI_LEN_MIN) time = Math.Max(length, ANI_LEN_MIN);
        var speed = loop || defaultSpeed ? 1 : length / time;
        if (Graphic is not null)
        {
            if (Graphic.Play(name, loop) is not { } play) return 0;
            play.Speed = speed;
        }
        else if (Animation is not null)
        {
            if (Animation.Find(name) is not { } clip) return 0;
            clip.Speed = speed;
            Animation.Play(name);
        }
        if (GraphicShadow?.Play(name, loop) is { } shadow) shadow.Speed = speed;
        return time;
    }

    public float GetAnimationLength(string name) =>
        Graphic is not null ? Graphic.Data?.Animation(name)?.Length ?? 0 : Animation?.Find(name)?.Length ?? 0;

    /// <summary>Ends the effects that are attached to the object; their particles may die out.</summary>
    public void RemoveEffects()
    {
        if (_gameObject is not null) VXEffectManager.Instance.GetHolder(_gameObject)?.KillAll(false);
    }

    public void DestroyPermanentEffect() => EffectObj = null;
}
