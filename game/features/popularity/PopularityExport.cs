using Engine.Ui;

/// <summary>How well known the player is, for scripts.</summary>
public static partial class PopularityExport
{
    public static int GetCurLevel() => PopularityService.Instance.GetCurLevel();
    public static float GetNextProgress() => PopularityService.Instance.GetNextProgress();
    public static int GetCurPopularityNumber() => PopularityService.Instance.GetCurPopularityNumber();

    /// <summary>Known well enough that people leave something at the door.</summary>
    public static bool IsUnlockHangUpSystem() => SystemUnlocks.IsOpen(SystemUnlocks.Income);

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
