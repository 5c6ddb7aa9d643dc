using coremsg;
using NetProto;
using QmNativeCore;
using tbl;

/// <summary>The mode of play: the levels of the road, or the tutorial. It holds for the next level that is asked for.</summary>
public sealed partial class GamePlayModule : TSingleton<GamePlayModule>
{
    LevelType mode;

    /// <summary>From now on boards ask for the player's own levels.</summary>
    public void Initialize()
    {
        LevelSurroundings.Current = new LevelPlaySurroundings();
        _ = GameControllerManager.Instance;   // listens for levels from now on
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_MAP_INIT, TellScripts);
    }

    static void TellScripts(GameEventArgs? args)
    {
        if (args is GameEventDefine.MapInitArg { MapID: var map } && map == PlayerController.Instance.StartGameLevel)
            LuaService.Instance.FireEvent(LuaEventDefine.GAME_INFO, GameLevelExport.GetLevelInfo(map));
    }

    public int GetGameMode() => (int)mode;
    public bool IsGameMode(int gameMode) => GetGameMode() == gameMode;

    public void SetGameMode(int gameMode)
    {
        if (IsGameMode(gameMode)) return;
        mode = (LevelType)gameMode;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_MODE_CHANGE);
    }

    /// <summary>The mode by the core's numbers.</summary>
    public QmEnumLevelType GetGameModeUseQmEnumLevelType() => mode switch
    {
        LevelType.LevelType_Main => QmEnumLevelType.LevelType_Main,
        LevelType.LevelType_Guide => QmEnumLevelType.LevelType_Guide,
        _ => QmEnumLevelType.LevelType_Invalid,
    };

    /// <summary>Gives the player what a level has thrown in.</summary>
    public ClientItemsData? GetClientItemsData(List<UserLevelRandomRewardItem>? rewardList)
    {
        if (rewardList is null) return null;
        var given = new ClientItemsData();
        foreach (var reward in rewardList)
            if (ItemBaseUtility.Instance.Get(reward.item_id) is not null && PlayerController.Instance.AddItemWithResult(reward.item_id, reward.item_cnt, PlayerDataOpType.GamePlay) is { } items)
                given.items.AddRange(items.items);
        return given;
    }

    /// <summary>Adds the buffs that act in a level now.</summary>
    public void AddUsedBuffs(List<BuffItem> usedBuffs, int levelID)
    {
        var now = TimeService.Instance.GetCurrentTimestamp();
        foreach (var buff in PlayerController.Instance.GetBuffList())
            if (buff.buffStartTime <= now && now <= buff.buffEndTime && PlayerDataHelper.IsBuffFor(buff, levelID)) usedBuffs.Add(PlayerDataHelper.CreateProtoBuffItem(buff));
    }
}
