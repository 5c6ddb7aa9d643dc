using coremsg;
using QmNativeCore;
using QmNativeImport;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static GameEventDefine;

// How a board goes on from frame to frame, and what it does when the core comes to rest.
public abstract partial class BoardController
{
    /// <summary>Most core steps in a frame: after a stall the board catches up quickly but visibly.</summary>
    public const int MAX_FRAME_COUNT = 2;

    const float MostOwed = 0.25f;
    const float Nearly = 0.001f;   // a step that only rounding keeps from being whole

    const int DoubleRainbowShake = 7;

    float _curTick;   // seconds that the core still has to go
    float _curIdleRandAnimTick;
    float rainbowShakeWaitTime = -1;
    bool isPaused, _canPlayIdleRand;

    public int RemainStepCount { get; set; }

    /// <summary>Whether the core may stand still while it rests and nobody asks anything of it.</summary>
    protected virtual bool SkipsRest => false;

    /// <summary>Shakes the board after so many seconds, even when the game is paused by then.</summary>
    public void PlayDoubleRainbowAnim(float waitTime) => rainbowShakeWaitTime = Math.Max(waitTime, 0);

    static float AnimRandomTick
    {
        get
        {
            var config = QmConfig.Instance.LogicConfig;
            return float.Lerp(config.IdleRandomAnim_Min, config.IdleRandomAnim_Max, Random.Shared.NextSingle());
        }
    }

    protected override void OnUpdate()
    {
        if (rainbowShakeWaitTime >= 0 && (rainbowShakeWaitTime -= Time.Delta) < 0) GameHelper.Shake(DoubleRainbowShake);
        if (isPaused) return;
        _curTick = Math.Min(_curTick + Time.Delta, MostOwed);
        Map.Update();
        VXEffectManager.Instance.Tick();
        Fade();

        var steps = Math.Min((int)(_curTick / Time.FixedStep + Nearly), MAX_FRAME_COUNT);
        if (steps > 0)
        {
            if (ReplayService.Instance.IsPlaying(Context)) ReplayService.Instance.Tick(steps);
            else Context.Tick(SkipsRest, steps);
            _curTick -= steps * Time.FixedStep;
        }

        if (!_canPlayIdleRand || (_curIdleRandAnimTick -= Time.Delta) > 0) return;
        _curIdleRandAnimTick = AnimRandomTick;
        Map.PlayIdleRandAnim();
    }

    /// <summary>Without an argument it is only news of a result, and the board goes on.</summary>
    void OnPauseGame(GameEventArgs? argument)
    {
        if (argument is EnableArg pause) isPaused = pause.Enable;
    }

    void OnEventProto(Context context, CoreMsg message) => protoDispatcher.DispatchProto(message);

    protected virtual void OnStateChanged(Context context, uint stateId)
    {
        LevelState = stateId;
        _canPlayIdleRand = stateId == (uint)QmEnumLevelStateType.EN_ELST_GAME && context.IsStable;
        if (_canPlayIdleRand) _curIdleRandAnimTick = AnimRandomTick;
        if (stateId != (uint)QmEnumLevelStateType.EN_ELST_GAME || QmInputManager.Instance is not { } input) return;
        if (context.IsStable)
        {
            input.ResumeHint();
            input.ResumeDropHint();
            return;
        }
        Map.ResetHint();
        input.PauseHint();
    }

    protected virtual void OnStableChanged(Context context, bool stable)
    {
        if (context.State != (uint)QmEnumLevelStateType.EN_ELST_GAME || QmInputManager.Instance is not { } input) return;
        if (stable)
        {
            input.ResumeHint();
            input.ResumeDropHint();
            return;
        }
        Map.ResetHint();
        input.PauseHint();
        input.PauseDropHint();
    }
}
