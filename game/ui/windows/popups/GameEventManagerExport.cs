using Lua;

public static class GameEventManagerExport
{
    /// <summary>Raises an event of the game; the answer to an alert goes to whoever has shown it.</summary>
    public static void SendEvent(string eventName, LuaTable? data = null)
    {
        if (eventName == GameEventDefine.COMMONPOPUP_ALERT) CommonPopupText.OnAlert(data);
        else GameEventManager.Instance.RaiseEvent(eventName, new GameEventDefine.LuaToCSharpEventArgs { data = data });
    }
}
