using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using tbl;
using Vxf.UI;

/// <summary>The layer on which short notices rise, and on which hearts of fans fly to their counter.</summary>
public sealed class UI_LabelUI : Component
{
    [RowOf(typeof(CommonEffectConfig))] const int FansLeave = 10106, FansArrive = 10107;
    const float Flight = 1.2f;
    const int FansForAnIcon = 5, Scatter = 150;

    GameObjectPool? mPool, mPopuItemPool;

    public static UI_LabelUI? Instance => Sole<UI_LabelUI>.Instance;

    /// <summary>The template of a notice.</summary>
    [Authored(Required = true)] public SceneObject? item;

    /// <summary>The template of a heart.</summary>
    [Authored] public SceneObject? PopuItem;

    /// <summary>The hearts have arrived at the counter.</summary>
    public static event Action? PopularityArrived;

    public void ShowTips(string tips)
    {
        var notice = (mPool ??= new GameObjectPool("tips", item!, Transform)).Get();
        notice.Transform.SetParent(Transform, keepWorld: false);
        notice.GetOrAdd<UI_LabelTipsItem>().Show(tips, mPool);
    }

    /// <summary>Lets a heart fly for every five fans that the player has won, but not more than fit between here and there.</summary>
    public void ShowPopuItem(int point)
    {
        const int most = 100;
        var effects = Object.GetOrAdd<UIEffectController>();
        effects.PlayEffect(FansLeave);
        var target = PopularityTarget.In(Object.Rect);
        for (var i = 0; i < Math.Min(point / FansForAnIcon, most) && PopuItem.Alive(); i++)
        {
            var heart = (mPopuItemPool ??= new GameObjectPool("PopuItem", PopuItem, Transform)).Get();
            heart.Transform.SetParent(Transform, keepWorld: false);
            heart.GetOrAdd<UIPopuItem>().Show(new Vector3(Random.Shared.Next(-Scatter, Scatter), Random.Shared.Next(-Scatter, Scatter), 0), target, mPopuItemPool);
        }
        Tween.Sequence().Of(this).Wait(Flight).WhenDone(() =>
        {
            LuaService.Instance.FireEvent("UpdatePopularityInfo");
            PopularityArrived.Tell(this);
            effects.PlayEffectAndPos(FansArrive, target);
        });
    }

    protected override void OnCreate()
    {
        Sole<UI_LabelUI>.Instance = this;
        item!.ActiveSelf = false;
        PopuItem?.ActiveSelf = false;
    }
}

/// <summary>A heart on its way to the counter of fans.</summary>
public sealed class UIPopuItem : Component
{
    public void Show(Vector3 from, Vector3 to, GameObjectPool home)
    {
        Object.ActiveSelf = true;
        (Transform.LocalPosition, Transform.LocalScale) = (from, Vector3.One);
        var tb = Object.GetOrAdd<TweenBezier>();
        (tb.isLocal, tb.curve.Start, tb.curve.End, tb.curve.P1) = (true, from, to, from + new Vector3(200, 0, 0));
        tb.onFinished = () => home.Recycle(Object);
        tb.ResetToBeginning();
        tb.PlayForward();
    }
}

/// <summary>Marks the counter of fans. The place stays known when the marker is gone.</summary>
public sealed class PopularityTarget : Component
{
    /// <summary>In the world.</summary>
    public static Vector3 target { get => PerWorld<Place>.Current.Target; private set => PerWorld<Place>.Current.Target = value; }

    /// <summary>The counter in the coordinates of a rectangle.</summary>
    public static Vector3 In(RectTransform rect) => PanelService.GetUICamera() is { } eye && eye.WorldToScreen(target) is var pixel
        ? new Vector3(rect.FromScreen(new Vector2(pixel.X, pixel.Y), eye), 0)
        : default;

    protected override void OnEnable() => target = Transform.Position;

    protected override void OnUpdate()
    {
        if (Object.GetAbove<Canvas>()?.Object.Layer == LayerUtil.UI) target = Transform.Position;
    }

    sealed class Place
    {
        public Vector3 Target;
    }
}

/// <summary>A notice: it rises, shrinks a little and goes back to where it came from.</summary>
public sealed class UI_LabelTipsItem : Component
{
    [Authored] public Text? _text;
    [Authored] public float moveTime = 1.2f;
    [Authored] public float scaleDisplayTime = 0.2f;
    [Authored] public float movePosY = 600;

    public void Show(string text, GameObjectPool home)
    {
        _text?.Content = text;
        Object.ActiveSelf = true;
        (Transform.LocalPosition, Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        Tween.Sequence()
            .Then(Tween.LocalMove(Transform, new Vector3(0, movePosY, 0), moveTime).With(Ease.Linear))
            .Then(Tween.Scale(Transform, 0.8f, scaleDisplayTime).With(Ease.Linear))
            .Then(() => home.Recycle(Object));
    }
}
