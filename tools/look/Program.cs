using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Sound;
using Engine.Ui;
using QmCore.Data;
using Vxf;

// Shows a scene or a template as a picture file, without a window:
//   dotnet run --project tools/look -- Login title.png --seconds 1.5 --size 540x960
// One level by itself:
//   dotnet run --project tools/look -- Board level.png --level 36 --seconds 6
// A bot has played it for 8 seconds, and goes on while 10 pictures are taken:
//   dotnet run --project tools/look -- Board motion.png --level 36 --seconds 6 --bot 8 --film 10x0.2
// With the game running, a script opens any panel, and steps wait, drag and click on names and texts:
//   dotnet run --project tools/look -- Boot story.png --new player --steps 'Play, 6'   (whoever is not new goes straight to the garden)
//   dotnet run --project tools/look -- Boot leave.png --lua 'require("settings"):open()' --steps 'Leave, 1, Yes, 0.5, 120:300>400:300'
// A motion becomes a row of pictures, here six of them every 0.05 seconds after the last step:
//   dotnet run --project tools/look -- Boot motion.png --steps Settings --film 6x0.05
// A scene of the story plays in its garden, and goes on by itself where it waits for the player. Moments are seconds from its start:
//   dotnet run --project tools/look -- cinematics/LanternTulip tulip.png --moments "1, 4.5, 9, 13"
// The same for a player who is somebody else than Tansy, as a row of ClothingDefault names them:
//   dotnet run --project tools/look -- cinematics/Bench bench.png --role 2022 --moments "1, 4.5, 9, 13"
// What follows such a scene, here from 26 seconds after its start on, with the reader's pauses:
//   dotnet run --project tools/look -- cinematics/Bench bench.png --seconds 26 --film 10x0.5
// A garden as the player sees it when the whole story is told, with those who live there:
//   dotnet run --project tools/look -- gardens/Coffee coffee.png --seconds 20
// The same after a tap on the ground; pixels count from the lower left corner:
//   dotnet run --project tools/look -- gardens/Lake lake.png --seconds 6 --size 1280x720 --steps "300:60, 8"
// Any of these at another hour than half past ten in the morning, or side by side at several, with a row for each of several windows:
//   dotnet run --project tools/look -- gardens/Lake lake.png --seconds 20 --hour 19.5
//   dotnet run --project tools/look -- gardens/Lake lake.png --seconds 20 --hour "13, 19.5, 22.5" --size "540x960, 1280x720"
// As somebody without a graphics card sees it:
//   dotnet run --project tools/look -- gardens/Meadow meadow.png --seconds 6 --scale 0.7
// A file that ends in .wav gets what players hear in place of what they see, and the sounds are told:
//   dotnet run --project tools/look -- gardens/Meadow garden.wav --seconds 60
//   dotnet run --project tools/look -- Board level.wav --level 36 --seconds 4 --bot 60
if (args.Length < 2)
{
    Console.Error.WriteLine("look SCENE-OR-TEMPLATE PICTURE.png|SOUND.wav [--seconds 1] [--size 540x960] [--quality 0] [--scale 0.7] [--lua SCRIPT] "
        + "[--steps \"2, Play\"] [--film 6x0.05] [--bot 8] [--moments \"1, 4.5\"] [--role 2022] [--new player] [--hour 21]");
    return 2;
}

var seconds = float.Parse(Option("--seconds", "1"));
var sizes = Option("--size", "540x960").Split(',').Select(static size => size.Split('x').Select(int.Parse).ToArray()).ToArray();
var size = sizes[0];
var hours = Option("--hour", "10.5").Split(',').Select(float.Parse).ToArray();
var film = Option("--film", "1").Split('x').Select(float.Parse).ToArray();

Folders.Persistent = Directory.CreateTempSubdirectory("Look").FullName;   // each run has a new player: pictures come out alike, and several can be taken at once
AppDomain.CurrentDomain.ProcessExit += static (_, _) => Directory.Delete(Folders.Persistent, true);
try
{
    _ = Assets.Folder;   // takes over what was saved
}
catch (CannotRunException mistakes)
{
    return Fail(mistakes.Message);
}
var isSound = args[1].EndsWith(".wav");
if (isSound) (StoryPreview.Frame, OwnServer.IsWanted) = (Time.FixedStep, false);   // frames pass faster than it answers
using var host = new Host(new HostOptions(isSound ? HostMode.None : HostMode.Offscreen, "Look", size[0], size[1]));
Preferences.SetString(GuideService.First_Guide, Option("--new", "") == "" ? "Finish" : "");
if (!isSound && !host.HasPictures) return Fail("This machine has no OpenGL that draws without a window.");

Screen.Quality = int.Parse(Option("--quality", "2"));
if (Option("--quality", "") != "") Preferences.SetInt(GameQualityLevel.Preference, Screen.Quality);   // else the game chooses what suits this machine
Screen.WorldScale = float.Parse(Option("--scale", "1"));   // without it as players with a graphics card see it
Assets.Steady = true;   // frames pass faster than files are read
var isStory = Assets.Load<SceneObject>(args[0])?.Get<FSequence>() is not null;
var isGarden = args[0].StartsWith("gardens/");
if (args[0] is not ("Boot" or "Board") && !isStory && !isGarden)   // samples ask for tables, characters and sounds, too; the game and a single level prepare that by themselves
{
    ResourceService.Instance.Initialize();
    QmTableConst.InitContentLoader();
    SoundEngineAudioService.Instance.Init();
}
if (!isStory && Option("--moments", "") != "") return Fail("--moments are those of a scene of the story. --film takes several pictures of anything else.");
StoryPreview.Role = int.Parse(Option("--role", "0"));
if (isStory) StoryPreview.Begin(args[0]);
else if (isGarden) StoryPreview.Visit(args[0]);
else if (Assets.Load<SceneFile>(args[0]) is not null) _ = Scenes.Load(args[0]);
else if (Assets.Load<SceneObject>(args[0]) is { } template) Show(template);
else return Fail($"There is no scene and no template \"{args[0]}\" under content/.");
Day.Hour = hours[0];   // pictures of one thing are alike, whenever they are taken

using var recording = isSound ? new Recording() : null;
if (isSound && args[0] == "Board")   // a level by itself has no place that brings its music
{
    Person.WaitUntil("sounds are there", static () => SoundEngine.Current.Knows("Music_Level"));
    SoundEngineAudioService.Instance.Play("Music_Level");
}
if (Option("--moments", "") is { Length: > 0 } moments)
{
    StoryPreview.Take([.. moments.Split(',').Select(float.Parse)], size[0], size[1]).Save(args[1]);
    return 0;
}
if (isGarden || isStory && (isSound || Option("--seconds", "") != "")) StoryPreview.Wait(seconds);
else Person.Wait(isStory ? 0 : seconds);
if (Option("--lua", "") is { Length: > 0 } script)
{
    Person.WaitUntil("the game is at its first place", static () =>
        LevelManager.IsCreated && LevelManager.Instance is { InSwitching: false } game && game.currentProcedureName() != LevelManager.EmptyScene);
    LuaService.Instance.Call(LuaService.Instance.LuaEnv!.Load(script, "--lua")).Run();
    Person.Wait(film.Length > 1 ? 0 : 1);   // panels take a moment to arrive
}
foreach (var step in Option("--steps", "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
{
    if (float.TryParse(step, out var wait)) Person.Wait(wait);
    else if (step.Split('>') is [var from, var to]) Person.Drag(Pixel(from), Pixel(to), 0.1f);
    else if (step.Split(':') is [var x, _] && float.TryParse(x, out _)) Person.Click(Pixel(step));
    else Person.Click(step.Trim('"'));   // "3" is a text, 3 are seconds
}
using var bot = Option("--bot", "") == "" ? null : new BoardPlayer(Boards.Current!);
if (bot != null) LetPlay(float.Parse(Option("--bot", "")));
if (recording is not null)
{
    recording.Save(args[1]);
    Console.WriteLine(recording.Describe());
    return 0;
}
var pictures = new Pixels(sizes.Max(static size => size[0]) * hours.Length * (int)film[0], sizes.Sum(static size => size[1]));
var (across, down) = (0, 0);
foreach (var window in sizes)
{
    Screen.Resize(window[0], window[1]);
    foreach (var hour in hours)
    {
        if (sizes.Length * hours.Length > 1)
        {
            Day.Hour = hour;
            Pass(1);   // light, shadows and panels follow
        }
        for (var i = 0; i < film[0]; i++)
        {
            if (i > 0) Pass(film[1]);
            pictures.Put(Screen.Read(), across, down);
            Console.WriteLine($"{window[0]} x {window[1]} at {Day.Hour:0.0}: {Screen.DrawCalls} draw calls, {Screen.Triangles} triangles");
            across += window[0];
        }
    }
    (across, down) = (0, down + window[1]);
}
pictures.Save(args[1]);
return 0;

string Option(string name, string without) => Array.IndexOf(args, name) is >= 0 and var at ? args[at + 1] : without;

void Pass(float duration)
{
    if (isStory || isGarden) StoryPreview.Wait(duration);
    else if (bot != null) LetPlay(duration);
    else Person.Wait(duration);
}

void LetPlay(float duration)
{
    for (var end = Time.Now + duration; Time.Now < end; Person.Wait(Time.FixedStep)) bot.Act();
}

static Vector2 Pixel(string text) => text.Split(':') is [var x, var y] ? new(float.Parse(x), float.Parse(y)) : throw new FormatException($"\"{text}\" is no pixel such as 120:300.");

static int Fail(string message)
{
    Console.Error.WriteLine(message);
    return 1;
}

// An interface template needs a canvas to lie on, any other one a place before the camera.
static void Show(SceneObject template)
{
    var camera = new SceneObject("Camera") { Tag = Tags.MainCamera }.Add<Camera>();
    camera.Transform.Position = new(0, 0, -50);
    camera.Background = new(0.5f, 0.62f, 0.55f);
    if (template.Transform is not RectTransform || template.Get<Canvas>() is not null)
    {
        template.Copy();
        return;
    }
    var canvas = new SceneObject("Canvas", rectangle: true);
    canvas.Add<Canvas>();
    canvas.Add<CanvasScaler>();
    template.Copy(canvas.Transform);
}
