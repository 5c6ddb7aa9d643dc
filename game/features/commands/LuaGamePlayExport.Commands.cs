using Core;
using QmNativeCore;
using tbl;

// What developers do to their players. The server makes the same change; in builds for players nothing happens at all.
public static partial class LuaGamePlayExport
{
    const int Internal = 1, External = 2;

    /// <summary>This build is for developers.</summary>
    public static bool AreCommandsAllowed() => GameConfig.Instance.IsDevelopment;

    public static void AddMoney(int count)
    {
        if (PlayerDataService.RequestGm(4, 1, count)) Player.AddMoney(count, PlayerDataOpType.Lua);
    }

    /// <inheritdoc cref="PlayerController.GMAddStar"/>
    public static void GMAddStar(int number) => Player.GMAddStar(number);

    /// <summary>Stars that the server doesn't hear of.</summary>
    public static void SetStar(int count)
    {
        if (GameConfig.Instance.IsDevelopment) Player.AddStar(count, PlayerDataOpType.Lua);
    }

    /// <summary>So many of any item.</summary>
    public static void AddProp(int propid, int count)
    {
        if (PlayerDataService.RequestGm(10, propid, count)) Player.AddItemWithResult(propid, count, PlayerDataOpType.OverrideSyncData);
    }

    /// <summary>One of each piece of furniture, which the server keeps.</summary>
    public static void AddAllFurniture() => PlayerDataService.RequestGm(13);

    /// <summary>Begins a stage of the collecting.</summary>
    public static void SetCollectActivityProcess(int collectId)
    {
        if (TableCollectTasksRewardUtility.Instance.Get(collectId) is null || !SystemUnlocks.IsOpen(SystemUnlocks.Collecting) || !PlayerDataService.RequestGm(11, collectId)) return;
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (collectId, 0);
    }

    /// <summary>As if levels had brought so many pieces.</summary>
    public static void AddDqCollectNumber(int collectNumber)
    {
        if (collectNumber < 0 || !SystemUnlocks.IsOpen(SystemUnlocks.Collecting) || !PlayerDataService.RequestGm(12, collectNumber, CollectService.Now.dqCollectId)) return;
        CollectService.Now.dqCollectProcess += collectNumber;
    }

    /// <summary>Goes to a level by its id: one of the road is the next from now on, a hidden one is only played next.</summary>
    public static void GmSetLevel(int level)
    {
        if (!PlayerDataService.RequestGm(6, level)) return;
        if (GameLevelExport.IsEggLevel(level)) Player.StartGameLevel = level;
        else Player.CurrentLevel = level;
    }

    /// <summary>The same by the number that players see. False when no level has it.</summary>
    public static bool GmSetLevelByID(int level)
    {
        if (NormalMapSequenceBaseUtility.Instance.Data.Values.FirstOrDefault(row => row.mapName == level.ToString()) is not { } found)
        {
            VXDebug.LogError(NormalMapSequenceBaseUtility.Instance.Data.Count == 0 ? "没有地图数据" : $"没有level :{level}的数据");
            return false;
        }
        GmSetLevel(found.mapid);
        return true;
    }

    /// <summary>The running level is won.</summary>
    public static void QmCoreRequestJumpSuccess()
    {
        if (GameConfig.Instance.IsDevelopment) QmRequest.JumpSuccess(NativeCoreImport.Context);
    }

    /// <summary>The player is a new one, here and on the server.</summary>
    public static async void GMClearUserInfo()
    {
        const int toSend = 20;   // milliseconds
        if (!PlayerDataService.RequestGm(1)) return;
        await Task.Delay(toSend);
        GameClient.Instance.IsSomebodyElse = true;
        LoginModuleExport.Logout(clearAuth: true, relogin: false);
        foreach (var file in PlayerFolder.AllFiles())
        {
            VXDebug.Log("Delete" + file);
            File.Delete(file);
        }
        Preferences.DeleteAll();
    }

    /// <summary>Which servers the game asks.</summary>
    public static string GetVersionNetInfo() => $"默认网络：外网    当前网络:{(NetConfig.GetNetRecord() == Internal ? "内网" : "外网")}";

    /// <summary>The other servers, from the next start on.</summary>
    public static void SwitchNet()
    {
        if (!GameConfig.Instance.IsDevelopment) return;
        NetConfig.SetNetRecord(NetConfig.GetNetRecord() == Internal ? External : Internal);
        App.Quit();
    }

    /// <summary>The scripts' own entry functions are looked up anew.</summary>
    public static void ReloadLua() => LuaService.Instance.ReloadLua();

    /// <summary>Nothing calls the scripts' entry functions any more.</summary>
    public static void ShutdownLua() => LuaService.Instance.UnLoadLua();

    /// <summary>There are no numbers that only the server knows.</summary>
    public static string LuaGetServerConstTableValue(string key) => "";
}
