using QmNativeCore;
using static GameEventDefine;

/// <summary>The board on which the game's levels are played.</summary>
public sealed class VXMapController : BoardController
{
    const int DoubleRainbowShake = 7;

    float rainbowShakeWaitTime = -1;

    /// <summary>The one of this world, or null.</summary>
    public static VXMapController? Instance => PerWorld<Place>.Current.Instance.OrNone();

    public override Context Context => NativeCoreImport.Context;
    internal override int Rank => 0;

    public int RemainStepCount { get; set; }

    /// <summary>Shakes the board after so many seconds, even when the game is paused by then.</summary>
    public void PlayDoubleRainbowAnim(float waitTime) => rainbowShakeWaitTime = Math.Max(waitTime, 0);

    protected override void OnCreate()
    {
        base.OnCreate();
        PerWorld<Place>.Current.Instance = this;
    }

    protected override void OnUpdate()
    {
        if (rainbowShakeWaitTime >= 0 && (rainbowShakeWaitTime -= Time.Delta) < 0)
            GameEventManager.Instance.RaiseEvent(PLAY_SHAKE_EFFECT, new PlayShakeEffectArg { type = DoubleRainbowShake });
        base.OnUpdate();
    }

    sealed class Place
    {
        public VXMapController? Instance;
    }
}
