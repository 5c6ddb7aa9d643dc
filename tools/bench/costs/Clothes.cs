/*
 * Plays the game offscreen, first in its dressing room and then in its garden, and prints what
 * changes of clothes cost in time and memory. Measure runs Change twice over one list, so that the
 * second pass shows pieces that have been worn before. Time and MeasurePortrait both rely on
 * TimeFrame, which steps the world once and waits for the card. The picture times must come before
 * SilentCard.Use, as they need a card that draws.
 */
using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using tbl;
using Vxf;

namespace Bench;

/// <summary>Measures what people wear: how soon a change shows, also in levels and panels, what many changes and pictures leave behind, and a garden with a crowd in it.</summary>
static class Clothes
{
    const int Times = 100, Crowd = 20;
    const int Many = 600;   // triangles for one thing to wear

    /// <summary>
    /// Read anew at each use and expected to be there: Measure opens the dressing room before the
    /// first use, and nothing after OutMakeupFree asks for it.
    /// </summary>
    static MakeUpBase Room => MakeUpService.Instance.MakeupBase!;

    [Word("clothes", Purpose.Cost, "what a change of clothes and a crowd cost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        (OwnServer.IsWanted, Assets.Steady) = (false, true);
        Road.BeginAtTitle();
        Person.Click("Play");
        Road.WaitFor("Garden");
        Road.Run("GameCinematicExport.SkipMainToFrameEnd()");
        Person.Wait(2);
        Console.WriteLine($"The dressing room at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}");
        MakeUpExport.CommSceneOpenFreeMakeup();
        Person.Wait(1);
        var things = ClothingConfigUtility.Instance.Data.Values.Where(static thing => thing.roleId.Count == 0).ToList();
        foreach (var thing in things)
            if (TrianglesOf(thing) is > Many and var triangles) Console.WriteLine($"    {thing.prefab,-30} {triangles,5} triangles");
        Change(things, "the first time");
        Change(things, "again");
        Screen.Resize(108, 192);   // small pictures are quickly drawn
        MeasureMemory(things);
        Screen.Resize(540, 960);

        Road.Run("MakeUpExport.ChangeEv() MakeUpExport.OutMakeupFree()");
        Person.Wait(1);
        MeasurePortrait([.. things.Where(static thing => thing.prefab.StartsWith("people/hair/"))]);
        Gardens.MeasurePictures("The garden");
        // The argument is a difference: with 5 already there, 15 are asked for.
        var come = TestManger.Instance.setCharacterCount(Crowd - Scenes.FindAll<FakeIKController>().Count);
        Person.WaitUntil("the crowd is there", () => come.IsCompleted);
        var crowd = $"The garden with {Crowd} people and animals";
        Gardens.MeasurePictures(crowd);
        SilentCard.Use();
        Gardens.MeasureOwnShare(crowd);
    }

    /// <summary>
    /// Three indices make a triangle, and hidden parts count, too. A mesh with 1800 indices has 600
    /// triangles, which is not above Many and so is not listed.
    /// </summary>
    static int TrianglesOf(ClothingConfig thing) =>
        thing.prefab == "" ? 0 : Assets.Load<SceneObject>(thing.prefab)!.GetAllBelow<SkinnedMeshRenderer>(inactiveToo: true).Sum(static part => part.Mesh?.Indices.Length ?? 0) / 3;

    /// <summary>The time until a change is seen, and the work of the change alone, which other programs on the machine hardly alter.</summary>
    static void Change(List<ClothingConfig> things, string when)
    {
        var all = things.ConvertAll(Time);
        Print($"a change, {when}", 100, all.ConvertAll(static one => (one.Took, one.Name)));
        Print("  itself", double.PositiveInfinity, all.ConvertAll(static one => (one.Work, one.Name)));
    }

    /// <summary>
    /// Sorts the list it is given in place, by time and then by name. The median is the upper
    /// middle one: index 2 of 4 as well as of 5. It needs two entries at least, since the two
    /// slowest are named.
    /// </summary>
    static void Print(string what, double bar, List<(double Took, string Name)> all)
    {
        all.Sort();
        Bars.Tell(what, all[all.Count / 2].Took, "ms", bar, more: $"at most {all[^1].Took:0} ms: {all[^1].Name}, then {all[^2].Took:0} ms: {all[^2].Name}");
    }

    static (double Took, double Work, string Name) Time(ClothingConfig thing)
    {
        var (start, worked) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
        Room.ChangePart(thing.id, true);
        // Read before the frame is stepped, so updating and drawing count in Took alone. The
        // processor time is that of all threads in the process.
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds;
        _ = TimeFrame();
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, work, thing.clothingName);
    }

    /// <summary>The pictures of the player for levels and panels are taken anew after each change.</summary>
    static void MeasurePortrait(List<ClothingConfig> hair)
    {
        var (who, clothes, usual, longest) = (MakeUpService.GetMainNPCId(), MakeUpService.Instance, new List<double>(), new List<double>());
        foreach (var thing in hair)
        {
            // The change is made to a copy, which has no effect on the saved outfit until
            // SaveMakeUp gets it.
            var outfit = clothes.GetMakeUpDataCopy(who);
            MakeUpService.ChangePartReal(thing.id, outfit);
            clothes.SaveMakeUp(who, outfit, clothes.GetClothingTextureIndexCopy(who), who, sendServ: false);
            // Taken before Renew is called, as the frame to compare with.
            usual.Add(TimeFrame());
            var taken = new List<double>();
            // Steps frames until the new pictures are ready and keeps the slowest: 4, 19 and 5 ms
            // give 19. Max throws on an empty list, so Renew has to be still at work when it
            // returns.
            for (var pictures = PlayersPortrait.Renew(); !pictures.IsCompleted;) taken.Add(TimeFrame());
            longest.Add(taken.Max());
        }
        (usual, longest) = ([.. usual.Order()], [.. longest.Order()]);
        Bars.Tell("new pictures of the player, the longest frame", longest[hair.Count / 2], "ms", double.PositiveInfinity,
            more: $"at most {longest[^1]:0} ms; a usual one takes {usual[hair.Count / 2]:0} ms");
    }

    static double TimeFrame()
    {
        var start = Stopwatch.GetTimestamp();
        World.Current.Step(Engine.Time.FixedStep);
        // Drawing commands are only queued, so without this wait the time would leave out what the
        // card still has to do.
        Card.Current!.Gl.Finish();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void MeasureMemory(List<ClothingConfig> things)
    {
        // One image serves all rounds, so it adds the same to each line of the table.
        var photo = new SceneObject("Photograph", PanelService.PanelRoot!.Transform, rectangle: true).Add<RawImage>();
        Console.WriteLine($"  {"",-22}{Holdings.Heading}");
        for (var round = 0; round < 3; round++)
        {
            for (var i = 0; i < Times; i++)
            {
                // Steps of 7 mix the order: of 30 things it takes 0, 7, 14, 21, 28, 5. All get
                // their turn only if their number is no multiple of 7 and at most Times.
                Room.ChangePart(things[i * 7 % things.Count].id, true);
                Person.Wait(Engine.Time.FixedStep);
            }
            Print($"{Times} changes");
            for (var i = 0; i < Times; i++)
            {
                PopularityService.Instance.InitMakeUpBase(photo);
                Person.WaitUntil("the portrait is there", () => photo.Enabled);
                PopularityService.Instance.RelasePopularityMakeupBase();
                PhotoShoot.Current.Begin();
                PhotoShoot.Current.Take();
                Person.Wait(0.2f);
                PhotoShoot.Current.End();
            }
            Print($"{Times} portraits, photos");
        }
        photo.Object.DestroyNow();
    }

    static void Print(string after) => Console.WriteLine($"  {after,-22}{Holdings.Take()}");
}
