using System.Numerics;
using Lua;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

// The collecting: its stages, what the player has, and what a level has brought. Texts that scripts show come from the stages' rows.
public static partial class LuaGamePlayExport
{
    static CollectService Collected => CollectService.Instance;

    /// <summary>How the stage stood before the level won last.</summary>
    static TableCollectTasksReward? OldStage => TableCollectTasksRewardUtility.Instance.Get(Collected.OldCollectId);

    /// <summary>Whether there is anything to collect, or a gift of the last stage still to be shown.</summary>
    public static bool CollectActiveOpen() => (!CollectService.IsOver || Collected.AwardPassedID != 0) && SystemUnlocks.IsOpen(SystemUnlocks.Collecting);

    /// <summary>
    /// The stages in order, as items: index, icon and awardNumber of the gift, which is AwardCount of AwardItem, finish, canPro for the last one, canPlayEff and canClock for the present one.
    /// Also finishTaskNumber, allCollectTaskNumber and DqCollectMessage.
    /// </summary>
    public static void GetAllCollectDate(LuaTable lt)
    {
        VXDebug.Log("初始化整个收集面板数据！！！！");
        if (CollectService.Stage is not { } now) return;
        var (items, count, finished, isOver) = (new LuaTable(), 0, 0, CollectService.IsOver);
        foreach (var stage in Stages())
        {
            var item = new LuaTable { ["index"] = ++count, ["awardNumber"] = GiftNumber(stage), ["icon"] = GiftIcon(stage), ["canPro"] = stage.nextTool_ID == 0 };
            TellGift(stage, item);
            if (stage == now) (item["canPlayEff"], item["canClock"]) = (!CollectService.CanGetCollectAward(), !isOver);
            item["finish"] = stage.ID < now.ID || isOver;
            if (stage.ID < now.ID || isOver) finished++;
            items[count] = item;
        }
        (lt["items"], lt["finishTaskNumber"], lt["allCollectTaskNumber"], lt["DqCollectMessage"]) = (items, finished, count, now.award_Text);
    }

    static IEnumerable<TableCollectTasksReward> Stages()
    {
        var table = TableCollectTasksRewardUtility.Instance;
        for (var stage = table.Data.Values.FirstOrDefault(); stage is not null; stage = table.Get(stage.nextTool_ID)) yield return stage;
    }

    /// <summary>How far the present stage is: CollectToolIcon, the piece; CollectAwardIcon and AwardNumber, its gift, which is AwardCount of AwardItem; progress from 0 to 1, and progressText.</summary>
    public static void GetDqCollectData(LuaTable lt)
    {
        VXDebug.Log("初始化面板数据！！！！");
        Describe(CollectService.Stage, CollectService.Now.dqCollectProcess, lt);
    }

    /// <summary>The same as it was before the level won last.</summary>
    public static void GetOldCollectData(LuaTable lt)
    {
        VXDebug.Log("初始化之前数据进度面板！！！！");
        Describe(OldStage, Collected.OldCollectProcess, lt);
    }

    static void Describe(TableCollectTasksReward? stage, int progress, LuaTable lt)
    {
        if (stage is null) return;
        VXDebug.Log("MDFK" + PieceOf(stage));
        (lt["CollectToolIcon"], lt["CollectAwardIcon"], lt["AwardNumber"]) = (PieceOf(stage), GiftIcon(stage), GiftNumber(stage));
        TellGift(stage, lt);
        lt["progress"] = stage.tool_Number == 0 ? 1 : Math.Clamp((float)progress / stage.tool_Number, 0, 1);
        lt["progressText"] = $"{progress}/{stage.tool_Number}";
    }

    static void TellGift(TableCollectTasksReward stage, LuaTable lt)
    {
        if (GiftOf(stage) is var (item, count)) (lt["AwardItem"], lt["AwardCount"]) = (item.id, int.Parse(count));
    }

    /// <summary>What a lost level costs the player: Panel2Text, the pieces; ReaptWin, the text of the row of wins; Tips1 to Tips3; and CollectToolIcon, the piece.</summary>
    public static void GetDqFailCollectData(LuaTable lt)
    {
        VXDebug.Log("初始化失败面板数据！！！！");
        if (CollectService.Stage is not { } stage) return;
        (lt["Panel2Text"], lt["ReaptWin"], lt["CollectToolIcon"]) = (CollectActiveOpen() ? Collected.dqFailCollect : 0, GetRepeatWinStr(), PieceOf(stage));
        (lt["Tips1"], lt["Tips2"], lt["Tips3"]) = (stage.fail1_Text, stage.fail2_Text, stage.fail3_Text);
    }

    /// <summary>What the level won last has brought: collectPieceNumber, and the stage before it as collectOldToolNumber, collectOldToolImage and collectOldNumber.</summary>
    public static void GetOldCollect(LuaTable result)
    {
        if (OldStage is not { } stage) return;
        (result["collectPieceNumber"], result["collectOldToolNumber"]) = (Collected.dqFailCollect, stage.tool_Number);
        (result["collectOldToolImage"], result["collectOldNumber"]) = (GiftIcon(stage), Collected.OldCollectProcess);
    }

    /// <summary>The piece that the stage before the level won last wanted.</summary>
    public static string GetDqCollectItem()
    {
        VXDebug.Log("rjrjrjrj");
        VXDebug.Log("1213" + PieceOf(CollectService.Stage));
        return PieceOf(OldStage).ToString();
    }

    /// <summary>How many the present stage wants.</summary>
    public static int GetFinishCollectFailNumber() => CollectService.Stage?.tool_Number ?? 0;

    /// <summary>How many the player has.</summary>
    public static int GetFinishCollectDqNumber() => CollectService.Now.dqCollectProcess;

    /// <summary>How many the level has brought that is played, or was played last.</summary>
    public static int GetDqCollectpiece() => Collected.dqFailCollect;

    /// <summary>Winning the level would fill the stage.</summary>
    public static bool BdPassFailCollectFinish() => Collected.dqFailCollect + CollectService.Now.dqCollectProcess >= GetFinishCollectFailNumber();

    /// <inheritdoc cref="CollectService.CanGetCollectAward"/>
    public static bool CanGetCollectAward() => CollectService.CanGetCollectAward();

    /// <inheritdoc cref="CollectService.GetCollectAward"/>
    public static void GetCollectAward() => Collected.GetCollectAward();

    /// <summary>The group of rewards of a stage that the level won last has filled; it is told once. 0 for none.</summary>
    public static int GetAwardPassedID()
    {
        var group = Collected.AwardPassedID;
        Collected.AwardPassedID = 0;
        return group;
    }

    /// <summary>The same for the garden, until SetAwardPassedIDOnNotReset changes it.</summary>
    public static int GetAwardPassedIDOnNotReset() => Collected.AwardPassedIDOnHallPlane;

    public static void SetAwardPassedIDOnNotReset(int a) => Collected.AwardPassedIDOnHallPlane = a;

    /// <summary>Whether the level won last has brought something; it is told once.</summary>
    public static bool BdSuccessTask()
    {
        HallOnBdSuccessTask();
        return ConvertBdSuccessTask();
    }

    /// <inheritdoc cref="BdSuccessTask"/>
    public static bool ConvertBdSuccessTask()
    {
        var hasBrought = Collected.RunPass;
        Collected.RunPass = false;
        return hasBrought;
    }

    /// <summary>Whether the level won last has brought something.</summary>
    public static bool HallOnBdSuccessTask()
    {
        VXDebug.Log("关卡是否完成" + Collected.RunPass);
        return Collected.RunPass;
    }

    /// <inheritdoc cref="HallOnBdSuccessTask"/>
    public static bool BdSuccessTaskNotReset() => Collected.RunPass;

    /// <summary>The next level is a hidden one.</summary>
    public static bool BdEggPass() => GameLevelExport.IsEggLevel(Player.StartGameLevel);

    /// <summary>A table in which scripts keep what they showed last.</summary>
    public static LuaTable GetLastCollectPlayerData() => Collected.collectLastData;

    /// <summary>The coins of the gift taken last, until ResetCollectAwardLastNumber.</summary>
    public static int GetCollectAwardLastNumber() => Collected.AddAwardMoneyNumber;

    public static void ResetCollectAwardLastNumber() => Collected.AddAwardMoneyNumber = 0;

    /// <summary>The point that bends the way of a collected piece.</summary>
    public static LuaTable CurveMove(Vector2 startPoint, Vector2 endPoint) =>
        new() { ["x"] = startPoint.X + (endPoint.X - startPoint.X) / 5, ["y"] = startPoint.Y + (endPoint.Y - startPoint.Y) / 10 };

    static int PieceOf(TableCollectTasksReward? stage) => stage?.tool_ID is [var piece, ..] ? piece : 0;

    /// <summary>A stage pays the first thing of its group.</summary>
    static (ItemBase Item, string Count)? GiftOf(TableCollectTasksReward stage) =>
        TableRewardGroupUtility.Instance.Get(stage.reward_group_ID) is { ItemIds: [var id, ..], ItemCounts: [var count, ..] } && ItemBaseUtility.Instance.Get(id) is { } item
            ? (item, count) : null;

    static string GiftIcon(TableCollectTasksReward stage) => GiftOf(stage)?.Item.icon ?? "";

    static string GiftNumber(TableCollectTasksReward stage) => GiftOf(stage) switch
    {
        null => "",
        ({ item_type: (int)ItemTableHelper.ItemType.Buff } buff, _) => buff.short_des,
        (_, var count) => "x" + count,
    };
}
