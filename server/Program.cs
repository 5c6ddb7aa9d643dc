using System.Net;
using System.Runtime.InteropServices;
using Microsoft.Extensions.Configuration;
using Server;

// The servers alone: dotnet run --project server -- --address 0.0.0.0 --folder /srv/tansy
var settings = new ConfigurationBuilder().AddCommandLine(args).Build();
if (settings.GetChildren().FirstOrDefault(static given => given.Key is not ("address" or "folder" or "content" or "world" or "game" or "web" or "name" or "store" or "oldest" or "development")) is { } unknown)
{
    Console.Error.WriteLine($"There is no setting --{unknown.Key}. These there are: --address IP --world PORT --game PORT --web PORT --folder PLAYERS --content BUILT --name TEXT --store PAGE --oldest VERSION --development true");
    return 2;
}

using var server = await GameServer.Start(new()
{
    Folder = settings["folder"] ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "TansyServer"),
    Content = settings["content"] ?? AppContext.GetData("Tansy.Content") as string,
    Address = IPAddress.Parse(settings["address"] ?? "127.0.0.1"),
    WorldPort = settings.GetValue("world", 11001),
    GamePort = settings.GetValue("game", 11002),
    WebPort = settings.GetValue("web", 9900),
    Name = settings["name"] ?? "Tansy",
    StorePage = settings["store"] ?? "",
    OldestGame = settings["oldest"] is { } oldest ? Version.Parse(oldest) : null,
    Development = settings.GetValue("development", false),
    Log = static line => Console.Error.WriteLine($"{DateTime.Now:s} {line}"),
});
Console.WriteLine($"World {server.World}, game {server.Game}, pages http://{server.Web}. Ctrl+C ends it.");

var end = new TaskCompletionSource();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
await end.Task;
return 0;

void End(PosixSignalContext signal)
{
    signal.Cancel = true;   // the server ends by itself
    end.TrySetResult();
}
