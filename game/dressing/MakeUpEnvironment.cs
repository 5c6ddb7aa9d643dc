/// <summary>Shows the character as finely as the device can while the dressing room is open, and leaves out what nobody looks at then.</summary>
public sealed class MakeUpEnvironment : Component
{
    int befreLevel;
    bool isReflect, isSSAO, reback = true;

    /// <summary>The room's own walls and floor, for scenes of the story: whoever dresses as they please does so where they are.</summary>
    [Authored] public List<SceneObject> bgForEffect = [];
    [Authored] public List<SceneObject> onlyHomeNeed = [];

    protected override void OnEnable()
    {
        reback = false;
        befreLevel = GameQualityLevel.Instance.GetQualityLevel();
        GameQualityLevel.Instance.SetQualityLevel(befreLevel + GameQualityLevel.CloseUp);
        (isReflect, isSSAO) = (SettingExport.IsReflectEnabled(), SettingExport.IsSSAOEnabled());
        SettingExport.SetReflectEnable(false);
        SettingExport.SetSSAOEnable(false);
        var isFree = MakeUpService.Instance.IsFree;
        foreach (var thing in bgForEffect) thing.OrNone()?.ActiveSelf = !isFree;
        foreach (var thing in onlyHomeNeed) thing.OrNone()?.ActiveSelf = isFree;
    }

    protected override void OnDisable() => ReBack();

    /// <summary>Gives the game its own quality back, once.</summary>
    public void ReBack()
    {
        if (reback) return;
        reback = true;
        GameQualityLevel.Instance.SetQualityLevel(befreLevel);
        SettingExport.SetReflectEnable(isReflect);
        SettingExport.SetSSAOEnable(isSSAO);
    }
}
