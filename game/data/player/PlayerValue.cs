/*
 * Ties each listed DataType to one field of PlayerStaticsSaveData, through a delegate that reads
 * it and, for most, one that writes it. A caller finds the entry in Known and uses Get, Set and
 * Changed. Nothing here saves the record or raises the event, so both are left to the caller. The
 * constructors are private, which keeps the making of entries inside this class.
 */
using static LuaEventDefine;
using static PlayerDataService.DataType;

/// <summary>A value of the player: where the record keeps it, and the event that tells of a change.</summary>
sealed class PlayerValue
{
    /// <summary>
    /// The lambda picks the constructor: a ref to an int field becomes a Place, a ref to a long
    /// field a WidePlace, and a plain value only a getter. A type without an entry makes the
    /// indexer throw, so use TryGetValue where that can happen.
    /// </summary>
    public static readonly Dictionary<PlayerDataService.DataType, PlayerValue> Known = new()
    {
        [Money] = new(static data => ref data.money, GAME_PLAYER_MONEY_CHANGED),
        [Star] = new(static data => ref data.star, GAME_PLAYER_STAR_CHANGED),
        [Diamond] = new(static data => data.diamond),
        [Ticket] = new(static data => data.ticket),
        [Avion] = new(static data => ref data.avion, GAME_PLAYER_AVION_CHANGED),
        [Bomb] = new(static data => ref data.bomb, GAME_PLAYER_BOMB_CHANGED),
        [Rainbow] = new(static data => ref data.rainbow, GAME_PLAYER_RAINBOW_CHANGED),
        [FansCount] = new(static data => ref data.fansCount, GAME_PLAYER_FANS_CHANGED),
        [CurrentLevelID] = new(static data => ref data.currentLevelID),
        [RetryTimes] = new(static data => ref data.currentLevelRetryTimes),
        [FailedTimes] = new(static data => ref data.currentlevelFailedTimes),
        [LastPassLevel] = new(static data => ref data.lastPassLevelID),
        [QuestionnaireOpen] = new(static data => ref data.questionaireOpen),
        [ClientItemUUID] = new(static data => data.clientItemUUID),
        [FreeStepsLevel] = new(static data => ref data.freeStepsLevel),
        [NextNormalLevelRewardBombProbability] = new(static data => ref data.nextNormalLevelRewardBombProbability),
        [SpotRemove] = new(static data => ref data.spot_remove),
        [CrossRemove] = new(static data => ref data.cross_Remove),
        [Exchange] = new(static data => ref data.exchange),
        [BegunLevel] = new(static data => ref data.begunLevel),
        [BegunHearts] = new(static data => ref data.begunHearts),
        [BegunWins] = new(static data => ref data.begunWins),
        [LevelCost] = new(static data => ref data.levelCost),
        [MovesLeft] = new(static data => ref data.movesLeft),
        [CelebratedLevel] = new(static data => ref data.celebratedLevel),
        [CelebratedCoins] = new(static data => ref data.celebratedCoins),
    };

    /// <summary>
    /// Int fields are widened to long, so callers read both widths alike.
    /// </summary>
    public readonly Func<PlayerStaticsSaveData, long> Get;

    /// <summary>None for what only the server changes.</summary>
    public readonly Action<PlayerStaticsSaveData, int>? Set;

    /// <summary>Its name for scripts and for the game's own listeners.</summary>
    public readonly string? Changed;

    /// <summary>
    /// A returned reference lets one lambda serve for reading and for writing.
    /// </summary>
    delegate ref int Place(PlayerStaticsSaveData data);
    delegate ref long WidePlace(PlayerStaticsSaveData data);

    PlayerValue(Func<PlayerStaticsSaveData, long> get) => Get = get;

    /// <summary>
    /// For Money, Set(data, 50) runs place(data) = 50, which stores into data.money itself, and Get
    /// then gives 50.
    /// </summary>
    PlayerValue(Place place, string? changed = null) =>
        (Get, Set, Changed) = (data => place(data), (data, value) => place(data) = value, changed);

    /// <summary>
    /// Set takes an int here too, so a long beyond that range can be read but not written this way.
    /// </summary>
    PlayerValue(WidePlace place, string? changed = null) =>
        (Get, Set, Changed) = (data => place(data), (data, value) => place(data) = value, changed);
}
