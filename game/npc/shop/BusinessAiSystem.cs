using System.Globalization;
using System.Numerics;
using tbl;

/// <summary>The coffee shop of a garden: guests come, queue for their coffee, sit down with it and leave.</summary>
/// <remarks>Its places and numbers are rows of ConstTable. Guests belong to nobody else: scenes of the story don't know them.</remarks>
public sealed class BusinessAiSystem : Singleton<BusinessAiSystem>
{
    const string Making = "S_MakingCoffee02";

    static readonly (string Row, AgentDirectionType Way)[] Seats =
    [
        ("Scene1NPCSittingPointUp", AgentDirectionType.LeftDown), ("Scene1NPCSittingPointDown", AgentDirectionType.UpRight), ("Scene1NPCSittingPointRight", AgentDirectionType.LeftUp),
    ];

    static readonly Vector3 _assistantPos = new(-1.324f, 0, -2.487f);

    readonly List<SitPosition> _sitPosList = [];
    List<ClothingDefault> _clothingDefaults = [];
    Agent? _shopAssistant;
    Vector3 _npcBornPos;
    int _npcMaxCount, _queueMaxCount, _npcCreateTime;
    bool isOpen, isCreatingNpc;
    double nextGuest;   // by the clock of the computer

    public readonly record struct SitPosition(Vector3 Pos, AgentDirectionType DirectionType);

    public string shopAssistantName { get; set; } = "f_Jessica_Base";
    public List<Agent> CustomerList { get; } = [];

    /// <summary>The first one stands at the bar.</summary>
    public List<Agent> QueueList { get; } = [];
    public Vector3 DestroyPos { get; private set; }
    public Vector3 CoffeeBarPos { get; private set; }

    /// <summary>There is a coffee for the first one in the queue.</summary>
    public bool isCoffeeOk { get; set; }

    /// <summary>Opens the shop of the garden that is shown.</summary>
    public void Init()
    {
        Empty();
        foreach (var (row, way) in Seats)
            foreach (var place in Value(row).Split(';', StringSplitOptions.RemoveEmptyEntries))
                if (Numbers(place) is [var x, var z]) _sitPosList.Add(new SitPosition(new Vector3(x, 0, z), way));
        (_npcBornPos, CoffeeBarPos, DestroyPos) = (Point("BusinessAiBornPoint"), Point("BusinessAiCoffeeBarPoint"), Point("BusinessAiDestoryPoint"));
        if (Numbers(Value("BusinessAiNpc")) is [var most, var queue, var pause]) (_npcMaxCount, _queueMaxCount, _npcCreateTime) = ((int)most, (int)queue, (int)pause);
        _clothingDefaults = [.. ClothingDefaultUtility.Instance.Data.Values.Where(static look => look.skeletalID > 0 && look.isSelectRole == 0)];
        (_shopAssistant, isOpen) = (null, true);
    }

    /// <summary>Who works there goes behind the bar on arrival, which may be after that of the first guests.</summary>
    Agent? FindAssistant()
    {
        if (_shopAssistant.Alive()) return _shopAssistant;
        _shopAssistant = Scenes.FindObject("NPC/" + shopAssistantName)?.Get<Agent>();
        _shopAssistant?.Brain.AddSubgoal(new GoalMoveToPosition(_shopAssistant, _assistantPos, null, "Walk"));
        return _shopAssistant;
    }

    /// <summary>Closes the shop, if there is one: its guests would stand in the way of what comes now.</summary>
    public static void Close()
    {
        if (IsCreated) Instance.Release();
    }

    /// <summary>Sends all guests home. Who works there stays.</summary>
    public void Release()
    {
        (isOpen, _shopAssistant) = (false, null);
        Empty();
    }

    void Empty()
    {
        foreach (var guest in CustomerList.Union(QueueList))
            if (guest.Alive()) guest.Object.DestroyNow();
        CustomerList.Clear();
        QueueList.Clear();
        _sitPosList.Clear();
        isCoffeeOk = false;
    }

    protected override void OnUpdate()
    {
        if (isOpen && !isCreatingNpc && Time.RealNow >= nextGuest && CustomerList.Count < _npcMaxCount && _clothingDefaults.Count > 0 && LevelManager.Instance.IsInGarden()) _ = CreateRandomNpc();
    }

    async Task CreateRandomNpc()
    {
        isCreatingNpc = true;
        try
        {
            var looks = _clothingDefaults.FindAll(static look => Scenes.FindObject("NPC/" + NameOf(look)) is null);
            if (looks.Count == 0) return;
            var look = looks[Random.Shared.Next(looks.Count)];
            VXDebug.Log("当前加载clothingDefault id" + look.id);
            var made = await MakeUpService.Instance.GetMakeUpCharacter(look.skeletalID, false, look);
            made.Name = NameOf(look);
            if (isOpen && Scenes.FindObject("NPC") is { } root) Enter(made, root.Transform);
            else made.DestroyNow();   // the player has left meanwhile
        }
        catch (Exception failure)
        {
            Log.Exception(failure);   // the next one may come
        }
        finally
        {
            (isCreatingNpc, nextGuest) = (false, Time.RealNow + _npcCreateTime);
        }
    }

    /// <summary>People whom the player knows from elsewhere keep their names, so that nobody meets himself.</summary>
    static string NameOf(ClothingDefault look) =>
        TableTaskPrefabUtility.Instance.Get(look.skeletalID) is { } person && person.defaultClothingId == look.id ? person.instName : "Guest " + look.id;

    void Enter(SceneObject made, Transform root)
    {
        made.Get<PositionHistory>()?.DestroyNow();
        made.Transform.SetParent(root);
        GameObjectUtility.SetLayerRecursively(made, LayerUtil.NPC);
        if (made.Get<Agent>() is not { } guest)
        {
            made.DestroyNow();
            return;
        }
        AgentService.Instance.RemoveAgent(guest);   // while it was dressed it may have begun to live
        (guest.npcName, guest.IgnoreTakePossessionByCinematic) = ("NPC_BusinessCustomer", true);
        guest.SetWorldPosition(_npcBornPos);
        guest.Brain.RemoveAllSubgoals();
        guest.Brain.ChangeEvaluator(new GoalEvaluatorBusinessAction(2));
        CustomerList.Add(guest);
    }

    public bool CanJoinQueue() => QueueList.Count < _queueMaxCount;

    public void JoinQueue(Agent agent)
    {
        QueueList.Add(agent);
        MakeCoffee();
    }

    void MakeCoffee()
    {
        if (FindAssistant() is { } assistant) assistant.Brain.AddSubgoal(new GoalSimpleAction(assistant, Making, Making, null, AgentDirectionType.UpRight));
        isCoffeeOk = true;
    }

    public bool HasSitPos() => _sitPosList.Count > 0;

    public SitPosition GetRandomSitPos()
    {
        var index = Random.Shared.Next(_sitPosList.Count);
        var seat = _sitPosList[index];
        _sitPosList.RemoveAt(index);
        return seat;
    }

    public void AddSitPosition(SitPosition sitPos) => _sitPosList.Add(sitPos);

    static string Value(string row) => ConstTableUtility.Instance.Get(row)?.val ?? "";

    static float[] Numbers(string text) => [.. text.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static number => float.Parse(number, CultureInfo.InvariantCulture))];

    static Vector3 Point(string row) => MathUtil.Vector(Numbers(Value(row)));
}
