/// <summary>Why something of the player changes. It makes no difference to the game; scripts that take over an operation learn it.</summary>
public enum PlayerDataOpType
{
    None, PlayerBaseInfo, Battle, Task, GamePlay, FullFill, Update, ApplicationBack, UseItem, BuyStep, BuyItem, OpenChest, NetMessage,
    ClientDefaultItem, GM, BuyShopItem, UseInGameItem, NewUserAward, Lua, AccTask, ChangeSkin, NPCEncounter, Prosperity, PrivilegeBonus,
    LevelMap, PullUserInfo, ClientAddMainLevelBuff, Login, ReciveReward, TreasureChest, PopuLevel,
    OverrideSyncData = 100000000,
}
