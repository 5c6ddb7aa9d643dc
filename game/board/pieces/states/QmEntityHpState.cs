using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;
using View = QMEntityController;

/// <summary>An obstacle has lost a point: it cracks, tears or splashes, and then rests with its new looks.</summary>
public sealed class QmEntityHpState : QmEntityState
{
    const int EffectOrder = 1000;

    /// <summary>What the loss shows, by the points that are left.</summary>
    static readonly Reaction[] Reactions =
    [
        new(static view => view.IsObstacol, 4, Idle5_4, 40230, 0),
        new(static view => view.IsObstacol, 3, Idle4_3, 40231, 0),
        new(static view => view.IsObstacol, 2, Idle3_2, 40232, 1042),
        new(static view => view.IsObstacol, 1, Idle2_1, 40233, 1042),
        new(static view => view.IsObstacol, 0, None, 40234, 1041),
        new(static view => view.IsRope, 1, Idle5_4, 40274, 1065),
        new(static view => view.IsRope, 0, Idle4_3, 40275, 1065),
        new(static view => view.IsIceFloor, 4, None, 40201, 0),
        new(static view => view.IsIceFloor, 3, None, 40201, 0),
        new(static view => view.IsIceFloor, 2, Idle5_4, 40201, 1083),
        new(static view => view.IsIceFloor, 1, Idle4_3, 40201, 1177),
        new(static view => view.IsIceFloor, 0, None, 40201, 1082),
        new(static view => view.IsJelly, 4, Idle5_4, 40227, 0),
        new(static view => view.IsJelly, 3, Idle4_3, 40227, 0),
        new(static view => view.IsJelly, 2, Idle3_2, 40227, 0),
        new(static view => view.IsJelly, 1, Idle2_1, 40227, 1090),
        new(static view => view.IsJelly, 0, None, 40228, 1090),
    ];

    float _duration;   // seconds that the reaction still takes

    public override void OnEnter() => React();
    public override void OnHpChanged() => React();

    void React()
    {
        _duration = 0;
        if (controller.Hp is < 0 or > 5) GameHelper.EntityPlayAnimation(controller, Idle);
        foreach (var (isKind, hp, animation, audio, effect) in Reactions)
        {
            if (hp != controller.Hp || !isKind(controller)) continue;
            if (animation != None) _duration = GameHelper.EntityPlayAnimation(controller, animation);
            AudioManager.Instance.PlayAudio(audio);
            if (effect > 0) EffectItem.Play(new EffectParams(effect, controller.GameObject, controller.RenderOrder + (hp == 0 && controller.IsObstacol ? 100 : EffectOrder), controller.Controller!));
        }
    }

    public override void Update()
    {
        _duration -= Time.Delta;
        if (_duration <= 0) controller.ChangeState(EEntityState.Idle);
    }

    readonly record struct Reaction(
        Func<View, bool> Is, int Hp, QmAnimationStateDefine.State Animation, [property: RowOf(typeof(AudioEventBase))] int Audio, [property: RowOf(typeof(QmEffectInfo))] int Effect);
}
