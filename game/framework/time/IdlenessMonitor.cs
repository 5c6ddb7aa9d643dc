/// <summary>Notices when the player hasn't touched the game for half an hour, and again after each further half hour.</summary>
public sealed class IdlenessMonitor : Singleton<IdlenessMonitor>
{
    public enum kIdle { Frozen, Begin, Stop }

    /// <summary>What keeps the player from being idle.</summary>
    [Flags]
    public enum kBreakIdle { None = 0, Touch = 1, PointerOverGameObject = 2, Repeat = 4, ButtonDown = 8 }

    /// <summary>In seconds.</summary>
    public const int IDLE_TIME = 1800;

    double idleAt = double.PositiveInfinity;
    kBreakIdle state;

    public kIdle inIdle { get; private set; }

    /// <summary>Waits for the first <see cref="Begin"/>.</summary>
    public void Initialize() => Frozen();

    public void Frozen() => (inIdle, state, idleAt) = (kIdle.Frozen, kBreakIdle.None, double.PositiveInfinity);

    /// <summary>Counts from now on.</summary>
    public void Begin(kBreakIdle reason)
    {
        (inIdle, state) = (kIdle.Begin, state & ~reason);
        idleAt = Math.Min(idleAt, Time.Now + IDLE_TIME);
    }

    public void Stop(kBreakIdle reason) => (inIdle, state, idleAt) = (kIdle.Stop, state | reason, double.PositiveInfinity);

    public void OnAnyTouchEnter() => Stop(kBreakIdle.Touch);

    public void OnAnyTouchExit() => Begin(kBreakIdle.Touch);

    protected override void OnUpdate()
    {
        if (inIdle == kIdle.Frozen) return;
        if (Input.PointerHeld || Input.PointerPressed) Stop(kBreakIdle.ButtonDown);
        else if ((state & kBreakIdle.ButtonDown) != 0) Begin(kBreakIdle.ButtonDown);
        if (Time.Now < idleAt) return;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnUserIdle);
        Stop(kBreakIdle.Repeat);
        Begin(kBreakIdle.Repeat);
    }
}
