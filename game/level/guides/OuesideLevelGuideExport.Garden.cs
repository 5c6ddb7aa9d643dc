using Lua;
using tbl;
using VX.Game.LevelGuide;

// Things that are hidden in the garden. Scripts know them by their paths there.
public static partial class OuesideLevelGuideExport
{
    const int HiddenThing = 2;   // a kind of guide

    /// <summary>Begins a guide that points at a thing of the garden.</summary>
    /// <param name="Easter">Its path; empty for none.</param>
    public static void StartInitEasterOutsideLevelGuide(uint windowId, int guide_id, string Easter)
    {
        var thing = Easter == "" ? null : Garden.Find(Easter)?.Transform;
        On(windowId)?.SetLevelGuide(guide_id, thing is not null, thing);
    }

    /// <summary>The task of the next hidden thing; 0 when all have been shown.</summary>
    public static int GetEasterEggTask()
    {
        foreach (var row in TableOutsideLevelGuideUtility.Instance.Data.Values)
            if (row.guide_type == HiddenThing && GetLevelGuideInfo(row.id, LevelGuideClientData.Outside) is { is_complete: false }) return row.check_id_list.FirstOrDefault();
        return 0;
    }

    /// <summary>Its easter_id, level_id, next_cinematic and reward_id.</summary>
    public static void LuaGetEasterEggsInfo(int id, LuaTable t)
    {
        if (TableEasterEggsUtility.Instance.Get(id) is { } row)
            (t["easter_id"], t["level_id"], t["next_cinematic"], t["reward_id"]) = (id, row.level, row.last_plot, row.reward_id);
    }

    /// <param name="type">How far the player is with it; 2 is done.</param>
    public static void SaveEasterEggsInfo(int id, int type) => Garden.AddEasterEggs(id, type);

    /// <summary>Where the interface has the thing: x, y and z.</summary>
    public static void GetEasterPosWorldPos(string name, LuaTable pos)
    {
        if (Garden.Find(name) is not { } thing) VXDebug.Log("物件不存在:" + name);
        else if (CameraUtil.ToInterface(thing.Transform.Position) is { } place) (pos["x"], pos["y"], pos["z"]) = (place.X, place.Y, place.Z);
    }

    /// <summary>As if the player had tapped on the thing.</summary>
    public static void EasterClick(string other)
    {
        if (Garden.Find(other) is { } thing) Garden.Click(thing);
    }
}
