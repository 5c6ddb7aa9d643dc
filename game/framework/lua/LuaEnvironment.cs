using Lua;
using Lua.Platforms;
using Lua.Standard;

namespace Vxf;

/// <summary>The world that scripts run in: the language's own libraries without the device, and the game's exports.</summary>
static class LuaEnvironment
{
    /// <summary>What reaches files or other programs. Scripts read and write through LuaExport, which stays in the game's folders.</summary>
    static readonly string[] Withheld = ["dofile", "loadfile"];
    static readonly string[] SafeOfSystem = ["clock", "date", "difftime", "time"];

    public static LuaState Create()
    {
        var state = LuaState.Create(LuaPlatform.Default with { TimeProvider = TimeUtil.DeviceClock });
        state.OpenBasicLibrary();
        state.OpenBitwiseLibrary();
        state.OpenCoroutineLibrary();
        state.OpenMathLibrary();
        state.OpenModuleLibrary();
        state.OpenOperatingSystemLibrary();
        state.OpenStringLibrary();
        state.OpenTableLibrary();

        var globals = state.Environment;
        foreach (var name in Withheld) globals[name] = LuaValue.Nil;
        var system = globals["os"].Read<LuaTable>();
        var safe = new LuaTable();
        foreach (var name in SafeOfSystem) safe[name] = system[name];
        globals["os"] = safe;
        globals["print"] = new LuaFunction("print", Print);

        state.ModuleLoader = new Modules();
        LuaExports.Install(state);
        return state;
    }

    static ValueTask<int> Print(LuaFunctionExecutionContext call, CancellationToken end)
    {
        VXDebug.Log(string.Join('\t', call.Arguments.ToArray().Select(static value => value.ToString())));
        return new(call.Return());
    }

    /// <summary>Lets <c>require "Name"</c> find the script "Name.lua".</summary>
    sealed class Modules : ILuaModuleLoader
    {
        public bool Exists(string moduleName) => LuaLoader.Load(moduleName + ".lua", out _) > 0;

        public ValueTask<LuaModule> LoadAsync(string moduleName, CancellationToken cancellationToken = default)
        {
            LuaLoader.Load(moduleName + ".lua", out var script);
            return new(new LuaModule("@" + moduleName + ".lua", script!));
        }
    }
}
