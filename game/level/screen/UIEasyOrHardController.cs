using Engine.Ui;
using QmCore.Data;

/// <summary>Dresses what it stands on for an easy or a hard level, each time that appears.</summary>
public sealed class UIEasyOrHardController : Component
{
    [Authored] public List<SceneObject> easyGoList = [], hardGoList = [];

    /// <summary>Their edges get the colour of the level.</summary>
    [Authored] public List<Text> txtList = [];

    [Authored] public List<DifficultyLook> Looks = [];

    protected override void OnEnable()
    {
        var diff = MapTableUtility.Instance.Get(PlayerController.Instance.MapInitLevelConst)?.Diff ?? 0;
        foreach (var easy in easyGoList) easy.ActiveSelf = diff == 0;
        foreach (var hard in hardGoList) hard.ActiveSelf = diff > 0;
        foreach (var look in Looks) look.Show(diff);
        foreach (var text in txtList) text.OutlineColor = LevelColors.Edge(diff);
    }
}
