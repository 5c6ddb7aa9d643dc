/*
 * Raises a game event for a script with its table wrapped; the handlers run before the call
 * returns.
 */
using Lua;

public static class GameEventManagerExport
{
    public static void SendEvent(string eventName, LuaTable data) =>
        GameEventManager.Instance.RaiseEvent(eventName, new GameEventDefine.LuaToCSharpEventArgs { data = data });
}
