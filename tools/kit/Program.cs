/*
 * Drives the real game from outside, in one of two ways. With "make" it plays without a window up
 * to a level and leaves the player's files in a folder. Otherwise it opens a window and obeys
 * lines from the fifo "in", answering in the file "out", where <<done>> marks the end of a batch.
 * Do carries out one command, and mostly lets time pass through Wait, since the world moves only
 * when it is stepped. The folder, the picture counter, the last text read and the answers are
 * shared by the local functions.
 */
using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Bench;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using QmNativeCore;
using coremsg;
using VX.Core.QmCore.Data.TableHelper;
using tbl;

// Must come before the arguments are read as folder, hours and size, which have another meaning
// here.
if (args[0] == "make") return Make.State(args[1], int.Parse(args[2]));

var (folder, hours, size) = (args[1], double.Parse(args[2]), args[3].Split('x').Select(int.Parse).ToArray());
Folders.Persistent = folder + "/data";
// Set before the host is made, so that its start already sees the shifted time, and again
// afterwards, so that the shift holds whatever the start did to the clock.
TimeUtil.DeviceClock = new Ahead(TimeSpan.FromHours(hours));
Engine.Log.Written += (level, text) => { if (level >= LogLevel.Warning) File.AppendAllText(folder + "/log.txt", $"{level}: {text}\n"); };
using var host = new Host(new HostOptions(HostMode.Window, "Tansy", size[0], size[1], "icon/Tansy.png"));
// The window is a private field, reached by its name. Renaming it or TakeEvents still compiles,
// but fails here at the start. The delegate spares Wait the reflection on later calls.
var window = typeof(Host).GetField("window", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(host)!;
var take = window.GetType().GetMethod("TakeEvents")!.CreateDelegate<Action<Action>>(window);
TimeUtil.DeviceClock = new Ahead(TimeSpan.FromHours(hours));
Day.Hour = 9.5f;
_ = Scenes.Load("Boot");
var shots = 0;
// Outlives a single "read", so that the next one does not repeat a text already told.
var last = "";
// Shared and flushed at once, so that another program can follow the answers while this one runs.
using var answers = new StreamWriter(new FileStream(folder + "/out", FileMode.Append, FileAccess.Write, FileShare.ReadWrite)) { AutoFlush = true };
Wait(6);
answers.WriteLine("ready\n<<done>>");
// When a writer closes the fifo, ReadLine gives null and the fifo is opened anew for the next
// writer. Meanwhile the world is not stepped, so the game waits between batches.
while (true)
{
    using var commands = new StreamReader(folder + "/in");   // a fifo; ends when the writer closes it
    while (commands.ReadLine() is { } line)
    {
        if (line == "<<end>>") { answers.WriteLine("<<done>>"); continue; }
        if (line.Trim() == "quit") { Wait(1); World.Renew(); answers.WriteLine("closed\n<<done>>"); return 0; }
        // A command that fails costs one answer, not the session: the first line of the innermost
        // message, cut to 300 characters.
        try { Do(line.Trim()); }
        catch (Exception e) { answers.WriteLine($"! {e.GetBaseException().Message.Split('\n')[0][..Math.Min(300, e.GetBaseException().Message.Split('\n')[0].Length)]}"); }
    }
}

// Seconds are those of the game, passed in fixed steps; how long they really take depends on the
// pauses below.
void Wait(float seconds)
{
    var start = Stopwatch.StartNew();
    for (var gone = 0f; gone < seconds; gone += Time.FixedStep)
    {
        // Counts sixtieths of a second and is true at 0, 15, 30 and so on, which takes the
        // window's events about four times per second of the game.
        if ((int)(gone * 60) % 15 == 0) take(static () => { });
        World.Current.Step(Time.FixedStep);
        if (LevelManager.IsCreated && LevelManager.Instance.InSwitching || NetBusy()) Thread.Sleep(3);
        if (start.Elapsed.TotalSeconds < gone * 0.5) Thread.Sleep(4);   // at most twice as fast as life: the server answers in its own time
    }
}

// Asks IsCreated first, so Instance is not touched before there is one; until then the answer is
// yes.
static bool NetBusy() => !LevelManager.IsCreated || LevelManager.Instance.currentProcedureName() is "Login" or "Home";

// Without a name pictures are numbered 01, 02 and so on; a name given leaves the counter alone.
void Shot(string name)
{
    name = name == "" ? $"{++shots:00}" : name;
    Screen.Read().Save($"{folder}/shots/{name}.png");
    answers.WriteLine($"picture: {folder}/shots/{name}.png");
}

// Takes pixels from the upper left corner, as in a picture, and turns them over for the screen,
// which counts from below: at a height of 960, 120:300 becomes 120, 660. "buttons" tells places in
// the same form.
Vector2 At(string text) { var p = text.Split(':'); return new(float.Parse(p[0]), Screen.Height - float.Parse(p[1])); }

void Do(string line)
{
    // Splits at the first space only, so that a script or name in the rest keeps its own spaces.
    var (word, rest) = line.Split(' ', 2) is [var w, var r] ? (w, r) : (line, "");
    switch (word)
    {
        case "": return;
        case "click": Person.Click(rest); Wait(1); break;
        case "at": Person.Click(At(rest)); Wait(1); break;
        case "tap":
            var parts = rest.Split(' ');
            Person.Click(At(parts[0]));
            for (var i = 1; i <= 6; i++) { Shot($"{(parts.Length > 1 ? parts[1] : "tap")}-{i}"); Wait(0.25f); }
            break;
        case "drag": var two = rest.Split('>'); Person.Drag(At(two[0]), At(two[1]), 0.4f); Wait(0.7f); break;
        case "wait": Wait(float.Parse(rest)); break;
        case "shot": Shot(rest); break;
        case "say": answers.WriteLine(string.Join(" | ", Person.Reads())); break;
        case "buttons":
            foreach (var button in Scenes.FindAll<Button>().Where(b => b.IsInteractable && Person.Shows(b.Object)))
            {
                var place = Person.PlaceOf(button.Object);
                if (place.X < 0 || place.Y < 0 || place.X > Screen.Width || place.Y > Screen.Height) continue;
                // A button counts only if what lies uppermost at its place belongs to it, which
                // leaves out those covered by a panel.
                var under = Person.Under(place);
                if (under is null || under.GetAbove<Button>() != button) continue;
                var text = string.Join(" ", Scenes.FindAll<Text>().Where(t => t.IsRunning && t.Object.GetAbove<Button>() == button).Select(t => t.IsLiteral ? t.Content : Texts.Of(t.Content)));
                answers.WriteLine($"{place.X:0}:{Screen.Height - place.Y:0}  {button.Object.Name}  {text}");
            }
            break;
        case "esc": Road.Escape(); Wait(1); break;
        case "next": StoryReader.Answer(); Wait(0.6f); answers.WriteLine(string.Join(" | ", Person.Reads())); break;
        case "read":   // a whole scene of the story, line by line
            // Seconds without a scene. Reading ends after 3 of them, so a short gap between two
            // scenes does not end it, or after 180 seconds in all.
            var quiet = 0f;
            for (var waited = 0f; waited < 180 && quiet < 3; )
            {
                var now = string.Join(" | ", Person.Reads());
                if (now != last && StoryReader.Scene is not null) answers.WriteLine(last = now);
                if (rest != "" && StoryReader.Scene is { IsPlaying: false } && now != last) Shot("");
                if (StoryReader.Scene is { IsPlaying: false }) StoryReader.Answer();
                quiet = StoryReader.Scene is null ? quiet + 0.5f : 0;
                Wait(0.5f); waited += 0.5f;
            }
            break;
        case "bot":    // plays the level that runs to its end; with a number so many moves
            var moves = rest == "" ? int.MaxValue : int.Parse(rest);
            Time.IsHurried = rest == "";
            using (var bot = new BoardPlayer(VXMapController.Instance!))
                for (var waited = 0f; waited < 1200 && moves > 0; waited += Time.FixedStep)
                {
                    if (LevelManager.Instance.currentProcedureName() != "Battle") break;
                    // The first three seconds are left out of this test, so a state that is still
                    // Invalid at the beginning does not end the play.
                    if (waited > 3 && GameControllerManager.Instance.CurrentState == QmGameController.RunningState.Invalid && Person.Sees("Sheet/Next")) break;
                    if (Person.Sees("Sheet/Buy") && NativeCoreImport.Context.State == (uint)QmEnumLevelStateType.EN_ELST_FAILED) { answers.WriteLine("out of moves"); break; }
                    if (NativeCoreImport.Context.IsStable) { var before = NativeCoreImport.Context.State; bot.Act(); if (rest != "" && (waited % 1) < Time.FixedStep) moves--; }
                    // Steps the world directly instead of through Wait, so no pause holds it to
                    // the pace of the server.
                    World.Current.Step(Time.FixedStep);
                }
            Time.IsHurried = false;
            Wait(2);
            break;
        case "win": Road.Run("LuaGamePlayExport.QmCoreRequestJumpSuccess()"); for (var i = 0; i < 60 && !Person.Sees("Sheet/Next"); i++) Wait(0.5f); Wait(2); break;
        case "lua": Road.Run(rest); Wait(1); break;
        case "place": answers.WriteLine($"{LevelManager.Instance.currentProcedureName()}, level {GameLevelExport.GetReachedIndex()}, {PlayerController.Instance.Money} coins, {PlayerController.Instance.Star} stars"); break;
        default: answers.WriteLine("? " + line); break;
    }
}

sealed class Ahead(TimeSpan hours) : TimeProvider
{
    /// <summary>
    /// System is here the static property of TimeProvider, not the namespace. Local time is derived
    /// from this value and shifts along; timestamps and timers do not.
    /// </summary>
    public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + hours;
}

static class Make
{
    /// <summary>A player who has played as people do until a level: five levels a day, the story as soon as it can be paid, the home furnished.</summary>
    public static int State(string folder, int level)
    {
        Folders.Persistent = folder;
        using var host = new Host(new HostOptions(HostMode.None));
        (OwnServer.IsWanted, Assets.Steady) = (true, true);
        Road.Come();
        var played = 0;
        // Goes by the level reached, not by the rounds played: a round that does not raise it is
        // simply followed by another.
        while (GameLevelExport.GetReachedIndex() < level)
        {
            UsualPlay.Do("level", () => _ = Road.Play(GameLevelExport.GetReachedIndex()));
            // Takes the first task that is not complete, and stops at one that costs more stars
            // than there are, even if a later one were cheaper.
            while (TableTaskUtility.Instance.Data.Values.FirstOrDefault(static task => TaskService.GetTaskStatus(task.id) != (int)kTaskStatus.Complete) is { } next && next.consume_star <= StoryBot.Stars)
            {
                var had = StoryBot.Stars;
                UsualPlay.Do(next.name, () => { StoryBot.Play("", next.id); StoryBot.ReadToTheEnd(); StoryReader.FinishAllBefore(next.id + 1); });
                // If no star was spent, the same task could come up again without end, so play
                // goes on with the next level.
                if (StoryBot.Stars == had) break;
            }
            Console.WriteLine($"level {GameLevelExport.GetReachedIndex()}, {StoryBot.Stars} stars, {PlayerController.Instance.Money} coins");
            if (++played % 5 == 0) { Furnish(); Road.ComeBack(); }
        }
        // Marks the guides whose levels all lie below the target: one for levels 3 and 7 is marked
        // at 8, but not at 7.
        foreach (var guide in TableOutsideLevelGuideUtility.Instance.Data.Values.Where(guide => guide.check_id_list.All(id => id < level))) OuesideLevelGuideExport.AddLevelGuide(guide.id, 2, true);
        Person.Wait(1);
        // Files are saved only once nothing waits for the server any more. The short sleep gives
        // it real time to answer, as steps alone pass too fast.
        Person.WaitUntil("the server knows all", static () => { Thread.Sleep(5); return !DataSyncController.Instance.AnyValidationData(); }, 600);
        PlayerFiles.Current.Save();
        World.Renew();
        return 0;
    }

    static void Furnish() => UsualPlay.Do("home", () =>
    {
        Homes.Enter();
        Person.Wait(3);
        // Works on a copy, since putting a piece down may change the bag during the loop.
        foreach (var piece in PlayerController.Instance.BagData.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture).ToArray())
        {
            HomeExport.EnterAssembling();
            Person.Wait(0.5f);
            // Confirms only what found a place; assembling is left in either case, so the next
            // piece starts afresh.
            if (HomeExport.PutFurniture(piece.id)) { Person.Wait(0.3f); HomeExport.ConfirmChanges(); Person.Wait(0.5f); Thread.Sleep(30); }
            HomeExport.ExitAssembling();
            Person.Wait(0.5f);
        }
    });
}
