using Lua;

namespace Vxf;

/// <summary>Holds on to the scripts' environment for whoever loads scripts anew.</summary>
public sealed class LuaReloadService : Singleton<LuaReloadService>
{
    public LuaState? mLuaEnv { get; private set; }

    public void Init() => mLuaEnv ??= LuaService.Instance.LuaEnv;
}
