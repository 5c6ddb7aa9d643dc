using System.Collections;
using System.Numerics;
using coremsg;
using Engine.Motion;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static GameEventDefine;

// The items that are used within a level: each takes a cell, the exchange takes two.
public sealed partial class QmInputManager
{
    const int HammerShake = 7;
    [RowOf(typeof(AudioEventBase))] const int PickAudio = 40307;
    [RowOf(typeof(QmEffectInfo))] const int HammerEffect = 1190;

    /// <summary>What swings over the board, its sound, and the seconds before the core is told and after.</summary>
    static readonly Dictionary<InsideItemId, (string? Prop, int Audio, float Before, float After)> Uses = new()
    {
        [InsideItemId.SpotRemove] = ("Prefab/3D_Props/Hammer", 40305, 0.7f, 0.47f),
        [InsideItemId.CrossRemove] = ("Prefab/3D_Props/Rake", 40306, 0.3f, 0.36f),
        [InsideItemId.Exchange] = ("Prefab/3D_Props/FairyStick", 40308, 1.1f, 0.6f),
        [InsideItemId.Wait] = (null, 0, 0, 0),
    };

    readonly Dictionary<string, SceneObject> props = [];
    InsideItemId insideItem_id;
    QmVector2 inside_last_pos;   // the first cell of an exchange
    bool showsTargets;
    readonly List<(int Piece, QmVector2 Aside)> itemTargets = [];   // what was tapped for an item that waits, and on which of its cells
    Routine? itemUse;
    InsideItemId takenItem;      // has left the player's stock, but the core doesn't know yet

    /// <summary>The item, as the table of items has it, that waits for its cell; 0 for none.</summary>
    public int InsideItem => Mode == InputMode.InsideItem && insideItem_id != InsideItemId.Wait ? FirstItem - 1 + (int)insideItem_id : 0;

    public enum InsideItemId { None, SpotRemove, CrossRemove, Exchange, Wait }

    /// <summary>An item is wanted as soon as the board rests: taps tell on which pieces. A swipe before them ends it.</summary>
    public bool AwaitsItem
    {
        get;
        set
        {
            field = value;
            itemTargets.Clear();
        }
    }

    /// <summary>The next press on the board uses the item, unless the player has already tapped something for it.</summary>
    public void EnterInsideItem(int id)
    {
        if (!SetInsideItemId(id)) return;
        ChangeImputMode(InputMode.InsideItem);
        foreach (var (target, aside) in itemTargets)
            if (Mode == InputMode.InsideItem && GetMapController() is { } board && board.GetEntity(target) is { } piece) UseItem(board, piece.Pos + aside, isCell: true);
    }

    public bool SetInsideItemId(int id)
    {
        if (!Uses.ContainsKey((InsideItemId)id))
        {
            VXDebug.LogError("局内道具使用失败 id " + id + " 错误");
            return false;
        }
        insideItem_id = (InsideItemId)id;
        return true;
    }

    /// <summary>The player thinks better of it: the item that waits for its cell is put back.</summary>
    /// <returns>False when none waits.</returns>
    public bool PutItemBack()
    {
        if (Mode != InputMode.InsideItem || GetMapController() is not { } board) return false;
        Miss(board);
        return true;
    }

    /// <summary>The board goes, and with it all that an item was about to do there.</summary>
    public void EndItem()
    {
        if (takenItem != InsideItemId.None) LevelSurroundings.Current.ReturnItem((int)takenItem);
        takenItem = InsideItemId.None;
        itemUse?.Stop();
        itemUse = null;
        foreach (var prop in props.Values) prop.OrNone()?.ActiveSelf = false;
        if (Mode is InputMode.InsideItem or InputMode.None) ChangeImputMode(InputMode.Idle);
    }

    /// <summary>What is picked must still lie there when the item works, so it waits for a board at rest.</summary>
    void UseItem(IMapController board, QmVector2 cell, bool isCell)
    {
        if (!IsAtRest(board)) return;
        var model = board.GetMap();
        if (!isCell || !TakesItem(model, cell))
        {
            Miss(board);
            return;
        }
        if (insideItem_id == InsideItemId.Exchange)
        {
            model.GetPiece(cell)?.ChangeState(EEntityState.InsideExchange);
            if (inside_last_pos == QmVector2.Invalid)
            {
                inside_last_pos = cell;
                AudioManager.Instance.PlayAudio(PickAudio);
                return;
            }
        }
        var other = insideItem_id == InsideItemId.Exchange ? inside_last_pos : QmVector2.Zero;
        itemUse = StartRoutine(InsideItemClickBack(board, insideItem_id, cell, other));
    }

    static bool IsAtRest(IMapController board) => board.Context is { IsStable: true, State: (uint)QmEnumLevelStateType.EN_ELST_GAME };

    bool TakesItem(MapControllerUtility model, QmVector2 cell) => model.MapInfo is { } map && GridBoardGraphic.ISHavePiece(map, cell)
        && (insideItem_id == InsideItemId.Wait || model.InsideItemPos((int)insideItem_id, cell, inside_last_pos));

    /// <summary>As soon as the item can be used, only the cells that take it stay bright.</summary>
    void ShowTargets()
    {
        if (showsTargets || InsideItem == 0 || GetMapController() is not { } board || !IsAtRest(board)) return;
        showsTargets = true;
        var (model, cells) = (board.GetMap(), new List<QmVector2>());
        for (var index = 0; index < model.MapInfo!.Board.Count; index++)
            if (QmVector2.Convert(index, model.MapInfo.Column) is var cell && TakesItem(model, cell)) cells.Add(cell);
        board.OnOperateMap([.. cells], InsideItem);
    }

    void HideTargets()
    {
        if (showsTargets) GetMapController()?.ClearOperate();
        showsTargets = false;
    }

    /// <summary>The item goes back to the player, who may choose again.</summary>
    void Miss(IMapController board)
    {
        if (board.GetMap().GetPiece(inside_last_pos) is { } picked) QmEntityInsideExchangeState.ExchangeExit(picked);
        inside_last_pos = QmVector2.Invalid;
        QmRequest.ButtonClear(board.Context);
        if (ISLevelGuide) return;   // it asks again
        GameEventManager.Instance.RaiseEvent(GAME_ITEM_NUM_CHANGED_EVENT, new ItemNumChangeArg
        {
            Count = LevelSurroundings.Current.CountOfItem((int)insideItem_id),
            type = insideItem_id == InsideItemId.Wait ? 0 : (int)insideItem_id + 3,
            change_type = 1,
        });
    }

    IEnumerator InsideItemClickBack(IMapController board, InsideItemId item, QmVector2 cell, QmVector2 other)
    {
        var (propPath, audio, before, after) = Uses[item];
        var guide = ISLevelGuide ? levelGuideUtil : null;   // what it teaches costs nothing
        if (guide is null)
        {
            LevelSurroundings.Current.TakeItem((int)item);
            takenItem = item;
        }
        guide?.DisableHint();
        ChangeImputMode(InputMode.None);
        var grid = board.GetMap().Grid;
        var prop = propPath is null ? null : ShowProp(propPath, item == InsideItemId.Exchange ? grid.GetCenter() : grid.GetPosition(cell.X, cell.Y), grid.Step);
        AudioManager.Instance.PlayAudio(audio);
        yield return Wait.Seconds(before);

        if (item == InsideItemId.SpotRemove)
        {
            if (board.GetMap().GetBoardItem(cell)?.GameObject is { } tile) EffectItem.Play(new EffectParams(HammerEffect, tile, 100, board));
            GameHelper.Shake(HammerShake);
        }
        if (item == InsideItemId.CrossRemove) Boards.Screen?.PlayCross(grid.GetPosition(cell.X, cell.Y), isNewbie: guide is not null);
        QmRequest.UseInsideItem(board.Context, (int)item, cell, other);
        takenItem = InsideItemId.None;
        QmRequest.ButtonClear(board.Context);
        yield return Wait.Seconds(after);

        prop?.ActiveSelf = false;
        ChangeImputMode(guide is null ? InputMode.Idle : InputMode.LevelGuideInsideItem);
        guide?.SwitchComplete();
    }

    SceneObject? ShowProp(string path, Vector3 place, float cellSize)
    {
        if (!props.TryGetValue(path, out var prop))
        {
            if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(path) is not { } made) return null;
            props[path] = prop = made;
        }
        (prop.Transform.Position, prop.Transform.LocalScale) = (place, new Vector3(cellSize));
        prop.ActiveSelf = true;
        prop.Get<ClipPlayer>()?.Play("Take 001");
        return prop;
    }
}
