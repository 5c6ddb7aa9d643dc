using Engine;
using Engine.Content;
using QmCore.Data;
using Vxf;
using Wire;

const string Usage = """
    Tansy              plays the game
    Tansy --level 7    plays one level
    Tansy SCENE        opens one of the scenes in content/scenes

    What you reach is kept for the next time. The environment variable TANSY_DATA names another folder for it.
    """;

if (args.Length > 0) Terminal.Join();   // nobody else gives any
if (args is ["--help" or "-h" or "/?"])
{
    Console.WriteLine(Usage);
    return 0;
}

try
{
    if (Chosen(args) is not { } scene)
    {
        Console.Error.WriteLine($"There is no such scene, level or option: {string.Join(' ', args)}\n\n{Usage}");
        return 2;
    }
    using var copy = OneCopy.Claim(Folders.Persistent);
    if (copy is null)
    {
        Console.Error.WriteLine("Tansy runs already, and its window was called to the front. A second copy needs a data folder of its own: see --help.");
        return 0;
    }
    var (width, height) = scene.StartsWith("samples/") ? (1280, 720) : default;   // the gallery hangs on a wide wall
    using var host = new Host(new HostOptions(HostMode.Window, "Tansy", width, height, "icon/Tansy.png", scene == "Boot" ? TitleAhead.Begin : null, TitleAhead.Sky));
    copy.StartedAgain += host.ComeForward;
    if (scene is not ("Boot" or "Board"))   // samples ask for tables, characters and sounds, too; the game and a single level prepare that by themselves
    {
        ResourceService.Instance.Initialize();
        QmTableConst.InitContentLoader();
        SoundEngineAudioService.Instance.Init();
    }
    if (scene != "Boot") _ = Scenes.Load(scene);
    host.Run();
    return 0;
}
catch (CannotRunException failure)
{
    App.Apologize("Tansy", failure.Message);
    return 1;
}

// The scene to open, or null for arguments that make no sense. The board itself reads which level it is to play.
static string? Chosen(string[] args)
{
    var scene = args switch
    {
        [] => "Boot",
        ["--level", var level] when HasLevel(level) => "Board",
        [var name] => name,
        _ => "",
    };
    return args is [] || Assets.Has<SceneFile>(scene) ? scene : null;   // the window needn't wait for the list of all content
}

static bool HasLevel(string text) =>
    int.TryParse(text, out var number) && Codec.Decode<QmMapTable>(Assets.Load<DataFile>("MapTable")!.Bytes).Data.Exists(level => level.Id == number);
