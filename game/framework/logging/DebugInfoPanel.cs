/*
 * Counts frames and their time on each update and rebuilds one text from them, the memory figures
 * and the quality level. OnCreate registers the component before hiding it, so GetIns gives
 * callers the reference with which SetActive can show it. The steadier frame rate changes only
 * when a block of frames is full.
 */
using System.Text;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Shows the frame rate, the memory and the quality level over the game. It starts hidden.</summary>
public sealed class DebugInfoPanel : Component
{
    const int FramesOfBlock = 5;
    const float Megabyte = 1024 * 1024;

    readonly StringBuilder strBuilder = new();
    float totalDeltaTime;
    int frameCount, accFPS;

    [Authored] public Text? infoText;

    public static DebugInfoPanel? GetIns() => Sole<DebugInfoPanel>.Instance;

    public bool IsActive => Object.ActiveSelf;

    public void SetActive(bool value) => Object.ActiveSelf = value;

    /// <summary>Shows or hides all characters, to see what they cost.</summary>
    public static void SetNPCState(bool value)
    {
        if (Scenes.FindObject("NPC") is { } characters) characters.ActiveSelf = value;
    }

    protected override void OnCreate()
    {
        Sole<DebugInfoPanel>.Instance = this;
        Object.ActiveSelf = false;
    }

    protected override void OnUpdate()
    {
        totalDeltaTime += Time.Delta;
        frameCount++;
        var rate = (int)(frameCount / totalDeltaTime);
        // The rate is the mean since the block began; accFPS holds that of the last full block.
        // Five frames of 0.02 seconds add up to 0.1, which gives 50. The sums are emptied only
        // after the division has used them.
        if (frameCount == FramesOfBlock) (accFPS, totalDeltaTime, frameCount) = (rate, 0, 0);

        strBuilder.Clear()
            .Append($"FPS:{rate} =>ACCFPS:{accFPS}\n")
            .Append($"Allocated Memory:{GC.GetTotalMemory(false) / Megabyte}MB\n")
            .Append($"Reserved Memory:{GC.GetGCMemoryInfo().TotalCommittedBytes / Megabyte}MB\n")
            .Append($"GFX Memory:{Screen.CardMemory / Megabyte}MB\n")
            .Append($"Current Level{(GameQualityLevel.QMQualityLevel)GameQualityLevel.Instance.GetQualityLevel()}\n");
        infoText!.Content = strBuilder.ToString();
    }
}
