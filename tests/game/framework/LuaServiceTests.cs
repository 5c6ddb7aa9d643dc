/*
 * Checks the life of the script environment: booting, events, timed updates, reloading, unloading
 * and errors. Each test starts a booter script that notes what it is told, drives LuaService from
 * C# and reads the notes back as one string. Errors take two ways: those at startup are logged,
 * those in a fired event reach the caller. The last tests look at how scripts find one another and
 * which system functions they lack.
 */
using Xunit;

namespace Tests.Framework;

public class LuaServiceTests : ScriptTest
{
    [Fact]
    public void Scripts_start_hear_events_and_end()
    {
        // Before Start there is nobody to hear this; it neither fails nor turns up in the notes
        // later.
        Lua.FireEvent("too early");
        Start();
        Lua.FireEvent("eight", 1, 2.5f, true, "five", (uint?)null, 4294967295u, -8);
        Lua.FireEvent(["array", 2, null, "end"]);
        // The last argument limits the bytes passed on: 3 of the 4 arrive, as ABC.
        Lua.FireDataEvent("bytes", 7, [65, 66, 67, 68], 3);
        Assert.Equal("startup; eight 1 2.5 true five nil 4294967295 -8; array 2 nil end; bytes 7 ABC", Heard());

        Run("function FireEvent(name) Note('new', name) end");
        Lua.FireEvent("x");
        Lua.ReloadLua();
        Lua.FireEvent("y");
        // "x" still went to the former function, for a new global FireEvent is picked up by
        // ReloadLua.
        Assert.Equal("x; new y", Heard());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Scripts_are_updated_on_real_time_when_enough_has_passed()
    {
        Start();
        Heard();
        Step(3, 0.02f);
        // Nothing is sent at 0.02 or 0.04 seconds; the time is saved up and passed on as one
        // update of 0.06.
        Assert.Equal("update 0.06 0.06", Heard());
        Time.Scale = 0;
        Step(5, 0.02f);
        // At scale 0 the game's share is zero while real time runs on. Of 0.10 seconds, 0.06 are
        // reported and the rest is still pending.
        Assert.Equal("update 0.00 0.06", Heard());
        Time.Scale = 1;
        Lua.UnLoadLua();
        Step(5, 0.5f);
        Lua.FireEvent("still heard");
        // Unloading ends the updates but not the events.
        Assert.Equal("still heard", Heard());
    }

    [Fact]
    public void A_long_frame_updates_at_once()
    {
        Start();
        Heard();
        Step(1, 0.3f);
        Assert.Equal("update 0.30 0.30", Heard());
    }

    [Fact]
    public void An_error_reaches_whoever_called_and_the_scripts_go_on()
    {
        Start(Recorder + "\nfunction Application_Startup() error('not today') end");
        Assert.StartsWith("Exception in LuaService.StartupScripts Error ", Assert.Single(Errors));
        Assert.Contains("Booter.lua:14: not today", Errors[0]);

        Run("function FireEvent(name) if name == 'bad' then error('no ' .. name) end Note(name) end");
        Lua.ReloadLua();
        var failure = Assert.ThrowsAny<Exception>(() => Lua.FireEvent("bad"));
        Assert.Contains("test.lua:1: no bad", failure.Message);
        Lua.FireEvent("good");
        Assert.Equal("good", Heard());
    }

    [Fact]
    public void Scripts_find_each_other_by_name()
    {
        Write("lua/ui/Panels.lua", "local name = ... return { name = 'panels' }");
        Start();
        Assert.Equal("panels", Run<string>("return require('Panels').name"));
        Assert.True(Run<bool>("return require('Panels') == require('Panels')"));
        Assert.False(Run<bool>("return (pcall(require, 'Nothing'))"));
        Assert.False(Lua.DoFile(""));
        Assert.False(Lua.DoFile("Nothing.lua"));
        // Leaves out the resource messages that begin with this character, then compares the last
        // two.
        Assert.Equal(["DoFile: FileName is empty", "can not load lua file Nothing.lua"], Errors.Where(line => !line.StartsWith('资')).TakeLast(2));
    }

    [Fact]
    public void Scripts_have_no_way_to_the_device()
    {
        Start();
        // Gathers the names that are still reachable; an empty text means that none is.
        Assert.Equal("", Run<string>("""
            local open = {}
            for _, name in ipairs { "io", "debug", "dofile", "loadfile" } do if _G[name] then open[#open + 1] = name end end
            for _, name in ipairs { "execute", "exit", "getenv", "remove", "rename", "tmpname" } do if os[name] then open[#open + 1] = name end end
            return table.concat(open, " ")
            """));
        Assert.True(Run<bool>("return os.time() > 1700000000"));
    }
}
