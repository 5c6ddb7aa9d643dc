using Engine.Ui;

/// <summary>Shows a toggle's check mark, with all that lies below it, only while the toggle is on.</summary>
public sealed class ToggleObject : Component
{
    protected override void OnCreate()
    {
        if (Get<Toggle>() is not { } toggle)
        {
            VXDebug.LogError("No Toggle found!!!");
            return;
        }
        toggle.Changed += Show;
        Show(toggle.IsOn);

        void Show(bool isOn) => toggle.CheckMark.OrNone()?.Object.ActiveSelf = isOn;
    }
}
