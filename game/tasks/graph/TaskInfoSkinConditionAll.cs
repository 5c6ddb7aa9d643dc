using tbl;

/// <summary>What looks wait for. A look without conditions can be used as soon as the player has it.</summary>
public sealed class TaskInfoSkinConditionAll
{
    /// <summary>What a condition is about. One about a task is only met by who has the look already.</summary>
    public enum kConditionUsability { Task = -1, Level = 4, Prosperity = 5 }

    const int Usability = 2;   // the other category, whether a look is seen at all, has no kinds

    public readonly OrderedDictionary<int, List<TableSkinCondition>> skinConditions = [];

    public TaskInfoSkinConditionAll()
    {
        foreach (var row in TableSkinConditionUtility.Instance.Data.Values)
        {
            if (row.TypeCategory != Usability || !Enum.IsDefined((kConditionUsability)row.Type)) continue;
            if (!skinConditions.TryGetValue(row.SkinID, out var conditions)) skinConditions[row.SkinID] = conditions = [];
            conditions.Add(row);
        }
    }

    public bool CanUnlock(int skinId) => skinConditions.GetValueOrDefault(skinId)?.TrueForAll(static row => CheckConditionUsability(row.Type, row.Value)) ?? true;

    public static bool CheckConditionUsability(int type, string value) => int.TryParse(value, out var needed) && (kConditionUsability)type switch
    {
        kConditionUsability.Level => needed < GameHelper.GetMapIndexByID(PlayerController.Instance.CurrentLevel),
        kConditionUsability.Prosperity => needed <= LuaService.Instance.Call(LuaService.Instance.Global("GetProsperityDisplayLevel")).Run<double>(),
        _ => false,
    };
}
