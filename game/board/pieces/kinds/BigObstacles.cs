/*
 * Shows an obstacle that loses a fragment with each hit, and also the fragment, which carries
 * looks of this same class. TakePoints plays the obstacle's loss, puts a fragment on its cell,
 * gives it the goal found by Goal and sets the delay in the fragment's looks, not in its own. When
 * that delay runs out, the fragment's Update sends it to its goal or removes it.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static EEntityState;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>An obstacle of four cells throws out a piece of itself with every point, and the target counts that.</summary>
sealed class BigObstacleLooks : KindLooks
{
    [RowOf(typeof(QmPieceInfo))] const int Fragment = 50071;
    [RowOf(typeof(AudioEventBase))] const int Sound = 40206;
    [RowOf(typeof(QmEffectInfo))] const int Effect = 1100;
    const int FragmentOrder = 101, EffectOrder = 1000;

    /// <summary>
    /// The index is the hp that are left: 4 plays Idle5_4 on the obstacle, 0 plays Blast.
    /// </summary>
    static readonly (State Obstacle, State Fragment)[] Losses =
        [(Blast, BeHitFailed05), (Idle2_1, BeHitFailed04), (Idle3_2, BeHitFailed03), (Idle4_3, BeHitFailed02), (Idle5_4, BeHitFailed01)];

    float BigObstacol_collect_delay;   // until a piece of it flies

    public override void Begin() => BigObstacol_collect_delay = 0;

    public override void Present(int state) => view.ChangeState(GameStart);

    public override bool TakePoints(MsgHp data)
    {
        view.Hp = data.hp;
        var shown = data.hp >= 0 && data.hp < Losses.Length;
        if (shown)
        {
            AudioManager.Instance.PlayAudio(Sound);
            Play(Losses[data.hp].Obstacle);
        }
        if (Map.AddItemById(view.Pos, Fragment) is not { } fragment) return true;
        (fragment.Center, fragment.TargetVec2, fragment.TargetPos) = (view.Pos, view.Pos, Board.GetLayoutPosition(view.Pos));
        (fragment.CollectId, fragment.Hp) = (Fragment, data.hp);
        (fragment.CollectTarget, fragment.curtain_index) = Goal;
        fragment.SetSortingOrder(FragmentOrder);
        // With hp outside 0 to 4 there is no animation to wait for, and the delay becomes a single
        // fixed step.
        var flies = shown ? GameHelper.EntityPlayAnimation(fragment, Losses[data.hp].Fragment) : 0;
        (fragment.Looks as BigObstacleLooks)?.BigObstacol_collect_delay = Math.Max(flies, Time.FixedStep);
        EffectItem.Play(new EffectParams(Effect, fragment.GameObject, EffectOrder, Board));
        fragment.Transform?.Find("tailing")?.Object.ActiveSelf = true;
        return true;
    }

    /// <summary>Who counts the pieces: a target of the level, or else a curtain that waits for them.</summary>
    (Transform? Place, int Curtain) Goal
    {
        get
        {
            // Targets of the level go before curtains; an index of -1 says that no curtain is
            // meant, and Update chooses the state by that.
            foreach (var target in Boards.Screen?.Targets ?? [])
                if (target.collectID == Fragment) return (target.CollectDummy, -1);
            foreach (var curtain in Board.GetGridCurtainList)
                if (curtain is { ActiveSelf: true } && curtain.Get<GridCurtainGraphic>() is { piece_id: Fragment } graphic) return (graphic.CollectTargetPos, graphic.curIndex);
            // Without a place the fragment is removed once its delay is over.
            return (null, -1);
        }
    }

    public override void Update()
    {
        if (!RunsOut(ref BigObstacol_collect_delay)) return;
        if (view.CollectTarget is null) view.Remove();
        else view.ChangeState(view.curtain_index >= 0 ? CurtainCollect : Collect);
    }
}
