using Lua;

/// <summary>Asks the scripts to tell or ask the player something: alerts, questions and toasts. The scripts own the dialogs and the texts.</summary>
/// <remarks>A text is given as it stands, or as a key ("...Enum") that the scripts look up.</remarks>
public static class CommonPopupText
{
    static Pending Alerts => PerWorld<Pending>.Current;

    /// <summary>From now on the scripts hear how far a toast is.</summary>
    public static void Init()
    {
        foreach (var name in new[] { "UI_Toast_Content_Birth", "UI_Toast_Content_Idle", "UI_Toast_Content_Crash" })
            GameEventManager.Instance.RegisterEvent(name, _ => LuaService.Instance?.FireEvent("OnAnimationEventToastSystem", name));
    }

    /// <summary>Shows a message with one button.</summary>
    /// <returns>The number with which the scripts answer.</returns>
    public static int Alert(AlertSystemInfo info)
    {
        var id = ++Alerts.LastId;
        Alerts.Waiting[id] = info;
        var dialog = Texts(info.alignment, info.title, info.titleEnum, info.message, info.messageEnum);
        dialog.Set("priority", info.priority);
        dialog.Set("replacementMap", Table(info.replacementMap));
        dialog.Set("messageErrorCode", info.messageErrorCode);
        dialog.Set("buttonText", info.buttonText);
        dialog.Set("buttonEnum", info.buttonEnum);
        dialog.Set("forceShowInLoading", info.forceShowInLoading);
        dialog.Set("sendEvent", GameEventDefine.COMMONPOPUP_ALERT);
        dialog.Set("sendEventData", new LuaTable { ["id"] = id });
        LuaService.Instance?.FireEvent(LuaEventDefine.GAME_CONFIRM, dialog);
        return id;
    }

    /// <summary>The scripts' answer to an alert; each is answered once.</summary>
    public static void OnAlert(LuaTable? data)
    {
        var id = data?.Get<int>("id") ?? 0;
        if (!Alerts.Waiting.Remove(id, out var info))
        {
            VXDebug.LogError("[CommonPopupText][OnAlert]can't find " + id);
            return;
        }
        Alerts.Shared.alertId = id;
        info.callback?.Invoke(info.callbackArgs ?? Alerts.Shared);
    }

    /// <summary>Asks a question with two buttons. The pressed one raises its event.</summary>
    public static void Confirm(ConfirmSystemInfo info)
    {
        var dialog = Texts(info.alignment, info.title, info.titleEnum, info.message, info.messageEnum);
        dialog.Set("replacementMap", Table(info.replacementMap));
        dialog.Set("confirm", GetButtonLuaTable(info.confirmButtonInfo));
        dialog.Set("cancel", GetButtonLuaTable(info.cancelButtonInfo));
        dialog.Set("picture", info.picture);
        dialog.Set("part", info.part);
        LuaService.Instance?.FireEvent(LuaEventDefine.GAME_CONFIRM, dialog);
    }

    public static LuaTable GetButtonLuaTable(ButtonInfo button)
    {
        var table = new LuaTable();
        table.Set("buttonText", button.buttonText);
        table.Set("sendEvent", button.sendEvent);
        table.Set("sendEventData", button.sendData);
        return table;
    }

    /// <summary>Shows a short notice that goes by itself.</summary>
    /// <param name="replacementMap">What fills the gaps of the text.</param>
    public static void ToastEnumText(string key, Dictionary<string, string>? replacementMap = null)
    {
        var toast = new LuaTable { ["enum"] = key };
        toast.Set("replacementMap", Table(replacementMap));
        LuaService.Instance?.FireEvent(LuaEventDefine.GAME_TOAST, toast);
    }

    /// <summary>For developers: it is only logged.</summary>
    public static void DebugAlert(string message, Transform? transform = null) => VXDebug.LogError(message);

    static LuaTable Texts(int alignment, string? title, string? titleEnum, string? message, string? messageEnum)
    {
        var dialog = new LuaTable();
        dialog.Set("alignment", alignment);
        dialog.Set("title", title);
        dialog.Set("titleEnum", titleEnum);
        dialog.Set("message", message);
        dialog.Set("messageEnum", messageEnum);
        return dialog;
    }

    static LuaTable? Table(Dictionary<string, string>? map)
    {
        if (map is null) return null;
        var table = new LuaTable();
        foreach (var (key, value) in map) table.Set(key, value);
        return table;
    }

    sealed class Pending
    {
        public readonly Dictionary<int, AlertSystemInfo> Waiting = [];

        /// <summary>What callbacks get that bring no argument of their own.</summary>
        public readonly GameEventDefine.AlertEvent Shared = new();
        public int LastId;
    }
}

/// <summary>A message with one button.</summary>
public sealed class AlertSystemInfo
{
    public int priority;
    public int alignment = 4;
    public string? title, titleEnum, message, messageEnum;
    public Dictionary<string, string>? replacementMap;

    /// <summary>What the server answered, for the scripts to explain.</summary>
    public int messageErrorCode;
    public string? buttonText, buttonEnum;
    public bool forceShowInLoading;

    /// <summary>Called when the player has answered, with its arguments or a <see cref="GameEventDefine.AlertEvent"/>.</summary>
    public GameEventHandler? callback;
    public GameEventArgs? callbackArgs;
}

/// <summary>A button of a question: the event that it raises, with its data. An empty text is the usual one.</summary>
public readonly record struct ButtonInfo(string sendEvent, string buttonText = "", LuaTable? sendData = null);

/// <summary>A question with two buttons.</summary>
public record struct ConfirmSystemInfo(
    int alignment, string? title, string? titleEnum, string? message, string? messageEnum, ButtonInfo confirmButtonInfo, ButtonInfo cancelButtonInfo)
{
    /// <summary>What fills the gaps of the texts.</summary>
    public Dictionary<string, string>? replacementMap { get; init; }

    /// <summary>What it is about, above the message.</summary>
    public string? picture { get; init; }

    /// <summary>Two of these become what is on the picture.</summary>
    public string? part { get; init; }

    public static ConfirmSystemInfo CreateEnum(string titleEnum, string messageEnum, ButtonInfo confirmButtonInfo, ButtonInfo cancelButtonInfo) =>
        new(4, null, titleEnum, null, messageEnum, confirmButtonInfo, cancelButtonInfo);
}
