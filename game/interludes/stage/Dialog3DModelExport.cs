/// <summary>Characters beside texts, for scripts. Places count from 1.</summary>
public static class Dialog3DModelExport
{
    static Dialog3DModelService Service => Dialog3DModelService.Instance;

    /// <inheritdoc cref="Dialog3DModelService.Show"/>
    public static void ShowModelAndPlayerAnimation(int index, int taskId, string animaton) => _ = Service.Show(index - 1, taskId, default, animaton);

    /// <summary>The same for a guide, which says where the character stands.</summary>
    public static void LevelGuideShowModelAndPlayerAnimation(int taskId, float x, float y, float z, bool isskip, string animation) =>
        _ = Service.Show(Dialog3DModelService.GuideSlot, taskId, new(x, y, z), animation);

    public static void SetVisible(int index, bool value) => Service.SetVisible(index - 1, value);
    public static void SetScale(int index, float scale) => Service.SetScale(index - 1, scale);

    // The stage stays for the whole run of the game.
    public static void Release() { }
    public static void Show() { }
    public static void Hide() { }
}
