/*
 * Fills a script's table with the player's standing and an entry for each level, and finds the
 * icon of the home's character. GetPanelData has Describe turn each level row into a nested table.
 */
using Lua;
using tbl;

// What the panel shows of the player's popularity.
public sealed partial class PopularityService
{
    public void GetPanelData(LuaTable data)
    {
        var (levels, level, number) = (PopularityLevelUtility.Instance.Data, GetCurLevel(), GetCurPopularityNumber());
        // Levels must be numbered from 1 without gaps, as their count stands for the last one.
        // With 420 of 500 points, nextLV is 80.
        var (name, isLast) = (PlayerController.Instance.PlayerDataService.PlayerName, level >= levels.Count);
        (data["userName"], data["starLetter"], data["levelText"]) = (name, name.Length > 0 ? name[..1] : "", level);
        (data["nextLV"], data["nextValue"]) = isLast ? (-1, "Max") : (End(level) - number, $"{number}/{End(level)}");
        (data["progress"], data["progressPercent"]) = (GetNextProgress(), Math.Max(0, level - 1) / (float)levels.Count);
        var items = new LuaTable();
        foreach (var row in levels.Values.Reverse()) items[items.ArrayLength + 1] = Describe(row);
        data["popularityItem"] = items;
    }

    static LuaTable Describe(PopularityLevel row)
    {
        var (isReached, icons) = (Record.IsTake(row.level), new LuaTable());
        // Other types leave icons empty, though hasReward may still be true.
        if (row.type == GivesItems && TableRewardGroupUtility.Instance.Get(row.itemid) is { } presents)
            foreach (var (i, present) in presents.ItemIds.Index())
            {
                // An unknown item leaves no gap in icons, while i still finds each present's own
                // count.
                if (ItemBaseUtility.Instance.Get(present) is { } item)
                    icons[icons.ArrayLength + 1] = new LuaTable { ["icon"] = item.icon, ["state"] = isReached, ["itemid"] = present, ["num"] = CountOf(presents.ItemCounts.ElementAtOrDefault(i)) };
                else VXDebug.LogError("itemconfig is null" + present);
            }
        return new() { ["level"] = row.level, ["name"] = row.BigTitle, ["name2"] = row.littleTitle, ["state"] = isReached, ["hasReward"] = row.itemid != 0, ["icon"] = icons };
    }

    public static string GetIcon(int level)
    {
        // The level only reaches the log; the icon depends on the main NPC's character alone.
        var id = MakeUpService.GetCharacterId(MakeUpService.GetMainNPCId());
        var icon = ClothingDefaultUtility.Instance.Get(id)?.role_icon ?? "";
        VXDebug.Log($"GetCurPopularityIcon level:{level} realID:{id} data role_icon:{icon}");
        return icon;
    }
}
