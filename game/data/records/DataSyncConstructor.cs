/*
 * Builds the player's set of records from one table that pairs each tag with a function to make
 * its record. Init walks the table from top to bottom and returns the records that could be made.
 * They come with default data, and Load must run before Save has any effect. Making a pulled
 * record also registers its listener for the server's answer, so Init needs a working
 * NetworkTalker.
 */
using VX.Game;
using VX.Game.LevelGuide;
using VX.Game.LoginReward;
using VX.Game.RepeatWinReward;

/// <summary>The records that every player has, in the order in which they are made, loaded, written and pulled.</summary>
public static class DataSyncConstructor
{
    /// <summary>
    /// The tag also names the record's file, so each must occur only once here. The table holds
    /// functions, not records, so that nothing is constructed before Init runs and a failure lands
    /// in its catch.
    /// </summary>
    static readonly (kDataLogicTag Tag, Func<kDataLogicTag, DataLogicBase> Make)[] Records =
    [
        (kDataLogicTag.DropOfflineData, static tag => new DropOfflineClientData(tag)),
        (kDataLogicTag.PlayerStatics, static tag => new PlayerStaticsLogicData(tag)),
        (kDataLogicTag.MakeUp, static tag => new MakeUpClientData(tag)),
        (kDataLogicTag.PlayerHeart, static tag => new PlayerHeartLogicData(tag)),
        (kDataLogicTag.EasterEggs, static tag => new EasterEggsClientData(tag)),
        (kDataLogicTag.GardenEggsReward, static tag => new GardenEggsRewardClientData(tag)),
        (kDataLogicTag.SystemUnlock, static tag => new SystemUnlockClientData(tag)),
        (kDataLogicTag.Task, static tag => new TaskServiceClientData(tag)),
        (kDataLogicTag.PrefabSkin, static tag => new PrefabSkinClientData(tag)),
        (kDataLogicTag.LoginReward, static tag => new LoginRewardClientData(tag)),
        (kDataLogicTag.LevelGuide, static tag => new LevelGuideClientData(tag)),
        (kDataLogicTag.LevelTagScore, static tag => new LevelTagScoreClientData(tag)),
        (kDataLogicTag.Collect, static tag => new CollectClientData(tag)),
        (kDataLogicTag.RepeatWinReward, static tag => new RepeatWinRewardClientData(tag)),
        (kDataLogicTag.PopularityChapterItem, static tag => new PopularityChapterItemClientData(tag)),
        (kDataLogicTag.PopularityPraise, static tag => new PopularityPraiseCliendData(tag)),
        (kDataLogicTag.LevelGoldCost, static tag => new LevelGoldCostClientData(tag)),
        (kDataLogicTag.Home, static tag => new HomeClientData(tag)),
        (kDataLogicTag.Notes, static tag => new PlayerNotesClientData(tag)),
    ];

    public static List<DataLogicBase> Init()
    {
        var records = new List<DataLogicBase>(Records.Length);
        foreach (var (tag, make) in Records)
        {
            // Each record has its own try, so one failing constructor costs that record alone and
            // the rest are still made.
            try
            {
                records.Add(make(tag));
            }
            catch (Exception failure)
            {
                VXDebug.LogError($"[DataSyncConstructor][Init]create instance fails! {tag}: {failure}");
            }
        }
        // After a failure the list is shorter than the table, so a position in one need not match
        // the other.
        return records;
    }
}
