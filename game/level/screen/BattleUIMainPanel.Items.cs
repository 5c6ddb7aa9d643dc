using System.Collections;
using coremsg;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using Vxf.UI;
using static GameEventDefine;

// The items that are used within a level. A press only chooses one: the board's input waits for its cell and uses it.
public sealed partial class BattleUIMainPanel
{
    const int Hidden = 3, Used = 2;   // a kind of level, and what has changed the number of an item
    const float BeforeIdle = 0.2f;
    const string BuyItem = "OnEnterBuyInsideItem";
    [RowOf(typeof(AudioEventBase))] const int LockedAudio = 40313;

    InsideItemStruct? wanted;   // pressed while the board moved

    [Authored] public List<InsideItemStruct> insideItemStructs = [];
    [Authored] public SceneObject? PropGrid;

    /// <summary>What a hidden level is played for hangs there, as a picture.</summary>
    [Authored] public SceneObject? Found;
    [Authored] public Image? FoundPicture;

    /// <summary>Darkens all but the cells, and says what to do there.</summary>
    [Authored] public PlayTween? InsideSelectRoot;

    /// <summary>The cells that stay bright.</summary>
    [Authored] public GridInsideItemSelectRoleGraphic? GridInsideSelect;
    [Authored] public Text? Tips;
    [Authored] public Image? TipsIcon;

    /// <summary>The board rests, and the player has not begun with anything.</summary>
    public static bool TakesPresses => Boards.Current is { Context.IsStable: true } && IsIdle;

    static bool IsIdle => QmInputManager.Instance is { EnableInput: true, Mode: QmInputManager.InputMode.Idle };

    /// <summary>Pieces move, and the player may go on.</summary>
    static bool IsBusy => IsIdle && Boards.Current is { Context: { IsStable: false, State: (uint)QmEnumLevelStateType.EN_ELST_GAME } };

    void ListenToItems()
    {
        foreach (var item in insideItemStructs) item.Inside.Clicked += () => OnInsideItemClick(item);
    }

    void ShowItems(QmMapInfo map)
    {
        var (game, isAlone) = (LevelSurroundings.Current, MapIndividualController.Instance is not null);   // nobody has come far there
        foreach (var item in insideItemStructs)
        {
            var isOpen = item.lock_id > 0 && (isAlone || SystemUnlocks.IsOpen(item.lock_id));
            item.Begin(isOpen, isOpen || item.lock_id == 0 ? "" : SystemUnlocks.LevelOf(item.lock_id), game.IsItemFree(item.id), game.CountOfItem(item.id));
        }
        wanted = null;   // the last level may have ended before its board rested
        QmInputManager.Instance?.AwaitsItem = false;
        ShowSelection(null);
        PropGrid?.ActiveSelf = map.LevelModel != Hidden;
        ShowFound(TableEasterEggsUtility.Instance.Data.Values.FirstOrDefault(egg => egg.level == map.Id));
    }

    void ShowFound(TableEasterEggs? egg)
    {
        Found?.ActiveSelf = egg is not null;
        if (egg is not null) FoundPicture?.Sprite = ResourceService.Instance.GetResourceLoader(ResourceType.Sprite)?.Load<Sprite>($"egg_{egg.id}");
    }

    void OnInsideItemClick(InsideItemStruct item)
    {
        if (item.InsideItem == InsideItemShow.UnLock) ShowLockHint(item);
        if (item.InsideItem is InsideItemShow.Idle or InsideItemShow.Infinite && item != wanted && IsBusy) StartRoutine(ChooseAtRest(item));
        if (!TakesPresses) return;
        if (item.InsideItem == InsideItemShow.WaitAdd)
        {
            QmInputManager.CachedEnableInput = false;   // until the purchase is over
            LuaService.Instance.FireEvent(BuyItem, item.commodity_id);
        }
        else if (item.InsideItem is InsideItemShow.Idle or InsideItemShow.Infinite)
        {
            AudioManager.Instance.PlayAudio(PressAudio);
            item.Show(InsideItemShow.Select);
            ShowSelection(item.Item);
            QmInputManager.Instance!.EnterInsideItem(item.id);
        }
    }

    /// <summary>The item shines at once, and is chosen when the board rests. Who swipes before tapping something for it plays on without it: else the next swipe would use it up.</summary>
    IEnumerator ChooseAtRest(InsideItemStruct item)
    {
        var input = QmInputManager.Instance!;
        (wanted, input.AwaitsItem) = (item, true);
        item.Effect.ActiveSelf = true;
        while (wanted == item && IsBusy && input.AwaitsItem) yield return null;
        yield return null;   // a level that is lost says so a frame later
        item.Effect.ActiveSelf = false;
        if (wanted != item) yield break;
        wanted = null;
        if (input.AwaitsItem && TakesPresses && Boards.Current is { Context.State: (uint)QmEnumLevelStateType.EN_ELST_GAME }) OnInsideItemClick(item);
        input.AwaitsItem = false;
    }

    /// <summary>While few moves are left, what the player has in the bag calls: now it helps.</summary>
    void OnStepsChanged(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg { Step: var steps } || Steps is not { } counter) return;
        foreach (var item in insideItemStructs) item.Call(counter.IsFew(steps));
    }

    void ShowLockHint(InsideItemStruct item)
    {
        foreach (var other in insideItemStructs) other.ShowHint(other == item);
        AudioManager.Instance.PlayAudio(LockedAudio);
    }

    /// <summary>Shows where the item can be used; null when none is chosen any more.</summary>
    void ShowSelection(ItemBase? item)
    {
        if (item is null)
        {
            if (InsideSelectRoot is { Object.ActiveSelf: true }) InsideSelectRoot.Play(false);
            return;
        }
        Tips?.Content = item.short_des;
        if (TipsIcon is not null) UIImageExport.SetImageName2(TipsIcon, item.icon, false);
        InsideSelectRoot?.Play(true);
        if (Boards.Current is BoardController { GridBoard: { } cells } board) ShowCells(cells.Transform, board);
    }

    /// <summary>Lays the shape of the cells over the board, wherever that stands.</summary>
    void ShowCells(Transform cells, BoardController board)
    {
        if (GridInsideSelect is null) return;
        GridInsideSelect.SetMapControllerUtility(board.Map);
        GridInsideSelect.Transform.Position = cells.Position;
        GridInsideSelect.Transform.LocalScale = cells.WorldScale / GridInsideSelect.Transform.Parent!.WorldScale;
    }

    /// <summary>The player has used an item, bought some, or missed the board and keeps the chosen one.</summary>
    void OnNotifyItemNumChanged(GameEventArgs? argument)
    {
        if (argument is not ItemNumChangeArg change) return;
        if (change.change_type != Used) StartRoutine(LeaveItem());
        foreach (var item in insideItemStructs)
        {
            if (item.id != change.type - (int)ItemType.SpotRemove + 1 || item.InsideItem == InsideItemShow.UnLock) continue;
            item.Show(change.Count);
            ShowSelection(null);
        }
    }

    /// <summary>The press that has missed must not also move a piece.</summary>
    internal static IEnumerator LeaveItem()
    {
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.None);
        yield return Wait.Seconds(BeforeIdle);
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
    }
}
