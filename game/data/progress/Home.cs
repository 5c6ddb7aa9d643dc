using Google.Protobuf;
using Pb;
using Protocol;

public sealed class HomeData
{
    public bool isKnown;
    public byte[] layout = [];   // as the server tells it
    public List<int> known = [];   // the items of all pieces that the player has seen in the bag, in the order in which they came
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

    /// <summary>The player has seen all that they have of an item.</summary>
    public void See(int item, int count)
    {
        for (var more = count - Data.known.Count(known => known == item); more != 0; more -= Math.Sign(more))
        {
            if (more > 0) Data.known.Add(item);
            else Data.known.Remove(item);
        }
    }

    protected override void Take(GameGetBuildingInfoRsp reply, HomeData old)
    {
        Data.known = old.known;
        Keep(reply);
    }

    public override void Upload(GamePlayerUploadReq player) => player.Home = Data.isKnown ? Layout : null;
}
