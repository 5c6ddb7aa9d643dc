using Lua;
using tbl;

// The map, messages on the player's phone, and chapters to choose from, for scripts that show them in a scene.
public static partial class LuaGamePlayExport
{
    /// <summary>The player has seen what has opened on the map, and the scene goes on.</summary>
    public static void MapPointOpen() => GameCinematicExport.ResumeMain();

    /// <summary>Fills in how a chat is laid out, and from which message to which it goes.</summary>
    public static void GetMobileFrom(LuaTable table, int id)
    {
        if (MobileFromUtility.Instance.Get(id) is not { } row)
        {
            VXDebug.LogError("手机界面表不存在  " + id);
            return;
        }
        var runs = new LuaTable();
        foreach (var run in row.dialogue_list) runs[runs.ArrayLength + 1] = new LuaTable { ["start_id"] = run.start_id, ["end_id"] = run.end_id };
        table["dialogue_list"] = runs;
        if (row.midpos_list is not [var from, var to, ..]) VXDebug.LogError("手机界面表mid pos 小于2");
        else if (row.up_height is not [var low, var high, ..]) VXDebug.LogError("手机界面表up_height 小于2");
        else if (row.up_pos is not [var x, var y, ..]) VXDebug.LogError("手机界面表up_pos 小于2");
        else if (row.text_limit is not [var least, var most, ..]) VXDebug.LogError("手机界面表text_limit 小于2");
        else if (row.bg_limit is not [var across, var up, ..]) VXDebug.LogError("手机界面表bg_limit 小于2");
        else
        {
            (table["mid_start_pos"], table["mid_end_pos"]) = (Pair(from.x, from.y), Pair(to.x, to.y));
            (table["up_start_height"], table["up_end_height"], table["up_pos"]) = (low, high, Pair(x, y));
            (table["text_min"], table["text_max"], table["bg_min_x"], table["bg_min_y"]) = (least, most, across, up);
        }
    }

    static LuaTable Pair(float x, float y) => new() { ["x"] = x, ["y"] = y };

    /// <summary>Fills in one message, and what the player can answer.</summary>
    public static void GetMobileFromDialogue(LuaTable table, int id)
    {
        if (!CheckMobileFromId(id)) return;
        var row = MobileFromDialogueUtility.Instance.Get(id)!;
        (table["dialogueId"], table["dialogue"], table["is_left"], table["icon_path"]) = (id, row.content, row.is_left, row.icon_path);
        (table["over_mode"], table["delay_time"], table["option1"], table["option2"]) = (row.over_mode, row.delay_time, row.option1, row.option2);
        (table["next_index_1"], table["next_index_2"]) = row.next_index is [var first, var second, ..] ? (first, second) : (0, 0);
    }

    /// <summary>The first chat there is; 0 for none.</summary>
    public static int GetMobileFromFirstID() => MobileFromUtility.Instance.Data.Values.FirstOrDefault()?.id ?? 0;

    public static bool CheckMobileFromId(int id)
    {
        if (MobileFromDialogueUtility.Instance.Get(id) is not null) return true;
        VXDebug.LogError("手机界面表对话表不存在  " + id);
        return false;
    }

    /// <summary>Fills in the three chapters of a choice.</summary>
    public static void GetChapterChooseInfo(LuaTable table, int id)
    {
        if (TableChapterChooseUtility.Instance.Get(id) is not { } row)
        {
            VXDebug.LogError("There are no chapters to choose from: " + id);
            return;
        }
        table[1] = Chapter(row.title1, row.select_title1, row.text1, row.texture1, row.select_texture1);
        table[2] = Chapter(row.title2, row.select_title2, row.text2, row.texture2, row.select_texture2);
        table[3] = Chapter(row.title3, row.select_title3, row.text3, row.texture3, row.select_texture3);
    }

    static LuaTable Chapter(string title, string selected, string text, string picture, string selectedPicture) =>
        new() { ["title"] = title, ["selecttitle"] = selected, ["text"] = text, ["texture"] = picture, ["selecttexture"] = selectedPicture };
}
