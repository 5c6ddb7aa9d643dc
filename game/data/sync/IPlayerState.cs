using Pb;

/// <summary>What the synchronisation needs of the player record, which tells it so when it has been loaded.</summary>
public interface IPlayerState
{
    /// <summary>Coins, stars, hearts and level, as every request carries them.</summary>
    GameOfflineUserBaseData Snapshot();

    /// <summary>Takes over what the server has told at the logon.</summary>
    void UpdatePlayerData(GameLogonRsp reply);
}
