using Engine.Drawing;
using Engine.Ui;

/// <summary>Panels, the screen, and the variant of the battle screens that the player has chosen.</summary>
public static class UIPanelServiceExport
{
    public const uint INVALID_ID = Window.INVALID_ID;
    public const string UI_TYPE_Native = "UI_Type_Native";

    public static int GetUIType() => Preferences.GetInt(UI_TYPE_Native);
    public static void SetUIType(int type) => Preferences.SetInt(UI_TYPE_Native, type);

    /// <inheritdoc cref="PanelService.LoadPanel"/>
    public static uint LoadPanel(string panelName, string panelPath, int order) =>
        PanelService.Instance?.LoadPanel(panelName, panelPath, order) ?? INVALID_ID;

    public static bool UnloadPanel(string panelName) => PanelService.Instance?.UnloadPanel(panelName) ?? false;

    public static int GetScreenWidth() => Screen.Width;
    public static int GetScreenHeight() => Screen.Height;

    /// <summary>A desktop game lives in its window, which is all the resolution it has.</summary>
    public static int GetScreenMaxResolutionHeight() => Screen.Height;

    public static uint GetWindowIDByPath(string path) => PanelService.Instance?.GetWindowIDByPath(path) ?? 0;

    public static uint CloneWindowAndAddNewParent(uint windowId, uint parentWindowId, uint panelWindowId) =>
        PanelService.Instance?.CloneWindowAndAddNewParent(windowId, parentWindowId, panelWindowId) ?? INVALID_ID;

    /// <summary>Whether panels take clicks at all.</summary>
    public static void SetCanvasBlocksRaycasts(bool blocks)
    {
        if (PanelService.Instance is not null) PanelService.PanelRoot!.Get<CanvasGroup>()?.BlocksHits = blocks;
    }
}

public static class UIUtilityExport
{
    public static void SetClipboard(string text) => Clipboard.Text = text;

    /// <param name="value">Not used; the scripts have always given one.</param>
    public static string GetClipboard(string value = "") => Clipboard.Text;
}
