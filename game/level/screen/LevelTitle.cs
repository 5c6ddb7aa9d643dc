using QmCore.Data;

/// <summary>What players read above a level: "Level 7", or the name of one that has no number.</summary>
static class LevelTitle
{
    const int Hidden = 3;   // a kind of level

    public static string Of(QmMapInfo map)
    {
        if (map.LevelModel == Hidden) return Texts.Of("Hidden_" + map.Id);
        var name = GameHelper.GetMapSequence(map.Id)?.mapName ?? map.Name;
        return int.TryParse(name, out _) ? Texts.Of("Level_Name").Replace("{level}", name) : name;
    }
}
