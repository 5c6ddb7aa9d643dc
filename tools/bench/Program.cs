using Bench;
using Engine;

// Run with "dotnet run -c Release --project tools/bench". A display isn't needed.
Folders.Persistent = Path.Combine(AppContext.BaseDirectory, "persistent");   // not the player's own
Log.ToConsole = false;                                                       // only figures
if (args is [DesignData.Argument])
{
    DesignData.Read();
    return;
}
if (args is ["board"])
{
    Cascades.MeasureAlone();
    return;
}
if (args is ["net"])
{
    OpenConnection.Measure();
    return;
}
if (args is [var what])
{
    StartUp.ShowFirst(what);
    return;
}

StartUp.Measure();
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
