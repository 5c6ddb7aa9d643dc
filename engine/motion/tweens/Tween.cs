using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

namespace Engine.Motion;

/// <summary>A change of a value over time, from what it is when the change begins. Started at once, it ends by itself.</summary>
/// <remarks>A tween that has ended ignores every call, so that it may be kept and killed at any time.</remarks>
public readonly struct Tween
{
    readonly TweenPlay? play;
    readonly int life;

    Tween(TweenPlay play)
    {
        (this.play, life) = (play, play.Life);
        PerWorld<TweenPlays>.Current.Add(play);
    }

    public static Tween Move(Transform what, Vector3 to, float seconds) => Start(what, TweenKind.Position, to.AsVector4(), seconds);

    public static Tween LocalMove(Transform what, Vector3 to, float seconds) => Start(what, TweenKind.LocalPosition, to.AsVector4(), seconds);

    public static Tween Anchor(RectTransform what, Vector2 to, float seconds) => Start(what, TweenKind.AnchoredPosition, to.AsVector4(), seconds);

    public static Tween Size(RectTransform what, Vector2 to, float seconds) => Start(what, TweenKind.Size, to.AsVector4(), seconds);

    public static Tween Scale(Transform what, Vector3 to, float seconds) => Start(what, TweenKind.Scale, to.AsVector4(), seconds);

    public static Tween Scale(Transform what, float to, float seconds) => Scale(what, new Vector3(to), seconds);

    /// <summary>Turns the shortest way to these local angles.</summary>
    public static Tween Turn(Transform what, Vector3 to, float seconds) => Start(what, TweenKind.Rotation, Turns.Euler(to).AsVector4(), seconds);

    /// <summary>Turns by these angles, any number of times around.</summary>
    public static Tween Spin(Transform what, Vector3 by, float seconds) => Start(what, TweenKind.Euler, (what.LocalEuler + by).AsVector4(), seconds);

    public static Tween Tint(IColored what, Color to, float seconds) => Start(what, TweenKind.Color, to.ToVector(), seconds);

    public static Tween Fade(IColored what, float to, float seconds) => Start(what, TweenKind.Alpha, new Vector4(to), seconds);

    public static Tween Fade(CanvasGroup what, float to, float seconds) => Start(what, TweenKind.GroupAlpha, new Vector4(to), seconds);

    /// <summary>Hands every step's number to the receiver.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> receiver)
    {
        var tween = Start(receiver, TweenKind.Number, new Vector4(to), seconds);
        tween.play!.SetStart(new Vector4(from));
        return tween;
    }

    /// <summary>An empty row of tweens that play as one.</summary>
    public static Tween Sequence() => new Tween(TweenPlays.Take()).With(Ease.Linear);

    static Tween Start(object target, TweenKind kind, Vector4 to, float seconds)
    {
        var play = TweenPlays.Take();
        play.Target = target;
        play.Owner = target;
        play.Kind = kind;
        play.To = to;
        play.Length = seconds;
        return new Tween(play);
    }

    public bool IsPlaying => Live is not null;

    public Tween With(Ease ease) => Set(ease, static (play, ease) => play.Ease = ease);

    public Tween After(float seconds) => Set(seconds, static (play, seconds) => play.Delay = seconds);

    /// <summary>Plays so many times in all, each from the start again; less than 0 is without end.</summary>
    public Tween Repeat(int times = -1) => Set(times, static (play, times) => play.Rounds = times);

    /// <summary>Plays so many ways, every second one back; less than 0 is without end.</summary>
    public Tween PingPong(int ways = -1) => Set(ways, static (play, ways) => (play.Rounds, play.TurnsBack) = (ways, true));

    /// <summary>Ignores the scale of game time.</summary>
    public Tween InRealTime() => Set(true, static (play, real) => play.IsReal = real);

    /// <summary>Says whom it belongs to: with whom it ends, and by whom it can be killed. Without this it is what the tween changes, for a sequence what its first tween changes.</summary>
    public Tween Of(Living owner) => Set(owner, static (play, owner) => play.Owner = owner);

    public Tween WhenDone(Action action) => Set(action, static (play, action) => play.Done += action);

    /// <summary>Adds a tween at the end of the sequence.</summary>
    public Tween Then(Tween next) => Insert(Live?.Length ?? 0, next);

    public Tween Then(Action action) => Then(Sequence().WhenDone(action));

    /// <summary>Adds a tween that begins with the one added last.</summary>
    public Tween Together(Tween next) => Insert(Live?.LastStart ?? 0, next);

    public Tween Insert(float at, Tween next)
    {
        if (Live is { } sequence && next.Live is { } part) sequence.Insert(at, part);
        return this;
    }

    public Tween Wait(float seconds) => Set(seconds, static (play, seconds) => play.Length += seconds);

    /// <summary>Ends it now where it is, or at its end and with its last call.</summary>
    public void Kill(bool complete = false) => Live?.Kill(complete);

    /// <summary>Kills all tweens of an owner.</summary>
    public static void KillAll(object owner, bool complete = false) => PerWorld<TweenPlays>.Current.KillAll(owner, complete);

    TweenPlay? Live => play is { IsOver: false } && play.Life == life ? play : null;

    Tween Set<T>(T value, Action<TweenPlay, T> set)
    {
        if (Live is { } live) set(live, value);
        return this;
    }
}

/// <summary>What a tween changes: how the value is read and written.</summary>
sealed record TweenKind(Func<object, Vector4> Read, Action<object, Vector4> Write)
{
    static TweenKind Of<T>(Func<T, Vector4> read, Action<T, Vector4> write) where T : class =>
        new(what => read((T)what), (what, value) => write((T)what, value));

    public static readonly TweenKind
        Position = Of<Transform>(static t => t.Position.AsVector4(), static (t, v) => t.Position = v.AsVector3()),
        LocalPosition = Of<Transform>(static t => t.LocalPosition.AsVector4(), static (t, v) => t.LocalPosition = v.AsVector3()),
        AnchoredPosition = Of<RectTransform>(static t => t.AnchoredPosition.AsVector4(), static (t, v) => t.AnchoredPosition = v.AsVector2()),
        Size = Of<RectTransform>(static t => t.Size.AsVector4(), static (t, v) => t.Size = v.AsVector2()),
        Scale = Of<Transform>(static t => t.LocalScale.AsVector4(), static (t, v) => t.LocalScale = v.AsVector3()),
        Rotation = Of<Transform>(static t => t.LocalRotation.AsVector4(), static (t, v) => t.LocalRotation = Quaternion.Normalize(v.AsQuaternion())),
        Euler = Of<Transform>(static t => t.LocalEuler.AsVector4(), static (t, v) => t.LocalEuler = v.AsVector3()),
        Color = Of<IColored>(static c => c.Color.ToVector(), static (c, v) => c.Color = new Color(v.X, v.Y, v.Z, v.W)),
        Alpha = Of<IColored>(static c => new Vector4(c.Color.A), static (c, v) => c.Color = c.Color.WithAlpha(v.X)),
        GroupAlpha = Of<CanvasGroup>(static g => new Vector4(g.Alpha), static (g, v) => g.Alpha = v.X),
        Number = Of<Action<float>>(static _ => default, static (receive, v) => receive(v.X));
}
