using Engine.Ui;
using Lua;

/// <summary>How well known the player is, for scripts.</summary>
public static partial class PopularityExport
{
    public static int GetCurLevel() => PopularityService.Instance.GetCurLevel();
    public static float GetNextProgress() => PopularityService.Instance.GetNextProgress();
    public static int GetCurPopularityNumber() => PopularityService.Instance.GetCurPopularityNumber();

    /// <summary>Asks the server how well known the player is. "OnOpenPopularity" follows.</summary>
    public static void OpenPopularityPanel() => PopularityService.Instance.UpdatePopularityData(needOpenUI: true);

    /// <summary>Asks the server anew, without opening anything.</summary>
    public static void OnFansChanged() => PopularityService.Instance.UpdatePopularityData(needOpenUI: false);

    /// <summary>
    /// What the panel shows: userName, starLetter, levelText, nextLV (how much is missing; -1 at the last level), nextValue, progress and progressPercent, and
    /// popularityItem, all levels from the last one down with level, name, name2, state (reached), hasReward and icon, a list of the presents with icon, state, itemid and num.
    /// </summary>
    public static void GetPopularityPanelData(LuaTable data) => PopularityService.Instance.GetPanelData(data);

    /// <inheritdoc cref="PopularityService.CanTakeReward"/>
    public static bool CanTakeReward(int levelId) => PopularityService.Instance.CanTakeReward(levelId);

    public static string GetCurName() => PlayerController.Instance.PlayerDataService.PlayerName;

    /// <summary>The picture of who lives in the player's home.</summary>
    public static string GetCurPopularityIcon(int level) => PopularityService.GetIcon(level);

    /// <summary>Known well enough that people leave something at the door.</summary>
    public static bool IsUnlockHangUpSystem() => SystemUnlocks.IsOpen(SystemUnlocks.Income);

    /// <summary>Tells a present of a new level which item it is, so that it flies to the right place.</summary>
    public static void SetPopulevelItemData(uint windowId, int id) => PanelService.GetWindowObject(windowId)?.Get<PopulevelItemData>()?.itemid = id;

    /// <summary>Lets the presents of a new level fly off its tip.</summary>
    public static void PlayerAnimation(uint windowId)
    {
        if (PanelService.GetWindowObject(windowId)?.Get<UIPopuLevelItem>()?.ani is not { } tip) return;
        tip.Enabled = true;
        tip.Play("UI_FX_Reward_Levelup_01");
    }

    /// <inheritdoc cref="PopularityService.ShowLevelTips"/>
    public static void ShowLevelTips() => PopularityService.Instance.ShowLevelTips();

    /// <summary>Shows the character of the player's home on an element with an image.</summary>
    public static void InitMakeUpBase(uint windowId)
    {
        if (PanelService.GetWindowObject(windowId) is not { } shown) VXDebug.LogError("PopularityExport InitMakeUpBase obj is null");
        else if (shown.Get<RawImage>() is { } image) PopularityService.Instance.InitMakeUpBase(image);
    }

    /// <summary>The picture isn't shown any more.</summary>
    public static void RelasePopularityMakeupBase() => PopularityService.Instance.RelasePopularityMakeupBase();
}
