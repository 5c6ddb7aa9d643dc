using Engine;

using var host = new Host(new HostOptions(HostMode.Window, "Tansy"));
_ = Scenes.Load("Boot");
host.Run();
