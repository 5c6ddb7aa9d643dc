using System.Numerics;

/// <summary>What a bubble shows.</summary>
public enum FPopChatType { DialogueId, Icon, Text }

/// <summary>Its shape, also small and large.</summary>
public enum FPopChatBgType
{
    Normal = 0, Imagine = 1, Surprised = 2, Guide = 3,
    Normal_S = 100, Imagine_S = 101, Surprised_S = 102,
    Normal_L = 200, Imagine_L = 201, Surprised_L = 202,
}

/// <summary>The side of the speaker that it stands on.</summary>
public enum FPopChatFlipType { Adaptive, Left, Right }

/// <summary>Lets somebody say something in passing, in a bubble that follows them.</summary>
public sealed class FPopChatEvent : FTemporaryEvent
{
    const int None = -1;

    int popupChatId = None;

    /// <summary>Seconds that the bubble takes to come.</summary>
    [Authored] public float FadeTime { get; set; } = 0.2f;
    [Authored] public FPopChatType curPopChatType = FPopChatType.Text;
    [Authored] public FPopChatBgType curPopChatBgType;
    [Authored] public FPopChatFlipType curFlipType;
    [Authored] public Vector2 Delta_Position { get; set; }

    /// <summary>A line, the name of a picture, or a text: the kind says which of them counts.</summary>
    [Authored] public int DialogueID { get; set; }
    [Authored] public string IconPath = "";
    [Authored] public string ChatText = "";

    protected override void Change()
    {
        Sequence.LineSince = At;
        popupChatId = PopupChat.Number();
        if (popupChatId == None) VXDebug.LogError("FPopChatEvent 获取文字气泡Id失败！");
        LuaService.Instance.FireEvent("ShowPopChatScript", popupChatId, FadeTime);
        LuaService.Instance.FireEvent("PopChatScript", popupChatId, (int)curPopChatBgType, (int)curPopChatType, DialogueID, IconPath, ChatText, (int)curFlipType);
    }

    protected override void OnUpdateEvent(float time)
    {
        if (popupChatId >= 0 && Owner is { } speaker) PopupChat.TellPosition(popupChatId, speaker.Get<PopupChat>()?.refPopChatPos ?? speaker.Position, speaker.LocalScale.Y, Delta_Position);
    }

    protected override void Undo()
    {
        Sequence.LineSince = null;
        if (popupChatId >= 0) LuaService.Instance.FireEvent("HidePopScript", popupChatId, true);
    }
}

/// <summary>Lets somebody think: a bubble hangs on their node "think".</summary>
public sealed class FPopChatThinkEvent : FTemporaryEvent
{
    const string Bubble = "Panels/Items/PopChatThink";

    PopChatThink? popChatThink;

    Transform? transThink => TransformUtil.FindAllChilds(Owner, "think") is [var node, ..] ? node : null;

    protected override void OnInit()
    {
        if (transThink is null) VXDebug.LogError($"[FPopChatThinkEvent]找不到think节点 {Owner?.Object.Name}");
    }

    protected override void Change()
    {
        if (transThink is not { } node || ResourceService.Instance.GetResourceLoader(ResourceType.Panel)?.Instantiate(Bubble) is not { } made) return;
        popChatThink = made.GetOrAdd<PopChatThink>();
        popChatThink.transThink = node;
    }

    protected override void Undo() => popChatThink.OrNone()?.Exit();
}
