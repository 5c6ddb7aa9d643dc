using Google.Protobuf;
using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

public sealed class HomeData
{
    public bool isKnown;
    public byte[] layout = [];   // as the server tells it
    public int width, depth;   // the cells of that home
    public List<int> pieces = [];   // the item of each that the player owns, in the order in which they came
    public List<int> news = [];   // items that have come since the player last looked into the bag
}

/// <summary>How the player's home is furnished: as the server has told it last, or as the player has left it since.</summary>
public sealed class HomeClientData : PulledRecord<HomeData, GameGetBuildingInfoRsp>
{
    public HomeClientData(kDataLogicTag tag) : base(tag, MSGID.CsGameGetBuildingInfoReq, new GameGetBuildingInfoReq(), "[HomeService][GameGetBuildingInfoRsp]", isAwaited: false) =>
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_NOTIFY_BAGITEM_COUNT_CHANGED, OnBagChanged);

    public GameGetBuildingInfoRsp Layout
    {
        get
        {
            var layout = GameGetBuildingInfoRsp.Parser.ParseFrom(Data.layout);
            IPlacedFurniture.Grow(layout.Builds, (Data.width, Data.depth), Size);
            return layout;
        }
    }

    static (int Width, int Depth) Size => (Cells("home_width"), Cells("home_depth"));

    static int Cells(string row) => int.TryParse(ConstTableUtility.Instance.Get(row)?.val, out var cells) ? cells : 0;

    public void Keep(GameGetBuildingInfoRsp layout)
    {
        (Data.isKnown, Data.layout, Data.width, Data.depth) = (true, layout.ToByteArray(), Math.Max(Data.width, Size.Width), Math.Max(Data.depth, Size.Depth));   // older content moves nothing back
        Save();
    }

    /// <summary>When the last piece of an item came: the later, the higher.</summary>
    public int Arrival(int item) => Data.pieces.LastIndexOf(item);

    /// <summary>The player hasn't seen it in the bag yet.</summary>
    public bool IsNew(int item) => Data.news.Contains(item);

    public bool HasNews => Data.news.Count > 0;

    /// <summary>The player has looked at all that is in the bag.</summary>
    public void CloseBag()
    {
        Data.news.Clear();
        Save();
    }

    void OnBagChanged(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.BagItemChangedArg change || ItemBaseUtility.Instance.Get(change.ID)?.item_type != (int)ItemTableHelper.ItemType.FreeBuildFurniture) return;
        var more = change.Count - Data.pieces.Count(item => item == change.ID);
        if (more > 0 && !IsNew(change.ID)) Data.news.Add(change.ID);
        if (change.Count == 0) Data.news.Remove(change.ID);   // it has become something finer
        for (; more < 0; more++) Data.pieces.Remove(change.ID);
        for (; more > 0; more--) Data.pieces.Add(change.ID);
        Save();
    }

    protected override void Take(GameGetBuildingInfoRsp reply, HomeData old)
    {
        Data.layout = old.layout;
        Data.width = old.width;
        Data.depth = old.depth;
        Data.pieces = old.pieces;
        Data.news = old.news;
        Keep(reply);
    }

    public override void Upload(GamePlayerUploadReq player) => player.Home = Data.isKnown ? Layout : null;
}
