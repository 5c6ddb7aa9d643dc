using Engine.Drawing;
using QmNativeCore;

namespace Core;

/// <summary>The way into the game proper: stands in the hall, starts every service in its order and enters the login.</summary>
public sealed class GamePortal : Singleton<GamePortal>
{
    [Authored] public bool IgnoreProcedureSwitch;

    /// <summary>The camera that looks at the world.</summary>
    public Camera? SceneCamera;

    /// <summary>Called every frame with its time.</summary>
    public Action<float>? UpdateFun;

    protected override void OnInit()
    {
        try
        {
            GameStart();
        }
        catch (Exception failure)
        {
            VXDebug.LogError("Exception in GameStart." + failure);
            FailedStart.Answer(failure.Message);
        }
        UpdateFun += static seconds => PlayerController.Instance.Update(seconds);
    }

    /// <summary>The order is behaviour: each service may rely on those before it.</summary>
    void GameStart()
    {
        _ = LifeCycleService.Instance;   // listens for pauses from now on
        TimeService.Instance.Initialize();
        IdlenessMonitor.Instance.Initialize();
        DataSyncController.Instance.Initialize();
        LoginDataHandle.Instance.Initialize();
        CommonPopupText.Init();
        PlayerHeartService.Instance.Initialize();
        PlayerController.Instance.Init();
        GamePlayModule.Instance.Initialize();
        UrlTextureCacheService.Instance.Init();
        PanelService.Instance?.Init();
        LuaService.Instance.Init();
        SettingService.Instance.Init();
        _ = TaskService.Instance;   // hears of the player from now on
        _ = (PopularityService.Instance, DeliveryService.Instance, RewardService.Instance, CollectService.Instance);
        StoreService.Instance.Init();
        HangUpService.Instance.Init();
        _ = (CronService.Instance, ScheduledAIService.Instance, RandomAgentService.Instance);   // hear of gardens from now on
        Procedures.Register();
        GardenService.Parts.AddRange([new GardenTasks(), NPCHolders.Instance]);
        WorldSurroundings.Current = new TaskSurroundings();
        GameEventManager.Instance.RegisterEvent(QmPlayerOnLineBagDataService.ClothesArrived, OpenMirror);
        OwnServer.Begin();
        NativeCoreImport.Begin();
        if (!IgnoreProcedureSwitch) LevelManager.Instance.LoadLevel(LevelManager.LoginScene);
    }

    /// <summary>The player's clothes are there, and the place that asked for them may show them.</summary>
    static void OpenMirror(GameEventArgs? arg)
    {
        if (arg is GameEventDefine.IntArg { value: (int)QmPlayerOnLineBagDataService.ReqHomeOther.HomeMakeup }) HomeService.OpenFreeMakeup();
        else MakeUpService.Instance.CommSceneOpenFreeMakeup();
    }

    protected override void OnUpdate() => UpdateFun?.Invoke(Time.Delta);

    protected override void OnQuitApp()
    {
        VXDebug.Log("111111 GamePortal OnQuitApp");
        NativeCoreImport.Context.Terminate();
    }
}
