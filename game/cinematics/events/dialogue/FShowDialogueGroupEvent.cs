using QmCore.Data;
using tbl;

/// <summary>A conversation. Its lines come one after the other; those that wait hold the scene until the player goes on.</summary>
/// <remarks>Scripts show the lines. A choice leads on in the branch that begins with it: see <see cref="DialogueBranches"/>.</remarks>
public sealed class FShowDialogueGroupEvent : FTemporaryEvent
{
    const float Tolerance = 0.001f;   // seconds, well below a frame

    enum EventItem_Type { Play, Pause, End }

    readonly record struct EventItem(EventItem_Type type, float triggeTime, int dialogueId = 0, int targetFrame = 0);

    readonly List<EventItem> _eventList = [];
    DialogueGroup? _group;
    List<List<int>> _selectionDialogueIds = [];
    int _currentEventIndex, _currSelection;

    [Authored(Required = true), RowOf(typeof(DialogueGroup))] public int DialogueGroupID { get; set; }

    /// <summary>The picture gets the shape of a film's. The bars come before the first line and go after the last one.</summary>
    [Authored] public bool EnableMovieSytle { get; set; } = true;

    /// <summary>In seconds.</summary>
    [Authored] public float FadeInTime { get; set; } = 0.5f;
    [Authored] public float FadeOutTime { get; set; } = 0.5f;

    /// <summary>Seconds that a line has at least; one that waits takes longer.</summary>
    [Authored] public float EventTime { get; set; } = 2;

    float Before => EnableMovieSytle ? FadeInTime : 0;
    int dialogueCount => _group is null ? 0 : _selectionDialogueIds is [var first, ..] ? first.Count : _group.dialogue_ids.Count;

    int GetDialogueId(int index) => _selectionDialogueIds.Count > 0 ? _selectionDialogueIds[_currSelection][index] : _group!.dialogue_ids[index];

    protected override void OnInit()
    {
        _group = DialogueGroupUtility.Instance.Get(DialogueGroupID);
        if (_group is null) VXDebug.LogError($"{Object.Name} has nothing to say: there is no row {DialogueGroupID} in {nameof(DialogueGroup)}.");
        else _selectionDialogueIds = DialogueBranches.Of(_group);
        if (Lasts == 0) Lasts = Before + EventTime * dialogueCount + (EnableMovieSytle ? FadeOutTime : 0);
        ModifyDialogueEvent();
    }

    /// <summary>Lays out what happens when.</summary>
    void ModifyDialogueEvent()
    {
        _eventList.Clear();
        var frame = 1f / Sequence.FrameRate;
        for (var i = 0; i < dialogueCount; i++)
        {
            var (id, begins) = (GetDialogueId(i), Before + EventTime * i);
            var ends = begins + EventTime;
            var waits = DialogueEventBaseUtility.Instance.Get(id) is { skippable: false } || DialogueBranches.Options(_selectionDialogueIds, id).Count > 0;
            _eventList.Add(new EventItem(EventItem_Type.Play, begins, id, waits ? Sequence.FrameFrom(At + ends) : 0));
            if (waits) _eventList.Add(new EventItem(EventItem_Type.Pause, ends - frame));
        }
        _eventList.Add(new EventItem(EventItem_Type.End, Before + EventTime * dialogueCount + frame));
    }

    protected override void Change()
    {
        _currentEventIndex = 0;
        if (_selectionDialogueIds.Count > 0) GameEventManager.Instance.RegisterEvent(GameEventDefine.OnSelectCinematic, OnSelectCinematic);
        if (EnableMovieSytle) LuaService.Instance.FireEvent("EnableMovieStyle");
    }

    protected override void OnUpdateEvent(float time)
    {
        var next = _currentEventIndex;
        for (var i = next; IsDue(i, time); i++)
            if (_eventList[i].type != EventItem_Type.Pause) next = i;   // the player has jumped over what lies before
        while (IsDue(next, time))
        {
            var step = _eventList[next++];
            _currentEventIndex = next;   // scripts may let the scene go on at once
            Run(step);
            if (step.type == EventItem_Type.Pause) return;
        }
    }

    bool IsDue(int step, float time) => step < _eventList.Count && _eventList[step].triggeTime <= time + Tolerance;

    void Run(EventItem step)
    {
        if (step.type == EventItem_Type.Play) LuaService.Instance.FireEvent("ShowDialogueGroup", DialogueGroupID, step.dialogueId, step.targetFrame);
        else if (step.type == EventItem_Type.Pause) Held.Pause();
        else LuaService.Instance.FireEvent("HideDialogueGroup");
    }

    void OnSelectCinematic(GameEventArgs? args)
    {
        if (args is not GameEventDefine.SelectCinematicEventArgs chosen) return;
        var branch = _selectionDialogueIds.FindIndex(lines => lines.Contains(chosen.dialogueId));
        if (branch < 0) return;
        _currSelection = branch;
        ModifyDialogueEvent();
    }

    protected override void Undo()
    {
        if (EnableMovieSytle) LuaService.Instance.FireEvent("DisableMovieStyle");
        LuaService.Instance.FireEvent("HideDialogueGroup", DialogueGroupID);
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.OnSelectCinematic, OnSelectCinematic);
    }
}
