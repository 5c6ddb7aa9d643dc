using QmCore.Data;

/// <summary>What players read above a level: "Level 7", or the name of one that has no number.</summary>
static class LevelTitle
{
    public static string Of(QmMapInfo map) => int.TryParse(map.Name, out _) ? Texts.Of("Level_Name").Replace("{level}", map.Name) : map.Name;
}
