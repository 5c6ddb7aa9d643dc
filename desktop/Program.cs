using Engine;

using var host = new Host(new HostOptions(HostMode.Window, "Tansy"));
_ = Scenes.Load(args is [var scene, ..] ? scene : "Boot");   // "Game --level 7" plays one level
host.Run();
