using System.Collections.Concurrent;
using System.Diagnostics;
using Engine.Drawing;

namespace Engine;

/// <summary>Runs the beginning of the world while its window opens. Systems want windows opened by the main thread, so the world has another one until then.</summary>
/// <remarks>It runs as far as it is hurried (<see cref="Time.IsHurried"/>): the first picture shows a place that is there.</remarks>
sealed class FirstFrames
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);   // then an open window shows what there is

    static ConcurrentQueue<Texture>? arrived;

    readonly ManualResetEventSlim mayStep = new();
    readonly Task running;
    volatile bool isOver;

    public FirstFrames(Action begin)
    {
        arrived = new();
        Device.IsGraphicsKnown = false;
        running = Task.Factory.StartNew(() => Run(begin), TaskCreationOptions.LongRunning);
    }

    public static bool AreRunning => arrived is not null;

    /// <summary>A picture has been read; the card gets it before the first frame needs it. The world's are read for a later place.</summary>
    public static void Expect(Texture picture)
    {
        if (!picture.IsOfWorld) arrived?.Enqueue(picture);
    }

    /// <summary>The size of the window is known, so that things can find their places.</summary>
    public void Go() => mayStep.Set();

    /// <summary>Gets the card ready for the first picture until the world is.</summary>
    public void Await(Card? card)
    {
        Device.IsGraphicsKnown = true;
        var opened = Stopwatch.GetTimestamp();
        if (card is not null)
        {
            // So it compiles what draws colours and pictures.
            card.Painter.Cover(card.Targets.Screen, Texture.White, Material.Flat, Color.White);
            card.Painter.Cover(card.Targets.Screen, Texture.Clear, Material.Flat, Color.White);
            while (!running.IsCompleted && Stopwatch.GetElapsedTime(opened) < Patience)
            {
                if (arrived!.TryDequeue(out var picture)) card.Textures.Ready(picture);
                else Task.WaitAny([running], millisecondsTimeout: 1);
            }
        }
        End();
    }

    /// <summary>The world belongs to the main thread from now on.</summary>
    public void End()
    {
        arrived = null;
        isOver = true;
        Device.IsGraphicsKnown = true;
        Go();
        running.GetAwaiter().GetResult();
    }

    void Run(Action begin)
    {
        begin();
        mayStep.Wait();
        for (var last = Stopwatch.GetTimestamp(); Time.IsHurried && !isOver && !App.IsQuitting && !App.IsBeginningAnew;)
        {
            var now = Stopwatch.GetTimestamp();
            World.Current.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            Pace.GiveWay((ulong)Stopwatch.GetElapsedTime(now).TotalNanoseconds);
        }
    }
}
