using coremsg;
using Engine.Content;
using QmNativeCore;
using Tests.Engine;

namespace Tests;

/// <summary>A test that plays the real program with its real content.</summary>
public abstract class GameTest : WorldTest
{
    protected GameTest()
    {
        Assets.Steady = true;
        Begin();
    }

    /// <summary>The program starts, and the title comes.</summary>
    protected static void Begin()
    {
        _ = Scenes.Load("Boot");
        WaitFor("Login");
    }

    /// <summary>Until the player is there and the cover has gone.</summary>
    protected static void WaitFor(string place) => Person.WaitUntil($"the game is at \"{place}\"",
        () => LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() == place && !Person.Sees("Cover"));

    /// <summary>The level is there and waits for the player.</summary>
    protected static bool IsAtRest => NativeCoreImport.Context is { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: true };

    protected static void WaitForMove() => Person.WaitUntil("the level waits for a move", static () => IsAtRest);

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
