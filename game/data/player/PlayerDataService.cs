using System.Globalization;
using Core;
using Lua;
using Pb;
using Protocol;

/// <summary>Reads and changes the player's record. While nobody is logged on, all reads as nothing and nothing can be changed.</summary>
public sealed partial class PlayerDataService : IPlayerState
{
    const string DefaultName = "Mirel";
    const int AllPassed = -1;

    readonly PlayerStaticsLogicData record = DataSyncController.Instance.GetLogicData<PlayerStaticsLogicData>();

    /// <summary>The numbers of the values. What has no row in <see cref="PlayerValue"/> is kept elsewhere.</summary>
    public enum DataType
    {
        None, Money, Star = 3, Diamond, Ticket, Avion = 7, Bomb = 9, Rainbow = 11, FansCount, CurrentLevelID, RetryTimes, FailedTimes, LastPassLevel,
        QuestionnaireOpen, BagItem, ClientItemUUID, FreeStepsLevel, SkipLevel, NextNormalLevelRewardBombProbability, SpotRemove, CrossRemove, Exchange,
        BegunLevel, BegunHearts, LevelCost, MovesLeft, CelebratedLevel, CelebratedCoins, BegunWins,
    }

    public PlayerDataService()
    {
        Bag = new(this);
        ServerBuffs = new(MSGID.CsGamePullBuffReq, new GamePullBuffReq { Uid = 1 }, OnBuffGetAllRsp, "[PlayerDataNetService][OnBuffGetAllRsp]", tellsPlayer: true);
        NetworkTalker.Instance.ListenEvent<GameGmModiftyRsp>((int)MSGID.ScGameGmModiftyRsp,
            static (_, result) => GameEventManager.Instance.RaiseEvent(GameEventDefine.OnGMCmd, new GameEventDefine.OnGMCmdArgs { success = result == 0 }), kErrorCodeRoute.Route);
    }

    public QmPlayerBagDataService Bag { get; }
    public QmPlayerOnLineBagDataService OnlineBag { get; } = new();

    internal PlayerStaticsSaveData? Data => record.loaded ? record.Data : null;

    internal void Save() => record.Save();

    public int GetData(DataType type) => (int)GetLongData(type);

    public long GetLongData(DataType type) => Data is { } data && PlayerValue.Known.TryGetValue(type, out var value) ? value.Get(data) : 0;

    public void SetData(DataType type, int value)
    {
        if (Data is not { } data || GetData(type) == value || PlayerValue.Known.GetValueOrDefault(type) is not { Set: { } set } known) return;
        set(data, value);
        Save();
        if (known.Changed is null) return;
        LuaService.Instance.FireEvent(known.Changed, value);
        GameEventManager.Instance.RaiseEvent(known.Changed);
    }

    /// <summary>The record has been loaded. A script that fails over it must not cost the player the record.</summary>
    public void OnLoad()
    {
        try
        {
            LuaService.Instance.FireEvent(LuaEventDefine.PLAYER_DATA_LOADED);
        }
        catch (Exception failure)
        {
            VXDebug.LogException(failure);
        }
    }

    public GameOfflineUserBaseData Snapshot()
    {
        var level = PlayerController.Instance.CurrentLevel;
        return new()
        {
            Gold = GetData(DataType.Money),
            Star = GetData(DataType.Star),
            Stamina = PlayerHeartService.Instance.Heart,
            CurLevelId = level,
            LastLevelId = level == AllPassed ? GetData(DataType.LastPassLevel) : 0,
        };
    }

    public void UpdatePlayerData(GameLogonRsp reply)
    {
        var data = record.Data;
        (data.star, data.money) = (reply.Gold, reply.Dimond);   // the message is older than its meaning
        (data.avion, data.bomb, data.rainbow) = (reply.PlaneNum, reply.BoomNum, reply.RainbowNum);
        (data.currentLevelID, data.fansCount) = (reply.CurLevelId, reply.Fans);
        if (reply.CurLevelId == AllPassed) data.lastPassLevelID = LastPassed(reply);   // levels that are added later follow it
        (data.playername, data.realRoleId) = (reply.Name, reply.Id);
        Save();
        DataSyncController.Instance.GetLogicData<TaskServiceClientData>().LastFinishedTask = reply.RecentQuestid;
        PlayerHeartService.Instance.InitHeartData(reply.Tili, (uint)reply.RecoverSec);
        LuaService.Instance.FireEvent("OnNotifyRefreshAll");
    }

    /// <summary>Older games did not tell it to the server.</summary>
    static int LastPassed(GameLogonRsp reply) => reply.LastLevelId != 0 ? reply.LastLevelId : GameHelper.GetIDByIndex(GameHelper.GetLastLevelIndex());

    /// <summary>The server's random numbers, and how many of them are used up.</summary>
    public void SetRandomNum(IEnumerable<long> numbers, int index)
    {
        if (Data is not { } data) return;
        (data.randomNumList, data.randomNumIndex) = ([.. numbers], index);
        Save();
    }

    /// <summary>The next of the server's random numbers, or the last one again, and how many there are.</summary>
    public (int Number, int Count) GetRandomNum()
    {
        if (Data is not { randomNumList: { Count: > 0 } numbers } data) return (0, 1);
        var at = Math.Clamp(data.randomNumIndex, 0, numbers.Count - 1);
        data.randomNumIndex = at + 1;
        Save();
        return ((int)numbers[at], numbers.Count);
    }

    public SkipLevelData GetSkipLevelData() => Data?.skipLevelData ?? new();

    public bool IsSkipped(int levelId) => GetSkipLevelData().levels.Exists(level => level.levelId == levelId);

    public void AddSkipLevel(int levelId)
    {
        Data?.skipLevelData.AddSkipLevel(levelId);
        Save();
    }

    public void RemoveSkipLevel(int levelId)
    {
        Data?.skipLevelData.RemoveSkipLevel(levelId);
        Save();
    }

    /// <summary>The player passes over the level that comes next; it waits to be played later.</summary>
    public void RequestSkipLevel()
    {
        var player = PlayerController.Instance;
        var level = player.CurrentLevel;
        AddSkipLevel(level);
        player.LastPassLevel = level;
        player.CurrentLevel = GameHelper.GetNextLevelID(level);
        player.LastLevelFailedTimes = 0;
    }

    public bool HasName => Data is not { playername: null or "" };

    public string PlayerName
    {
        get => Data is { playername: not "" and var name } ? name : DefaultName;
        set
        {
            Data?.playername = value;
            Save();
        }
    }

    /// <summary>
    /// Fills in how the player is called: "{Name}", and as it is carved into trees and boards "{Carved}"; "{Initial}" is its first
    /// letter, and "{Letters}" are the first three, read one by one.
    /// </summary>
    public string ReplacePlayerName(string text)
    {
        if (!text.Contains('{')) return text;
        var carved = PlayerName.ToUpperInvariant();
        string[] letters = [.. Letters(carved)];
        return text
            .Replace("{Letters}", string.Join(" ", letters.Take(3).Select(static letter => letter + "...")))
            .Replace("{Initial}", letters.FirstOrDefault())
            .Replace("{Carved}", carved)
            .Replace("{Name}", PlayerName);
    }

    /// <summary>As people count them: an accent belongs to its letter.</summary>
    static IEnumerable<string> Letters(string name)
    {
        for (var all = StringInfo.GetTextElementEnumerator(name); all.MoveNext();)
            if (all.GetTextElement() is var letter && letter.Any(char.IsLetterOrDigit)) yield return letter;
    }

    /// <summary>The character that the player has chosen to be; 0 before.</summary>
    public int RealRoleId
    {
        get => Data?.realRoleId ?? 0;
        set
        {
            Data?.realRoleId = value;
            Save();
        }
    }

    /// <summary>Tells the server the name and the role, once both are chosen.</summary>
    public void SendOfflineDataForPlayerNameOrSelectRole() => NetworkTalker.Instance.SendOffline(
        (int)MSGID.CsGameSelectAngleAndNameReq, new GameSelectAngleAndNameReq { Name = Data?.playername ?? "", Id = RealRoleId });

    public void ConvertPlayerData(LuaTable table)
    {
        if (Data is not { } data) return;
        table.Set("PlayerName", data.playername);
        table.Set("UUID", data.userid);
        table.Set("Diamond", data.diamond);
        table.Set("Money", data.money);
        table.Set("FansCount", data.fansCount);
        table.Set("Ticket", data.ticket);
        table.Set("Star", data.star);
        table.Set("LevelID", data.currentLevelID);
        table.Set("Avion", data.avion);
        table.Set("Bomb", data.bomb);
        table.Set("Rainbow", data.rainbow);
    }

    /// <summary>Asks the server for a change that only developers may make. False if this build is not for them: then nothing may change here either.</summary>
    internal static bool RequestGm(int optype, params ReadOnlySpan<int> param)
    {
        if (!GameConfig.Instance.IsDevelopment) return false;
        var request = new GameGmModiftyReq { Optype = optype };
        foreach (var value in param) request.Param.Add(value);
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameGmModiftyReq, request);
        return true;
    }
}
