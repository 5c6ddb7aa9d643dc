/*
 * Encodes one sample record per case with Codec.Encode and compares the bytes, as hex, with a
 * fixed string.
 */
using NetProto;
using Wire;
using Xunit;

namespace Tests.Game.Data;

/// <summary>Others write these records too, so their bytes are fixed.</summary>
public class RecordBytesTests
{
    /// <summary>
    /// Integers of UserLevelRandomRewardItem are zigzag coded: after the tags 08 and 10, 1 becomes
    /// 02 and -1 becomes 01. A list repeats its tag per element, as 1001 1002 shows.
    /// </summary>
    public static TheoryData<string, object> Records => new()
    {
        { "0800", new BuffItem() },
        { "", new UserLevelData() },
        { "2200", new UserLevelData { baseinfo = new() } },
        { "10011002", new ClientItemsData { skin_ids = { 1, 2 } } },
        { "08021001", new UserLevelRandomRewardItem { item_id = 1, item_cnt = -1 } },
        { "F00101F00100", new UserLevelVerifyInfo { stat_last_verify_result = { true, false } } },
        { "2005", new LevelItem { state = LevelState.LevelState_Finish } },
    };

    [Theory]
    [MemberData(nameof(Records))]
    public void A_record_has_the_bytes_that_others_expect(string expected, object record) =>
        Assert.Equal(expected, Convert.ToHexString(Codec.Encode(record)));
}
