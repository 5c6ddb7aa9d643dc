using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using tbl;

namespace Bench;

/// <summary>Lets a bot leave each scene of the story at random moments, in every way that there is, and play on: the garden must then be as it is for whoever sees the scene to its end.</summary>
static class Exits
{
    const float Visit = 25;   // seconds that a scene of a character's day may take, with the way there

    const float OffTheWay = 1.5f;   // scenes may leave people beside a thing that nobody walks through

    enum Way { SeeItAll, Skip, GoToLevel, GoToTitle, CloseTheGame, LoseAnAsset }

    static readonly List<string> errors = [];
    static readonly string lacking = Path.Combine(Path.GetTempPath(), $"tansy-lacking-{Environment.ProcessId}");

    /// <param name="only">The path of one scene; all of them without it.</param>
    [Word("exits 100 [SCENE]", Purpose.Fault, "scenes of the story are left at any moment, in every way")]
    public static void Try(int times, string? only = null)
    {
        Log.Written += static (level, text) =>
        {
            if (level == LogLevel.Error) errors.Add(text);
        };
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-exits-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;
        var scenes = StoryBot.Scenes().FindAll(scene => scene.Path != StoryReader.Ending && (only is null || only == scene.Path));   // the ending follows the last task
        if (scenes.Count == 0) throw new ArgumentException($"No scene that can be left is called \"{only}\".");
        var faults = scenes.Sum(scene => Try(scene.Path, scene.Task, times));
        World.Renew();   // writes what there is to write
        Directory.Delete(Folders.Persistent, recursive: true);
        if (Directory.Exists(lacking)) Directory.Delete(lacking, recursive: true);
        Console.WriteLine($"{faults} faults");
        Bars.Keep(faults == 0);
    }

    static int Try(string path, int task, int times)
    {
        var (faults, usual) = (0, "");
        for (var i = 0; i < times; i++)
        {
            var random = new Random(i);
            var way = i == 0 ? Way.SeeItAll : (Way)random.Next(1, Enum.GetValues<Way>().Length);
            var (moment, what) = (random.NextSingle(), "");
            try
            {
                var lost = way == Way.LoseAnAsset ? Lose(path, task, random) : null;
                what = $"{path} of task {task}, {way} {lost} at {moment:0.000}, number {i}";
                StoryBot.ComeTo(path, task, lost is null ? null : lacking);
                errors.Clear();
                var found = Leave(path, task, way, moment);
                if (i == 0) usual = found;
                else if (way != Way.LoseAnAsset && found != usual) Tell($"is left with\n    {found}\n  in place of\n    {usual}");
                if (way != Way.LoseAnAsset && errors.Count > 0) Tell(string.Join("\n    ", errors.Distinct()));
            }
            catch (Exception failure) when (failure is TimeoutException or InvalidOperationException)
            {
                Tell(failure.Message + (errors.Count > 0 ? "\n    " + errors[^1] : ""));
            }

            void Tell(string fault)
            {
                faults++;
                Console.WriteLine($"{what}:\n  {fault}");
            }
        }
        Console.WriteLine($"{path} of task {task}: left {times} times, {faults} faults");
        return faults;
    }

    /// <summary>Plays a scene, leaves it, and goes on with what the player would do next.</summary>
    /// <returns>How the garden is then.</returns>
    static string Leave(string path, int task, Way way, float moment)
    {
        var (before, stars, garden) = (View(), StoryBot.Stars, GardenService.Instance.CurrentSelectedGardenId);
        StoryBot.Play(path, task);
        if (StoryBot.VisitOf(path) > 0) Person.Wait(way == Way.SeeItAll ? Visit : Visit * moment);
        else Watch(way == Way.SeeItAll ? 1000 : (Scene?.Lasts ?? 0) * 1.3f * moment);   // reading takes its time
        switch (way)
        {
            case Way.Skip:
                if (StoryBot.VisitOf(path) > 0) StoryBot.Play("samples/Lights", 0);   // the story takes the people away
                if (Scene is null) break;
                for (var i = 0; i < 3; i++)   // who is impatient hits the key more than once
                {
                    Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
                    Person.Wait(0.1f);
                }
                break;
            case Way.GoToLevel:
                Road.Run("require('level').play(1, {})");
                Road.WaitFor("Battle");
                LevelManager.Instance.LoadLevel("Garden");
                Road.WaitFor("Garden");
                break;
            case Way.GoToTitle:
                Road.Run("require('loading').go('Login')");
                Road.WaitFor("Login");
                Person.ClickAway("Thanks");   // a present stays until the player has seen it
                Person.Click("Play");
                Road.WaitFor("Garden");
                break;
            case Way.CloseTheGame:
                StoryBot.Renew();
                StoryBot.Enter();
                break;
        }
        if (GardenService.Instance.CurrentSelectedGardenId != garden && TaskService.Instance.IsBesideStory(garden)) GoBack(garden);
        StoryBot.ReadToTheEnd();
        if (StoryBot.Crowds() is [_, ..] crowds) throw new InvalidOperationException(string.Join("\n    ", crowds));
        if (task > 0 && TaskService.GetTaskStatus(task) == (int)kTaskStatus.Uncomplete && TaskService.Instance.taskInfos.tasks[task].statusTimeTask <= kTimeTaskStatus.Uncomplete)
        {
            if (StoryBot.Stars != stars) throw new InvalidOperationException($"The task isn't done, and {stars - StoryBot.Stars} stars are gone.");
            StoryBot.Play(path, task);
            Person.Click("Skip");
            StoryBot.ReadToTheEnd();
        }
        if (LeadsOn(task))
        {
            StoryBot.Read(() => GardenService.Instance.CurrentSelectedGardenId != garden && !LevelManager.Instance.InSwitching && !Person.Sees("Cover"));
            StoryBot.Read(() => HasLedOn(task) && Scene is null && Person.Sees("Levels"));
        }
        Person.Wait(3);
        Walk();
        return $"{StoryBot.Stars} stars, task {task} is {TaskService.GetTaskStatus(task)}, {View()}{(before == View() ? "" : $" (before: {before})")}, {Things()}{People()}";
    }

    /// <summary>The game begins in the story's own garden, and the player returns to the one beside it.</summary>
    static void GoBack(int garden)
    {
        StoryReader.Go(garden);
        errors.Remove($"[TaskObjectService][Reload]找不到花园配置 {garden}");   // there are no tasks, as every arrival tells
    }

    /// <summary>A garden's last task leads into the next one, and that has a first scene; the last of all leads home.</summary>
    public static bool LeadsOn(int task) => TaskService.Instance.taskInfos is var story && story.tasks.GetValueOrDefault(task) is { next: var next } &&
        (next.Count == 0 || next.Exists(next => story.tasks[next].table.garden_id != story.tasks[task].table.garden_id));

    /// <summary>The scene to which the task leads is over, too.</summary>
    static bool HasLedOn(int task) => TaskService.Instance.taskInfos is var story && story.tasks[task].next is { Count: > 0 } next
        ? next.TrueForAll(next => story.tasks[next].IsComplete) : PlayerNotesExport.Get("Homecoming", "") == "told";

    static FSequence? Scene => StoryBot.Scene;

    /// <summary>Reads for so many seconds, or until the scene is over.</summary>
    static void Watch(float seconds) => StoryBot.Read(() => seconds <= 0 || Scene is null, () => seconds -= Time.FixedStep);

    /// <summary>The garden obeys the player again.</summary>
    static void Walk()
    {
        var walker = AgentService.Instance.MainAgent ?? throw new InvalidOperationException("Nobody walks for the player.");
        var from = walker.Transform.Position;
        walker.MoveInClickFloor(new Vector3(from.X > -4 ? -8 : -1, 0, 1), "Walk");
        Person.WaitUntil("the main character walks", () => Vector3.Distance(walker.Transform.Position, from) > 0.3f, 5);
    }

    /// <summary>What scenes do to the picture, the time and the sound.</summary>
    static string View()
    {
        var camera = WorldInputManager.Instance!.worldController!;
        return $"field of view {camera.WorldCamera.FieldOfView:0}, time {Time.Scale}, volume {Engine.Sound.Mixer.Current.Master.Volume:0.00}, light {Atmosphere.Current?.Brightness:0.00}, "
            + $"haze {Atmosphere.HasFog}, camera {(camera is { IsIncinematic: false, CanOperation: true } ? "free" : "held")}, panels {(GameCinematicExport.prevent_Recover ? "open" : "closed")}, "
            + $"the story {(GameCinematicService.Instance.IsPlayingMainSequence() ? "goes on" : "rests")}";
    }

    static string Things() => "things: " + string.Join(' ', TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>(inactiveToo: true)
        .Where(static thing => thing.Object.ActiveInHierarchy).Select(static thing => $"{thing.Object.Name}/{thing.Object.Layer}").Order());

    /// <summary>Whoever doesn't stand as people do.</summary>
    static string People()
    {
        var odd = new List<string>();
        foreach (var person in AgentService.Instance.Agents)
        {
            var (place, agent) = (person.Transform, person.Get<NavAgent>());
            var faults = new List<string>();
            if (person.state is Agent.State.Possessed or Agent.State.Cinematic or Agent.State.None) faults.Add($"is {person.state}");
            if (!person.EnableUpdate) faults.Add("has no will");
            if (!NavSurface.Current!.Nearest(place.Position, out var ground, OffTheWay) || MathF.Abs(ground.Y - place.Position.Y) > 0.3f) faults.Add($"is at {place.Position}");
            if (place.Up.Y < 0.99f) faults.Add("leans");
            if (person.Object.Layer == LayerUtil.Culling || !person.Object.ActiveInHierarchy) faults.Add("isn't seen");
            if (agent is not null && !(agent is { MovesObject: true, Avoids: true })) faults.Add("can't walk");
            if (person.Object.GetBelow<Animator>() is { Enabled: false }) faults.Add("doesn't move");
            if (faults.Count > 0) odd.Add($"{person.npcName} {string.Join(", ", faults)}");
        }
        return odd.Count == 0 ? "" : "; " + string.Join("; ", odd.Order());
    }

    /// <summary>Makes built content that lacks something: the scene, a thing that the task brings, or what only these need.</summary>
    /// <returns>What is missing.</returns>
    static string Lose(string path, int task, Random random)
    {
        var whole = Assets.Folder;
        var file = Path.Combine(whole, Manifest.FileName);
        var (manifest, lines) = (Manifest.Read(file), File.ReadAllLines(file));
        var (scene, garden) = (new HashSet<int>(), new HashSet<int>());
        Gather(manifest, manifest.Find(typeof(SceneObject), path), scene);
        foreach (var id in TableTaskUtility.Instance.Get(task) is { } row ? (int[])[row.new_obj_1, row.always_obj] : [])
            if (TableTaskPrefabUtility.Instance.Get(id) is { } thing) Gather(manifest, manifest.Find(typeof(SceneObject), thing.prefab), scene);
        foreach (var (i, entry) in manifest.Entries.Index())
            if (entry.Path.StartsWith("scenes/")) Gather(manifest, i, garden);
        int[] own = [.. scene.Except(garden)];
        var lost = own[random.Next(own.Length)];
        lines[lost] = string.Join('\t', lines[lost].Split('\t').Select(static (part, column) => column == 2 ? "lost" : part));

        if (Directory.Exists(lacking)) Directory.Delete(lacking, recursive: true);
        Directory.CreateDirectory(lacking);
        foreach (var part in new DirectoryInfo(whole).EnumerateFileSystemInfos())
            if (part.Name != Manifest.FileName) File.CreateSymbolicLink(Path.Combine(lacking, part.Name), part.FullName);
        File.WriteAllLines(Path.Combine(lacking, Manifest.FileName), lines);
        return manifest.Entries[lost].Path;
    }

    static void Gather(Manifest manifest, int entry, HashSet<int> into)
    {
        if (!into.Add(entry)) return;
        foreach (var need in manifest.Entries[entry].Needs) Gather(manifest, need, into);
    }
}
