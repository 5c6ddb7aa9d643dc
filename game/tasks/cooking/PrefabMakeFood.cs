using QmCore.Data;
using tbl;

/// <summary>A place in the garden where a dish appears that the player has cooked in a scene of the story.</summary>
public sealed class PrefabMakeFood : Component
{
    SceneObject? foodGo;

    [Authored(Required = true), RowOf(typeof(TableFoodTask))] public int foodTaskId;

    /// <summary>The dish when the player has chosen none.</summary>
    [Authored] public int foodRecipeId;

    protected override void OnCreate() => GameEventManager.Instance.RegisterEvent(GameEventDefine.MakeFoodFinish, OnMakeFoodFinis);

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.MakeFoodFinish, OnMakeFoodFinis);

    void OnMakeFoodFinis(GameEventArgs? args)
    {
        if (args is not GameEventDefine.MakeFoodFinishArgs done || done.task_id != foodTaskId) return;
        if (TaskExport.Food_Recipe_Id != 0) foodRecipeId = TaskExport.Food_Recipe_Id;
        if (TableFoodRecipeUtility.Instance.Get(foodRecipeId) is not { } dish)
        {
            VXDebug.LogError("食谱表种子找不到id : " + foodRecipeId);
            return;
        }
        if (ResManagerPrefabObject.LoadDynamicProps(dish.mode_path) is not { } template) return;
        foodGo.OrNone()?.Destroy();
        foodGo = template.Copy(Transform);
        foodGo.Name = dish.mode_path + "_food";
    }
}
