/*
 * Runs one step of a menu tutorial on an overlay: a bright hole over a control, a sentence and
 * arrows, all read from the step's table row. SetLevelGuide shows the step, and OnLateUpdate keeps
 * the hole on its control while that moves. SwitchComplete ends the step after the row's delay,
 * SkipComplete at once; both go through End, which closes the overlay or leaves it open for a
 * following step. That step begins only when a caller passes its id to SetLevelGuide.
 */
using System.Collections;
using System.Numerics;
using Engine.Ui;
using tbl;

/// <summary>The guide of a menu: it points at one control and says a sentence. Scripts decide when it begins and ends.</summary>
public sealed class OutsideLevelGuideUtil : Component
{
    static readonly Vector2 UsualHole = new(110);

    int curLevelGuideId, nextLevelGuideId, curMode = -1;
    float delay_time;
    Step_State cur_step_state;
    Transform? shownHole;
    /// <summary>
    /// The hole's world matrix when the mask was last placed; OnLateUpdate compares against it.
    /// </summary>
    Matrix4x4 seenHole;

    public enum Step_State { None, Init, wait_Operate, wait_stab, over }

    /// <summary>Takes all presses beside the hole.</summary>
    [Authored] public SceneObject? backGround;
    [Authored] public SceneObject? dialogueRoot, dialogueBG, role_sprite, skip, skipLeft;
    [Authored] public Transform? mask;
    [Authored] public GridLevelGuideRoleGraphic? roleGraphic;
    [Authored] public Text? dialpgue;
    [Authored] public Transform? modeTexture;

    /// <summary>Stands where the hole is; the places of the arrows count from it.</summary>
    [Authored] public Transform? arrowRoot;
    [Authored] public List<Transform> arrows_list = [];

    /// <summary>Where the text stands beside the character, and where without.</summary>
    [Authored] public List<Vector3> text_position = [];

    public Step_State State => cur_step_state;

    protected override void OnEnable() => Forget();

    protected override void OnDisable() => Forget();

    /// <summary>
    /// Leaves cur_step_state alone, so State still reads over after End has switched the object
    /// off.
    /// </summary>
    void Forget()
    {
        ResetView();
        StopRoutines();
        (curLevelGuideId, nextLevelGuideId, curMode, delay_time) = (0, 0, -1, 0);
    }

    /// <summary>
    /// Dropping shownHole also stops OnLateUpdate, which would otherwise open the mask again when
    /// the control moves.
    /// </summary>
    void ResetView()
    {
        shownHole = null;
        foreach (var part in new[] { backGround, dialogueRoot, mask?.Object, dialogueBG, dialpgue?.Object, skip, skipLeft }) part?.ActiveSelf = false;
        foreach (var arrow in arrows_list) arrow.Object.ActiveSelf = false;
    }

    /// <param name="hole">What the mask leaves bright.</param>
    public void SetLevelGuide(int id, bool is_showhole, Transform? hole)
    {
        if (Row(id) is not { } row) return;
        StopRoutines();   // the last one may still be about to end
        // Must come before the fields are filled: waking an inactive object runs OnEnable, and
        // Forget would wipe them.
        Object.ActiveSelf = true;
        ResetView();
        cur_step_state = Step_State.Init;
        backGround?.ActiveSelf = row.bg_show;
        (curLevelGuideId, nextLevelGuideId, curMode) = (id, row.next_id, row.mode);
        if (row.next_id == id)
        {
            VXDebug.LogError("局外新手引导的id陷入死循环!!!!" + id);
            return;
        }
        delay_time = Math.Max(row.delay_time, 0);
        // Both the row and the caller must want a hole; otherwise the mask stays hidden.
        if (row.target_show && is_showhole) InitHole(row, hole);
        ShowDialogue(row);
        ShowArrows(row);
    }

    public void UpdateHole(int id, Transform? hole)
    {
        if (Row(id) is { } row) InitHole(row, hole);
    }

    static TableOutsideLevelGuide? Row(int id)
    {
        var row = TableOutsideLevelGuideUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("TableOutsideLevelGuideUtility not have :" + id);
        return row;
    }

    void InitHole(TableOutsideLevelGuide row, Transform? hole)
    {
        // With no new target the previous hole, if any, stays as it was.
        if (hole is null || roleGraphic is null || mask is null) return;
        (shownHole, seenHole) = (hole, hole.WorldMatrix);
        // An interface control is taken by the middle of its rectangle, wherever its pivot lies.
        // Anything else is converted from the scene, or keeps its raw position if that yields
        // nothing.
        var middle = hole is RectTransform rect ? rect.ToWorld(new Vector3(rect.Middle, 0)) : CameraUtil.ToInterface(hole.Position) ?? hole.Position;
        arrowRoot?.Position = middle;
        var place = mask.ToLocal(middle);
        var size = row.show_size is [var width, var height, ..] ? new Vector2(width, height) : UsualHole;
        // Without this a hole that moves would be added to the old one instead of replacing it.
        roleGraphic.ClearData();
        roleGraphic.AddShowBlock_list(row.show_type, place.X, place.Y, size.X, size.Y);
        LetPressesThrough(roleGraphic.Rect, place.AsVector2(), size);
        mask.Object.ActiveSelf = true;
    }

    /// <summary>The rectangle lies over the hole, but what it shows still counts from its old place.</summary>
    static void LetPressesThrough(RectTransform shape, Vector2 middle, Vector2 size)
    {
        // The pivot alone shifts the rectangle. For middle (200, 50) and size (100, 100) it
        // becomes (-1.5, 0), so the rectangle spans 150 to 250 across and 0 to 100 upward, centred
        // on the hole. Neither size may be zero, since middle is divided by it.
        var place = shape.Position;
        (shape.Size, shape.Pivot) = (size, new Vector2(0.5f) - middle / size);
        shape.Position = place;
    }

    /// <summary>What lies in a list may be scrolled away.</summary>
    protected override void OnLateUpdate()
    {
        if (shownHole is { } hole && hole.Alive() && hole.WorldMatrix != seenHole) UpdateHole(curLevelGuideId, hole);
    }

    void ShowDialogue(TableOutsideLevelGuide row)
    {
        var hasRole = row.dialogue_show_mode == 0;
        dialogueRoot?.ActiveSelf = true;
        dialogueBG?.ActiveSelf = true;
        role_sprite?.ActiveSelf = hasRole;
        if (dialpgue is { } text)
        {
            text.Object.ActiveSelf = true;
            text.Content = PlayerController.Instance.PlayerDataService.ReplacePlayerName(Texts.Of(row.dialogue));
            // Needs both places; with fewer the text stays where it is.
            if (text_position is [var beside, var alone, ..]) text.Transform.LocalPosition = hasRole ? beside : alone;
        }
        if (row.dialogue_pos is [var x, var y, ..]) dialogueRoot?.Transform.LocalPosition = new Vector3(x, y, 0);
        if (curMode is 3 or 4) (row.flip ? skipLeft : skip)?.ActiveSelf = false;
        dialogueBG?.Transform.LocalScale = Vector3.One;
        modeTexture?.LocalScale = new Vector3(row.role_flip ? -1 : 1, 1, 1);
    }

    void ShowArrows(TableOutsideLevelGuide row)
    {
        // Places and turns pair up by index, so lists of unequal length show no arrows.
        if (row.arrow_pos_list.Count != row.arrow_roa_list.Count) return;
        // Three places with two authored arrows show two.
        for (var i = 0; i < Math.Min(row.arrow_pos_list.Count, arrows_list.Count); i++)
        {
            var (place, turn) = (row.arrow_pos_list[i], row.arrow_roa_list[i]);
            arrows_list[i].LocalPosition = new Vector3(place.x, place.y, 0);
            arrows_list[i].LocalEuler = new Vector3(turn.x, turn.y, turn.z);
            arrows_list[i].Object.ActiveSelf = true;
        }
    }

    /// <summary>The player has done what was asked.</summary>
    public void SwitchComplete()
    {
        cur_step_state = Step_State.wait_stab;
        ResetView();
        // A repeated call cancels the pending end and starts the delay anew.
        StopRoutines();
        if (delay_time > 0) StartRoutine(EndLater());
        else End();
    }

    IEnumerator EndLater()
    {
        yield return Wait.Seconds(delay_time);
        End();
    }

    public void SkipComplete()
    {
        cur_step_state = Step_State.None;
        // Keeps a waiting EndLater from calling End a second time.
        StopRoutines();
        End();
    }

    /// <summary>The scripts begin the next guide of a chain.</summary>
    void End()
    {
        // Decided before switching off, because OnDisable zeroes nextLevelGuideId. A next id of 0
        // gives over and closes the overlay; 7 gives None and leaves it active.
        cur_step_state = nextLevelGuideId < 1 ? Step_State.over : Step_State.None;
        if (cur_step_state == Step_State.over) Object.ActiveSelf = false;
    }
}
