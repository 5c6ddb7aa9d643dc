using Engine.Content;
using Lua;

namespace Vxf;

/// <summary>Runs the scripts: starts them with "Booter.lua", updates them, and is the one road on which the game tells them anything.</summary>
/// <remarks>An error in a script leaves the call into it as an exception. Whatever changes state around a call needs a finally.</remarks>
public sealed class LuaService : Singleton<LuaService>
{
    /// <summary>Scripts are updated when more than this has passed: fewer than twenty times a second.</summary>
    const float LuaUpdateDeltaMin = 0.05f;

    LuaFunction? mApplicationStartup, mApplicationUpdate, mApplicationShutdown, mFireEvent;
    ResourceLoader? luaLoader;
    Thread? _mainThread;
    float mDeltaTime, mUnscaledDeltaTime;

    public LuaState? LuaEnv { get; set; }

    /// <summary>The scripts that LuaExport.GetSysFiles lists for a path.</summary>
    public Dictionary<string, List<DataFile>> LuaGetFiles { get; } = [];

    public void Init()
    {
        if (LuaEnv is not null) return;
        _mainThread = Thread.CurrentThread;
        LuaEnv = LuaEnvironment.Create();
        (mDeltaTime, mUnscaledDeltaTime) = (0, 0);
        luaLoader = ResourceService.Instance.GetResourceLoader(ResourceType.LuaScript);
        StartupScripts();
    }

    /// <summary>An error in the boot script reaches the caller; one in what follows is logged, and the host lives on.</summary>
    public void StartupScripts()
    {
        DoFile("Booter.lua");
        try
        {
            ReloadLua();
            Call(mApplicationStartup ?? throw new InvalidOperationException("The scripts define no Application_Startup.")).Run();
        }
        catch (Exception failure)
        {
            VXDebug.LogError("Exception in LuaService.StartupScripts Error " + failure);
        }
    }

    public void LoadLuaFileAsync() => StartupScripts();

    public bool DoFile(string fileName)
    {
        if (Load(fileName, nameof(DoFile)) is not { } script) return false;
        Call(script).Run();
        return true;
    }

    /// <summary>The script as a function that has not run.</summary>
    public LuaFunction? LoadFile(string fileName) => Load(fileName, nameof(LoadFile));

    LuaFunction? Load(string fileName, string caller)
    {
        if (string.IsNullOrEmpty(fileName))
        {
            Log.Error(caller + ": FileName is empty");
            return null;
        }
        if (luaLoader is null) throw new InvalidOperationException("Scripts need their resource loader: ResourceService.Initialize comes first.");
        if (luaLoader.Load(fileName) is not DataFile script)
        {
            Log.Error($"can not load lua file {fileName}");
            return null;
        }
        VXDebug.Log($"{caller} {fileName}");
        return LuaEnv!.Load(script.Text, "@" + fileName);
    }

    /// <summary>Reads the four functions anew that the scripts give the game.</summary>
    public void ReloadLua()
    {
        mApplicationStartup = Global("Application_Startup");
        mApplicationUpdate = Global("Application_Update");
        mApplicationShutdown = Global("Application_Shutdown");
        mFireEvent = Global("FireEvent");
    }

    /// <summary>Stops updating the scripts; they still hear events.</summary>
    public void UnLoadLua() => mApplicationStartup = mApplicationUpdate = mApplicationShutdown = null;

    public void ShutdownScripts()
    {
        Call(mApplicationShutdown).Run();
        UnLoadLua();
    }

    /// <summary>A function that the scripts have made global, or none.</summary>
    public LuaFunction? Global(string name) => LuaEnv?.Environment[name].TryRead<LuaFunction>(out var function) == true ? function : null;

    public LuaCall Call(LuaFunction? function) => new(LuaEnv, function);

    protected override void OnUpdate()
    {
        if (LuaEnv is null) return;
        _mainThread = Thread.CurrentThread;   // another one than at the start, when the window has opened meanwhile
        mDeltaTime += Time.Delta;
        mUnscaledDeltaTime += Time.RealDelta;
        if (mUnscaledDeltaTime <= LuaUpdateDeltaMin) return;
        var (delta, unscaled) = (mDeltaTime, mUnscaledDeltaTime);
        (mDeltaTime, mUnscaledDeltaTime) = (0, 0);
        CallUpdate(mApplicationUpdate, delta, unscaled);
    }

    void CallUpdate(LuaFunction? update, float delta, float unscaled) => Call(update).With((double)delta).With((double)unscaled).Run();

    protected override void OnRelease()
    {
        try
        {
            ShutdownScripts();
        }
        finally
        {
            UnLoadLua();
            LuaReplaceable.GiveBackAll();
            LuaEnv?.Dispose();
            LuaEnv = null;
        }
    }

    /// <summary>A new table to fill for the scripts; none while there are none.</summary>
    public LuaTable? NewTable() => LuaEnv is null ? null : new LuaTable();

    public bool IsInMainThread() => _mainThread is null || _mainThread == Thread.CurrentThread;

    LuaCall Event => Call(mFireEvent);

    /// <summary>Tells the scripts that something happened: the name of the event, then up to seven values.</summary>
    public void FireEvent<T1>(T1 a1) => Event.With(a1).Run();
    public void FireEvent<T1, T2>(T1 a1, T2 a2) => Event.With(a1).With(a2).Run();
    public void FireEvent<T1, T2, T3>(T1 a1, T2 a2, T3 a3) => Event.With(a1).With(a2).With(a3).Run();
    public void FireEvent<T1, T2, T3, T4>(T1 a1, T2 a2, T3 a3, T4 a4) => Event.With(a1).With(a2).With(a3).With(a4).Run();
    public void FireEvent<T1, T2, T3, T4, T5>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5) => Event.With(a1).With(a2).With(a3).With(a4).With(a5).Run();

    public void FireEvent<T1, T2, T3, T4, T5, T6>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6) =>
        Event.With(a1).With(a2).With(a3).With(a4).With(a5).With(a6).Run();

    public void FireEvent<T1, T2, T3, T4, T5, T6, T7>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7) =>
        Event.With(a1).With(a2).With(a3).With(a4).With(a5).With(a6).With(a7).Run();

    public void FireEvent<T1, T2, T3, T4, T5, T6, T7, T8>(T1 a1, T2 a2, T3 a3, T4 a4, T5 a5, T6 a6, T7 a7, T8 a8) =>
        Event.With(a1).With(a2).With(a3).With(a4).With(a5).With(a6).With(a7).With(a8).Run();

    public void FireEvent(object?[] eventParams)
    {
        var call = Event;
        foreach (var value in eventParams) call.With(value);
        call.Run();
    }

    /// <summary>Hands over bytes, which scripts see as a string of them.</summary>
    public void FireDataEvent(string eventName, int id, byte[] data, int len)
    {
        if (mFireEvent is null) VXDebug.LogWarning("Lua FireEvent function is nil!");
        else Event.With(eventName).With(id).With(data[..len]).Run();
    }

    public void SendPanelMessage(string eventName, uint panelId, uint windowId, string message) => FireEvent(eventName, panelId, windowId, message);

    public void SendPanelMessage(string eventName, uint panelId, uint windowId, string message, uint first, uint second) =>
        FireEvent(eventName, panelId, windowId, message, first, second);

    public void SendPanelMessage(string eventName, uint panelId, uint windowId, string message, float first, float second) =>
        FireEvent(eventName, panelId, windowId, message, first, second);

    public void SendPanelMessage(string eventName, uint panelId, uint windowId, string message, bool value) =>
        FireEvent(eventName, panelId, windowId, message, value);

    public void SendPanelMessage(string eventName, uint panelId, uint windowId, string message, float value) =>
        FireEvent(eventName, panelId, windowId, message, value);
}
