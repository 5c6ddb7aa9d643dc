using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using coremsg;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using QmNativeCore;
using tbl;
using Tests.Engine;
using VX.Core.QmCore.Common;
using VX.Game.LevelGuide;
using Wire;

namespace Tests;

/// <summary>A test that plays the real program with its real content.</summary>
public abstract class GameTest : WorldTest
{
    static readonly JsonSerializerOptions Short = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault };

    protected GameTest()
    {
        Assets.Steady = true;
        Day.Hour = 10;   // fireflies and lamps come with the evening
        Begin();
    }

    /// <summary>The program starts, and the title comes.</summary>
    /// <param name="isNew">The player has never been here: the first battle comes before the garden, and its first scene.</param>
    protected static void Begin(bool isNew = false)
    {
        if (!isNew)
        {
            Preferences.SetString(GuideService.First_Guide, "Finish");
            OuesideLevelGuideExport.SkipGuide = true;
            GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, SeeFirstScene);
        }
        _ = Scenes.Load("Boot");
        WaitFor("Login");
    }

    static void SeeFirstScene(GameEventArgs? args)
    {
        var tasks = DataSyncController.Instance.GetLogicData<TaskServiceClientData>();
        if (tasks.LastFinishedTask == 0) tasks.LastFinishedTask = TaskService.INIT_TASK_ID;
    }

    /// <summary>Until the player is there and the cover has gone.</summary>
    protected static void WaitFor(string place) => Person.WaitUntil($"the game is at \"{place}\"",
        () => LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() == place && !Person.Sees("Cover"));

    /// <summary>The level is there and waits for the player.</summary>
    protected static bool IsAtRest => NativeCoreImport.Context is { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: true };

    /// <summary>From the title into the garden, until its people are there.</summary>
    protected static void EnterGarden()
    {
        Person.Click("Play");
        WaitFor("Garden");
        Person.Wait(0.5f);
    }

    /// <summary>Everybody is there whom the story brings into the garden.</summary>
    protected static void Gather()
    {
        var people = Task.WhenAll(TaskService.Instance.taskInfos.gardens[GardenService.Instance.CurrentSelectedGardenId].taskIds.Select(TaskObjectService.LuaCreateNewNpcTaskObjects));
        Person.WaitUntil("everybody is there", () => people.IsCompleted);
    }

    /// <summary>Skips the scene that plays on arrival, and what it asks, which would wait for somebody who reads. Returns whether the garden is the player's.</summary>
    internal static bool HasSeenStory()
    {
        foreach (var way in (string[])["Sheet/Ok", "Sheet/Salutation", "Skip"])   // the name, the letter, and all the rest
        {
            if (!Person.Sees(way)) continue;
            Person.Click(way);
            break;
        }
        return Person.Sees("Ways/Signpost");
    }

    /// <summary>From the garden to the road of levels.</summary>
    protected static void OpenRoad()
    {
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Person.Click("Ways/Signpost");
        Person.Wait(0.5f);
    }

    /// <summary>From the garden into a level of the road; 0 stands for the one that comes next.</summary>
    protected static void EnterLevel(int number = 0)
    {
        if (!Person.Sees("Road")) OpenRoad();
        Person.Click($"Level{(number == 0 ? GameLevelExport.GetReachedIndex() : number)}");
        Person.Wait(0.5f);
        Person.Click("Sheet/Play");
        WaitFor("Battle");
    }

    /// <summary>The same at once, from any place.</summary>
    protected static void Play(int number)
    {
        Run($"require('level').play({number})");
        WaitFor("Battle");
        WaitForMove();
    }

    /// <summary>Where a cell of the level's board is seen.</summary>
    protected static Vector2 PlaceOf(QmVector2 cell) => Camera.Main!.WorldToScreen(VXMapController.Instance!.GetLayoutPosition(cell)).AsVector2();

    protected static void WaitForMove() => Await("the level waits for a move", static () => IsAtRest);

    /// <summary>Plays so many moves of a level, whatever they are good for.</summary>
    protected static void Move(int times = 1)
    {
        using var bot = new BoardPlayer(VXMapController.Instance!);
        var last = GameStaticManager.Instance.LastGameStatics.UseStep + times;
        Await("the moves are made", () =>
        {
            bot.Act();
            return GameStaticManager.Instance.LastGameStatics.UseStep >= last;
        });
    }

    /// <summary>Levels are dealt at random. One that goes astray tells all that was asked of its core, which plays it again in the same way.</summary>
    static void Await(string what, Func<bool> isSo)
    {
        try
        {
            Person.WaitUntil(what, isSo);
        }
        catch (TimeoutException late)
        {
            var asked = Codec.Decode<CoreMultiMsg>(NativeCoreImport.Context.GetRecordMessage());
            throw new TimeoutException($"{late.Message}\nThe core was asked for {JsonSerializer.Serialize(asked, Short)}");
        }
    }

    /// <summary>The player has been taught all that levels teach.</summary>
    protected static void KnowAll()
    {
        var guides = DataSyncController.Instance.GetLogicData<LevelGuideClientData>().Data.InsideLevelGuidePort;
        foreach (var id in TableLevelGuideUtility.Instance.Data.Keys) guides.SetLevelGuideInfo(id, LevelGuideClientData.Inside, true);
    }

    protected static void Run(string script) => LuaService.Instance.Call(LuaService.Instance.LuaEnv!.Load(script, "test")).Run();

    protected static void Press(Key key)
    {
        Input.Post(new InputEvent(InputKind.KeyDown, Key: key));
        Person.Wait(Time.FixedStep);
        Input.Post(new InputEvent(InputKind.KeyUp, Key: key));
        Person.Wait(0.5f);
    }

    public override void Dispose()
    {
        Assets.Steady = false;
        base.Dispose();
    }
}
