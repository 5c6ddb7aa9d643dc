using VX.Game.LevelGuide;
using static GameEventDefine;

// What the server and the statistics learn of a level when it has ended.
public partial class PlayerController
{
    const int FirstSpecial = 50101, LastSpecial = 50112, MostSteps = 998;

    readonly List<int> complete_levelguide_list = [];

    /// <summary>The level with which the board began.</summary>
    public virtual int MapInitLevelConst { get; set; }

    /// <summary>How many specials went off in this level.</summary>
    public virtual int CurLevelBomb { get; set; }

    /// <summary>How the level stood after each move, the last one first.</summary>
    public List<(int Progress, int Danger, int Section)> LevelSteps { get; } = [];

    public virtual void PieceCrashInfo(GameEventArgs? args)
    {
        if (args is not AddCrashInfoArg crashes) return;
        for (var i = 0; i < crashes.piece_id_list.Count; i++)
            if (crashes.piece_id_list[i] is >= FirstSpecial and <= LastSpecial) CurLevelBomb += (int)crashes.piece_number_list[i];
    }

    /// <summary>Called after each move and once more when the board rests. Levels with bought moves tell nothing any more.</summary>
    public virtual void UpdateLevelInfoInitList(GameEventArgs? args)
    {
        var (level, most) = (StartGameLevel, Board?.MapInfo?.MaxStep ?? 0);
        if (!LevelProgress.OpenlevelDynamicdrop(level) || GameStaticManager.Instance.LastGameStatics.BuyStepTimes > 1) return;
        if (most is < 1 or > MostSteps || RemainSteps >= most) return;

        var danger = LevelProgress.GetLevelDanger(most, RemainSteps);
        var step = (LevelProgress.GetLevelTargetProgress(), danger, LevelProgress.GetLevelDangerSectionInt(danger, level));
        if (LevelSteps.Count < most - RemainSteps) LevelSteps.Insert(0, step);
        else LevelSteps[0] = step;
    }

    /// <summary>How many moves the player made in a section: 1 normal, 2 danger, 3 the last chance.</summary>
    public virtual int GetLevelDangerSection(int type) => LevelSteps.Count(step => step.Section == type);

    /// <summary>Guides that the player has seen in this level; they count when it is won.</summary>
    public virtual void AddLevelGuideComplete(List<int> list) => complete_levelguide_list.AddRange(list);

    public virtual void RequestCompleteLevelGuide()
    {
        var guides = DataSyncController.Instance.GetLogicData<LevelGuideClientData>();
        foreach (var id in complete_levelguide_list) guides.AddLevelGuide(id, LevelGuideClientData.Inside, complete: true);
        complete_levelguide_list.Clear();
    }
}
