using Engine.Ui;
using Vxf.UI;

/// <summary>Freezes the world behind the interface into a soft picture as long as a panel wants it.</summary>
/// <remarks>It lies beside the camera of the interface. There is one switch for all panels: the last one decides.</remarks>
public sealed class ScreenBlur : Component
{
    const int Times = 2;

    bool LastScreenBlurFlag;

    /// <summary>What shows the picture, behind all panels. A tween fades it.</summary>
    [Authored] public Backdrop? Picture;

    /// <summary>What is wanted; the next frame shows it.</summary>
    public bool ScreenBlurFlag { get; set; }

    public void SetScreenBlur(bool isWanted) => ScreenBlurFlag = isWanted;

    protected override void OnUpdate()
    {
        if (ScreenBlurFlag == LastScreenBlurFlag) return;
        LastScreenBlurFlag = ScreenBlurFlag;
        if (ScreenBlurFlag) Picture?.Take(Times, 1);
        Picture?.Get<TweenAlpha>()?.Play(ScreenBlurFlag);
        LuaService.Instance.FireEvent(ScreenBlurFlag ? "OnScreenBlurOn" : "OnScreenBlurOff");
    }
}

/// <summary>Blurs the world behind the panel on its object while that is shown.</summary>
public sealed class ScreenBlurController : Component
{
    static ScreenBlur? Blur => PanelService.GetUICamera()?.Get<ScreenBlur>();

    public void Pause() => Blur?.SetScreenBlur(true);

    public void Resume() => Blur?.SetScreenBlur(false);
}
