using static WindowParts;

// Speech bubbles for scripts.
public static partial class LuaGamePlayExport
{
    /// <inheritdoc cref="PopChatTextController.SetMyCurDir"/>
    public static void SetPopChatInfo(uint windowId, int left, int right) => On<PopChatTextController>(windowId)?.SetMyCurDir(left, right);

    // A bubble's place follows from its speaker alone, and its look from its template.
    public static void InitMyCurDir(uint windowId) { }
    public static void SetUISkin(uint id, int skinId) { }
}
