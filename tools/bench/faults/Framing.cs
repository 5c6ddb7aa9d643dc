using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using Engine.Drawing;
using Engine.Ui;
using tbl;

namespace Bench;

/// <summary>Watches every line of the story's scenes as players see it, one scene after the other, in windows of all shapes and with fast and slow frames. It names who isn't seen well while speaking, who moves the mouth in somebody else's place or smiles at something sad, whose face is hidden behind another's head, what hides a thing that has just come, who stands in something, walks that end off their mark, and whoever is gone before the camera cuts.</summary>
static class Framing
{
    const float Reading = 0.4f, Longest = 200;   // seconds
    const float Rest = 6, Fading = 1.5f;         // seconds between two scenes, in which people go about their day
    const float Jump = 0.5f, OffTheMark = 0.3f;   // units
    const float Cut = 0.4f, Turn = 0.03f;        // how far a camera moves or turns at once only when it cuts, in units and radians
    const float Behind = 1.5f;                   // units; whoever is so much farther away stands in the background
    const float Hidden = 0.45f, Peeks = 0.1f;    // of a head: how much of it is behind another, and how much at least is still seen
    const float Edge = 0.004f;                   // of the picture's height; less isn't noticed
    const float Sad = -0.5f, Smile = 0.1f;       // how sad a speaker is at least, and how glad nobody may look at it
    const float Settling = 0.6f;                 // seconds until a speaker's face shows what the line is like
    const float Covered = 0.35f;                 // of what the stars have paid for
    const float Crowded = 0.2f;                  // the same, by people
    const float Growing = 0.5f;                  // seconds until that has its size
    const float Admired = 1.8f;                  // seconds for which it is looked at, at least, unless its look is chosen
    const int Spots = 48;                        // of each of its shapes that are looked for

    static readonly (string Name, int Width, int Height)[] Windows = [("tall", 540, 960), ("4:3", 1280, 960), ("wide", 1280, 720)];
    static readonly int[] Rates = [60, 20];

    /// <summary>What lies over a scene, and what to do when it covers a face.</summary>
    static readonly (string Path, string Way)[] Panels =
    [
        ("Speech", "show the people higher in the picture"), ("Speech/Name", "show the people higher in the picture"),
        ("Thing/Icon", "give the picture another iconPos"), ("Still", "give the picture another offsetXY"), ("Skip", "show the people lower in the picture"),
    ];

    static readonly Dictionary<string, Fault> found = [];
    static readonly HashSet<string> told = [];   // faults that both frame rates have are told once
    static readonly Dictionary<Transform, (Vector3 Place, bool IsThere, bool IsSeen)> before = [];
    static readonly Dictionary<FNpcMoveEvent, Vector3> walks = [];
    static Transform? restored, made;            // by stars, and in a task's time
    static float cameAt;
    static (Vector3 Place, Vector3 Forward) eye;
    static int window, rate;
    static string said = "";
    static float saidAt;
    static bool isSad;   // by the face with which it is said
    static bool isAnswering;

    /// <summary>How bad something was at its worst moment, and what to do about it.</summary>
    readonly record struct Fault(float Worst, string When, string Remedy);

    static FSequence? Scene => StoryReader.Scene;

    /// <param name="only">The path of one scene; all of them without it.</param>
    [Word("framing [SCENE]", Purpose.Fault, "everybody who speaks in a scene is seen well, in windows of all shapes")]
    public static void Watch(string? only = null)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-framing-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;
        var scenes = StoryBot.Scenes().FindAll(static scene => IsOfStory(scene.Path, scene.Task));
        if (only is not null) scenes = scenes.FindAll(scene => scene.Path == only) is [_, ..] named ? named : throw new ArgumentException($"No task and nothing hidden has the scene \"{only}\".");
        var faults = 0;
        foreach (var fps in Rates)
        {
            rate = fps;
            var garden = 0;
            foreach (var (path, task) in scenes)
            {
                found.Clear();
                Arrive(path, task, ref garden);
                Watch(path, task);
                if (!Exits.LeadsOn(task)) LookAround();
                foreach (var (what, fault) in found)
                {
                    if (!told.Add(path + what)) continue;
                    faults++;
                    Console.WriteLine($"{path} at {fault.When}: {what}; {fault.Remedy}");
                }
                if (Exits.LeadsOn(task)) garden = 0;   // the next one comes by itself
                else Person.Wait(Rest);
                Person.ClickAway("Thanks");   // a present stays until the player has seen it
            }
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Console.WriteLine($"{scenes.Count} scenes, {faults} faults");
        Bars.Keep(faults == 0);
    }

    static bool IsOfStory(string path, int task) =>
        path.StartsWith("cinematics/") && (task > 0 || path.IndexOf('/') == path.LastIndexOf('/') || StoryReader.EggOf(path) is not null);

    /// <summary>The player comes to where the scene plays. Within a garden people stay where the scene before has left them.</summary>
    static void Arrive(string path, int task, ref int garden)
    {
        var wanted = GardenOf(path, task);
        var isDone = task > 0 && TaskService.Instance.taskInfos.tasks[task].IsComplete;   // the story may take another order than the table
        if (wanted != garden || path == StoryReader.Ending || StoryReader.MadeBefore(path) is not null || isDone)
        {
            StoryBot.ComeTo(path, task);
            World.Current.Each(FrameMoment.Drawing, Look);   // whoever comes later is not drawn yet
            garden = wanted;
            return;
        }
        if (task == 0) return;
        StoryReader.FinishAllBefore(task);
        StoryReader.Rebuild();
        PlayerController.Instance.AddStar(5, PlayerDataOpType.GM);
    }

    static int GardenOf(string path, int task)
    {
        if (task > 0) return TableTaskUtility.Instance.Get(task)!.garden_id;
        return path == StoryReader.Arrival ? StoryReader.CoffeeHouse : int.Parse(StoryReader.EggOf(path)?.garden_id ?? "1");
    }

    static void Watch(string path, int task)
    {
        before.Clear();
        walks.Clear();
        restored = null;
        made = StoryReader.MadeBefore(path) is { } timed ? TaskObjectService.Instance?.GetTableTaskPrefabById(timed.always_obj) : null;
        Obstacles.Renew();
        StoryBot.Play(path, task);
        var waited = 0f;
        for (var seconds = 0f; Scene is { } scene; seconds += 1f / rate)
        {
            if (seconds > Longest) throw new TimeoutException($"{path} doesn't end after {scene.CurrentTime:0.0} s. The player reads: {string.Join(" / ", Person.Reads())}");
            waited = scene.IsPlaying ? 0 : waited + 1f / rate;
            if (waited < Reading)
            {
                World.Current.Step(1f / rate);
                continue;
            }
            (waited, isAnswering) = (0, true);
            for (var i = 0; i < 2; i++) World.Current.Step(1f / rate);   // the window gets its usual shape, then what can be clicked comes to its place in it
            StoryReader.Answer();
            isAnswering = false;
        }
        Screen.Resize(Windows[0].Width, Windows[0].Height);
    }

    /// <summary>The garden is the player's again, and shows the main character where the scene has left it.</summary>
    static void LookAround()
    {
        StoryBot.ReadToTheEnd();
        Person.Wait(Fading);
        if (Scenes.FindAll<MeshRenderer>().Find(static shape => shape.Object.Tag == LayerUtil.TagDithering) is not { } faded) return;
        var remedy = $"it hides {AgentService.Instance.MainAgentName}: let the scene leave them elsewhere";
        found[$"{faded.Transform.Parent?.Object.Name}/{faded.Object.Name} has to fade afterwards"] = new Fault(1, "its end", remedy);
    }

    /// <summary>Looks at a frame, and lets the next one have another window.</summary>
    static void Look()
    {
        if (Scene is not { IsStopped: false } scene || Camera.Main is not { } camera)
        {
            before.Clear();
            return;
        }
        var isCut = Vector3.Distance(camera.Transform.Position, eye.Place) > Cut || Vector3.Distance(camera.Transform.Forward, eye.Forward) > Turn;
        eye = (camera.Transform.Position, camera.Transform.Forward);
        isCut |= scene.IsPaused && Scenes.FindObject("Speech/Name/Title") is null;   // a panel asks who the player is, or for a photograph
        var people = PeopleOf(scene);
        foreach (var person in people) Follow(scene, person, camera, isCut);
        foreach (var walk in scene.Object.GetAllBelow<FNpcMoveEvent>()) Follow(scene, walk);
        Listen(scene, camera, people);
        Admire(scene, camera, people, isCut);
        if (scene.IsPaused && Time.Frame % 10 == 0)
            foreach (var person in people) CheckPlace(scene, person, camera);
        if (isAnswering) return;
        window = (window + 1) % Windows.Length;
        Screen.Resize(Windows[window].Width, Windows[window].Height);
    }

    /// <summary>Nobody stands in a thing.</summary>
    static void CheckPlace(FSequence scene, Transform person, Camera camera)
    {
        if (!IsSeen(person, camera) || person.Get<Agent>() is { npcType: not "Person" } || Silhouette.BoneOf(person) is not { } neck) return;
        if (Obstacles.Around(neck.Position, camera, person) is { } thing) Tell(scene, $"{person.Object.Name} stands in {thing}", 1, "move one of them");
    }

    /// <summary>Those who live here, and those whom the scene brings.</summary>
    static List<Transform> PeopleOf(FSequence scene) =>
        [.. AgentService.Instance.Agents.Select(static agent => agent.Transform), .. scene.Object.GetAllBelow<Vxf.DressedCharacter>().Select(static shown => shown.Shown!.Transform)];

    /// <param name="amount">The worst moment is told.</param>
    static void Tell(FSequence scene, string what, float amount, string remedy)
    {
        if (!found.TryGetValue(what, out var known) || amount > known.Worst) found[what] = new Fault(amount, $"{scene.CurrentTime:0.00} s, {rate} frames a second", remedy);
    }

    /// <summary>Nobody comes, goes or leaps in the middle of a view.</summary>
    static void Follow(FSequence scene, Transform person, Camera camera, bool isCut)
    {
        var now = (person.Position, IsThere: IsThere(person, camera), IsSeen: IsSeen(person, camera));
        if (!isCut && before.TryGetValue(person, out var last) && scene.CurrentTime < scene.Lasts - 0.01f)
        {
            var what = last.IsSeen && !now.IsThere ? "is gone"
                : now.IsSeen && !last.IsThere ? "appears"
                : (last.IsSeen || now.IsSeen) && Vector3.Distance(last.Place, now.Position) > Jump ? "leaps"
                : "";
            if (what != "") Tell(scene, $"{person.Object.Name} {what} while the camera stays (second {scene.CurrentTime:0.0})", 1, "let it happen with a cut, at the very same second");
        }
        before[person] = now;
    }

    static bool IsThere(Transform person, Camera camera) => person.Object.ActiveInHierarchy && camera.Mask.Has(person.Object.Layer);

    static bool IsSeen(Transform person, Camera camera) =>
        IsThere(person, camera) && camera.WorldToView(person.Position + Vector3.UnitY * 0.8f) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    /// <summary>A walk has to end where the scene wants it to.</summary>
    static void Follow(FSequence scene, FNpcMoveEvent walk)
    {
        if (walk.Get<FTimeline>()?.Actor.OrNone() is not { } walker) return;
        if (walk is { HasTriggered: true, HasFinished: false }) walks[walk] = walker.Position;
        else if (walk.HasFinished && walks.Remove(walk, out var last) && Apart(last, walk.endPosition) is > OffTheMark and var left)
            Tell(scene, $"{walker.Object.Name}'s walk from second {walk.At} ends off its mark", left, $"{left:0.0} are left: give it {left / 2.5f:0.0} s more, or a freer way");
    }

    static float Apart(Vector3 one, Vector3 other) => new Vector2(one.X - other.X, one.Z - other.Z).Length();

    /// <summary>Whoever speaks is seen: the whole head, beside all others, and with nothing before the face.</summary>
    static void Listen(FSequence scene, Camera camera, List<Transform> people)
    {
        if (Scenes.FindObject("Speech/Name/Title") is not { } title || WorldSurroundings.Current.FindCharacter(title.Get<Text>()!.Content) is not { } speaker) return;
        var line = $"\"{Regex.Replace(Scenes.FindObject("Speech/Words")!.Get<Text>()!.Content, "<.*?>", "")}\"";
        if (line != said)
        {
            (said, saidAt, isSad) = (line, scene.CurrentTime, false);   // it comes in the frame in which the camera cuts, or just before
            Obstacles.Renew();
            return;
        }
        if (Silhouette.Of(speaker, camera) is not { } head || !IsThere(speaker, camera))
        {
            Tell(scene, $"{speaker.Object.Name} says {line} and isn't there", 1, "show them");
            return;
        }
        var says = $"{speaker.Object.Name} says {line}";
        CheckEdges(scene, camera, head, says);
        CheckHead(scene, camera, people, speaker, head, says);
        CheckFaces(scene, camera, people, speaker, line);
        CheckSight(scene, camera, people, speaker, head, says);
    }

    /// <summary>All of the head is in the window.</summary>
    static void CheckEdges(FSequence scene, Camera camera, Silhouette head, string says)
    {
        var (min, max) = (head.Min, head.Max);
        Check(-min.X, Screen.Width, "left");
        Check(max.X - Screen.Width, Screen.Width, "right");
        Check(-min.Y, Screen.Height, "lower");
        Check(max.Y - Screen.Height, Screen.Height, "upper");

        void Check(float beyond, float across, string side)
        {
            if (beyond <= Edge * Screen.Height) return;
            var (back, aside) = (head.Distance * beyond * 2 / across, beyond / PixelsOfUnit(head.Distance, camera));
            Tell(scene, $"{says} beyond the {side} edge of a {Windows[window].Name} window", beyond, $"take the camera back by {back:0.0}, or move it by {aside:0.00}");
        }
    }

    /// <summary>No other head touches it, and nothing that is written lies over it.</summary>
    static void CheckHead(FSequence scene, Camera camera, List<Transform> people, Transform speaker, Silhouette head, string says)
    {
        var (unit, edge) = (PixelsOfUnit(head.Distance, camera), Edge * Screen.Height);
        foreach (var other in people)
        {
            if (other == speaker || !IsThere(other, camera) || Silhouette.Of(other, camera) is not { } beside) continue;
            if (beside.Distance < head.Distance + Behind && head.Overlap(beside) is var overlap && overlap > edge)
                Tell(scene, $"{says}, and {other.Object.Name}'s head touches theirs", overlap, $"let them stand {overlap / unit:0.00} farther apart");
        }
        foreach (var (path, way) in Panels)
        {
            if (Scenes.FindObject("Story/" + path) is not { } panel || CameraUtil.uiCamera is not { } flat) continue;
            var covered = head.Overlap(Silhouette.Of((RectTransform)panel.Transform, flat));
            if (covered > 2 * edge)
                Tell(scene, $"{says}, and \"{path}\" covers their head in a {Windows[window].Name} window", covered, $"{way} by {covered / unit:0.00}");
        }
    }

    /// <summary>Faces suit what is said, those of listeners are seen, and only the speaker moves the mouth.</summary>
    static void CheckFaces(FSequence scene, Camera camera, List<Transform> people, Transform speaker, string line)
    {
        var (says, mood) = ($"{speaker.Object.Name} says {line}", speaker.Get<Vxf.Expression>()?.Mood ?? 0);
        var isSettled = scene.CurrentTime - saidAt > Settling;
        isSad |= mood < Sad && isSettled;
        if (isSad && scene.IsPaused && mood > Sad) Tell(scene, $"{says} and smiles while it is read", mood + 1, "let their Sad last as long as the line");
        foreach (var other in people)
        {
            if (other == speaker || !IsThere(other, camera)) continue;
            var face = other.Get<Vxf.Expression>();
            if (isSettled && face is { IsTalking: true })
                Tell(scene, $"{says}, and {other.Object.Name} moves the mouth", 1, "let their Talk begin with their own line");
            if (!scene.IsPaused || !IsSeen(other, camera)) continue;   // in motion it passes
            if (isSad && face is { Mood: > Smile and var joy })
                Tell(scene, $"{says}, and {other.Object.Name} smiles at it", joy + 1, "let their joy end before, or answer it with another face");
            Overlook(scene, camera, people, other, line);
        }
    }

    /// <summary>The speaker is in focus, with nothing before them.</summary>
    static void CheckSight(FSequence scene, Camera camera, List<Transform> people, Transform speaker, Silhouette head, string says)
    {
        const string remedy = "let that give way (things of FHideOthersEvent), or move one of them";
        if (Blurred(head.Distance, camera) is > 0 and var blurred) Tell(scene, $"{says} out of focus", blurred, $"let them stand {blurred:0.0} nearer to the others");
        if (Before(speaker, camera, people) is { } thing) Tell(scene, $"{says} behind {thing}", 1, remedy);
        else if (Among(speaker, camera) is { } plants) Tell(scene, $"{says} and stands in {plants} up to the waist", 1, remedy);
    }

    /// <summary>Also those who listen have a face: a head that grows out of another looks like one person with two. Whoever isn't seen at all disturbs nobody.</summary>
    static void Overlook(FSequence scene, Camera camera, List<Transform> people, Transform listener, string line)
    {
        if (Silhouette.Of(listener, camera) is not { } face) return;
        var size = face.Max.Y - face.Min.Y;
        foreach (var other in people)
        {
            if (other == listener || !IsThere(other, camera) || Silhouette.Of(other, camera) is not { } nearer) continue;
            if (nearer.Distance >= face.Distance || face.Beside(nearer) <= size * Peeks) continue;
            if (face.Overlap(nearer) / size is not (> Hidden and var hidden)) continue;
            var apart = hidden * size / PixelsOfUnit(face.Distance, camera);
            Tell(scene, $"{listener.Object.Name}'s face is behind {other.Object.Name}'s head at {line}", hidden,
                $"let them stand {apart:0.00} farther apart, or take {listener.Object.Name} out of the picture (FSetVisibleEvent)");
        }
    }

    static float PixelsOfUnit(float distance, Camera camera) => Screen.Height / (2 * distance * MathF.Tan(camera.UprightAngle * MathF.PI / 360));

    /// <summary>By how many units somebody so far away is out of focus.</summary>
    static float Blurred(float distance, Camera camera)
    {
        if (camera.Object.Get<PeopleInFocus>() is not DepthOfField field) return 0;
        field.Aim(camera);
        return field.Strength == 0 ? 0 : MathF.Abs(distance - field.Focus) - field.Sharp;
    }

    /// <summary>What keeps at least half of a face from being seen.</summary>
    static string? Before(Transform speaker, Camera camera, List<Transform> people)
    {
        if (Time.Frame % 10 != 0 || Silhouette.BoneOf(speaker) is not { } head) return null;
        var (face, up, side) = (head.Position + new Vector3(0, 0.24f, 0), new Vector3(0, 0.12f, 0), camera.Transform.Right * 0.12f);
        return Hiding([face - up, face + up, face + side, face - side], 0.5f, camera, people, speaker, 0.4f);
    }

    /// <summary>The plants in which somebody stands up to the waist.</summary>
    static string? Among(Transform speaker, Camera camera)
    {
        if (Time.Frame % 10 != 0 || TransformUtil.FindFirstChild(speaker, "Spine") is not { } waist) return null;
        var side = camera.Transform.Right * 0.2f;
        if (Obstacles.PlantBefore(waist.Position - side, camera, speaker) is null || Obstacles.PlantBefore(waist.Position + side, camera, speaker) is null) return null;
        return Obstacles.PlantBefore(waist.Position, camera, speaker);
    }

    /// <summary>What the stars have paid for is looked at from its coming until the camera cuts, and while the player chooses its look.</summary>
    static void Admire(FSequence scene, Camera camera, List<Transform> people, bool isCut)
    {
        if (isCut && !scene.IsPaused)
        {
            if (restored is not null && Admired - (scene.CurrentTime - cameAt) is > 0 and var missing)
                Tell(scene, $"{restored.Object.Name} has just come, and the camera leaves it", missing, $"let it stay for {missing:0.0} s more");
            restored = null;
        }
        var choice = scene.Object.GetAllBelow<FNewTaskObjectEvent>().Find(choice => choice.HasTriggered && scene.CurrentTime - choice.At < 0.2f);   // the scene may go on for long after it
        var coming = scene.Object.GetAllBelow<FTaskObjectsEvent>().Find(coming => !coming.IsOld && coming.HasTriggered && scene.CurrentTime - coming.At < 0.2f);
        if ((choice is not null || coming is not null) && TaskService.Instance.currentTaskId is > 0 and var task)
            (restored, cameAt) = (TaskObjectService.Instance?.GetTableTaskPrefabById(TableTaskUtility.Instance.Get(task)!.new_obj_1), coming?.At ?? 0);
        if (made is not null && scene.CurrentTime is > 0.1f and < 0.3f) (restored, cameAt) = (made, 0);
        if (restored is null || scene.CurrentTime - cameAt < Growing || Time.Frame % 10 != 0) return;
        var shapes = restored.Object.GetAllBelow<MeshRenderer>().FindAll(shape => camera.Mask.Has(shape.Object.Layer) && shape.Mesh is not null
            && shape.Transform.WorldMatrix.GetDeterminant() > 0);   // what lies in the lake upside down may be hidden
        Vector3[] spots = [.. shapes.SelectMany(SpotsOf)];
        if ((Hiding(spots, Covered, camera, people, restored, 0) ?? Hiding(spots, Crowded, camera, people, restored, 0, name => people.Exists(person => person.Object.Name == name))) is { } thing)
            Tell(scene, $"{restored.Object.Name} has just come, and {thing} hides it", 1, "let that give way, or show it from elsewhere");
    }

    static IEnumerable<Vector3> SpotsOf(MeshRenderer shape)
    {
        var corners = shape.Mesh!.Vertices;
        return Enumerable.Range(1, Spots).Select(i => shape.Transform.ToWorld(corners[corners.Length * i / (Spots + 1)].Position));
    }

    /// <summary>What hides at least such a part of some spots.</summary>
    /// <param name="counts">Says by name what is looked for; all without it.</param>
    static string? Hiding(Vector3[] spots, float part, Camera camera, List<Transform> people, Transform of, float reach, Func<string, bool>? counts = null)
    {
        var hiding = spots.Select(spot => Obstacles.Before(spot, camera, people, of, reach)).OfType<string>().Where(counts ?? (static _ => true)).ToArray();
        return hiding.Length > 0 && hiding.Length >= spots.Length * part ? hiding.GroupBy(static name => name).MaxBy(static group => group.Count())!.Key : null;
    }
}
