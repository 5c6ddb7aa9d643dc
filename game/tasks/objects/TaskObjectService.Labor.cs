using System.Numerics;
using tbl;

// People who work in the garden for a while, and a look at how they would.
public sealed partial class TaskObjectService
{
    const string Preview = "preview_";

    /// <param name="aiGroup">What the worker does; 0 leaves that to the worker.</param>
    /// <param name="preview">Only shows how it would be, and nobody else.</param>
    public static void LaborNPC(int prefabId, int aiGroup, Vector3 position, bool preview)
    {
        if (RowOf(prefabId, nameof(LaborNPC)) is not { } row) return;
        if (preview) NPCHolders.Instance.EnterLaborPreview();
        _ = DoLoadLaborNPC(row, aiGroup == 0 ? -1 : aiGroup, position, preview ? kNPCState.LaborPreview : kNPCState.Labor);
    }

    /// <summary>The worker is paid, and celebrates.</summary>
    public static void LaborNPCReward(int prefabId, int aiGroup, Vector3 position)
    {
        if (aiGroup < 1 || RowOf(prefabId, "OnLaborReward") is not { } row) return;
        if (NPCHolders.Instance.CanEnterLaborReward(NPCHolders.GetRealPrefabName(row))) _ = DoLoadLaborNPC(row, aiGroup, position, kNPCState.LaborReward);
    }

    public static void DestroyLaborNPC(int prefabId, bool preview)
    {
        if (RowOf(prefabId, nameof(DestroyLaborNPC)) is not { } row) return;
        var kind = preview ? kNPCState.LaborPreview : kNPCState.Labor;
        NPCHolders.Instance.Unload(GetLaborPrefabName(row, kind), kind);
    }

    /// <summary>One who is only previewed is another person than the one who may be there.</summary>
    static string GetLaborPrefabName(TableTaskPrefab row, kNPCState kind) => (kind == kNPCState.LaborPreview ? Preview : "") + NPCHolders.GetRealPrefabName(row);

    static async Task DoLoadLaborNPC(TableTaskPrefab row, int aiGroup, Vector3 position, kNPCState kind)
    {
        try
        {
            var name = GetLaborPrefabName(row, kind);
            var worker = NPCHolders.Instance.GetTarget(name);
            if (worker is null && !LevelManager.Instance.IsInBattle())
            {
                worker = await NPCHolders.Instance.Load(row, name);
                if (worker?.Get<Agent>() is { } agent) agent.SetWorldPosition(position);
                else worker?.Transform.Position = position;
            }
            NPCHolders.Instance.OnNPCLoaded(worker, row, kind, name).position = position;
            NPCHolders.Instance.ModifyNPCAIGroup(name, kind, aiGroup);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    static TableTaskPrefab? RowOf(int prefabId, string caller)
    {
        if (TableTaskPrefabUtility.Instance.Get(prefabId) is { } row) return row;
        VXDebug.LogError($"[TaskObjectService][{caller}]找不到物件配置 {prefabId}");
        return null;
    }
}
