/*
 * Drives the game in its window by lines of text. A background thread puts the lines into told,
 * and GoOn, called at the input moment of each frame, takes them one at a time. Do turns a line
 * into an iterator that yields how many seconds to wait, so that presses, drags and a bot's play
 * spread over frames without holding up the game. The answer is printed when the iterator ends or
 * fails, and only then is the next line taken. Listen ties all this to the current world and must
 * run again for each new one.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Ui;

namespace Bench;

/// <summary>Plays the real game in its window as lines of the standard input tell, for whoever can't sit before it. Each is answered with a line.</summary>
static class ByWords
{
    /// <summary>
    /// Only the text for "help": a word works through its case in Do, so both must change together.
    /// </summary>
    public const string Words = """
        click Play        presses what has that text or name        shot road         takes the picture road.png, into the player's folder
        at 270:480        presses a pixel of such a picture         say               tells all that can be read
        drag 90:80>90:20  moves something                           buttons           tells what can be pressed, and where
        wait 2            lets so many seconds pass                 esc               goes back
        bot               lets a bot play the level to its end      lua require("fame"):open()     runs a script
        quit              closes the window
        """;

    const float Touches = 0.08f, Step = 0.03f, Drags = 0.4f;   // seconds
    const float Haste = 4;   // as long as a bot plays
    /// <summary>
    /// Counted by the real clock, so Haste doesn't shorten it.
    /// </summary>
    const double LongestLevel = 100;   // seconds

    /// <summary>
    /// The only thing that the reading thread and the game share; the fields below are touched by
    /// the game's side alone.
    /// </summary>
    static readonly BlockingCollection<string> told = [];
    static IEnumerator<float>? doing;
    static double next;   // when it goes on

    /// <param name="folder">That of the player; a new one for a new player.</param>
    /// <param name="hours">How far the clock is ahead.</param>
    /// <param name="size">Of the window, such as 540x960.</param>
    [Word("play FOLDER [HOURS [SIZE]]", Purpose.Player, "plays as that one in a window, so many hours later, by lines such as \"click Play\"; \"help\" tells them")]
    public static void Play(string folder, float hours = 0, string size = "540x960")
    {
        Folders.Persistent = folder;
        var clock = new Road.Clock { Ahead = TimeSpan.FromHours(hours) };
        int[] window = [.. size.Split('x').Select(int.Parse)];
        // GoOn is registered with one world, so without this the game would stop listening after a
        // renewal.
        World.Renewed += () => Listen(clock);
        Listen(clock);
        using var host = new Host(new HostOptions(HostMode.Window, "Tansy", window[0], window[1], "icon/Tansy.png", TitleAhead.Begin, TitleAhead.Sky));
        // ReadLine blocks, hence a thread of its own; being a background thread, it doesn't keep
        // the process alive once the window is closed. The end of the input ends only the thread.
        new Thread(static () =>
        {
            while (Console.ReadLine() is { } line) told.Add(line);
        })
        { IsBackground = true }.Start();
        host.Run();
    }

    static void Listen(TimeProvider clock)
    {
        // Drops what was being done and its waiting time, while lines that still wait in told are
        // kept for the new world.
        TimeUtil.DeviceClock = clock;
        (doing, next) = (null, 0);
        World.Current.Each(FrameMoment.Input, GoOn);
    }

    static void GoOn()
    {
        // Take would block the whole frame on an empty collection. Nobody else takes from it, so a
        // count above 0 is enough to rule that out.
        if (Time.RealNow < next || doing is null && told.Count == 0) return;
        var answer = "done";
        try
        {
            // Words such as "say" or "esc" do their work right here, inside Do; the others only
            // begin with MoveNext.
            doing ??= Do(told.Take());
            if (doing.MoveNext())
            {
                // Measured in real time, so "wait 2" doesn't depend on Time.Scale.
                next = Time.RealNow + doing.Current;
                return;
            }
        }
        catch (Exception failure) when (failure is InvalidOperationException or FormatException or IndexOutOfRangeException)
        {
            // A mistyped line must not end the game: "wait x" fails in float.Parse, "drag 90:80"
            // lacks the part after ">", and both are answered with "?" and the reason.
            answer = $"? {failure.Message}";
        }
        doing = null;
        Console.WriteLine(answer);
    }

    /// <returns>How many seconds pass before it goes on.</returns>
    static IEnumerator<float> Do(string line)
    {
        // Without a space IndexOf gives -1, so the rest is the whole line: "shot" alone saves
        // shot.png.
        var rest = line[(line.IndexOf(' ') + 1)..].Trim();
        switch (line.Split(' ')[0])
        {
            // Equal ends make a drag without moves between, which is a click. The place is looked
            // up before anything is pressed, so an error there presses nothing.
            case "click": return Drag(Person.PlaceOf(rest), Person.PlaceOf(rest));
            case "at": return Drag(Pixel(rest), Pixel(rest));
            case "drag": return Drag(Pixel(rest.Split('>')[0]), Pixel(rest.Split('>')[1]));
            case "wait": return Wait(float.Parse(rest));
            case "bot": return LetPlay();
            case "esc": Road.Escape(); break;
            case "lua": Road.Run(rest); break;
            case "say": Console.WriteLine(string.Join(" | ", Person.Reads())); break;
            case "buttons": Console.WriteLine(string.Join('\n', Buttons())); break;
            case "shot": Screen.Read().Save(Path.Combine(Folders.Persistent, rest + ".png")); break;
            case "quit": App.Quit(); break;
            case "help": Console.WriteLine(Words); break;
            default: throw new FormatException($"Nobody knows how to \"{line}\"; \"help\" tells all words.");
        }
        // Gives the game a moment to react before "done"; what a word prints itself comes before
        // that answer.
        return Wait(Touches);
    }

    static IEnumerator<float> Wait(float seconds)
    {
        yield return seconds;
    }

    static IEnumerator<float> Drag(Vector2 from, Vector2 to)
    {
        Input.Post(new InputEvent(InputKind.PointerMove, from));
        Input.Post(new InputEvent(InputKind.PointerDown, from));
        yield return Touches;
        // Thirteen moves, at 0.03 to 0.39 s. The last is at 0.975 of the way, so the move after
        // the loop is needed to arrive exactly before the release.
        for (var gone = Step; from != to && gone < Drags; gone += Step)
        {
            Input.Post(new InputEvent(InputKind.PointerMove, Vector2.Lerp(from, to, gone / Drags)));
            yield return Step;
        }
        Input.Post(new InputEvent(InputKind.PointerMove, to));
        Input.Post(new InputEvent(InputKind.PointerUp, to));
        yield return Touches;
    }

    static IEnumerator<float> LetPlay()
    {
        // Runs at the first MoveNext, within the try of GoOn, so a missing level is answered like
        // any other failure.
        using var bot = new BoardPlayer(VXMapController.Instance ?? throw new InvalidOperationException("There is no level to play."));
        var end = Time.RealNow + LongestLevel;
        (Time.Scale, Time.IsHurried) = (Haste, true);
        while (!bot.IsOver && Time.RealNow < end && GameControllerManager.Instance.CurrentState != QmGameController.RunningState.Invalid)
        {
            // Zero seconds means the next frame, so the bot acts once a frame.
            yield return 0;
            bot.Act();
        }
        (Time.Scale, Time.IsHurried) = (1, false);
        // Thrown only after the speed is back to normal, as the player goes on with the level by
        // hand.
        if (Time.RealNow >= end) throw new InvalidOperationException("The level isn't over: it may wait for something that only you can do.");
    }

    /// <summary>
    /// Lists a button only if a press at its place would reach it or something below it, so covered
    /// ones are left out. Y is turned over to count from the top, as "at" expects: in a window 960
    /// high, 240 from the bottom is told as 720.
    /// </summary>
    static IEnumerable<string> Buttons() =>
        from button in Scenes.FindAll<IPointerClick>().Cast<Component>()
        where button.Get<Selectable>() is not { IsInteractable: false } && Person.Shows(button.Object)
        let place = Person.PlaceOf(button.Object)
        where Person.Under(place) is { } seen && seen.Transform.IsUnder(button.Transform)
        select $"{place.X:0}:{Screen.Height - place.Y:0}  {button.Transform.Parent?.Object.Name}/{button.Object.Name}";

    /// <summary>Pictures count from the upper left corner.</summary>
    static Vector2 Pixel(string text) => text.Split(':') is [var x, var y]
        ? new(float.Parse(x), Screen.Height - float.Parse(y))
        : throw new FormatException($"\"{text}\" is no pixel such as 120:300.");
}
