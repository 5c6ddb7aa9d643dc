using coremsg;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;

namespace QmNativeCore;

/// <summary>Turns what the player and the game do into commands, which the next tick sends.</summary>
public static class QmRequest
{
    // What is sent in the midst of play, used again and again.
    static readonly CoreMsg
        down = new() { body = new() { button_down_req = new() { pos = new() } } },
        move = new() { body = new() { button_move_req = new() } },
        up = new() { body = new() { button_up_req = new() } },
        clear = new() { body = new() { button_clear_req = new() } },
        swapList = new() { body = new() { get_swap_list_req = new() } },
        dropHintList = new() { body = new() { get_drop_hint_list_req = new() } },
        pieceCollect = new() { body = new() { piece_collect_req = new() } },
        collectAll = new() { body = new() { collect_all_req = new() } };

    /// <param name="items">Boosters that the level begins with.</param>
    public static void StartGame(Context context, int mapId, uint randSeed, List<int>? items, string battleid, List<int>? gameBuffs, bool useB, int bombProbability)
    {
        (context.CurrentLevelId, context.UsedB, context.localRecordMsgs.random_seed) = (mapId, useB, randSeed);
        var game = LevelSurroundings.Current;
        var start = new MsgStartReq
        {
            map_id = mapId,
            random_seed = randSeed,
            battle_id = battleid,
            useB = useB,
            bomb_probability = bombProbability,
            level_type = game.LevelType,
            player_tag = game.PlayerTag,
            open_level_special_drop = game.OpensSpecialDrop,
            open_dynamic_drop = game.OpensDynamicDrop(mapId),
            dynamic_drop_H = Difficulty(game.Setbacks(mapId)),
        };
        if (start.open_dynamic_drop && game.DynamicDrop(mapId) is { } drop)
        {
            start.drop_sections.AddRange(Hundredths(drop.Sections, 2));
            start.danger_stage_drops.AddRange(Hundredths(drop.Danger, 6));
            start.agonal_stage_drops.AddRange(Hundredths(drop.Agonal, 6));
        }
        start.init_tools.AddRange(items ?? []);
        start.bufflist.AddRange(gameBuffs ?? []);
        Send(context, new() { start_req = start });
        game.OnStart(mapId, start.player_tag);
    }

    /// <summary>In single precision: in double, 0.35 would give 34.</summary>
    static IEnumerable<uint> Hundredths(List<float> values, int count) => values.Take(count).Select(static value => (uint)(value * 100f));

    /// <summary>What setbacks come to in the core's measure.</summary>
    public static int Difficulty((float Gold, float Failures, float TimeAway) setbacks)
    {
        var value = (setbacks.Gold + setbacks.Failures + setbacks.TimeAway) * 10;
        return (int)(value > 0 ? value * QmConfig.Instance.GameConstConfig.DynamicAddDiffImpactValue : value);
    }

    /// <summary>The board is on screen.</summary>
    public static void LoadFinish(Context context) => Send(context, new() { load_finished_req = new() });

    /// <summary>The view has counted everything that the targets ask for.</summary>
    public static void CollectAll(Context context) => context.SendCmd(collectAll);

    /// <summary>The view has counted everything that one target asks for.</summary>
    public static void PieceCollectComplete(Context context, int piece_collect_id)
    {
        pieceCollect.body!.piece_collect_req!.collect_id = piece_collect_id;
        context.SendCmd(pieceCollect);
    }

    public static void Win(Context context, int winType) => Send(context, new() { force_win_req = new() { win_type = winType } });

    /// <summary>Skips the bonus after a win.</summary>
    public static void JumpSuccess(Context context) => Send(context, new() { jump_success_req = new() });

    public static void ButtonDown(Context context, int x, int y)
    {
        var pos = down.body!.button_down_req!.pos!;
        (pos.x, pos.y) = (x, y);
        context.SendCmd(down);
    }

    public static void ButtonMove(Context context, QMEnumDirection dir)
    {
        move.body!.button_move_req!.dir = dir;
        context.SendCmd(move);
    }

    public static void ButtonUp(Context context) => context.SendCmd(up);

    public static void ButtonClear(Context context) => context.SendCmd(clear);

    /// <summary>Asks for the possible moves; <c>evt_swap_list</c> answers.</summary>
    public static void GetSwapList(Context context) => context.SendCmd(swapList);

    /// <summary>Asks for the way of the drop items; <c>evt_drop_hint_list</c> answers.</summary>
    public static void GetDropHintList(Context context) => context.SendCmd(dropHintList);

    /// <summary>Shuffles the board.</summary>
    public static void ManualReload(Context context) => Send(context, new() { manual_reload_req = new() });

    public static void UseTool(Context context, int id, long uuid, int realID) => Send(context, new() { use_tool_req = new() { id = (uint)id, uuid = uuid, real_id = (uint)realID } });

    /// <summary>Uses a booster on the board.</summary>
    public static void UseInsideItem(Context context, int inside_item_id, QmVector2 src_pos, QmVector2 trg_pos)
    {
        Send(context, new()
        {
            inside_item_req = new()
            {
                item_type = (QmEnumInsideItemType)inside_item_id,
                src_pos = new() { x = src_pos.X, y = src_pos.Y },
                trg_pos = new() { x = trg_pos.X, y = trg_pos.Y },
            },
        });
        LevelSurroundings.Current.Report("Use_Inside_Prop_" + inside_item_id);
    }

    /// <summary>Puts the boosters on the board that were chosen before the level.</summary>
    public static void UseOutsideItem(Context context, bool use_avion, bool use_bomb, bool use_rainbow)
    {
        Send(context, new() { outside_item_req = new() { use_avion = use_avion, use_bomb = use_bomb, use_rainbow = use_rainbow } });
        LevelSurroundings.Current.Report("Choose_Booster");
    }

    /// <summary>Puts the gifts for winning in a row on the board.</summary>
    public static void UserRepeatWin(Context context)
    {
        var game = LevelSurroundings.Current;
        game.ShowWinEffect();
        Send(context, new()
        {
            repeatwin_item_req = new() { use_avion = true, use_rocket = true, use_bomb = game.WinStreak > 1, use_rainbow = game.WinStreak > 2 },
        });
    }

    static void Send(Context context, MsgBody body) => context.SendCmd(new CoreMsg { body = body });
}
