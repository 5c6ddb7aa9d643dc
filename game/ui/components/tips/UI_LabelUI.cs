using System.Numerics;
using Engine.Motion;
using Engine.Ui;

/// <summary>The layer on which short notices rise.</summary>
public sealed class UI_LabelUI : Component
{
    static UI_LabelUI? latest;
    GameObjectPool? mPool;

    public static UI_LabelUI? Instance => latest.OrNone();

    /// <summary>The template of a notice.</summary>
    [Authored(Required = true)] public SceneObject? item;

    public void ShowTips(string tips)
    {
        var notice = (mPool ??= new GameObjectPool("tips", item!, Transform)).Get();
        notice.Transform.SetParent(Transform, keepWorld: false);
        notice.GetOrAdd<UI_LabelTipsItem>().Show(tips, mPool);
    }

    protected override void OnCreate()
    {
        latest = this;
        item!.ActiveSelf = false;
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
