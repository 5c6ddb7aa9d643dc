using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Anim.Panel;

// What a step shows: darkness around what it is about, a hand, a copy of a button, and a sentence.
public sealed partial class LevelGuideUtil
{
    const string TargetPanel = "Root/UpPan/Target/BG";
    static readonly Vector2 UsualTarget = new(110);

    SceneObject? clone_obj, cloned;   // the copy, and what it stands for
    QmVector2 hintCell = QmVector2.Invalid;
    Vector3? usualPlace;   // of the dialogue, where a step doesn't say another
    Matrix4x4 seenBoard;   // where the board was when the mask was laid over it

    [Authored] public SceneObject? backGround;

    /// <summary>Holes and portals of the graphic count from here.</summary>
    [Authored] public Transform? mask;
    [Authored] public GridLevelGuideRoleGraphic? roleGraphic;
    [Authored] public Skeleton? hint;

    /// <summary>Comes by its panel animation "AreaIn".</summary>
    [Authored] public SceneObject? dialogueRoot;
    [Authored] public SceneObject? dialogueBG;
    [Authored] public Text? dialpgue;

    /// <summary>Say that a press anywhere goes on; the second belongs to bubbles that are turned round.</summary>
    [Authored] public SceneObject? skip, skipLeft;

    /// <summary>Says that gifts for this level are not forgotten: they would lie in the lesson's way, and come after it.</summary>
    [Authored] public SceneObject? gifts;
    [Authored] public Transform? Clone_Root;

    /// <summary>Who speaks.</summary>
    [Authored] public Transform? modeTexture;

    /// <summary>Covers the screen for steps that end with any press.</summary>
    [Authored] public Image? takesAllPresses;

    static Transform? BoardPlace => (Boards.Current as BoardController)?.GridBoard?.Transform;

    void ResetView()
    {
        backGround?.ActiveSelf = false;
        if (clone_obj is not null)
        {
            clone_obj.OrNone()?.Destroy();
            cloned.OrNone()?.ActiveSelf = true;
            (clone_obj, cloned) = (null, null);
        }
        Clone_Root?.Object.ActiveSelf = false;
        DisableHint();
        mask?.Object.ActiveSelf = false;
        skip?.ActiveSelf = false;
        skipLeft?.ActiveSelf = false;
        gifts?.ActiveSelf = false;
        hideDialogue();
    }

    /// <summary>In another window the board stands elsewhere.</summary>
    protected override void OnLateUpdate()
    {
        if (mask is not { Object.ActiveSelf: true } || BoardPlace is not { } board || board.WorldMatrix == seenBoard) return;
        if (TableLevelGuideUtility.Instance.Get(curLevelGuideId) is { } row)
        {
            ShowMask(row);
            PlaceDialogue(row);
        }
        if (hint is not { Object.ActiveSelf: true }) return;
        if (hintCell != QmVector2.Invalid) PlaceHint(hintCell);
        else if (clone_obj is { } copy) hint.Transform.Position = copy.Transform.Position;
    }

    void ShowMask(TableLevelGuide row)
    {
        if (mask is null || roleGraphic is null || mapControllerUtility is not { MapInfo: { } map } model || BoardPlace is not { } board) return;
        seenBoard = board.WorldMatrix;
        mask.LocalScale = board.WorldScale / mask.Parent!.WorldScale;
        roleGraphic.Transform.LocalPosition = new Vector3(-GridLevelGuideRoleGraphic.ToHoles, 0);
        mask.Position += board.Position - roleGraphic.Transform.Position;

        roleGraphic.SetMapControllerUtility(model);
        roleGraphic.ClearData();
        if (row.target_show) ShowTarget(row, mask, roleGraphic);
        foreach (var portal in row.portal_block_list)
        {
            var place = mask.ToLocal(model.Grid.GetLayoutTrans(new QmVector2(portal.x - 1, portal.y - 1))?.Position ?? default);
            roleGraphic.AddPortalBlocks(portal.x, portal.y, portal.dir, portal.offset, portal.size, place.X, place.Y);
        }
        roleGraphic.SetBlockList(row.Blocks.Select(static cell => new QmVector2(cell.x, cell.y)));
        LetPressesThrough(roleGraphic.Rect, new Vector2(map.Column, map.Board.Count / map.Column) * 116);
        mask.Object.ActiveSelf = true;
    }

    /// <summary>The size counts in units of the panel, which is not always as large as the board.</summary>
    static void ShowTarget(TableLevelGuide row, Transform mask, GridLevelGuideRoleGraphic graphic)
    {
        if (Scenes.FindObject(TargetPanel) is not { } target) return;
        var place = mask.ToLocal(target.Rect.ToWorld(new Vector3(target.Rect.Middle, 0)));
        graphic.SetShowPos(place.X, place.Y);
        var size = (row.target_size is [var width, var height, ..] ? new Vector2(width, height) : UsualTarget) * target.Transform.WorldScale.X / mask.WorldScale.X;
        graphic.SetTargetWAndH(size.X, size.Y);
    }

    /// <summary>The rectangle lies over the cells: beside it the darkness takes all presses, within it the board hears them.</summary>
    static void LetPressesThrough(RectTransform shape, Vector2 size)
    {
        var place = shape.Position;
        shape.Size = size;
        shape.Pivot = new Vector2(0.5f) + new Vector2(174, -174) / size;
        shape.Position = place;
    }

    void PlaceHint(QmVector2 cell)
    {
        hintCell = cell;
        if (hint is null) return;
        hint.Object.ActiveSelf = true;
        if (Boards.Current?.GetLayoutBlock(cell) is not { } block) return;
        hint.Transform.Position = block.Position;
        hint.Transform.LocalScale = (BoardPlace?.WorldScale ?? Vector3.One) / hint.Transform.Parent!.WorldScale;
    }

    void PlayHint(TableLevelGuide row)
    {
        if (hint is not { Object.ActiveSelf: true } || row.hint_name == "") return;
        hint.Clear();
        hint.Play(row.hint_name, loop: true);
    }

    public void DisableHint()
    {
        hint?.Clear();
        hint?.Object.ActiveSelf = false;
        hintCell = QmVector2.Invalid;
    }

    /// <summary>Lifts a button above the darkness. The game's own one stays below and is hidden.</summary>
    void ShowCopy(TableLevelGuide row)
    {
        if (row.clone_path == "" || Clone_Root is null) return;
        if (Scenes.FindObject(row.clone_path) is not { } source)
        {
            VXDebug.LogError($"新手引导找不刀克隆ui实体, 引导id {row.id} ui路经 {row.clone_path}");
            return;
        }
        Clone_Root.Object.ActiveSelf = true;
        PanelService.Instance?.CloneWindow(source.Transform, Clone_Root, out clone_obj);
        if (clone_obj is not { } copy) return;
        cloned = source;
        source.ActiveSelf = false;
        if (row.is_clone_point > 0) AskForPress(row, copy);
    }

    void AskForPress(TableLevelGuide row, SceneObject button)
    {
        foreach (var part in button.GetAllBelow<Button>()) part.Clicked += SwitchComplete;
        if (hint is not null && curMode != (int)InputMode.SkipClick)
        {
            hint.Object.ActiveSelf = true;
            hint.Transform.Position = button.Transform.Position;
            hint.Transform.LocalScale = Vector3.One;
        }
        (curdir, IsMayClick) = (coremsg.QMEnumDirection.EN_DIRECTION_NONE, true);
        ClickString = Array.Find(["Prop1", "Prop2", "Prop3"], row.clone_path.Contains) ?? "";
    }

    /// <summary>The item waits for its cell.</summary>
    void SelectCopy() => clone_obj?.Get<InsideItemStruct>()?.Show(InsideItemShow.Select);

    void ShowDialogue(TableLevelGuide row)
    {
        showDialogue();
        dialogueBG?.ActiveSelf = true;
        dialpgue?.Object.ActiveSelf = true;
        dialpgue?.Content = PlayerController.Instance.PlayerDataService.ReplacePlayerName(Texts.Of(row.dialogue));
        PlaceDialogue(row);
        dialogueBG?.Transform.LocalScale = Turned(row.flip);
        modeTexture?.LocalScale = Turned(row.role_flip);
        if (curMode == (int)InputMode.SkipClick) (row.flip ? skipLeft : skip)?.ActiveSelf = true;
        else gifts?.ActiveSelf = TellsOfGifts();
    }

    /// <summary>Who has read it in a few levels knows it.</summary>
    static bool TellsOfGifts()
    {
        const string told = "Guide_GiftsTold";
        const int enough = 3;
        if (!PlayerController.Instance.HasGiftsToCome) return false;
        var (levels, level) = (PlayerNotesExport.Get(told, "").Split(' ', StringSplitOptions.RemoveEmptyEntries), PlayerController.Instance.CurrentLevel.ToString());
        if (levels.Contains(level)) return true;
        if (levels.Length >= enough) return false;
        PlayerNotesExport.Set(told, string.Join(' ', [.. levels, level]));
        return true;
    }

    /// <summary>Wide windows have one place for it, beside the board.</summary>
    void PlaceDialogue(TableLevelGuide row)
    {
        if (dialogueRoot is null) return;
        usualPlace ??= dialogueRoot.Transform.LocalPosition;
        dialogueRoot.Transform.LocalPosition = dialogueRoot.GetAbove<BoxFitter>() is { IsWide: true } ? Vector3.Zero
            : row.dialogue_pos is [var x, var y, ..] ? new Vector3(x, y, 0) : usualPlace.Value;
    }

    static Vector3 Turned(bool isTurned) => new(isTurned ? -1 : 1, 1, 1);

    public void showDialogue()
    {
        if (dialogueRoot?.Get<PanelAnimationOverall>() is not { } animation) return;
        dialogueRoot.ActiveSelf = true;
        animation.Play("AreaIn");
    }

    public void hideDialogue()
    {
        dialogueRoot?.ActiveSelf = false;
        dialogueBG?.ActiveSelf = false;
        dialpgue?.Object.ActiveSelf = false;
    }
}
