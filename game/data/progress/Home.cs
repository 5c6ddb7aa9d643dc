using Google.Protobuf;
using Pb;
using Protocol;

public sealed class HomeData
{
    public bool isKnown;
    public byte[] layout = [];   // as the server tells it
    public int seen;   // how many pieces the player had when they were last at home
}

/// <summary>How the player's home is furnished: as the server has told it last, or as the player has left it since.</summary>
public sealed class HomeClientData(kDataLogicTag tag) : PulledRecord<HomeData, GameGetBuildingInfoRsp>(
    tag, MSGID.CsGameGetBuildingInfoReq, new GameGetBuildingInfoReq(), "[HomeService][GameGetBuildingInfoRsp]", isAwaited: false)
{
    public GameGetBuildingInfoRsp Layout => GameGetBuildingInfoRsp.Parser.ParseFrom(Data.layout);

    public void Keep(GameGetBuildingInfoRsp layout)
    {
        (Data.isKnown, Data.layout) = (true, layout.ToByteArray());
        Save();
    }

    protected override void Take(GameGetBuildingInfoRsp reply, HomeData old)
    {
        Data.seen = old.seen;
        Keep(reply);
    }

    public override void Upload(GamePlayerUploadReq player) => player.Home = Data.isKnown ? Layout : null;
}
