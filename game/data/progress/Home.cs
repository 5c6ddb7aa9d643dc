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
    public List<int> news = [];   // items that the player has not had in hand since
    public List<int> seen = [];   // those of them that the player has seen in the bag
    public List<int> dear = [];   // items that the player has put up, touched or moved in the home, the latest last
    public List<int> arranged = [];   // the numbers of pieces that stand where the player's own hand has put them
    public List<int> shown = [];   // the items that stand in the home, in the order in which they came there, also as what others became
    public Dictionary<int, int> stood = [];   // by item: the most copies that have stood in the home when one was put away
}

/// <summary>How the player's home is furnished: as the server has told it last, or as the player has left it since.</summary>
public sealed class HomeClientData : PulledRecord<HomeData, GameGetBuildingInfoRsp>
{
    readonly HashSet<int> tried = [];   // items that the player has had in hand since the bag was opened: they keep their place there until it is closed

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
        var before = Data.shown.Count == 0 ? [] : Count(Layout);
        var now = Count(layout);
        var come = now.Keys.Where(item => now[item] > before.GetValueOrDefault(item)).ToList();
        Data.shown.RemoveAll(item => !now.ContainsKey(item) || come.Contains(item));
        Data.shown.AddRange(come);
        (Data.isKnown, Data.layout, Data.width, Data.depth) = (true, layout.ToByteArray(), Math.Max(Data.width, Size.Width), Math.Max(Data.depth, Size.Depth));   // older content moves nothing back
        Save();
    }

    static Dictionary<int, int> Count(GameGetBuildingInfoRsp layout) => layout.Builds.CountBy(static piece => piece.Itemid).ToDictionary();

    /// <summary>What stands in the home, the latest last.</summary>
    public IReadOnlyList<int> Shown => Data.shown;

    /// <summary>When the last piece of an item came: the later, the higher.</summary>
    public int Arrival(int item) => Data.pieces.LastIndexOf(item);

    /// <summary>New things lie on top in the bag.</summary>
    public bool IsOnTop(int item) => Data.news.Contains(item);

    /// <summary>The player has never had it in hand.</summary>
    public bool IsNew(int item) => IsOnTop(item) && !WasInHand(item);

    /// <summary>The player has taken it out of the bag, or put it there, since they opened it.</summary>
    public bool WasInHand(int item) => tried.Contains(item);

    /// <summary>The player has not even seen it in the bag.</summary>
    public bool IsUnseen(int item) => IsOnTop(item) && !Data.seen.Contains(item);

    /// <summary>How many such items there are.</summary>
    public int CountUnseen => Data.news.Count(IsUnseen);

    /// <summary>The player has taken something out of the bag.</summary>
    public void Try(int item) => tried.Add(item);

    /// <summary>The player has looked at all that is in the bag. Only fine pieces that they have never placed stay new: they may want to keep the others for merging.</summary>
    public void CloseBag()
    {
        tried.UnionWith(Layout.Builds.Select(static piece => piece.Itemid));
        Data.news.RemoveAll(item => tried.Contains(item) || PlayerController.Instance.GetFreeBuildFurnitureByItemId(item) is { IsFine: false });
        tried.Clear();
        Data.seen = [.. Data.news];
        Save();
    }

    /// <summary>The player has played with it at home, or given it a place of their own.</summary>
    public void Cherish(int item)
    {
        const int most = 24;   // what was dear long ago isn't any more
        Data.dear.Remove(item);
        Data.dear.Add(item);
        if (Data.dear.Count > most) Data.dear.RemoveAt(0);
        Save();
    }

    public bool IsDear(int item) => Data.dear.Contains(item);

    /// <summary>The player's own hand has given a piece its place, which nothing else changes from now on, but for steps in the way.</summary>
    /// <param name="piece">Its number in the home.</param>
    /// <param name="all">The numbers of all that stand there: others are forgotten.</param>
    public void Arrange(int piece, IReadOnlyCollection<int> all)
    {
        Data.arranged.RemoveAll(other => other == piece || !all.Contains(other));
        Data.arranged.Add(piece);
        Save();
    }

    public bool IsArranged(int piece) => Data.arranged.Contains(piece);

    /// <summary>Whether people come to see one more copy of an item in the home: so many have never stood there.</summary>
    public bool BringsFans(int item, int standing) => standing >= Data.stood.GetValueOrDefault(item);

    /// <summary>The player has taken a piece back into the bag.</summary>
    /// <param name="stood">How many of its kind stood in the home with it.</param>
    public void PutAway(int item, int stood)
    {
        Try(item);
        Data.stood[item] = Math.Max(stood, Data.stood.GetValueOrDefault(item));
        if (!Data.pieces.Remove(item)) return;
        Data.pieces.Add(item);
        Save();
    }

    void OnBagChanged(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.BagItemChangedArg change || ItemBaseUtility.Instance.Get(change.ID)?.item_type != (int)ItemTableHelper.ItemType.FreeBuildFurniture) return;
        var more = change.Count - Data.pieces.Count(item => item == change.ID);
        for (; more < 0; more++) Data.pieces.Remove(change.ID);
        if (more > 0)
        {
            if (!IsOnTop(change.ID)) Data.news.Add(change.ID);
            Data.seen.Remove(change.ID);
            tried.Remove(change.ID);
        }
        if (change.Count == 0) Data.news.Remove(change.ID);   // it has become something finer
        if (change.Count < Data.stood.GetValueOrDefault(change.ID)) Data.stood[change.ID] = change.Count;
        for (; more > 0; more--) Data.pieces.Add(change.ID);
        Save();
    }

    protected override void Take(GameGetBuildingInfoRsp reply, HomeData old)
    {
        (Data.layout, Data.width, Data.depth, Data.pieces, Data.news, Data.seen) = (old.layout, old.width, old.depth, old.pieces, old.news, old.seen);
        (Data.dear, Data.arranged, Data.shown, Data.stood) = (old.dear, old.arranged, old.shown, old.stood);
        Keep(reply);
    }

    public override void Upload(GamePlayerUploadReq player) => player.Home = Data.isKnown ? Layout : null;
}
