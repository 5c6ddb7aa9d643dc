using Bench;
using Engine;

// Run with "dotnet run -c Release --project tools/bench". A display isn't needed.
Folders.Persistent = Path.Combine(AppContext.BaseDirectory, "persistent");   // not the player's own
Log.ToConsole = false;                                                       // only figures
switch (args)
{
    case [DesignData.Argument]: DesignData.Read(); return;
    case [Servers.Argument]: Servers.Measure(); return;
    case [Servers.StartAlone, var folder]: Servers.StartOnce(folder); return;
    case [Attack.Argument, var count]: Attack.Run(int.Parse(count)); return;
    case [Damage.Argument, var count]: Damage.Run(int.Parse(count)); return;
    case [Damage.Answers, var count]: Damage.Answer(int.Parse(count)); return;
    case [LogIn.Argument]: LogIn.Measure(); return;
    case [LogIn.PlayOnce, var home, var how]: LogIn.Play(home, how); return;
    case [Road.Argument]: Environment.ExitCode = Road.Walk(); return;
    case [Month.Argument, var days]: Environment.ExitCode = Month.Live(int.Parse(days)); return;
    case [Deaths.Argument, var times]: Environment.ExitCode = Deaths.Try(int.Parse(times)); return;
    case [ShortLife.Argument, var home, var seed]: ShortLife.Live(home, int.Parse(seed)); return;
    case [ShortLife.LookArgument, var home]: ShortLife.Look(home); return;
    case ["board"]: Cascades.MeasureAlone(); return;
    case [AnyBoard.Argument, var count]: Environment.ExitCode = AnyBoard.Play(int.Parse(count)); return;
    case [Gardens.Argument]: Gardens.Measure(); return;
    case [Rounds.Argument, var rounds]: Rounds.Go(int.Parse(rounds)); return;
    case [Stories.Argument]: Stories.Measure(); return;
    case [Stories.Argument, var scene]: Stories.Measure(scene); return;
    case [Exits.Argument, var times]: Environment.ExitCode = Exits.Try(int.Parse(times)); return;
    case [Exits.Argument, var times, var scene]: Environment.ExitCode = Exits.Try(int.Parse(times), scene); return;
    case [Framing.Argument]: Environment.ExitCode = Framing.Watch(); return;
    case [Framing.Argument, var scene]: Environment.ExitCode = Framing.Watch(scene); return;
    case [Taps.Argument, var times]: Environment.ExitCode = Taps.Try(int.Parse(times)); return;
    case [Homes.Argument]: Gardens.MeasureHome(); return;
    case [Homes.Argument, var times]: Environment.ExitCode = Homes.Furnish(int.Parse(times)); return;
    case [Clothes.Argument]: Clothes.Measure(); return;
    case ["net"]: OpenConnection.Measure(); return;
    case [var what]: StartUp.ShowFirst(what); return;
}

StartUp.Measure();
LogIn.Measure();
DesignData.Measure();
Scripts.Measure();
CoreEvents.Measure();
LongList.Measure();
OpenConnection.Measure();
using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
if (host.HasPictures)
{
    BusyFrames.Measure();
    Panels.Measure();
    Rest.Measure();
    Cascades.Measure();
}
else Console.WriteLine("No OpenGL can be had here, so frames can't be measured.");
