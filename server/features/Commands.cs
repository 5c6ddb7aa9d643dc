/*
 * Changes a player at a developer's request, within the turn that the route is given. The request
 * carries a number, which picks an action from a table, and a list of numbers, which that action
 * reads by position. Changes to hearts go through one method, which keeps their limits and the
 * start of their recovery in step.
 */
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>What developers can do to their players. The game has made the same change already.</summary>
static class Commands
{
    const int EndlessHearts = 500001, HalfAnHour = 1800, Furniture = 7;

    /// <summary>
    /// Positions differ between actions: 2, 3 and 4 read the second number. For 3 the first gives
    /// the direction, so 1 and 5 add five hearts, while 0 and 5 take five.
    /// </summary>
    static readonly Dictionary<int, Action<Turn, IList<int>>> All = new()
    {
        [1] = static (turn, _) => turn.Player = Player.Beginner(turn.Tables, turn.Today),
        [2] = static (turn, told) => turn.Player.Wallet.Star += told[1],
        [3] = static (turn, told) => SetHearts(turn, turn.Player.Wallet.Stamina + (told[0] == 1 ? told[1] : -told[1])),
        [4] = static (turn, told) => turn.Player.Wallet.Gold += told[1],
        [5] = static (turn, told) => (turn.Player.Items[Item.Planes], turn.Player.Items[Item.Bombs], turn.Player.Items[Item.Rainbows]) = (told[0], told[1], told[2]),
        [6] = static (turn, told) => turn.Player.Wallet.CurLevelId = told[0],
        [7] = static (turn, told) => turn.Player.OpenTasks.Add(told[0]),
        [8] = static (turn, _) =>
        {
            SetHearts(turn, turn.Tables.MostHearts);
            turn.Player.Buffs.Buffs.Add(new UserBuffInfo { BuffId = EndlessHearts, StartTime = turn.Now, EndTime = turn.Now + HalfAnHour });
        },
        [9] = static (turn, told) =>
        {
            SetHearts(turn, told[0]);
            // Setting hearts also ends the endless ones that action 8 gives.
            if (turn.Player.Buffs.Buffs.FirstOrDefault(static buff => buff.BuffId == EndlessHearts) is { } endless) turn.Player.Buffs.Buffs.Remove(endless);
        },
        [10] = static (turn, told) => Goods.Grant(turn, told[0], told[1]),
        [11] = static (turn, told) => turn.Player.Collecting = new() { ActivityID = told[0] },
        [12] = static (turn, told) => turn.Player.Collecting = new() { ActivityID = told[1], Rate = turn.Player.Collecting.Rate + told[0] },
        [13] = static (turn, _) =>
        {
            foreach (var item in turn.Tables.Items.Rows.Where(static item => item.ItemType == Furniture)) Goods.Grant(turn, item.Id, 1);
        },
    };

    public static readonly Route[] Routes =
    [
        Route.Act<GameGmModiftyReq>(MSGID.CsGameGmModiftyReq, static (turn, asked) =>
        {
            // An unknown action or too short a list throws, which the conversation answers as
            // senseless.
            All[asked.Optype](turn, asked.Param);
            return new GameGmModiftyRsp { Uuid = (int)turn.Id };
        }),
    ];

    static void SetHearts(Turn turn, int hearts)
    {
        turn.Player.Wallet.Stamina = Math.Clamp(hearts, 0, turn.Tables.MostHearts);
        // A start of 0 means that nothing is recovering. With a limit of 99, going from 99 to 90
        // starts the clock now, and going on to 80 keeps that start, so time already waited isn't
        // lost.
        if (turn.Player.Wallet.Stamina == turn.Tables.MostHearts) turn.Player.RecoverStart = 0;
        else if (turn.Player.RecoverStart == 0) turn.Player.RecoverStart = turn.Now;
    }
}
