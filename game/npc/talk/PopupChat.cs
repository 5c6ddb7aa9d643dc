using System.Numerics;
using System.Text.Json;
using Engine.Drawing;
using tbl;

/// <summary>Lets a character speak in bubbles, which scripts draw: one text after another, or an icon.</summary>
public sealed class PopupChat : Component
{
    const int IconBubble = 1, TextBubble = 2;
    const int Left = 1, Right = 2;
    const float FaceBelowBubble = 0.59f, FaceRadius = 0.45f;

    static readonly GameEventDefine.PopupChatUpdatePositionEventArgs speaker = new();

    enum State { None, Show, Switch }

    /// <summary>In seconds: how long a bubble takes to come, how long each text stands, and the pause between two.</summary>
    [Authored] public float fadeTime = 0.8f;
    [Authored] public float showTime = 3.5f;
    [Authored] public float switchTime = 0.5f;

    /// <summary>Where the bubble stands; without it, so far from the character, who may be small: then so is the way.</summary>
    [Authored] public Transform? refPopChatTransform;
    [Authored] public float popChatOffsetX;
    [Authored] public float popChatOffsetY = 1.4f;
    [Authored] public float popChatOffsetZ;

    static List<PopupChat> All => PerWorld<List<PopupChat>>.Current;

    AIUnit? currentUnit;
    List<string> popupTextList = [];   // empty for an icon
    int currentPopupTextIndex, popupChatId = -1;
    float elapsed;
    bool isInterrupted;   // nobody has read the line yet, so it outlasts what goes with it
    State state;

    public Vector3 refPopChatPos => refPopChatTransform.OrNone()?.Position ?? Transform.Position + new Vector3(popChatOffsetX, popChatOffsetY, popChatOffsetZ) * Transform.LocalScale.Y;

    /// <summary>Says what the unit has to say, unless something is said already.</summary>
    public void ShowPopup(AIUnit unit)
    {
        if (currentUnit is not null || IsHidden || IsChatting && (AgentService.Instance.IsQuiet || !IsWellInSight || IsAnotherHeard)) return;
        var texts = unit.popup_icon_id != 0 ? [] : GetRandomPopupText(unit) is { Length: > 0 } text ? [text] : CollectTextFromJson(unit.order_popup_text_json);
        if (texts.Count == 0 && unit.popup_icon_id == 0) return;
        (currentUnit, popupTextList, currentPopupTextIndex) = (unit, texts, 0);
        if (AgentService.Instance.IsQuiet) state = State.Switch;
        else Show();
    }

    /// <summary>A scene of the story plays without them.</summary>
    bool IsHidden => AgentService.Instance.IsStoryPlaying || Camera.Main is { } camera && !camera.Mask.Has(Object.Layer);

    /// <summary>Does what everybody does all day; answers and scenes are something else.</summary>
    bool IsChatting => Get<Agent>()?.Brain.GetFirstGoal() is GoalFinishGroup { Group.type: 0 };

    /// <summary>Two who talk at once about different things are hard to follow.</summary>
    bool IsAnotherHeard
    {
        get
        {
            foreach (var agent in AgentService.Instance.Agents)
                if (agent.IsStaging || agent.Get<PopupChat>() is { IsHeard: true } other && other != this) return true;
            return false;
        }
    }

    /// <summary>Whoever has more to tell lets others finish.</summary>
    public static bool IsAnybodyHeard
    {
        get
        {
            foreach (var agent in AgentService.Instance.Agents)
                if (agent.Get<PopupChat>() is { IsHeard: true }) return true;
            return false;
        }
    }

    /// <summary>Neither at the edge of the window nor behind anything.</summary>
    bool IsWellInSight => IsInSight && !StandingRoom.IsBehindButtons(Transform.Position) && !CameraOcclusionDetection.IsHidden(Transform.Position);

    /// <summary>A bubble stands above them.</summary>
    public bool IsTalking => state != State.None;

    bool IsHeard => IsTalking && IsRunning && IsInSight;

    bool IsInSight => Camera.Main?.WorldToScreen(refPopChatPos) is { Z: > 0 } at && at.X > 0 && at.X < Screen.Width && at.Y > 0 && at.Y < Screen.Height;

    /// <summary>The unit is over. What somebody says for another reason, such as a greeting, goes on.</summary>
    public void HidePopup(AIUnit unit)
    {
        if (currentUnit == unit && !isInterrupted && !AgentService.Instance.IsQuiet) HidePopup();
    }

    public void HidePopup()
    {
        if (LuaService.IsQuiting) return;
        Tell("HidePopScript", false);
        (state, currentUnit) = (State.None, null);
    }

    void Show()
    {
        (state, elapsed, isInterrupted) = (State.Show, 0, false);
        if (popupChatId < 1) popupChatId = Number();
        if (popupChatId < 1) VXDebug.LogError($"PopupChat {Object.Name} 获取文字气泡Id失败！");
        Tell("ShowPopChatScript", fadeTime);
        var isIcon = popupTextList.Count == 0;
        Tell("PopChatScript", 0, isIcon ? IconBubble : TextBubble, 0, "", isIcon ? "" : PlayerController.Instance.PlayerDataService.ReplacePlayerName(popupTextList[currentPopupTextIndex]), 0);
    }

    void Tell(string happened, params object[] values)
    {
        if (popupChatId >= 1) LuaService.Instance.FireEvent([happened, popupChatId, .. values]);
    }

    protected override void OnLateUpdate()
    {
        const float lettersPerSecond = 12;
        if (state == State.None) return;
        if (AgentService.Instance.IsQuiet)
        {
            (elapsed, isInterrupted) = (0, true);
            return;
        }
        elapsed += Time.Delta;
        if (IsHidden) HidePopup();
        else if (state == State.Switch)
        {
            if (elapsed >= switchTime) Show();
        }
        else if (elapsed <= Math.Max(showTime, popupTextList.Count == 0 ? 0 : popupTextList[currentPopupTextIndex].Length / lettersPerSecond)) UpdatePopupPosition();
        else if (++currentPopupTextIndex >= popupTextList.Count) HidePopup();
        else
        {
            (state, elapsed) = (State.Switch, 0);
            Tell("HidePopScript", false);
        }
    }

    void UpdatePopupPosition()
    {
        if (popupChatId >= 1 && popupTextList.Count > 0) TellPosition(popupChatId, refPopChatPos, Transform.LocalScale.Y);
    }

    /// <summary>Brings a bubble to a point of the world.</summary>
    /// <param name="size">Of the speaker, who may be small.</param>
    /// <param name="offset">In the world of the interface.</param>
    public static void TellPosition(int id, Vector3 at, float size, Vector2 offset = default)
    {
        if ((CameraUtil.uiCamera ?? Camera.Main) is not { } eye) return;
        var seen = Camera.Main?.WorldToScreen(at) ?? new Vector3(-Screen.Width, 0, 0);   // a map hides the world and whoever speaks in it
        var place = eye.ScreenToWorld(seen);
        (speaker.id, speaker.x, speaker.y) = (id, place.X + offset.X, place.Y + offset.Y);
        (speaker.below, speaker.radius) = Camera.Main is { } camera ? (seen.Y - camera.WorldToScreen(at - FaceBelowBubble * size * Vector3.UnitY).Y, RadiusAt(seen.Z, camera) * size) : default;
        speaker.dir = seen.X >= Screen.Width / 2 ? Left : Right;   // bubbles are used again, and would remember another's
        LuaService.Instance.FireEvent("OnPopTargetPosition", id, speaker.x, speaker.y);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, speaker);
    }

    /// <summary>Everybody whose face the player sees, and the player's own character above all.</summary>
    public static void FindFaces(List<SeenFace> faces)
    {
        if (Camera.Main is not { } camera) return;
        foreach (var chat in All)
        {
            if (!camera.Mask.Has(chat.Object.Layer)) continue;
            var seen = camera.WorldToScreen(chat.refPopChatPos - FaceBelowBubble * chat.Transform.LocalScale.Y * Vector3.UnitY);
            if (seen.Z > 0) faces.Add(new SeenFace(new Vector2(seen.X, seen.Y), RadiusAt(seen.Z, camera), chat.Get<Agent>() == AgentService.Instance.MainAgent ? 3 : 1));
        }
    }

    static float RadiusAt(float distance, Camera camera) => FaceRadius * Screen.Height / 2 / camera.HalfHeightAt(distance);

    /// <summary>Scripts number the bubbles; -1 when they can't.</summary>
    public static int Number() => LuaService.Instance.Global("GetPopChatId") is { } give ? LuaService.Instance.Call(give).Run<int>() : -1;

    protected override void OnEnable() => All.Add(this);

    /// <summary>Everybody is away while the player dresses, and what they said would stay.</summary>
    protected override void OnDisable()
    {
        All.Remove(this);
        if (state != State.None) HidePopup();
    }

    protected override void OnDestroy()
    {
        if (!LuaService.IsQuiting) Tell("HidePopScript", true);
    }

    /// <summary>One of the unit's own texts, or of those for a task under way.</summary>
    string? GetRandomPopupText(AIUnit unit)
    {
        var texts = CollectTextFromJson(unit.random_popup_text_json);
        foreach (var task in unit.task_ids)
            if (WorldSurroundings.Current.IsCurrentTask(task)) texts.AddRange(CollectTextFromJson(AITaskPopupUtility.Instance.Get(task)?.popup_text_json));
        return texts.Count == 0 ? null : PerWorld<Said>.Current.Choose(texts);
    }

    /// <summary>What people have said. Several know the same lines: none is heard again until the speaker has said all others.</summary>
    sealed class Said
    {
        readonly HashSet<string> lines = [];

        public string Choose(List<string> texts)
        {
            var news = texts.FindAll(text => !lines.Contains(text));
            if (news.Count == 0)
            {
                lines.ExceptWith(texts);
                news = texts;
            }
            var text = news[Random.Shared.Next(news.Count)];
            lines.Add(text);
            return text;
        }
    }

    static List<string> CollectTextFromJson(string? json)
    {
        if (string.IsNullOrEmpty(json)) return [];
        try
        {
            using var read = JsonDocument.Parse(json);
            return read.RootElement.ValueKind == JsonValueKind.Array ? [.. read.RootElement.EnumerateArray().Select(static text => text.ToString())] : [];
        }
        catch (JsonException)
        {
            VXDebug.LogError("[PopupChat] " + json);
            return [];
        }
    }
}
