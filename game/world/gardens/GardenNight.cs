/*
 * Switches the garden between day and night by changing the main camera's colour grading and
 * letting a second camera draw the night layer. Setting enable to a new value runs On or Off: On
 * takes hold of both cameras and notes the grading's settings, Off restores those settings, takes
 * the layer away and drops the references. Both end by raising OnGardenNight. While it is night, a
 * new size of the main camera is passed on to the second one.
 */
using Engine.Drawing;

/// <summary>The garden by night: other colours, and things that are only seen then. It ends with every arrival and departure.</summary>
public sealed class GardenNight : IGardenNight
{
    const string GradingTextures = "Texture/Garden/ColorGrading/";

    Camera? mainCamera, nightCamera;
    ColorGrading? colorGrading;
    (bool IsOn, Texture? Lookup) byDay;   // what the camera's colours go back to
    bool on;

    public GardenNight() => GameEventManager.Instance.RegisterEvent(GameEventDefine.OnCamearOrthgraphicSizeChange, OnCameraOrthgraphicSizeChange);

    public bool enable
    {
        get => on;
        set
        {
            if (value == on) return;
            if (value) On();
            else Off();
        }
    }

    /// <summary>No time of the day is night by itself.</summary>
    public bool IsNightTime => false;

    bool IGardenNight.IsNight { get => enable; set => enable = value; }

    public void EnterGarden(GardenService.GardenLoadInfo info) => Off(always: true);

    /// <summary>
    /// Leaving a scene that is to be destroyed raises the event even by day; with a kept or hidden
    /// one, Off does nothing unless night was on.
    /// </summary>
    public void LeaveGarden(GardenService.GardenUnloadInfo info) => Off(always: info.gardenScene == GardenService.kOption.Instance);

    void On()
    {
        on = true;
        mainCamera = Camera.Main;
        CreateNightCamera();
        LoadColorGradingTextures();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnGardenNight);
    }

    void Off(bool always = false)
    {
        if (!on && !always) return;
        on = false;
        // The garden's camera is destroyed before LeaveGarden runs, so the grading may already be
        // gone.
        if (colorGrading.Alive()) (colorGrading.Enabled, colorGrading.Lookup) = byDay;
        nightCamera.OrNone()?.Mask &= ~(1 << LayerUtil.Night);
        (mainCamera, nightCamera, colorGrading) = (null, null, null);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnGardenNight);
    }

    void CreateNightCamera()
    {
        nightCamera = CameraUtil.effectCamera;
        if (nightCamera is null) return;
        if (mainCamera is not null) nightCamera.HalfHeight = mainCamera.HalfHeight;
        nightCamera.Mask |= 1 << LayerUtil.Night;
        nightCamera.Enabled = true;
    }

    void LoadColorGradingTextures()
    {
        colorGrading = mainCamera?.Get<ColorGrading>();
        if (colorGrading is null) return;
        // Has to be noted before the lines below overwrite what Off will put back.
        byDay = (colorGrading.Enabled, colorGrading.Lookup);
        colorGrading.Enabled = true;
        var name = GardenService.Instance.GetCurrentGardenConfig()?.lutTexture ?? "";
        if (name != "" && colorGrading.Lookup?.Name != name) colorGrading.Lookup = ResourceService.Instance.GetResourceLoader(ResourceType.Texture)?.Load<Texture>(GradingTextures + name);
    }

    void OnCameraOrthgraphicSizeChange(GameEventArgs? args)
    {
        // Only the camera that On took counts; by day nightCamera is null and nothing happens.
        if (args is GameEventDefine.OnOnCamearOrthgraphicSizeChangeEventArgs change && nightCamera.Alive() && change.camera == mainCamera) nightCamera.HalfHeight = change.size;
    }
}
