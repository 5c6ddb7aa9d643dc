using System.Collections.Concurrent;
using Engine.Content;

namespace Engine.Drawing;

/// <summary>Pictures that nobody has seen for a while keep only their smaller copies, a quarter of the memory. When they are seen again, their files give the rest back.</summary>
/// <remarks>
/// Most of what a game has loaded lies in other places and panels. The rest comes within a few frames, and until then the smaller copy stands in.
/// Of a scenery that is seen only what lies within the window stays, a quarter where that is narrow. As soon as more of it is in sight, all of it is read again.
/// </remarks>
static class RestingPictures
{
    const int Patience = 300;       // pictures

    /// <summary>Pictures of the window for which one stays whole that will be seen soon, or is needed now and then.</summary>
    public const int Waiting = 3600;

    const int Small = 256 * 256;    // pixels that aren't worth it

    static readonly ConcurrentQueue<WeakReference<Texture>> Newcomers = new();
    static readonly List<WeakReference<Texture>> All = [];
    static readonly List<Renewal> UnderWay = [];

    /// <summary>How many have been drawn; frames without one don't count.</summary>
    public static int Pictures { get; private set; } = 1;

    /// <summary>Makes a picture known that can be read again, on any thread.</summary>
    public static void Add(Texture texture)
    {
        if (texture.Width * texture.Height > Small) Newcomers.Enqueue(new WeakReference<Texture>(texture));
    }

    /// <summary>How many of its finest copies are never seen here: the world has fewer pixels than the window where a processor plays the graphics card.</summary>
    public static int NeverSeen(Texture texture) => texture.IsOfWorld && Device.IsGraphicsKnown && Device.DrawsBySoftware && Screen.WorldScale < 1 ? 1 : 0;

    /// <summary>Once for each picture of the window.</summary>
    public static void Tend(Card card)
    {
        Pictures++;
        while (Newcomers.TryDequeue(out var one))
        {
            if (one.TryGetTarget(out var texture) && texture.Seen == 0) texture.Seen = Pictures;
            All.Add(one);
        }
        for (var i = UnderWay.Count - 1; i >= 0; i--)
            if (UnderWay[i].GoOn(card)) UnderWay.RemoveAt(i);
        for (var i = All.Count - 1; i >= 0; i--)
        {
            if (!All[i].TryGetTarget(out var texture) || texture.IsDestroyed)
            {
                All[i] = All[^1];
                All.RemoveAt(All.Count - 1);
            }
            else if (UnderWay.Count > 0 || texture.IsResting) continue;
            else if (Pictures - texture.Seen > Patience) Rest(texture, card);
            else if (texture.InSight.Width > 0 && Pictures - texture.InSightSince > Patience) Narrow(texture);
        }
    }

    /// <summary>Sees to it that those columns of a scenery are there, and tells which are.</summary>
    public static Columns Show(Texture scenery, Columns inSight)
    {
        if (scenery.InSight.Has(inSight)) return scenery.Columns;
        (scenery.InSight, scenery.InSightSince) = (scenery.InSight.With(inSight), Pictures);
        if (!scenery.Columns.Has(inSight) && Card.Current is { } card) new Renewal(scenery, NeverSeen(scenery), Columns.AllOf(scenery)).Finish(card);
        return scenery.Columns;
    }

    /// <summary>Brings back what is missing.</summary>
    /// <param name="atOnce">Nobody will look again later.</param>
    public static void Wake(Texture texture, Card card, bool atOnce)
    {
        Renewal? renewal = null;
        foreach (var one in UnderWay)
            if (one.Texture == texture) renewal = one;
        if (renewal is null) UnderWay.Add(renewal = new Renewal(texture, NeverSeen(texture), texture.Columns));
        if (!atOnce && !Assets.Steady) return;
        renewal.Finish(card);
        UnderWay.Remove(renewal);
    }

    /// <summary>Fills a picture that has nothing yet with one that is being read.</summary>
    public static void Expect(Texture texture, Task<object> reading)
    {
        texture.IsResting = true;
        UnderWay.Add(new Renewal(texture, reading));
    }

    static void Rest(Texture texture, Card card)
    {
        if (texture.OnCard?.Card == card)
        {
            UnderWay.Add(new Renewal(texture, NeverSeen(texture) + 1, texture.Columns));
            return;
        }
        texture.LeaveOut(NeverSeen(texture) + 2);   // it was read for something that may never come
        texture.IsResting = true;
    }

    static void Narrow(Texture scenery)
    {
        var enough = scenery.InSight.Widened(scenery);
        if (enough.Width * 4 < scenery.Columns.Width * 3) UnderWay.Add(new Renewal(scenery, NeverSeen(scenery), enough));
        scenery.InSight = default;   // the window may be narrower by now
    }

    /// <summary>A picture on its way back from its file: read on a worker thread, brought onto the card part by part, then exchanged.</summary>
    sealed class Renewal
    {
        readonly Task<object> reading;
        readonly Columns columns;
        readonly bool isForRest;

        public Renewal(Texture texture, int leftOut, Columns columns)
        {
            Texture = texture;
            this.columns = columns;
            isForRest = leftOut > NeverSeen(texture);
            reading = Task.Run(object () =>
            {
                var fresh = new Texture(columns.Width, texture.Height, texture.Name) { IsWhite = texture.IsWhite, Repeats = texture.Repeats, IsOfWorld = texture.IsOfWorld };
                fresh.Write(texture.Source!(leftOut).Cut(columns));
                fresh.LeaveOut(leftOut);
                return fresh;
            });
        }

        public Renewal(Texture texture, Task<object> reading) => (Texture, columns, this.reading) = (texture, texture.Columns, reading);

        public Texture Texture { get; }

        public void Finish(Card card)
        {
            Task.WaitAny(reading);
            while (!GoOn(card)) { }
        }

        /// <returns>Whether it has ended.</returns>
        public bool GoOn(Card card)
        {
            if (!reading.IsCompleted) return false;
            if (reading.IsFaulted)
            {
                (Texture.IsResting, Texture.Seen) = (false, int.MaxValue);
                if (!Texture.IsOutline) Log.Warning($"The picture \"{Texture.Name}\" can't be read again, so it stays as it is. {reading.Exception.InnerException?.Message}");
                else
                {
                    Log.Error($"The picture \"{Texture.Name}\" can't be loaded. {reading.Exception.InnerException}");
                    Texture.Destroy();
                }
                return true;
            }
            var fresh = (Texture)reading.Result;
            while (card.Textures.Advance(fresh))
                if (!Frames.HaveTime) return false;
            if (Texture.IsDestroyed || isForRest && Pictures - Texture.Seen <= Patience || !columns.Has(Texture.InSight))
            {
                fresh.Destroy();
                return true;
            }
            Texture.Take(fresh);
            (Texture.Columns, Texture.IsResting) = (columns, isForRest);
            return true;
        }
    }
}
