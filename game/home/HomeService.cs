using Pb;
using tbl;

/// <summary>The player's home: brings it to the screen, knows what stands in it, and leads to the homes of others and back.</summary>
public sealed partial class HomeService : Singleton<HomeService>
{
    public enum HomeState
    {
        None,
        Loading,

        /// <summary>The player walks around.</summary>
        Normal,

        /// <summary>The player moves furniture.</summary>
        Assembling,
    }

    public const string EventFreeOnEnterConfirm = "EventFreeOnEnterConfirm", EventBackHomeConfirm = "EventBackHomeConfirm";

    public HomeState CurrentState { get; private set; }

    /// <summary>The own furniture as it stood when the player last left it or the server last told it.</summary>
    public GameGetBuildingInfoRsp homeInfo => Record.Layout;

    internal static HomeClientData Record => DataSyncController.Instance.GetLogicData<HomeClientData>();

    /// <summary>The home that is visited.</summary>
    public GameJumpSceneRsp? freehomeInfo { get; private set; }

    /// <summary>Somebody else's home is on the screen.</summary>
    public bool isOtherHome { get; private set; }

    static TableHome Row => TableHomeUtility.Instance.Get(GetHomeId())!;

    public static int GetHomeId() => MakeUpService.PlayersHome;

    protected override void OnInit()
    {
        GameEventManager.Instance.RegisterEvent(EventFreeOnEnterConfirm, OnConfirmEnterFree);
        GameEventManager.Instance.RegisterEvent(EventBackHomeConfirm, OnConfirmBackHome);
    }

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(EventFreeOnEnterConfirm, OnConfirmEnterFree);
        GameEventManager.Instance.UnregisterEvent(EventBackHomeConfirm, OnConfirmBackHome);
    }

    static void OnConfirmEnterFree(GameEventArgs? arg) => LuaService.Instance.FireEvent("OpenEnterFree");

    static void OnConfirmBackHome(GameEventArgs? arg) => LuaService.Instance.FireEvent("FreeEnterBackHome");

    /// <summary>Asks for the furniture; then the scripts may take the player there.</summary>
    public async Task<bool> EnterHome()
    {
        if (!await GetHomeInfo()) return false;
        BusinessAiSystem.Close();
        LuaService.Instance.FireEvent("GardenEnterHome");
        return true;
    }

    /// <summary>From now on fingers move furniture.</summary>
    public void EnterAssembling()
    {
        if (CurrentState != HomeState.Normal || isOtherHome) return;
        CurrentState = HomeState.Assembling;
        HomeInputManager.Instance?.EnterAssembling();
    }

    /// <summary>What is being moved is put down.</summary>
    public void ExitAssembling()
    {
        if (CurrentState != HomeState.Assembling) return;
        CurrentState = HomeState.Normal;
        HomeInputManager.Instance?.ExitAssembling();
        KeepLayout();
        Record.CloseBag();
    }
}
