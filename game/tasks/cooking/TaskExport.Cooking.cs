using Lua;
using tbl;

// Cooking in a scene of the story: "ShowMakeFood" asks for it, and the scene waits until FinishFoodMakeTask is called.
public static partial class TaskExport
{
    sealed class Kitchen
    {
        public int Recipe;
    }

    /// <summary>The dish that was cooked last; 0 for none.</summary>
    public static int Food_Recipe_Id => PerWorld<Kitchen>.Current.Recipe;

    /// <summary>Fills in FoodList, what there is to cook with, and FoodNum, how many of these make a dish.</summary>
    public static void GetFoodTaskInfo(LuaTable table, int id)
    {
        if (Known(TableFoodTaskUtility.Instance.Get(id), id) is not { } row) return;
        table.Set("FoodList", List(row.food_list));
        table.Set("FoodNum", row.food_num);
    }

    /// <summary>Fills in Id, Name and Texture of an ingredient.</summary>
    public static void GetFoodMaterialInfo(LuaTable table, int id)
    {
        if (Known(TableFoodMaterialUtility.Instance.Get(id), id) is not { } row) return;
        table.Set("Id", id);
        table.Set("Name", row.name);
        table.Set("Texture", row.texture_path);
    }

    /// <summary>Fills in Id, Name, Texture and ModelName of a dish, and FoodList: what it is made of.</summary>
    public static void GetFoodRecipeInfo(LuaTable table, int id)
    {
        if (Known(TableFoodRecipeUtility.Instance.Get(id), id) is not { } row) return;
        table.Set("FoodList", List(row.food_list));
        table.Set("Id", id);
        table.Set("Name", row.name);
        table.Set("Texture", row.texture_path);
        table.Set("ModelName", row.mode_path);
    }

    /// <summary>Finds the dish that is made of exactly these ingredients, in any order, and fills in its RecipeID; false when there is none.</summary>
    public static bool GetFoodRecipeId(LuaTable table, List<int> foods)
    {
        if (TableFoodRecipeUtility.Instance.Find(foods) is not { } dish) return false;
        table.Set("RecipeID", dish.id);
        return true;
    }

    /// <summary>The dish is ready, and the story goes on.</summary>
    public static void FinishFoodMakeTask(int recipeId)
    {
        PerWorld<Kitchen>.Current.Recipe = recipeId;
        GameCinematicExport.ResumeMain();
    }

    static T? Known<T>(T? row, int id) where T : class
    {
        if (row is null) VXDebug.LogError("美食任务不存在当前id : " + id);
        return row;
    }
}
