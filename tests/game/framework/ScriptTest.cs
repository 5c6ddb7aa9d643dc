using Tests.Engine.Content;
using Xunit;

namespace Tests.Framework;

/// <summary>A test with scripts of its own. Scripts note what they hear with <c>Note(...)</c>.</summary>
public abstract class ScriptTest : ContentTest
{
    /// <summary>Notes every event and update.</summary>
    protected const string Recorder = """
        heard = {}
        function Note(...) heard[#heard + 1] = table.concat({...}, " ") end
        function Heard() local all = table.concat(heard, "; ") heard = {} return all end
        local function Texts(...)
            local texts = {...}
            for i = 1, select("#", ...) do texts[i] = tostring(texts[i]) end
            return table.unpack(texts)
        end
        function FireEvent(...) Note(Texts(...)) end
        function Application_Startup() Note("startup") end
        function Application_Update(delta, real) Note(string.format("update %.2f %.2f", delta, real)) end
        function Application_Shutdown() end

        """;

    protected static LuaService Lua => LuaService.Instance;

    /// <summary>What the test's content holds besides the scripts.</summary>
    protected virtual void Fill() { }

    protected void Start(string booter = Recorder)
    {
        Fill();
        Write("lua/Booter.lua", booter);
        Assert.Equal("", Mistakes(Build()));
        ResourceService.Instance.Initialize();
        Lua.Init();
    }

    /// <summary>Runs a piece of script and takes its first result.</summary>
    protected static T? Run<T>(string script) => Lua.Call(Lua.LuaEnv!.Load(script, "@test.lua")).Run<T>();

    protected static void Run(string script) => Run<object>(script);

    protected static string? Heard() => Run<string>("return Heard()");
}
