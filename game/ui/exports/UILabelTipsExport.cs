/// <summary>Short notices that rise over the screen.</summary>
public static class UILabelTipsExport
{
    public static void ShowTips(string text)
    {
        VXDebug.Log("UILabelTipsExport ShowTips");
        if (UI_LabelUI.Instance is { } layer) layer.ShowTips(text);
        else VXDebug.LogError("UI_LabelUI.Instance is null");
    }
}
