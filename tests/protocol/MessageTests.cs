/*
 * Checks the generated messages against what the protocol relies on: the exact bytes of a request,
 * the type behind offline requests, and which of two tables an id belongs to. Both tables map an
 * id to a function that makes an empty message, CsMap for requests and ScMap for what servers
 * send.
 */
using Google.Protobuf;
using Pb;
using Protocol;
using Xunit;

namespace Tests.Protocols;

public class MessageTests
{
    [Fact]
    public void A_queued_request_has_the_bytes_that_servers_know()
    {
        var bought = new GameContinueReq
        {
            BaseInfo = new()
            {
                Syncid = 1, SvrOccurTime = 1700000000, SvrFinishTime = 1700000000,
                UserData = new() { Gold = 3500, Star = 2, Stamina = 98, CurLevelId = -1 },
            },
            Cnt = 1,
        };
        // 3500 becomes AC1B, seven bits a byte with the lowest first, and -1 takes ten bytes.
        Assert.Equal("0A2208011080E2CFAA061880E2CFAA06221208AC1B1002186220FFFFFFFFFFFFFFFFFF011001", Convert.ToHexString(bought.ToByteArray()));
        // Zeros are left out, but a UserData that is set is written even when empty, as 2200.
        Assert.Equal("0A022200", Convert.ToHexString(new GameQuestChangeItemReq { BaseInfo = new() { UserData = new() } }.ToByteArray()));
    }

    [Fact]
    public void The_queue_can_read_back_and_sign_every_offline_request()
    {
        var offline = NetProtobuffProtocalAdapter.CsMap.Where(static entry => entry.Key >= 41000);
        // Assert.All passes on an empty list, so the count comes first.
        Assert.True(offline.Count() > 20);
        Assert.All(offline, static entry => Assert.IsAssignableFrom<IOfflineRequest>(entry.Value()));
    }

    [Fact]
    public void Ids_stand_in_the_table_of_their_direction()
    {
        Assert.IsType<GameLevelStartReq>(NetProtobuffProtocalAdapter.CsMap[41003]());
        Assert.IsType<GameNotifyBuildingInfoChangeRsp>(NetProtobuffProtocalAdapter.ScMap[50001]());
        Assert.DoesNotContain(NetProtobuffProtocalAdapter.CsMap.Keys.Concat(NetProtobuffProtocalAdapter.ScMap.Keys), static id => id is 0 or 30000 or 39001 or 40000 or >= 40070 and <= 40073 or 41005 or 49001);
        Assert.IsType<GameGetSignDataReq>(NetProtobuffProtocalAdapter.ScMap[40009]());   // one of six requests that stand with the answers
        Assert.DoesNotContain(40009, NetProtobuffProtocalAdapter.CsMap.Keys);
    }
}
