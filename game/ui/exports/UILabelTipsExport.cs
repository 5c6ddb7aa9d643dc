/// <summary>What rises or flies over the screen for a moment.</summary>
public static class UILabelTipsExport
{
    public static void ShowTips(string text) => Layer("ShowTips")?.ShowTips(text);

    /// <summary>Shows how the player wins fans.</summary>
    /// <param name="point">How many fans. The other values are not used.</param>
    public static void ShowPopuitemTips(int point, int upLevel, int showItemid, int showItemNum) => Layer("ShowPopuitemTips")?.ShowPopuItem(point);

    static UI_LabelUI? Layer(string caller)
    {
        VXDebug.Log("UILabelTipsExport " + caller);
        if (UI_LabelUI.Instance is null) VXDebug.LogError("UI_LabelUI.Instance is null");
        return UI_LabelUI.Instance;
    }
}
