/*
 * Plays the landing sound and a swing that fits the drop direction, then counts down frames until
 * the piece goes idle.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The piece lands and swings out.</summary>
public sealed class QmEntityDropEndState : QmEntityState
{
    const int UsualDuration = 20;
    [RowOf(typeof(AudioEventBase))] const int Sound = 40103;

    int tickcount;   // frames left

    public override void OnEnter()
    {
        var configured = (int)QmConfig.Instance.LogicConfig.tick_drop_stop_duration;
        // A setting of zero or less falls back to 20 frames.
        tickcount = configured > 0 ? configured : UsualDuration;
        AudioManager.Instance.PlayAudio(Sound);
        GameHelper.EntityPlayAnimation(controller, controller.drop_dir switch { 0 => Drop_Up, 1 => Drop_Right, 3 => Drop_Left, _ => Drop_Down });
    }

    public override void Update()
    {
        // Counts calls, not seconds: with 20, the twentieth call makes the piece idle.
        if (--tickcount <= 0) controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave() => controller.Velocity = 0;
}
