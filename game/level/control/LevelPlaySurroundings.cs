using coremsg;

/// <summary>What the core learns of the player when a level begins.</summary>
public sealed class LevelPlaySurroundings : PlayerSurroundings
{
    public override QmEnumLevelType LevelType => GamePlayModule.Instance.GetGameModeUseQmEnumLevelType();

    public override int PlayerTag => GameLevelExport.GetPlayerTag();

    /// <summary>The panel that opens a level lets play begin, if there is one.</summary>
    public override void OnBoardShown()
    {
        if (VXMapController.Instance is not null && BattleUIStartPanel.Instance is { } opening) opening.Present();
        else base.OnBoardShown();
    }

    public override bool OpensSpecialDrop => GameLevelExport.Openlevelspecialdrop();

    public override bool OpensDynamicDrop(int mapId) => GameLevelExport.OpenlevelDynamicdrop(mapId);

    public override (float Gold, float Failures, float TimeAway) Setbacks(int mapId) => GameLevelExport.Setbacks(mapId);

    public override (List<float> Sections, List<float> Danger, List<float> Agonal)? DynamicDrop(int mapId) =>
        GameHelper.GetMapSequence(mapId) is { drop_section.Count: >= 2, danger_stage_drops.Count: >= 6, agonal_stage_drops.Count: >= 6 } row
            ? (row.drop_section, row.danger_stage_drops, row.agonal_stage_drops) : null;
}
