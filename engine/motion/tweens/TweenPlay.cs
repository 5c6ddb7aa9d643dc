using System.Numerics;

namespace Engine.Motion;

/// <summary>The state of a tween or of a sequence of them. Taken from a store and given back, so its life has a number.</summary>
sealed class TweenPlay
{
    const float Tolerance = 1e-5f;   // sums of frame times fall short of round numbers

    readonly List<(float Start, TweenPlay Play)> parts = [];
    Vector4 from;
    bool hasStart, hasBegun, hasEnded;
    int round;
    float elapsed;

    public int Life;
    public object? Target, Owner;
    public TweenKind? Kind;
    public Vector4 To;
    public Ease Ease = Ease.OutQuad;
    public float Length, Delay;
    public int Rounds = 1;
    public bool TurnsBack, IsReal, IsPart, IsOver;
    public Action? Done;

    float End => Rounds < 0 ? float.PositiveInfinity : Delay + Length * Rounds;
    bool IsOrphan => Owner is Living { IsDestroyed: true };

    public float LastStart => parts.Count == 0 ? 0 : parts[^1].Start;

    public void SetStart(Vector4 value) => (from, hasStart) = (value, true);

    public void Insert(float at, TweenPlay part)
    {
        if (float.IsInfinity(part.End)) throw new ArgumentException("A tween without end can't be part of a sequence.");
        part.IsPart = true;
        parts.Add((at, part));
        if (Owner is not Living) Owner = part.Owner;
        Length = Math.Max(Length, at + part.End);
    }

    public void Step(float seconds)
    {
        IsOver |= IsOrphan;
        if (IsOver) return;
        elapsed += seconds;
        if (Rounds < 0 && Length > 0 && elapsed > Delay) elapsed = Delay + (elapsed - Delay) % (2 * Length);   // stays exact for hours
        Seek(elapsed);
        IsOver |= elapsed >= End - Tolerance;
    }

    public void Kill(bool complete)
    {
        if (complete && !IsOrphan && !float.IsInfinity(End)) Seek(End);
        IsOver = true;
    }

    /// <summary>Puts everything to where it belongs at this time; time may go back in a sequence that repeats.</summary>
    void Seek(float time)
    {
        if (IsOver || IsOrphan) return;
        if (time < Delay - Tolerance)
        {
            Rewind();
            if (hasBegun) Kind?.Write(Target!, from);
            hasBegun = hasEnded = false;
            return;
        }
        if (hasEnded && time >= End - Tolerance) return;
        if (!hasStart && Kind is not null) SetStart(Kind.Read(Target!));
        hasBegun = true;

        var rounds = Length > 0 ? (time - Delay) / Length : Math.Abs(Rounds);
        if (Math.Abs(rounds - MathF.Round(rounds)) * Length < Tolerance) rounds = MathF.Round(rounds);
        var now = Rounds < 0 ? (int)rounds : Math.Min((int)rounds, Rounds - 1);
        var part = Math.Clamp(rounds - now, 0, 1);
        if (now != round && parts.Count > 0) FinishRound();
        round = now;
        Pose(TurnsBack && now % 2 == 1 ? 1 - part : part);

        var endedBefore = hasEnded;
        hasEnded = time >= End - Tolerance;
        if (hasEnded && !endedBefore) Done?.Invoke();
    }

    void Pose(float part)
    {
        var way = Ease.At(part);
        Kind?.Write(Target!, from + (ReferenceEquals(Kind, TweenKind.Rotation) && Vector4.Dot(from, To) < 0 ? -To - from : To - from) * way);
        var goesBack = TurnsBack && round % 2 == 1;
        for (var i = 0; i < parts.Count && !IsOver; i++)
        {
            var (start, play) = parts[goesBack ? parts.Count - 1 - i : i];
            play.Seek(way * Length - start);
        }
    }

    /// <summary>Lets the parts of a sequence reach their ends, whatever the frames left out, before they begin again.</summary>
    void FinishRound()
    {
        Pose(TurnsBack && round % 2 == 1 ? 0 : 1);
        if (!TurnsBack) Rewind();
    }

    /// <summary>Puts the parts of a sequence back to their starts, the last one first.</summary>
    void Rewind()
    {
        for (var i = parts.Count - 1; i >= 0; i--) parts[i].Play.Seek(-1);
    }

    /// <summary>Makes it as good as new, and its handles void.</summary>
    public void Renew(Stack<TweenPlay> store)
    {
        foreach (var (_, play) in parts) play.Renew(store);
        parts.Clear();
        Life++;
        (Target, Owner, Kind, Done) = (null, null, null, null);
        Ease = Ease.OutQuad;
        Length = Delay = 0;
        Rounds = 1;
        elapsed = round = 0;
        hasStart = hasBegun = hasEnded = TurnsBack = IsReal = IsPart = IsOver = false;
        store.Push(this);
    }
}

/// <summary>All tweens under way.</summary>
sealed class TweenPlays
{
    static readonly Stack<TweenPlay> Store = new();
    readonly List<TweenPlay> playing = [];

    public TweenPlays() => World.Current.Each(FrameMoment.Animation, Step);

    public static TweenPlay Take() => Store.TryPop(out var play) ? play : new TweenPlay();

    public void Add(TweenPlay play) => playing.Add(play);

    public void KillAll(object owner, bool complete)
    {
        for (var i = 0; i < playing.Count; i++)
            if (playing[i].Owner == owner) playing[i].Kill(complete);
    }

    void Step()
    {
        var kept = 0;
        var count = playing.Count;   // what is started meanwhile waits for the next frame
        for (var i = 0; i < count; i++)
        {
            var play = playing[i];
            if (play.IsPart) continue;   // its sequence steps it and gives it back
            Step(play);
            if (play.IsOver) play.Renew(Store);
            else playing[kept++] = play;
        }
        playing.RemoveRange(kept, count - kept);
    }

    static void Step(TweenPlay play)
    {
        try
        {
            play.Step(play.IsReal ? Time.RealDelta : Time.Delta);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, play.Owner as Living);
            play.IsOver = true;
        }
    }
}
