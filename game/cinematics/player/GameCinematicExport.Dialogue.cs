using Engine.Motion;
using Lua;
using tbl;

// What scripts do while characters of a scene speak.
public static partial class GameCinematicExport
{
    const int Behind = 0, InFront = 2;

    static readonly GameEventDefine.SelectCinematicEventArgs chosen = new();

    /// <summary>Fills in the lines among which the player chooses when this one comes; none where it is simply said.</summary>
    public static void GetDialogueOptions(int groupId, int dialogueId, LuaTable options)
    {
        if (DialogueGroupUtility.Instance.Get(groupId) is not { } group) return;
        foreach (var line in DialogueBranches.Options(DialogueBranches.Of(group), dialogueId)) options.Set(options.ArrayLength + 1, line);
    }

    /// <summary>The conversation goes on with what follows this line.</summary>
    public static void SelectCinematic(int dialogueId)
    {
        chosen.dialogueId = dialogueId;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnSelectCinematic, chosen);
    }

    /// <summary>Somebody in the world speaks for so many seconds: the others look there and listen, and "OnSpeakerSeen" tells where the head is in the picture. An empty name ends that.</summary>
    public static void Speak(string name, float seconds)
    {
        var speaker = name == "" ? null : WorldSurroundings.Current.FindCharacter(name);
        var (head, face) = speaker is null ? default : (TransformUtil.FindFirstChild(speaker, "Bip001 Head"), speaker.Get<Expression>());
        foreach (var other in AgentService.Instance.Agents)
        {
            if (other.Transform == speaker) continue;
            other.Get<FakeIKController>()?.lookTarget = head;
            other.Get<Expression>()?.Listen(face);
        }
        face?.Talk(seconds);
        Service.LookFor(head);
    }

    /// <summary>Gives the drawn portrait of a window its colours back, whatever is asked for.</summary>
    public static void SetCinematicPortraitGrey(uint windowId, bool grey)
    {
        if (PanelService.GetWindowObject(windowId) is not { } window) VXDebug.LogError($"[GameCinematicExport][SetCinematicPortraitGrey]can't find window {windowId}");
        else window.GetOrAdd<CinematicPortraitGrey>().SetGrey(window.GetBelow<Skeleton>()?.Transform ?? window.Transform, false);
    }

    /// <summary>Brings a portrait behind the one that speaks, or before the others.</summary>
    public static void SetCinematicPortraitGreyByLayer(uint windowId, bool grey)
    {
        if (PanelService.GetWindowObject(windowId) is not { } window) VXDebug.LogError($"[GameCinematicExport][SetCinematicPortraitGreyByLayer]can't find window {windowId}");
        else window.GetOrAdd<UIOrderControlAnimatable>().SortingOrder = grey ? Behind : InFront;
    }
}
