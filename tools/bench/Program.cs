using System.Diagnostics;
using Bench;
using Engine;

const string Help = """
    Measures the game, and lets bots look for faults in it. A display isn't needed.

      dotnet run -c Release --project tools/bench [-- WORDS]

    Figures stand beside their bars and what stands for the limit. The first seconds are those of players only in a program that
    is made as theirs: "dotnet publish tools/bench" puts it into artifacts/. Without words it tells all of these:

      start                 what the way to the first picture costs
      login                 when the title answers, what the server costs the start, and how long "Play" takes
      tables                how long the design data takes to read
      scripts               what calls between game and scripts cost
      core                  what events of the match core cost
      list                  what a long list costs
      net                   what an open connection costs
      busy                  what frames of a busy scene cost
      panels                how long panels take to open
      title                 what the title costs at rest
      board                 what cascades on a full board cost
      without-card          what pictures cost where the processor plays the graphics card
      hitches               which frames hang on the first ways through the game, and what they did; with a number also in so many minutes of usual play
      memory                how much memory the game takes in each place
      memory-play 60 card   how it grows in so many minutes of usual play, which pass quickly; without "card" in a window, as slowly as they do

    With one of these it tells

      close-view            what frames cost while people talk
      clothes               what a change of clothes and a crowd cost
      garden                what the way into a garden and its frames cost
      home                  what frames of a full home cost, and which furniture has too many triangles
      map                   what the map of the gardens and the road of levels cost
      server                what the servers take, and how they serve a crowd
      server-misuse         how long others wait while one address does its worst
      sound hours           what somebody hears in two hours of usual play
      precompiled FILE      which methods the game uses, as desktop/Precompiled.mibc lists them for what is published next; publish the bench first
      story [SCENE]         what scenes of the story cost, or one such as cinematics/LanternTulip

    and with these whether a bot finds faults, so many times, moves or days long:

      any-board 300         random boards with all kinds on them
      damage 1000000        damaged files and frames
      damage-answers 20000  senseless answers of a server while somebody plays
      deaths 100            the program is killed at any moment
      exits 100 [SCENE]     scenes of the story are left at any moment, in every way
      framing [SCENE]       everybody who speaks in a scene is seen well, in windows of all shapes
      garden-rounds 20      gardens are left and entered again and again
      home 1000             furniture is moved about
      month 30              a new player comes every day
      places                everybody is seen well wherever they stand during their day, and in nobody's way, and hidden things where hints lead
      play-on               somebody swipes on while pieces fall, on all levels: how soon they move, and whether a swipe is lost
      road                  a new player walks the whole road of levels
      server-attack 1000000 senseless requests
      sound [PART [FOLDER]] gardens, scenes, levels, pieces, home and panels are listened to, or one of these, which may be kept as wave files
      taps 1000             a player taps anywhere in the gardens

    These two show the game as it is after some weeks:

      player FOLDER 60      makes a player who has won so many levels
      play FOLDER [HOURS [SIZE]]   plays as that one in a window, so many hours later, by lines such as "click Play"; "help" tells them

    The exit code is 0 when nothing is wrong, 1 when something is, 2 when there are no such words.
    """;

UsedMethods.NoteIfWanted();
Folders.Persistent = Path.Combine(AppContext.BaseDirectory, "persistent");   // not the player's own
Log.ToConsole = false;                                                       // only figures
var count = args is [_, var number, ..] && int.TryParse(number, out var given) && given > 0 ? given : 0;
switch (args)
{
    case []: return MeasureAll();
    case ["--help" or "-h" or "help"]: return Say(Help);

    case ["start"]: return Done(StartUp.Measure);
    case ["scripts"]: return Done(Scripts.Measure);
    case ["core"]: return Done(CoreEvents.Measure);
    case ["list"]: return Done(LongList.Measure);
    case ["busy"]: return Done(BusyFrames.Measure);
    case ["panels"]: return Done(Panels.Measure);
    case ["title"]: return Done(Rest.Measure);
    case ["board"]: return Done(Cascades.Measure);
    case ["hitches"]: return Done(() => Hitches.Measure());
    case ["hitches", _] when count > 0: return Done(() => Hitches.Measure(count));
    case ["memory"]: return Done(Memory.Measure);
    case [Clothes.Argument]: return Done(Clothes.Measure);
    case [Gardens.CloseView]: return Done(Gardens.MeasureCloseView);
    case [Gardens.Argument]: return Done(Gardens.Measure);
    case [Homes.Argument]: return Done(Gardens.MeasureHome);
    case [LogIn.Argument]: return Done(LogIn.Measure);
    case [Maps.Argument]: return Done(Maps.Measure);
    case ["net"]: return Done(OpenConnection.Measure);
    case [Servers.Argument]: return Done(Servers.Measure);
    case [Misuse.Argument]: return Done(Misuse.Measure);
    case [Stories.Argument]: return Done(() => Stories.Measure());
    case [Stories.Argument, var scene]: return Done(() => Stories.Measure(scene));
    case [WithoutCard.Argument]: return WithoutCard.Measure();
    case [DesignData.Argument]: return Done(DesignData.Measure);

    case [AnyBoard.Argument, _] when count > 0: return AnyBoard.Play(count);
    case [Damage.Argument, _] when count > 0: return Done(() => Damage.Run(count));
    case [SenselessAnswers.Argument, _] when count > 0: return Done(() => SenselessAnswers.Hear(count));
    case [Deaths.Argument, _] when count > 0: return Deaths.Try(count);
    case [Exits.Argument, _] when count > 0: return Exits.Try(count);
    case [Exits.Argument, _, var scene] when count > 0: return Exits.Try(count, scene);
    case [Framing.Argument]: return Framing.Watch();
    case [Framing.Argument, var scene]: return Framing.Watch(scene);
    case [Rounds.Argument, _] when count > 0: return Done(() => Rounds.Go(count));
    case [Homes.Argument, _] when count > 0: return Homes.Furnish(count);
    case [Month.Argument, _] when count > 0: return Month.Live(count);
    case [Places.Argument]: return Places.Watch();
    case [PlayingOn.Argument]: return Done(PlayingOn.Measure);
    case [Precompiled.Argument, var profile]: return Done(() => Precompiled.Write(profile));
    case [Road.Argument]: return Road.Walk();
    case [Attack.Argument, _] when count > 0: return Done(() => Attack.Run(count));
    case [Sounds.Argument]: return Sounds.Hear();
    case [Sounds.Argument, var part]: return Sounds.Hear(part);
    case [Sounds.Argument, var part, var folder]: return Sounds.Hear(part, folder);
    case [Taps.Argument, _] when count > 0: return Taps.Try(count);

    case [Veteran.Argument, var folder, var levels] when int.TryParse(levels, out var wins): return Done(() => Veteran.Make(folder, wins));
    case [ByWords.Argument, var folder]: return Done(() => ByWords.Play(folder));
    case [ByWords.Argument, var folder, var hours]: return Done(() => ByWords.Play(folder, float.Parse(hours)));
    case [ByWords.Argument, var folder, var hours, var size]: return Done(() => ByWords.Play(folder, float.Parse(hours), size));

    // What measurements start in processes of their own.
    case [StartUp.Empty or StartUp.Title or StartUp.Login]: return Done(() => StartUp.ShowFirst(args[0]));
    case [WithoutCard.FourCores]: return Done(WithoutCard.MeasureFourCores);
    case [DesignData.Once]: return Done(DesignData.Read);
    case [Servers.StartAlone, var folder]: return Done(() => Servers.StartOnce(folder));
    case [TriedServer.Argument, .. var settings]: return TriedServer.Run(settings);
    case [LogIn.PlayOnce, var home, var how]: return Done(() => LogIn.Play(home, how));
    case [LongPlay.Argument, _] when count > 0: return Done(() => LongPlay.Measure(count, isSilent: false));
    case [LongPlay.Argument, _, LongPlay.OnCard] when count > 0: return Done(() => LongPlay.Measure(count, isSilent: true));
    case [Memory.Once, var how]: return Done(() => Memory.Visit(how));
    case [ShortLife.Argument, var home, var seed]: return Done(() => ShortLife.Live(home, int.Parse(seed)));
    case [ShortLife.LookArgument, var home]: return Done(() => ShortLife.Look(home));
}
Console.Error.WriteLine($"There is no such measurement: {string.Join(' ', args)}\n\n{Help}");
return 2;

// Each in a process of its own: what one leaves behind would change the figures of the next.
static int MeasureAll()
{
    string[] all = ["start", LogIn.Argument, DesignData.Argument, "scripts", "core", "list", "net", "busy", "panels", "title", "board", "hitches", "memory", $"{LongPlay.Argument} 60 {LongPlay.OnCard}", WithoutCard.Argument];
    return all.Max(static word =>
    {
        using var measurement = Process.Start(Environment.ProcessPath!, word);
        measurement.WaitForExit();
        return measurement.ExitCode == 0 ? 0 : 1;
    });
}

static int Say(string text) => Done(() => Console.WriteLine(text));

static int Done(Action act)
{
    act();
    return Bars.ExitCode;
}
