/*
 * Runs the servers as a program of their own until a signal ends them. Arguments become settings,
 * are checked against the usage text, and are turned into options by Start. The main path then
 * waits on a task that the signal handler completes, and leaving the try block disposes the
 * server. The exit code is 0 after a signal, 1 after a failure and 2 when the usage was shown.
 */
using System.Net;
using System.Runtime.InteropServices;
using Microsoft.Extensions.Configuration;
using Server;

// Also the list of accepted names: an option needs its line here, with a space after the name.
const string Usage = """
    Runs the servers alone. Settings, with what they are if you don't name them:
      --address 127.0.0.1   where to listen; :: lets other computers in
      --public ADDRESS      of a router that hands the ports on, for players beyond it
      --world 11001         the ports; 0 takes a free one
      --game 11002
      --web 9900
      --folder PATH         where the players are kept
      --content PATH        the game's built content
      --name Tansy          what players read in the list of servers
      --store URL           where a newer game can be had
      --oldest VERSION      games before it have to be updated
      --most 10000          connections at a time; a game takes about three
      --most-of-one 500     the same for one address, which a whole school may share
      --new-of-one 500      players who may begin there in an hour
      --development false   true obeys the commands of developers
    """;

var settings = new ConfigurationBuilder().AddCommandLine(args).Build();
// A lone --help has no value and never becomes a setting, so it is sought in the arguments. The
// space after the name refuses beginnings: "--wor " isn't in the text, "--world " is.
if (args.Contains("--help") || settings.GetChildren().Any(static given => !Usage.Contains($"--{given.Key} ")))
{
    Console.Error.WriteLine(Usage);
    return 2;
}

try
{
    using var server = await Start();
    // The ports are open by now, so a 0 shows as the port the system chose.
    Console.WriteLine($"World {server.World}, game {server.Game}, pages http://{server.Web}. Ctrl+C ends it.");

    var end = new TaskCompletionSource();
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    await end.Task;
    return 0;

    void End(PosixSignalContext signal)
    {
        // Otherwise the process would end at once, without disposing the server.
        signal.Cancel = true;   // the server ends by itself
        end.TrySetResult();
    }
}
catch (Exception failure)
{
    // A value that can't be parsed also ends here, since Start reads the settings inside the try;
    // the innermost exception names the cause.
    Console.Error.WriteLine($"The servers can't run: {failure.GetBaseException().Message}");
    return 1;
}

// Defaults repeat those in the usage text and must change with them. StartsOver stays false, so a
// damaged file isn't set aside.
Task<GameServer> Start() => GameServer.Start(new()
{
    Address = IPAddress.Parse(settings["address"] ?? "127.0.0.1"),
    PublicAddress = settings["public"] is { } outer ? IPAddress.Parse(outer) : null,
    WorldPort = settings.GetValue("world", 11001),
    GamePort = settings.GetValue("game", 11002),
    WebPort = settings.GetValue("web", 9900),
    Folder = settings["folder"] ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "TansyServer"),
    Content = settings["content"] ?? AppContext.GetData("Tansy.Content") as string,
    Name = settings["name"] ?? "Tansy",
    StorePage = settings["store"] ?? "",
    OldestGame = settings["oldest"] is { } oldest ? Version.Parse(oldest) : null,
    MostConnections = settings.GetValue("most", 10_000),
    MostConnectionsOfOne = settings.GetValue("most-of-one", 500),
    MostNewPlayersOfOne = settings.GetValue("new-of-one", 500),
    Development = settings.GetValue("development", false),
    Log = static line => Console.Error.WriteLine($"{DateTime.Now:s} {line}"),
});
