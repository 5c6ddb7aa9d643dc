using Pb;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>What the player owns and how far they have come.</summary>
public sealed class PlayerStaticsSaveData
{
    public ulong userid;
    public string playername = "";
    public int money, fansCount, star;
    public int currentLevelID;   // 0 the first, -1 all are passed
    public int currentLevelRetryTimes, currentlevelFailedTimes;
    public int lastPassLevelID = GameHelper.GetStartLevelID();
    public int freeStepsLevel;   // the level with free moves; 0 = any
    public long diamond;
    public long avion = 5, bomb = 5, rainbow = 5;
    public long spot_remove = 3, cross_Remove = 3, exchange = 3;   // what counts of these lies in the bag
    public long ticket;
    public long clientItemUUID;
    public int nextNormalLevelRewardBombProbability;
    public List<long> randomNumList = [1];
    public int randomNumIndex;
    public BagStaticsSaveData Bag = new();
    public SkipLevelData skipLevelData = new();
    public List<BuffCDItem> BuffList = [];
    public int realRoleId;
    public int celebratedLevel, celebratedCoins;   // won, but its reward comes only when the celebration ends; 0 = none
    public int begunLevel, begunHearts, begunWins;   // its end is still to be booked, it has taken so many, and so long a row is at stake; 0 = none
    public int levelCost, movesLeft;      // of the level that was played last, as its number: what its end needs, also after a crash
    public string battleId = "";

    /// <summary>Known until the program ends.</summary>
    internal int questionaireOpen;
}

/// <summary>The levels that the player has passed over.</summary>
public sealed class SkipLevelData
{
    public int maxSlotNumber, currentSlotNumber, skipLevelFailedTimes, lastLevelFailedTimes;
    public List<Level> levels = [];
    public List<SkipLevelTable> table = [];

    public void AddSkipLevel(int levelId) => levels.Add(new Level { levelId = levelId, levelSeq = GameHelper.GetMapIndexByID(levelId) });

    public void RemoveSkipLevel(int levelId)
    {
        var at = levels.FindIndex(level => level.levelId == levelId);
        if (at >= 0) levels.RemoveAt(at);
    }

    public sealed class Level
    {
        public int levelId, levelSeq;
    }

    public sealed class SkipLevelTable
    {
        public int levelSeq, freeStoreSlots;
    }
}

public sealed class PlayerStaticsLogicData(kDataLogicTag tag) : DataLogic<PlayerStaticsSaveData>(tag)
{
    public override void Load(string rootPath)
    {
        base.Load(rootPath);
        PlayerController.Instance.OnLoadData();
    }

    /// <summary>The logon has told the balances already.</summary>
    public override void Pull()
    {
        PlayerController.Instance.PullGetPlayerBuffInfos();
        PlayerController.Instance.PullGetPlayerOffLineBagInfos();
    }

    /// <summary>Coins, stars, hearts and the level come with every request.</summary>
    public override void Upload(GamePlayerUploadReq player)
    {
        player.Player = new()
        {
            PlaneNum = (int)data.avion, BoomNum = (int)data.bomb, RainbowNum = (int)data.rainbow, Fans = data.fansCount,
            Name = data.playername, Id = data.realRoleId,
            RecoverSec = (int)DataSyncController.Instance.GetLogicData<PlayerHeartLogicData>().Data.startRecoverTimestamp,
        };
        player.Buffs = new()
        {
            Buffs = { data.BuffList.Select(static buff => new UserBuffInfo { BuffId = buff.buffID, StartTime = (int)buff.buffStartTime, EndTime = (int)buff.buffEndTime }) },
        };
        player.Bag = new()
        {
            Data = { data.Bag.items.Where(static item => !ItemTableHelper.HasBalance(item.id)).Select(static item => new OffLineBagInfo { ItemId = item.id, ItemNum = item.count }) },
        };
    }
}
